#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "game/core/types/ItemTypes.h"

class Assemblage;
class Wear;

// The clothes of a character, one of each type. The types Shirts and Pants are complete skins for the teams Swat and
// Terror.
class PlayerView : public engine::Object {
 public:
  static constexpr int SlotsCount = 9;
  static constexpr std::array<CCWearType, SlotsCount> kSlots{
      CCWearType::Hats,  CCWearType::Heads, CCWearType::Masks,     CCWearType::Gloves, CCWearType::Shirts,
      CCWearType::Pants, CCWearType::Boots, CCWearType::Backpacks, CCWearType::Others};

  PlayerView() = default;
  // Copies the wears, but not the event handlers.
  PlayerView(const PlayerView& other);
  // Stores the ids, in the order of kSlots, but does not look up the wears.
  explicit PlayerView(const std::array<int, SlotsCount>& ids);

  Wear* operator[](CCWearType type) const;      // null if the slot is empty
  std::array<Wear*, SlotsCount> Wears() const;  // in the order of kSlots; null for empty slots
  bool IsDressed(const Wear* wear) const;
  bool IsTypeDressed(CCWearType type) const;
  // The id that is sent to the servers. 0 if the slot is empty or the wear is not owned.
  int GetWearID(CCWearType type) const;
  std::string ToString() const;

  // Each change raises its event. `delayedRequest` is only used by views that notify the servers.
  void Dress(Wear* newWear, bool delayedRequest);
  void Dress(const std::vector<Wear*>& wears, bool delayedRequest);
  void Undress(const Wear* wear, bool delayedRequest);  // no effect if another wear is in the slot
  void Undress(CCWearType type) { Undress((*this)[type], false); }
  void DressAssemblage(Assemblage& assemblage);
  // Clears the slots for the set's wears, even if they contain other wears.
  void UndressAssemblage(Assemblage& assemblage);

  engine::Event<Wear*, Wear*> OnWearDressed;  // new wear, and the previous one or null
  engine::Event<const std::vector<Wear*>&, const std::vector<Wear*>&> OnWearsDressed;  // new and previous wears
  engine::Event<Wear*> OnWearUndressed;
  engine::Event<Assemblage&> OnAssemblageDressed, OnAssemblageUndressed;

  // These three functions raise no event. SetWear returns whether the slot has changed, SetWearID whether it exists.
  bool SetWear(CCWearType type, Wear* wear);
  bool SetWearID(CCWearType type, int id);
  void Reset() { _wears = {}; }

 protected:
  struct SlotData {
    int WearID = 0;
    engine::Ref<::Wear> Wear;
  };
  SlotData* SlotOf(CCWearType type);  // null if the type has no slot

  // Called after each change of single wears, before its event. Not called for equipment sets.
  virtual void OnWearsChanged(bool /*delayedRequest*/) {}

 private:
  std::array<SlotData, SlotsCount> _wears;  // in the order of kSlots
};

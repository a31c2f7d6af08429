#pragma once

#include <array>
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "game/core/types/ItemTypes.h"

class Assemblage;
class Wear;

// The wears of one character, one of each type. Shirts and Pants are no garments: they are the whole skins of the teams
// Swat and Terror.
class PlayerView : public engine::Object {
 public:
  static constexpr int SlotsCount = 9;
  static constexpr std::array<CCWearType, SlotsCount> kSlots{
      CCWearType::Hats,  CCWearType::Heads, CCWearType::Masks,     CCWearType::Gloves, CCWearType::Shirts,
      CCWearType::Pants, CCWearType::Boots, CCWearType::Backpacks, CCWearType::Others};

  PlayerView() = default;
  // Wears the same; nobody listens to it yet.
  PlayerView(const PlayerView& other);
  // Knows its wears by id alone, in the order of kSlots.
  explicit PlayerView(const std::array<int, SlotsCount>& ids);

  Wear* operator[](CCWearType type) const;      // null where the character wears none
  std::array<Wear*, SlotsCount> Wears() const;  // in the order of kSlots, the empty ones included
  bool IsDressed(const Wear* wear) const;
  bool IsTypeDressed(CCWearType type) const;
  // What the servers are told: 0 for none, and for one that is not owned.
  int GetWearID(CCWearType type) const;
  std::string ToString() const;

  // A change raises its event. `delayedRequest` is for a view that tells the servers.
  void Dress(Wear* newWear, bool delayedRequest);
  void Dress(const std::vector<Wear*>& wears, bool delayedRequest);
  void Undress(const Wear* wear, bool delayedRequest);  // if it is the one that is worn
  void Undress(CCWearType type) { Undress((*this)[type], false); }
  void DressAssemblage(Assemblage& assemblage);
  void UndressAssemblage(Assemblage& assemblage);  // whatever is worn in its wears' places

  engine::Event<Wear*, Wear*> OnWearDressed;                                           // new, old or null
  engine::Event<const std::vector<Wear*>&, const std::vector<Wear*>&> OnWearsDressed;  // new, old
  engine::Event<Wear*> OnWearUndressed;
  engine::Event<Assemblage&> OnAssemblageDressed, OnAssemblageUndressed;

  // These tell nobody. The first answers whether the slot has changed, the second whether there is such a slot.
  bool SetWear(CCWearType type, Wear* wear);
  bool SetWearID(CCWearType type, int id);
  void Reset() { _wears = {}; }

 protected:
  struct SlotData {
    int WearID = 0;
    engine::Ref<::Wear> Wear;
  };
  SlotData* SlotOf(CCWearType type);  // null for a type without a slot

  // Wears were put on or taken off, other than as an assemblage; the event follows.
  virtual void OnWearsChanged(bool /*delayedRequest*/) {}

 private:
  std::array<SlotData, SlotsCount> _wears;  // in the order of kSlots
};

#pragma once

#include "game/core/singletons/Singleton.h"
#include "game/profile/items/CCItem.h"

struct JSON_ACHIEVEMENTS;
struct JSON_Medal;
struct JSON_MEDALS;

// The places for medals on a profile.
ENGINE_ENUM(MedalSlotType, int32_t, None, First, Second);

// What an achievement leaves to show. It is put in use through the profile's slots, which the player chooses.
class Medal : public CCItem {
 public:
  explicit Medal(const JSON_Medal& json);

  CCItemType ItemType() const override { return CCItemType::MEDAL; }
  std::string ToString() const override;
  bool IsUsedByLocalUser() const override;

  std::optional<int> ConnectedAchievement;  // the id of the one whose reward it is
};

// All medals, by their order. Two of them stand for the empty slots.
class MedalsList : public Singleton<MedalsList> {
 public:
  static constexpr int DEFAULT_FIRST_SLOT_MEDAL_ID = 0;
  static constexpr int DEFAULT_SECOND_SLOT_MEDAL_ID = -1;

  // std::invalid_argument, and no change, for a document without its list.
  void Init(const JSON_MEDALS& json);
  // After Init.
  void LinkAchievements(const JSON_ACHIEVEMENTS& json);

  // Null when there is none. Either default id means the default of the slot.
  Medal* GetMedal(int medalID, MedalSlotType slot) const;
  Medal* DefaultMedal_1() const { return FindItem(Medals, DEFAULT_FIRST_SLOT_MEDAL_ID); }
  Medal* DefaultMedal_2() const { return FindItem(Medals, DEFAULT_SECOND_SLOT_MEDAL_ID); }
  static bool IsDefault(const Medal* medal) { return medal && IsDefaultID(medal->ItemID); }

  ItemList<Medal> Medals;

 private:
  static bool IsDefaultID(int id) { return id == DEFAULT_FIRST_SLOT_MEDAL_ID || id == DEFAULT_SECOND_SLOT_MEDAL_ID; }
};

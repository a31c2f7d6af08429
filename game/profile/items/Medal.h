#pragma once

#include "game/core/singletons/Singleton.h"
#include "game/profile/items/CCItem.h"

struct JSON_ACHIEVEMENTS;
struct JSON_Medal;
struct JSON_MEDALS;

// The slots for medals in a profile.
ENGINE_ENUM(MedalSlotType, int32_t, None, First, Second);

// A decoration for an achievement. The player assigns it to a slot of the profile.
class Medal : public CCItem {
 public:
  explicit Medal(const JSON_Medal& json);

  CCItemType ItemType() const override { return CCItemType::MEDAL; }
  std::string ToString() const override;
  bool IsUsedByLocalUser() const override;

  std::optional<int> ConnectedAchievement;  // id of the achievement that the medal rewards
};

// All medals, sorted by `Order`. Two of them represent the empty slots.
class MedalsList : public Singleton<MedalsList> {
 public:
  static constexpr int DEFAULT_FIRST_SLOT_MEDAL_ID = 0;
  static constexpr int DEFAULT_SECOND_SLOT_MEDAL_ID = -1;

  // Throws std::invalid_argument and changes nothing if the document has no list.
  void Init(const JSON_MEDALS& json);
  // Sets ConnectedAchievement of the medals that achievements give. Call this after Init.
  void LinkAchievements(const JSON_ACHIEVEMENTS& json);

  // Returns null if there is no such medal. For either of the two default ids, returns the default medal of `slot`.
  Medal* GetMedal(int medalID, MedalSlotType slot) const;
  Medal* DefaultMedal_1() const { return FindItem(Medals, DEFAULT_FIRST_SLOT_MEDAL_ID); }
  Medal* DefaultMedal_2() const { return FindItem(Medals, DEFAULT_SECOND_SLOT_MEDAL_ID); }
  static bool IsDefault(const Medal* medal) { return medal && IsDefaultID(medal->ItemID); }

  ItemList<Medal> Medals;

 private:
  static bool IsDefaultID(int id) { return id == DEFAULT_FIRST_SLOT_MEDAL_ID || id == DEFAULT_SECOND_SLOT_MEDAL_ID; }
};

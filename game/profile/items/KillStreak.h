#pragma once

#include <string_view>

#include "game/profile/items/ItemFamilies.h"

struct JSON_KillStreak;

// Help that a fighter may call in battle after a run of kills. It is put in use through a kit's slots, which the player
// chooses.
class KillStreak : public IUpgradableCCItem {
 public:
  KillStreak() = default;
  explicit KillStreak(const JSON_KillStreak& json);

  CCItemType ItemType() const override { return CCItemType::KILLSTREAK; }
  std::string ResourceMenuModelPath() const override { return "menu/" + (SystemName.empty() ? "Radar" : SystemName); }
  bool IsUsedByLocalUser() const override;

  bool IsWeaponKillstreak() const { return IsWeaponKillstreakType(KType); }
  static bool IsWeaponKillstreakType(KillStreakType type);  // the fighter holds it in place of a weapon
  static std::string_view GetKillstreakModelnameByType(KillStreakType type);  // empty for a type without one

  KillStreakType KType = KillStreakType::None;
  int CostExecution = 0;  // points that a launch takes
  int Cooldown = 0;
  // As windows show them; 0 where one does not apply.
  float Range = 0, Damage = 0, Mobility = 0, Ammo = 0, Health = 0, Armor = 0, Strength = 0, DurationSec = 0;
};

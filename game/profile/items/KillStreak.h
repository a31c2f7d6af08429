#pragma once

#include <string_view>

#include "game/profile/items/ItemFamilies.h"

struct JSON_KillStreak;

// A special ability in battle, available after several kills. The player assigns it to a slot of a kit.
class KillStreak : public IUpgradableCCItem {
 public:
  KillStreak() = default;
  explicit KillStreak(const JSON_KillStreak& json);

  CCItemType ItemType() const override { return CCItemType::KILLSTREAK; }
  std::string ResourceMenuModelPath() const override { return "menu/" + (SystemName.empty() ? "Radar" : SystemName); }
  bool IsUsedByLocalUser() const override;

  bool IsWeaponKillstreak() const { return IsWeaponKillstreakType(KType); }
  // Whether the fighter holds a killstreak of this type in place of a weapon.
  static bool IsWeaponKillstreakType(KillStreakType type);
  static std::string_view GetKillstreakModelnameByType(KillStreakType type);  // empty if the type has no model

  KillStreakType KType = KillStreakType::None;
  int CostExecution = 0;  // points needed to launch the killstreak
  int Cooldown = 0;
  // Stats for display. 0 if a stat does not apply.
  float Range = 0, Damage = 0, Mobility = 0, Ammo = 0, Health = 0, Armor = 0, Strength = 0, DurationSec = 0;
};

#include "game/profile/items/KillStreak.h"

#include <algorithm>

#include "game/records/ItemRecords.h"

namespace {

struct Kind {
  KillStreakType type = KillStreakType::None;
  bool isInHand = false;
  std::string_view model = {};
};

using enum KillStreakType;
constexpr Kind kKinds[] = {
    {RocketLauncher, true},
    {Radar, false, "Tablet"},
    {AntiRadar, false, "Tablet"},
    {Turret, false, "Turret"},
    {RCBombCar, false, "RadioCar"},
    {HelicopterTurret, false, "Copter"},
    {Shield, true, "Shield"},
    {Juggernaut, true},
    {Flamer, true},
    {Dog, false, "Dog"},
    {MGPlane, false, "MGPlane"},
    {PlaneBombingLine, false, "PlaneBombingLine"},
    {RocketArtillery, false, "RocketArtilleryLauncher"},
    {RocketHomingLauncher, true},
    {Wall, false, "Wall"},
    {EnergyShield, true, "EnergyShield"},
    {SnowStorm, true},
    {SnowGrenadeLauncher, true},
    {BioStorm, true},
    {FlameGrenadeLauncher, true},
    {Cannon, true},
    {WeaponPursuer, false, "WeaponPursuer"},
    {Samurai, true},
};

Kind KindOf(KillStreakType type) {
  const Kind* found = std::ranges::find(kKinds, type, &Kind::type);
  return found == std::end(kKinds) ? Kind{} : *found;
}

}  // namespace

KillStreak::KillStreak(const JSON_KillStreak& json)
    : IUpgradableCCItem(json),
      KType(static_cast<KillStreakType>(json.t)),
      CostExecution(json.c),
      Cooldown(json.cd),
      Range(json.stDi),
      Damage(json.stDa),
      Mobility(json.stSp),
      Ammo(json.stAm),
      Health(json.stHe),
      Armor(json.stAr),
      Strength(json.stSt),
      DurationSec(json.stDu) {
  ItemID = json.i;
  Order = json.ord;
  ArmoryExp = json.aXp;
  SetLocalization("Killstreaks/ks_" + SystemName);
  SetIcons("Items/KillStreaks/" + (SystemName.empty() ? engine::EnumText(KType) : SystemName));
}

bool KillStreak::IsWeaponKillstreakType(KillStreakType type) {
  return KindOf(type).isInHand;
}

std::string_view KillStreak::GetKillstreakModelnameByType(KillStreakType type) {
  return KindOf(type).model;
}

/*
 * Turns a weapon record into a weapon object: the table maps a weapon type and a use to the class
 * that gets constructed. Each of the three creating functions asks the table for one use, sets
 * KillstreakID where that use needs it, and lets Finish attach the calculator. If no row fits,
 * they log an error and return null, so callers have to check the result. The overrides further
 * down choose the calculator and adjust the few settings in which a class differs from
 * BattleWeapon.
 */
#include "game/battle/weapons/WeaponKinds.h"

#include "engine/base/Log.h"
#include "game/battle/weapons/ColdWeapon.h"
#include "game/battle/weapons/LauncherWeapons.h"
#include "game/battle/weapons/calculators/HandGunWithBoltCalculator.h"
#include "game/battle/weapons/calculators/ShotgunCalculator.h"
#include "game/battle/weapons/calculators/SniperCalculator.h"
#include "game/battle/weapons/calculators/SprayerCalculators.h"
#include "game/core/config/OptionsManager.h"
#include "game/net/battle/state/KitRecords.h"

using namespace engine;

namespace {

// Bit flags, so that one row of the table can serve several uses. A new value has to be an unused
// power of two, because MakeWeaponFor tests the uses with a bitwise and.
enum WeaponUse { kCarried = 1, kOfUnit = 2, kOfKillstreak = 4 };

// Wraps the constructor in a plain function, because a constructor has no address that a table row
// could store.
template <class Kind>
std::unique_ptr<BattleWeapon> MakeKind(const BattleWeapon::Recipe& recipe) {
  return std::make_unique<Kind>(recipe);
}

struct WeaponKindRow {
  WeaponType type;
  int uses;
  std::unique_ptr<BattleWeapon> (*make)(const BattleWeapon::Recipe&);
};

// A type may have several rows if their uses don't overlap: a GATLING_GUN is a MachineGunWeapon
// when it is carried or belongs to a unit, but a JuggernautWeapon in a killstreak. If uses did
// overlap, the upper row would win.
constexpr WeaponKindRow kWeaponKinds[] = {
    {WeaponType::ONE_HANDED_COLD_ARMS, kCarried | kOfKillstreak, &MakeKind<ColdWeapon>},
    {WeaponType::TWO_HANDED_COLD_ARMS, kCarried, &MakeKind<ColdWeapon>},
    {WeaponType::HAND_GUN, kCarried | kOfUnit, &MakeKind<HandGunWeapon>},
    {WeaponType::MACHINE_GUN, kCarried | kOfUnit, &MakeKind<MachineGunWeapon>},
    {WeaponType::SUB_MACHINE_GUN, kCarried | kOfUnit, &MakeKind<MachineGunWeapon>},
    {WeaponType::TURRET_MACHINE_GUN, kCarried | kOfUnit, &MakeKind<MachineGunWeapon>},
    {WeaponType::GATLING_GUN, kCarried | kOfUnit, &MakeKind<MachineGunWeapon>},
    {WeaponType::GATLING_GUN, kOfKillstreak, &MakeKind<JuggernautWeapon>},
    {WeaponType::SHOT_GUN, kCarried | kOfUnit, &MakeKind<ShotGunWeapon>},
    {WeaponType::SNIPER_RIFLE, kCarried | kOfUnit, &MakeKind<SniperGunWeapon>},
    {WeaponType::FLAMER, kCarried | kOfUnit | kOfKillstreak, &MakeKind<FlamerWeapon>},
    {WeaponType::SNOW_GUN, kOfKillstreak, &MakeKind<SnowStormWeapon>},
    {WeaponType::ACID_THROWER, kOfKillstreak, &MakeKind<AcidThrowerWeapon>},
    {WeaponType::HAND_GUN_SHIELD, kOfKillstreak, &MakeKind<HandShieldGunWeapon>},
    {WeaponType::GRENADE_LAUNCHER, kCarried | kOfUnit | kOfKillstreak, &MakeKind<GrenadeLauncherWeapon>},
    {WeaponType::ROCKET_LAUNCHER, kOfUnit | kOfKillstreak, &MakeKind<RocketLauncherWeapon>},
    {WeaponType::ROCKET_HOMING_LAUNCHER, kOfKillstreak, &MakeKind<RocketHomingLauncherWeapon>},
};

std::unique_ptr<BattleWeapon> MakeWeaponFor(WeaponUse use, const BattleWeapon::Recipe& recipe) {
  for (const WeaponKindRow& kind : kWeaponKinds) {
    // Both the type and the use must match. For example, ROCKET_LAUNCHER has the uses 2 | 4 = 6,
    // so a request for kCarried gives 6 & 1 = 0 and the search goes on to its end, which returns
    // null.
    if (kind.type == recipe.record.Type && (kind.uses & use)) return kind.make(recipe);
  }
  return nullptr;
}

}  // namespace

std::unique_ptr<BattleWeapon> BattleWeapon::CreateBattleWeapon(const Recipe& recipe) {
  std::unique_ptr<BattleWeapon> weapon = MakeWeaponFor(kCarried, recipe);
  if (weapon) return Finish(std::move(weapon), recipe);
  Log::Error("[BattleWeapon.CreateBattleWeapon] There is no realization for weapon type '{0}'.", recipe.record.Type);
  return nullptr;
}

std::unique_ptr<BattleWeapon> BattleWeapon::CreateBattleWeaponForBattleUnit(const Recipe& recipe) {
  std::unique_ptr<BattleWeapon> weapon = MakeWeaponFor(kOfUnit, recipe);
  if (!weapon) {
    Log::Error("[BattleWeapon.CreateBattleWeaponForBattleUnit] There is no realization for weapon type '{0}'.",
               recipe.record.Type);
    return nullptr;
  }
  // Done before Finish, so that the calculator is created for a flamer without a killstreak. Other
  // types keep the ID that their construction gave them.
  if (weapon->Type == WeaponType::FLAMER) weapon->KillstreakID = 0;
  return Finish(std::move(weapon), recipe);
}

std::unique_ptr<BattleWeapon> BattleWeapon::CreateKillstreakBattleWeapon(const Recipe& recipe, int killstreakID) {
  std::unique_ptr<BattleWeapon> weapon = MakeWeaponFor(kOfKillstreak, recipe);
  if (!weapon) {
    Log::Error(
        "[BattleWeapon.CreateKillstreakBattleWeapon] Weapon with type '{0}' isn't a killstreak weapon! killstreak={1}",
        recipe.record.Type, killstreakID);
    return nullptr;
  }
  // CreateCalculator gets no separate argument for the ID, so it has to be in the weapon before
  // Finish runs.
  weapon->KillstreakID = killstreakID;
  return Finish(std::move(weapon), recipe);
}

// Creates the weapon's calculator last, because the calculator's class depends on the weapon's class and KillstreakID.
std::unique_ptr<BattleWeapon> BattleWeapon::Finish(std::unique_ptr<BattleWeapon> weapon, const Recipe& recipe) {
  // This virtual call can't move into the constructor of BattleWeapon: there it would run the base
  // version, not the override of the derived class. The overrides pass `*this` to the calculator,
  // and moving the unique_ptr afterwards doesn't change the weapon's address.
  weapon->_weaponCalculator = weapon->CreateCalculator(recipe);
  return weapon;
}

// Only a hand gun that has to be bolted after a shot gets the special calculator. Any other uses
// the one that BattleWeapon creates.
std::unique_ptr<WeaponCalculator> HandGunWeapon::CreateCalculator(const Recipe& recipe) {
  if (!IsNeededToBoltAfterShot) return BattleWeapon::CreateCalculator(recipe);
  return std::make_unique<HandGunWithBoltCalculator>(*this, recipe.owner, recipe.battle);
}

// Leaves ReloadingType as either Partial or Full, whatever the record held. This happens during
// construction, so the calculator that Finish creates later already meets the final values.
ShotGunWeapon::ShotGunWeapon(const Recipe& recipe) : BattleWeapon(recipe) {
  if (ReloadingType == ReloadingTypes::Partial) {
    // Bolting takes half of the shot's duration: a ShotDurMSec of 800 gives 400. With full
    // reloading, BoltDurMSec stays as the base constructor left it.
    BoltDurMSec = ShotDurMSec / 2;
  } else if (ReloadingType != ReloadingTypes::Full) {
    Log::Error("[ShotGunWeapon] Unknown reloading type {0} for {1}:{2}.", ReloadingType, SystemName, WeaponID);
    // After the error is logged, the weapon is still created and works as one with full reloading.
    ReloadingType = ReloadingTypes::Full;
  }
}

std::unique_ptr<WeaponCalculator> ShotGunWeapon::CreateCalculator(const Recipe& recipe) {
  return std::make_unique<ShotgunCalculator>(*this, recipe.owner, recipe.battle);
}

bool SniperGunWeapon::IsAutoshotForbidden() const {
  // Manual shooting mode adds a ban only for rifles that need bolting. In all other cases the base
  // class decides, so this override can forbid autoshot but can't allow what the base forbids.
  return (OptionsManager::ManualShootingMode() && IsNeededToBoltAfterShot) || BattleWeapon::IsAutoshotForbidden();
}

std::unique_ptr<WeaponCalculator> SniperGunWeapon::CreateCalculator(const Recipe& recipe) {
  return std::make_unique<SniperCalculator>(*this, recipe.owner, recipe.battle);
}

// FLAMER has a single row for all three uses, so carried, unit and killstreak flamers share this
// calculator class.
std::unique_ptr<WeaponCalculator> FlamerWeapon::CreateCalculator(const Recipe& recipe) {
  return std::make_unique<FlamerCalculator>(*this, recipe.owner, recipe.battle);
}

std::unique_ptr<WeaponCalculator> AcidThrowerWeapon::CreateCalculator(const Recipe& recipe) {
  return std::make_unique<AcidThrowerCalculator>(*this, recipe.owner, recipe.battle);
}

std::unique_ptr<WeaponCalculator> SnowStormWeapon::CreateCalculator(const Recipe& recipe) {
  return std::make_unique<SnowStormCalculator>(*this, recipe.owner, recipe.battle);
}

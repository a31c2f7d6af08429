/*
 * Builds the equipment records that the tutorial hands to the battle code. Each weapon, killstreak
 * or grenade function looks up an item by its configured ID in the ShopManager lists, takes its
 * identity from there and joins it with combat stats written here. GenerateCurrentKitDataContract
 * then gathers the records into one kit whose entries are keyed by slot. Nothing is cached, so
 * each call repeats the lookups and builds new records. The lists must already hold the configured
 * items when these functions run.
 */
#include "game/tutorial/battle/TutorialKit.h"

#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Grenade.h"
#include "game/profile/items/KillStreak.h"
#include "game/profile/items/Weapon.h"
#include "game/tutorial/TutorialConfiguration.h"

using namespace engine;
using battle::LooseWeaponDC;
using Config = TutorialConfiguration;

namespace {

// 32767, a finite number: with magazines of 32 rounds it covers 1023 full reloads.
constexpr int kEndlessAmmo = std::numeric_limits<int16_t>::max();
constexpr uint8_t kWholeMagazine = 1;

// Turns the null result of FindItem into an exception, so that callers can use the reference
// without a check. `config` only labels the error message.
template <class Items>
auto& ItemOf(const char* config, const Items& items, int id) {
  auto* const item = FindItem(items, id);
  if (!item) throw std::runtime_error(Format("[{0}] Can't find in shop item with ID '{1}'!", config, id));
  return *item;
}

// The spread of a weapon while standing, or while crouching.
struct Spread {
  // The callers fill these by position, so the order matters. For example, {0.01f, 0.5f, 1.2f,
  // 0.05f} means a minimum of 0.01, or 0.5 while moving, a maximum of 1.2 and an increase of 0.05.
  float min, minMoving, max, increase;
};
// Takes the two spreads with optics first, then the two without. All four have the same type, so
// the compiler does not notice if two are swapped.
void SetSpreads(LooseWeaponDC& w, Spread standOptics, Spread crouchOptics, Spread stand, Spread crouch) {
  const auto set = [](const Spread& spread, float& min, float& minMoving, float& max, float& increase) {
    min = spread.min, minMoving = spread.minMoving, max = spread.max, increase = spread.increase;
  };
  set(standOptics, w.MinStandOptics, w.MinMovingStandOptics, w.MaxStandOptics, w.IncreaseStandOptics);
  set(crouchOptics, w.MinCrouchOptics, w.MinMovingCrouchOptics, w.MaxCrouchOptics, w.IncreaseCrouchOptics);
  set(stand, w.MinStand, w.MinMovingStand, w.MaxStand, w.IncreaseStand);
  set(crouch, w.MinCrouch, w.MinMovingCrouch, w.MaxCrouch, w.IncreaseCrouch);
}

// Combines `stats` with the type, slot and name of the catalogue's weapon.
LooseWeaponDC WeaponOf(int id, battle::WeaponDC stats) {
  const Weapon& item = ItemOf("TutorialWeapon", ShopManager::Instance().Weapons, id);
  // These three fields are overwritten, whatever the caller passed in `stats`; the callers
  // therefore leave them out.
  stats.WeaponID = id;
  stats.Type = item.WeaponType;
  stats.ReloadingType = kWholeMagazine;
  // Catalogue slots count from 1 and battle slots from 0, so Slot 1 becomes 0. A Slot of 0 would
  // wrap round to 255 in the uint8_t.
  return {std::move(stats), static_cast<uint8_t>(item.Slot - 1), item.SystemName};
}

// Shared by the killstreak record and SystemNames, so that both use the same catalogue item.
const KillStreak& RocketLauncher() {
  return ItemOf("TutorialKillstreakWeapon", ShopManager::Instance().KillStreaks, Config::ROCKET_LAUNCHER_KILLSTREAK_ID);
}

}  // namespace

LooseWeaponDC TutorialFirstLookWeaponsConfig::FirstWeapon() {
  LooseWeaponDC weapon = WeaponOf(Config::FIRST_WEAPON_ID, {.ShotInterval = 117,
                                                            .MaxLoadedAmmo = 32,
                                                            .MaxReservedAmmo = kEndlessAmmo,
                                                            .ShowingDurationMSec = 500,
                                                            .HidingDurationMSec = 50,
                                                            .ReloadTime = 2645,
                                                            .ShortRange = 7,
                                                            .MediumRange = 20});
  // While the player moves, the minimum standing spread rises from 0.01 to 0.5 without optics, but
  // only to 0.1 with them.
  SetSpreads(weapon, {0.01f, 0.1f, 0.3f, 0.02f}, {0.01f, 0.2f, 0.3f, 0.02f}, {0.01f, 0.5f, 1.2f, 0.05f},
             {0.01f, 0.1f, 0.3f, 0.02f});
  return weapon;
}

LooseWeaponDC TutorialFirstLookWeaponsConfig::SecondWeapon() {
  LooseWeaponDC weapon = WeaponOf(Config::SECOND_WEAPON_ID, {.ShotInterval = 240,
                                                             .MaxLoadedAmmo = 16,
                                                             .MaxReservedAmmo = kEndlessAmmo,
                                                             .ShowingDurationMSec = 500,
                                                             .HidingDurationMSec = 50,
                                                             .ReloadTime = 2300,
                                                             .ShortRange = 8,
                                                             .MediumRange = 14});
  SetSpreads(weapon, {0.01f, 0.3f, 1, 0.03f}, {0.01f, 0.3f, 1, 0.03f}, {0.01f, 0.5f, 1.5f, 0.05f},
             {0.01f, 0.5f, 1, 0.03f});
  return weapon;
}

LooseWeaponDC TutorialFirstLookWeaponsConfig::ThirdWeapon() {
  // No ammo or reload time is given, so those fields keep the defaults of WeaponDC.
  LooseWeaponDC weapon = WeaponOf(
      Config::THIRD_WEAPON_ID,
      {.ShotInterval = 650, .ShowingDurationMSec = 830, .HidingDurationMSec = 50, .ShortRange = 3, .MediumRange = 4});
  // Equal minimums mean that moving does not widen the spread. Only crouching without optics, in
  // the next call, starts lower, at 0.01.
  constexpr Spread kWide{0.1f, 0.1f, 180, 0};
  SetSpreads(weapon, kWide, kWide, kWide, {0.01f, 0.1f, 180, 0});
  return weapon;
}

battle::KillstreakDC TutorialFirstLookWeaponsConfig::RocketLauncherKillstreakWeapon() {
  const KillStreak& item = RocketLauncher();
  // Does not go through WeaponOf, because the item is a KillStreak and not a Weapon. Type,
  // reloading type and slot 0 are therefore set by hand, and WeaponID keeps its default.
  LooseWeaponDC weapon{{.Type = WeaponType::ROCKET_LAUNCHER,
                        .Velocity = 900,
                        .ShotInterval = 2200,
                        .MaxLoadedAmmo = 1,
                        .MaxReservedAmmo = 1,
                        .ShowingDurationMSec = 833,
                        .HidingDurationMSec = 50,
                        .ReloadingType = kWholeMagazine,
                        .ReloadTime = 2200,
                        .ShortRange = 4,
                        .MediumRange = ROCKET_BLOW_RADIUS,
                        .LongRange = 100},
                       0,
                       item.SystemName};
  constexpr Spread kSpread{1, 2, 2, 1};
  SetSpreads(weapon, kSpread, kSpread, kSpread, kSpread);
  // The catalogue's Cooldown is scaled by 1000, so 30 becomes 30000. Cost is narrowed to 16 bits,
  // so CostExecution must not exceed 32767. The weapon travels inside the killstreak as a
  // dictionary.
  return {.ID = item.ItemID,
          .Type = item.KType,
          .CoolDown = item.Cooldown * 1000,
          .Cost = static_cast<int16_t>(item.CostExecution),
          .WeaponData = weapon.ToDictionary()};
}

// Builds the full weapon records just to read their names, so one missing catalogue item makes the
// whole call throw.
std::vector<std::string> TutorialFirstLookWeaponsConfig::SystemNames() {
  return {FirstWeapon().SystemName, SecondWeapon().SystemName, ThirdWeapon().SystemName, RocketLauncher().SystemName};
}

battle::GrenadeDC TutorialFirstLookGrenadesConfig::ExplosiveTutorialGrenade() {
  const Grenade& item = ItemOf("TutorialFirstLookGrenadesConfig.TutorialGrenade", ShopManager::Instance().Grenades,
                               Config::EXPLOSIVE_GRENADE_ID);
  // GrenadeID is narrowed to 16 bits, so the catalogue ID must fit. BlowCounts is 1, so there is
  // no second blow for BlowsIntervalMSec to delay.
  return {.GrenadeID = static_cast<int16_t>(item.ItemID),
          .CooldownMSec = 1000,
          .MaxCountForSpawn = 255,
          .BlowDelayMSec = 1800,
          .FlightVelocity = 230,
          .GType = item.GrenadeType,
          .LaunchingAnimationDurationMSec = 600,
          .BattleUnitGenerationDelayMSec = 420,
          .TotalGrenadesCount = std::numeric_limits<int16_t>::max(),
          .Radius = 10,
          .BlowCounts = int16_t{1},
          .BlowsIntervalMSec = 0};
}

battle::KitDC TutorialUtils::GenerateCurrentKitDataContract() {
  using Weapons = TutorialFirstLookWeaponsConfig;
  using Grenades = TutorialFirstLookGrenadesConfig;
  // Kept in locals because each record supplies both its key and its value below. The two
  // catalogue items need different slots, as the slot is the key.
  const LooseWeaponDC first = Weapons::FirstWeapon(), second = Weapons::SecondWeapon();
  return {.Grenades = battle::KitGrenadesDC{{Grenades::GrenadeSlotIndex, Grenades::ExplosiveTutorialGrenade()}},
          .Weapons = battle::KitWeaponsDC{{first.WeaponSlot, first}, {second.WeaponSlot, second}},
          .Killstreaks = battle::KitKillstreaksDC{{uint8_t{0}, Weapons::RocketLauncherKillstreakWeapon()}},
          .Wears = battle::KitWearsDC{{static_cast<uint8_t>(CCWearType::Shirts), {Config::SKIN_WEAR_ID}}},
          .Speed = Config::LOCAL_PLAYER_WALK_SPEED,
          .CrouchSpeed = Config::LOCAL_PLAYER_CROUCH_SPEED,
          .RunSpeed = Config::LOCAL_PLAYER_RUN_SPEED,
          .TotalSpeedMultiplier = 1.f};
}

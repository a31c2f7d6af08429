#pragma once

#include "engine/wire/Record.h"
#include "game/core/types/BattleUnitType.h"
#include "game/core/types/ItemTypes.h"
#include "game/core/types/WeaponType.h"

// A fighter's equipment with its stats, as used by the battle server. Ids are those of the catalogue.
namespace battle {

ENGINE_ENUM(ItemValueType, uint8_t, CharacterSpeed = 3, WeaponSpreadAll = 24, WeaponSpreadRun, WeaponSpreadMax,
            WeaponSpreadMin, WeaponOptic = 31, EffectAntiradar = 71);

// A change of one stat of a weapon or of its owner.
struct AdditionalValueDC {
  ItemValueType ValueType{};
  float Value = 0;  // in percent if the stat is a speed or a spread
  static void Describe(engine::ClassBuilder<AdditionalValueDC>& is);
};

using AdditionalValuesDC = std::vector<AdditionalValueDC>;

// A part that is fitted to a weapon. Identified by its id, or by type and name.
struct WeaponPartsDC {
  std::optional<int16_t> PartID;
  std::optional<WeaponPartType> PartType;
  std::string SystemName;
  AdditionalValuesDC AVList;
  void ReadRest(const engine::Dictionary& table);
  void WriteRest(engine::Dictionary& table) const;
  static void Describe(engine::ClassBuilder<WeaponPartsDC>& is);
};

using KitWeaponPartsDC = std::vector<WeaponPartsDC>;

struct GrenadeForGrenadeLauncherDC {
  int16_t GrenadeID = 0;
  GrenadeType GType{};
  static void Describe(engine::ClassBuilder<GrenadeForGrenadeLauncherDC>& is);
};

struct WeaponDC {
  int WeaponID = 0;
  WeaponType Type = WeaponType::NONE;
  int16_t Velocity = 0;  // speed of the weapon's projectile, in centimetres per 100 ms
  int ShotInterval = 0;  // milliseconds
  bool BoltAction = false;
  int MaxLoadedAmmo = 0;
  int MaxReservedAmmo = 0;  // includes the loaded magazine
  int ShowingDurationMSec = 0, HidingDurationMSec = 0;
  int ZoomInDurationMSec = 135;
  int ZoomOutDurationMSec = 190;
  uint8_t ReloadingType = 0;  // 0: none, 1: the whole magazine, 2: one cartridge at a time
  int ReloadTime = 0;         // milliseconds
  AdditionalValuesDC AVList;
  float ShortRange = 0, MediumRange = 0, LongRange = 0;
  // The spread of a fighter who stands or crouches; the fields named Optics apply while aiming. Each row has the
  // minimum without moving, the minimum while moving, the maximum, and the increase per shot.
  float MinStandOptics = 0, MinMovingStandOptics = 0, MaxStandOptics = 0, IncreaseStandOptics = 0;
  float MinCrouchOptics = 0, MinMovingCrouchOptics = 0, MaxCrouchOptics = 0, IncreaseCrouchOptics = 0;
  float MinStand = 0, MinMovingStand = 0, MaxStand = 0, IncreaseStand = 0;
  float MinCrouch = 0, MinMovingCrouch = 0, MaxCrouch = 0, IncreaseCrouch = 0;
  KitWeaponPartsDC WeaponParts;
  std::optional<GrenadeForGrenadeLauncherDC> GrenadeForGLData;
  static void Describe(engine::ClassBuilder<WeaponDC>& is);
};

// A weapon that does not belong to a kit: picked up, provided by the mode, or used by a killstreak or a battle unit. It
// is sent as a dictionary with its slot and system name. Timings, ranges and spread are optional.
struct LooseWeaponDC : WeaponDC {
  uint8_t WeaponSlot = 0;
  std::string SystemName;
  bool HasSpread = true;  // if false, the sixteen spread values are 0

  // Throws WireError if `data` is not a valid weapon.
  static LooseWeaponDC From(const engine::Dictionary& data);
  engine::Dictionary ToDictionary() const;
};

struct GrenadeDC {
  int16_t GrenadeID = 0;
  int CooldownMSec = 0;
  uint8_t MaxCountForSpawn = 0;
  int16_t BlowDelayMSec = 0;
  int16_t FlightVelocity = 0;  // in centimetres per 100 ms
  GrenadeType GType{};
  int16_t LaunchingAnimationDurationMSec = 0;
  int16_t BattleUnitGenerationDelayMSec = 0;
  int16_t TotalGrenadesCount = 0;
  float Radius = 0;
  std::optional<int16_t> BlowCounts;
  std::optional<int> BlowsIntervalMSec;
  static void Describe(engine::ClassBuilder<GrenadeDC>& is);
};

struct BoosterDC {
  int16_t ID = 0;
  int16_t Index = 0;  // the booster's slot
  int16_t TotalCount = 0;
  int16_t MaxLoadedAmmoForSpawn = 0;
  BoosterType Type{};
  int CooldownTime = 0;
  static void Describe(engine::ClassBuilder<BoosterDC>& is);
};

struct KillstreakDC {
  int ID = 0;
  KillStreakType Type{};
  int CoolDown = 0;
  int16_t Cost = 0;
  bool InterruptOnOwnersDeath = false;
  bool IsTempKillstreak = false;
  std::optional<int> DurationMSec;
  std::optional<BattleUnitType> BType;  // the unit that the killstreak creates
  engine::Dictionary WeaponData;        // only for a killstreak that is a weapon
  static void Describe(engine::ClassBuilder<KillstreakDC>& is);
};

struct WearDC {
  int WearID = 0;
  static void Describe(engine::ClassBuilder<WearDC>& is);
};

// The filled slots with their contents, in the server's order. Slots are unique.
template <class Entry>
using KitSlots = std::vector<std::pair<uint8_t, Entry>>;
using KitWeaponsDC = KitSlots<WeaponDC>;
using KitGrenadesDC = KitSlots<GrenadeDC>;
using KitBoostersDC = KitSlots<BoosterDC>;
using KitKillstreaksDC = KitSlots<KillstreakDC>;
using KitWearsDC = KitSlots<WearDC>;

// Returns null if the slot is empty.
template <class Entry>
const Entry* FindInSlot(const KitSlots<Entry>& slots, uint8_t slot) {
  for (const auto& [index, entry] : slots) {
    if (index == slot) return &entry;
  }
  return nullptr;
}

struct KitDC {
  std::optional<KitGrenadesDC> Grenades;
  std::optional<KitWeaponsDC> Weapons;
  std::optional<KitBoostersDC> Boosters;
  std::optional<KitKillstreaksDC> Killstreaks;
  std::optional<KitWearsDC> Wears;
  float Speed = 0, CrouchSpeed = 0, RunSpeed = 0, SprintSpeed = 0;
  std::optional<float> TotalSpeedMultiplier;
  void ReadRest(const engine::Dictionary& table);
  static void Describe(engine::ClassBuilder<KitDC>& is);
};

}  // namespace battle

#pragma once

#include <string>
#include <string_view>

#include "engine/base/Object.h"
#include "game/battle/weapons/BattleAdditionalValues.h"
#include "game/battle/weapons/WeaponSpread.h"
#include "game/core/types/WeaponType.h"

// This folder has what a weapon is and does, without its model and without whoever holds it: begin with
// BattleWeapon.h. Its states and its shots are in calculators/.

namespace WeaponTypeHelper {
constexpr bool IsCloseCombatWeapon(WeaponType type) {
  return type == WeaponType::ONE_HANDED_COLD_ARMS || type == WeaponType::TWO_HANDED_COLD_ARMS;
}
}  // namespace WeaponTypeHelper

// The figures of one weapon in a battle. Its counts of rounds follow the server's, one round trip late.
class BaseWeapon : public engine::Object {
 public:
  enum class ReloadingTypes : uint8_t { None, Full, Partial };  // Partial: round by round

  BaseWeapon(uint8_t slotIndex, std::string systemName, const battle::WeaponDC& record);

  // --- what it is
  int WeaponID;  // in the catalogue
  WeaponType Type;
  uint8_t SlotIndex;
  std::string SystemName;
  int SystemNameHash;
  bool IsPickedDroppedWeapon = false;  // the weapon came from the ground
  bool IsPickedWeapon = false;         // the server handed it over
  bool IsCloseCombatWeapon() const { return WeaponTypeHelper::IsCloseCombatWeapon(Type); }
  bool IsHandgunWeapon() const;
  bool IsPumpShotgun() const { return Type == WeaponType::SHOT_GUN && ReloadingType == ReloadingTypes::Partial; }
  virtual bool IsKillstreakWeapon() const { return false; }
  virtual bool IsAutoshotForbidden() const;
  virtual bool IsAutoAimingAllowed() const { return true; }
  // The model that stands for a type of weapon.
  static std::string_view GetSystemName(WeaponType type);

  // --- rounds
  int MaxLoadedAmmo;
  int MaxAmmoReserve;  // with the magazine
  int LoadedAmmo = 0;
  int AmmoReserve = 0;  // without it
  ReloadingTypes ReloadingType;
  bool IsNeededToBoltAfterShot;
  bool HasAmmo() const { return LoadedAmmo != 0 || AmmoReserve != 0; }
  void RestoreAmmo();  // as at a spawn
  void ResetAmmo();    // a full magazine on top of the whole reserve
  void ResetAmmoToZero();

  // --- times
  int ShotDurMSec, ReloadDurMSec;
  int BoltDurMSec = 850, BoltReloadDurMSec = 850;  // the ends of the two above, where a bolt is worked
  int ShowingDurationMSec, HidingDurationMSec;
  int ZoomInDurationMSec, ZoomOutDurationMSec;

  // --- reach, in metres, and spread
  float ShortRange, MediumRange, LongRange;
  float MaxRange;  // the largest of the three
  float Velocity;  // of a rocket
  ::WeaponSpread WeaponSpread;
  float Angle() const { return WeaponSpread.GetMaxSpread(); }
  virtual float ActualWeaponRangeForBots() const { return MaxRange; }

  // --- what its items change
  BattleAdditionalValues AVList;
  float SpeedValue = 1;           // of whoever holds it
  float Optics = 1;               // above 1: the field of view through its sight
  float Silence = 0;              // metres
  float RadarSqrDistance = 3600;  // within which a shot shows on the enemies' radar

  virtual std::string ToString() const;

 protected:
  void ApplyAdditionalValues(const BattleAdditionalValues& values);
};

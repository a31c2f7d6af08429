#pragma once

#include <string>
#include <string_view>

#include "engine/base/Object.h"
#include "game/battle/weapons/BattleAdditionalValues.h"
#include "game/battle/weapons/WeaponSpread.h"
#include "game/core/types/WeaponType.h"

// This folder has what a weapon is and does, without its model and its holder. Begin with BattleWeapon.h. The weapons'
// states and shots are in calculators/.

// The stats of one weapon in a battle. The server counts the rounds. This class receives its counts one round trip
// later.
class BaseWeapon : public engine::Object {
 public:
  enum class ReloadingTypes : uint8_t { None, Full, Partial };  // Partial: round by round

  BaseWeapon(uint8_t slotIndex, std::string systemName, const battle::WeaponDC& record);

  // --- identity
  int WeaponID;  // id in the catalogue
  WeaponType Type;
  uint8_t SlotIndex;
  std::string SystemName;
  int SystemNameHash;
  bool IsPickedDroppedWeapon = false;  // picked up from the ground
  bool IsPickedWeapon = false;         // given by the server, and not part of the kit
  bool IsCloseCombatWeapon() const { return WeaponTypeHelper::IsCloseCombatWeapon(Type); }
  bool IsHandgunWeapon() const;
  bool IsPumpShotgun() const { return Type == WeaponType::SHOT_GUN && ReloadingType == ReloadingTypes::Partial; }
  virtual bool IsKillstreakWeapon() const { return false; }
  virtual bool IsAutoshotForbidden() const;
  virtual bool IsAutoAimingAllowed() const { return true; }
  // The system name of the model that represents a type of weapon.
  static std::string_view GetSystemName(WeaponType type);

  // --- ammunition
  int MaxLoadedAmmo;
  int MaxAmmoReserve;  // includes the magazine
  int LoadedAmmo = 0;
  int AmmoReserve = 0;  // excludes the magazine
  ReloadingTypes ReloadingType;
  bool IsNeededToBoltAfterShot;
  bool HasAmmo() const { return LoadedAmmo != 0 || AmmoReserve != 0; }
  void RestoreAmmo();  // fills the magazine from MaxAmmoReserve; the rest is the reserve
  void ResetAmmo();    // fills the magazine, and sets the reserve to MaxAmmoReserve
  void ResetAmmoToZero();

  // --- times
  int ShotDurMSec, ReloadDurMSec;
  int BoltDurMSec = 850, BoltReloadDurMSec = 850;  // the bolt's part of ShotDurMSec and ReloadDurMSec
  int ShowingDurationMSec, HidingDurationMSec;
  int ZoomInDurationMSec, ZoomOutDurationMSec;

  // --- reach, in metres, and spread
  float ShortRange, MediumRange, LongRange;
  float MaxRange;  // the largest of the three ranges
  float Velocity;  // flight speed of its rocket, metres per tenth of a second
  ::WeaponSpread WeaponSpread;
  float Angle() const { return WeaponSpread.GetMaxSpread(); }
  virtual float ActualWeaponRangeForBots() const { return MaxRange; }

  // --- Values that weapon parts and other items change
  BattleAdditionalValues AVList;
  float SpeedValue = 1;           // factor on the holder's speed
  float Optics = 1;               // magnification of the sight; if it is 1 or less, the camera settings apply
  float Silence = 0;              // distance in metres at which enemies see the shot on their radar; 0: the default
  float RadarSqrDistance = 3600;  // within this squared distance, a shot shows on the enemies' radar

  virtual std::string ToString() const;

 protected:
  void ApplyAdditionalValues(const BattleAdditionalValues& values);
};

#pragma once

#include <cstdint>

#include "engine/base/Event.h"
#include "game/battle/contracts/SlotNumber.h"

class BattleWeapon;
class DropWeaponBehaviour;
class ProvisionBattleUnit;
class SupplyCaseBattleUnit;
enum class WeaponType : uint8_t;

// What the display shows of the player's aim.
struct CrosshairState {
  float RectSize = 0;  // canvas units: it opens with the spread
  bool HasShootTarget = false;
  bool ShowCancelZoomButton = false;
  bool ShowBoltFireButton = false;
};

// The local player's trigger finger: it turns his buttons into shots, zooms, reloads and changes of weapon.
class IShotController {
 public:
  virtual ~IShotController() = default;

  // --- driven by the body
  virtual void Spawn() = 0;
  virtual void Kill() = 0;
  virtual void Clean() = 0;
  virtual void CustomUpdate() = 0;  // in every frame of a life, after the fighter has moved and looked
  virtual void Block(bool block) = 0;
  virtual void ResetWeapon() = 0;
  // The server's echo of his shot, which takes the round. False when it took none.
  virtual bool OnShot(BattleWeapon& shootWeapon) = 0;

  // --- his buttons. The second one fires from the hip, whatever the options say.
  virtual void OnFirstShotButtonInputStart() = 0;
  virtual void OnFirstShotButtonInputEnd() = 0;
  virtual void OnSecondShotButtonInputStart() = 0;
  virtual void OnSecondShotButtonInputEnd() = 0;
  virtual void OnInputQuickShot() = 0;  // a quick strike has been asked for
  virtual bool TryToStartReloading() = 0;
  // By force it goes through while he is busy, and to an empty weapon.
  virtual bool ChangeWeapon(SlotNumber slot, bool forceChange) = 0;
  virtual void LaunchBooster() = 0;
  virtual void LaunchKillStreak(uint8_t slot) = 0;  // of his killstreaks
  virtual bool TryPlaceBattleUnit() = 0;            // what he has launched shall stand where he looks

  // --- what lies on the map, and what he lays there. Each answers whether the server was asked.
  virtual bool PickDroppedWeapon(const DropWeaponBehaviour& drop) = 0;
  virtual bool TakeSupplyCaseDrop(const SupplyCaseBattleUnit& supplyCase) = 0;
  virtual bool PickProvisionBattleUnit(const ProvisionBattleUnit& provision) = 0;
  virtual bool DropCurrentWeapon() = 0;

  // --- zoom
  virtual bool Zoom() const = 0;            // wanted; the camera follows
  virtual bool ProcessZoom(bool zoom) = 0;  // false: refused
  virtual void SetZoom(bool zoom) = 0;      // the same, with the event
  virtual bool IsAiming() const = 0;        // zoomed by the aim button, and not by the trigger
  virtual void SetIsAiming(bool isAiming) = 0;
  virtual void CancelZoom() = 0;
  // How much of the camera's sway, and of a shot's shake, is left at this zoom.
  virtual float GetCameraEffectMultiplier() const = 0;
  virtual float GetShotShakeEffectMultiplier() const = 0;

  // --- state
  virtual bool IsBusy() const = 0;
  virtual bool IsBoosterOrGrenadeBusy() const = 0;
  virtual bool IsBusyByColdWpnCtrl() const = 0;
  bool IsBusyWithAnything() const { return IsBusy() || IsBoosterOrGrenadeBusy() || IsBusyByColdWpnCtrl(); }
  virtual bool IsChanging() const = 0;  // a weapon is being drawn
  virtual bool IsLaunch() const = 0;    // the player has just asked for a booster
  virtual bool IsShooting() const = 0;  // the trigger is pulled
  virtual bool NeedToSetReloadingWhenShotTimigIsDone() const = 0;
  virtual int ShotCounter() const = 0;  // of this run of fire; it falls off quickly afterwards
  virtual int TotalShotIndexInCurrentBattle() const = 0;
  virtual CrosshairState Crosshair() const = 0;

  engine::Event<> OnZoomValueChangedEvent;
  engine::Event<> OnBoltComplete;
  engine::Event<WeaponType> OnSwitchWeaponStart;  // to a weapon of this type
  engine::Event<> OnShotKick;                     // a shot has left the barrel: the crosshair jumps
};

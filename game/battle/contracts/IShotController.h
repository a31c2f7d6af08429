#pragma once

#include <cstdint>

#include "engine/base/Event.h"
#include "game/battle/contracts/SlotNumber.h"

class BattleWeapon;
class DropWeaponBehaviour;
class ProvisionBattleUnit;
class SupplyCaseBattleUnit;
enum class WeaponType : uint8_t;

// What the HUD shows of the player's aim.
struct CrosshairState {
  float RectSize = 0;  // size in canvas units, which grows with the spread
  bool HasShootTarget = false;
  bool ShowCancelZoomButton = false;
  bool ShowBoltFireButton = false;
};

// Turns the local player's fire, zoom, reload and weapon buttons into actions.
class IShotController {
 public:
  virtual ~IShotController() = default;

  // --- Life cycle, called by the body
  virtual void Spawn() = 0;
  virtual void Kill() = 0;
  virtual void Clean() = 0;
  virtual void CustomUpdate() = 0;  // called in every frame while alive, after movement and look
  virtual void Block(bool block) = 0;
  virtual void ResetWeapon() = 0;  // ends what the weapon in hand is doing, such as a reload
  // Called when the server has confirmed a shot: removes the round from the magazine. Returns false if none was
  // removed.
  virtual bool OnShot(BattleWeapon& shootWeapon) = 0;

  // --- Buttons. The second shot button fires without aiming, whatever the options say.
  virtual void OnFirstShotButtonInputStart() = 0;
  virtual void OnFirstShotButtonInputEnd() = 0;
  virtual void OnSecondShotButtonInputStart() = 0;
  virtual void OnSecondShotButtonInputEnd() = 0;
  virtual void OnInputQuickShot() = 0;  // called when the player requests a quick melee attack
  virtual bool TryToStartReloading() = 0;
  // With `forceChange`, this also works while the player is busy, and also selects an empty weapon.
  virtual bool ChangeWeapon(SlotNumber slot, bool forceChange) = 0;
  virtual void LaunchBooster() = 0;
  virtual void LaunchKillStreak(uint8_t slot) = 0;  // index among the player's killstreaks
  virtual bool TryPlaceBattleUnit() = 0;            // places the launched unit where the player looks

  // --- Items on the map. Each returns whether a request was sent.
  virtual bool PickDroppedWeapon(const DropWeaponBehaviour& drop) = 0;
  virtual bool TakeSupplyCaseDrop(const SupplyCaseBattleUnit& supplyCase) = 0;
  virtual bool PickProvisionBattleUnit(const ProvisionBattleUnit& provision) = 0;
  virtual bool DropCurrentWeapon() = 0;

  // --- Zoom
  virtual bool Zoom() const = 0;            // whether zoom is wanted; the camera follows gradually
  virtual bool ProcessZoom(bool zoom) = 0;  // starts or ends the zoom; returns false if that is not possible now
  virtual void SetZoom(bool zoom) = 0;      // like ProcessZoom, and raises OnZoomValueChangedEvent
  virtual bool IsAiming() const = 0;        // zoomed by the aim button, not by the trigger
  virtual void SetIsAiming(bool isAiming) = 0;
  virtual void CancelZoom() = 0;
  // Factors for camera sway and for the shake of a shot at the current zoom.
  virtual float GetCameraEffectMultiplier() const = 0;
  virtual float GetShotShakeEffectMultiplier() const = 0;

  // --- State
  virtual bool IsBusy() const = 0;
  virtual bool IsBoosterOrGrenadeBusy() const = 0;
  virtual bool IsBusyByColdWpnCtrl() const = 0;
  bool IsBusyWithAnything() const { return IsBusy() || IsBoosterOrGrenadeBusy() || IsBusyByColdWpnCtrl(); }
  virtual bool IsChanging() const = 0;  // a weapon is being raised
  virtual bool IsLaunch() const = 0;    // the player has just requested a booster
  virtual bool IsShooting() const = 0;  // the trigger is held
  virtual bool NeedToSetReloadingWhenShotTimigIsDone() const = 0;
  virtual int ShotCounter() const = 0;  // number of shots in the current burst; decreases quickly after the burst
  virtual int TotalShotIndexInCurrentBattle() const = 0;
  virtual CrosshairState Crosshair() const = 0;

  engine::Event<> OnZoomValueChangedEvent;
  engine::Event<> OnBoltComplete;
  engine::Event<WeaponType> OnSwitchWeaponStart;  // the new weapon's type
  engine::Event<> OnShotKick;                     // a shot was fired; the crosshair kicks
};

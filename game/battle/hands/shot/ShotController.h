#pragma once

#include <memory>
#include <optional>

#include "game/battle/contracts/IShotController.h"
#include "game/battle/hands/shot/IShotProcessor.h"
#include "game/battle/weapons/BattleWeapon.h"
#include "game/core/config/Option.h"

// The folders below hands/ have the actions of a fighter's hands. This one has the local player's shots.

class BattleKillstreakBase;
class FirstLookColdWeaponController;
class IBattle;
class IFirstLookBattlePlayer;
class IHands;
class ISoldierController;
class LauncherWeapon;
struct PlayerMotionState;

// The local player's shots, zoom, reloads and weapon switches. Buttons only set flags. Each frame then updates the
// weapon and fires if possible. A shot is shown and heard at once, but its round is removed when the server confirms
// it.
class ShotController : public engine::Object, public IShotController, private IShotProcessor::Owner {
 public:
  static constexpr float LAUNCH_PERIOD = 1;  // seconds for which the player counts as busy after requesting a booster
  static constexpr float WEAPON_AUTO_CHANGE_PERIOD = 1;  // minimum seconds between two automatic switches
  // Shots that the counter loses per 1/60 s while the player does not shoot.
  static constexpr int SHOT_COUNTER_DECOY_SPEED = 4;

  // The body's other controllers may be created later, but before the first spawn.
  ShotController(IBattle& battle, IHands& hands);
  ~ShotController() override;

  void Spawn() override;
  void Kill() override;
  void Clean() override;
  void CustomUpdate() override;
  void Block(bool block) override { _isBlocked = block; }
  void ResetWeapon() override;
  bool OnShot(BattleWeapon& shootWeapon) override;

  void OnFirstShotButtonInputStart() override;
  void OnFirstShotButtonInputEnd() override;
  void OnSecondShotButtonInputStart() override;
  void OnSecondShotButtonInputEnd() override;
  void OnInputQuickShot() override;
  bool TryToStartReloading() override;
  bool ChangeWeapon(SlotNumber slot, bool forceChange) override;
  void LaunchBooster() override;
  void LaunchKillStreak(uint8_t slot) override;
  bool TryPlaceBattleUnit() override;
  bool PickDroppedWeapon(const DropWeaponBehaviour& drop) override;
  bool TakeSupplyCaseDrop(const SupplyCaseBattleUnit& supplyCase) override;
  bool PickProvisionBattleUnit(const ProvisionBattleUnit& provision) override;
  bool DropCurrentWeapon() override;

  bool Zoom() const override { return _zoom; }
  bool ProcessZoom(bool zoom) override;
  void SetZoom(bool zoom) override;
  bool IsAiming() const override { return _isAiming; }
  void SetIsAiming(bool isAiming) override;
  void CancelZoom() override;
  float GetCameraEffectMultiplier() const override;
  float GetShotShakeEffectMultiplier() const override;

  bool IsBusy() const override { return IsChanging() || IsLaunch() || _isBusy; }
  bool IsBoosterOrGrenadeBusy() const override;
  bool IsBusyByColdWpnCtrl() const override;
  bool IsChanging() const override;
  bool IsLaunch() const override;
  bool IsShooting() const override { return _shot; }
  bool NeedToSetReloadingWhenShotTimigIsDone() const override { return _needToSetReloadingWhenShotTimigIsDone; }
  int ShotCounter() const override { return static_cast<int>(_shotCounter); }
  int TotalShotIndexInCurrentBattle() const override { return _totalShotIndexInCurrentBattle; }
  CrosshairState Crosshair() const override { return _crosshair; }

 protected:
  IHands& Hands() const { return *_hands; }
  IFirstLookBattlePlayer& Player() const;
  ISoldierController& Soldier() const;
  BattleWeapon* CurrentWeapon() const;

  // --- Rules that depend on the kind of body
  virtual bool AreHandsFull() const;  // too busy to shoot
  virtual bool SupportsAutoShot(const BattleWeapon& weapon) const;
  virtual float CrosshairSize(const BattleWeapon& weapon, PlayerMotionState motion) const;
  virtual bool HasSights(const BattleWeapon& weapon) const;
  // Whether this killstreak prevents the use of boosters.
  virtual bool LeavesNoHandFree(const BattleKillstreakBase& killstreak) const;
  // Reloads the weapon or switches to another one. Called when the magazine is empty and the hands are free.
  virtual void ReplaceEmptyWeapon(const BattleWeapon& weapon);
  // Switches to another weapon instead of reloading, if the WeaponSwitchingRules say so. Returns false if the weapon is
  // kept.
  virtual bool ProcessWeaponAutoChange(const BattleWeapon& weapon);
  void ProcessChangeToNextWeapon();
  // Returns false if the last automatic switch was less than WEAPON_AUTO_CHANGE_PERIOD ago.
  bool SwitchAutomatically(SlotNumber slot);
  float SpreadAngle(const BattleWeapon& weapon, PlayerMotionState motion) const;  // degrees

  // --- Shots
  virtual void Fire(BattleWeapon& weapon);
  virtual void StopFire(BattleWeapon& weapon);
  virtual void ShowShot(const BattleWeapon& weapon);         // called when a shot has been sent
  virtual void OnShotConfirmed() { NotifyShotProcessor(); }  // called when the server has confirmed a shot
  void NotifyShotProcessor();
  virtual void WorkBolt(BattleWeapon& weapon);  // called after a reload

 private:
  // --- Shooting: ShotController.cpp
  void ProcessWeapon(BattleWeapon& weapon, bool wasTriggerPulled);
  bool FiresByItself(const BattleWeapon& weapon) const;
  bool PullTrigger(BattleWeapon& weapon);
  void FireRegular(BattleWeapon& weapon);
  void FireLauncher(LauncherWeapon& weapon);
  void UpdateShotProcessorByOptionsAndCurrentWeapon();
  void RequestShot(bool isOn) override;
  bool RequestZoom(bool isOn) override;
  void OnSlingshotAim() override { _crosshair.ShowCancelZoomButton = true; }
  void OnChangeLocalPlayerProcessor();
  void OnOptionChanged(OptionFieldType field, const OptionValue& oldValue);

  // --- Zoom, reloading and switching: ShotControllerActions.cpp
  bool AreHandsReserved() const;
  void ApplyZoom(bool zoom);
  void OnWeaponChangeMode(BattleWeapon& weapon, WeaponState prevMode, WeaponState mode);
  void SetAimWhileZoomed(bool aim);
  void Reload(const BattleWeapon& weapon);
  void OnWeaponHasBeenFullySwitched(BattleWeapon& weapon);
  void UpdateBoltAction(const BattleWeapon& weapon);
  bool ProcessAmmoCheck();
  void SwitchTo(uint8_t slotIndex, const BattleWeapon& weapon);
  void OnWeaponSwitchingHasBeenStarted(BattleWeapon& weapon, int finishTime);
  void OnWeaponSwitchingHasBeenFinished(BattleWeapon& weapon);

  const engine::Ref<IBattle> _battle;
  const engine::Ref<IHands> _hands;
  engine::Ref<FirstLookColdWeaponController> _coldWeaponCtrl;
  const ::OnWeaponChangeMode _onWeaponChangeMode;
  std::unique_ptr<IShotProcessor> _currentShotProcessor;  // null while a weapon is being raised
  bool _isProcessorForTouch = false;

  bool _shot = false, _zoom = false;  // whether the player wants to shoot, and to zoom
  // Whether the trigger was pulled since the last frame, because a click may be shorter than a frame. Stays true while
  // a shotgun loads round by round, and during the delay of auto-shot, until the weapon can fire.
  bool _wasTriggerPulled = false;
  bool _inputShotButtonState = false, _isAiming = false;
  bool _isBoosterRequested = false;  // requested during a weapon switch; waits until the hands are free
  bool _isReloadRequested = false;   // requested while the bolt is worked; waits for its end
  bool _isBusy = false, _isBlocked = false;
  // Set when the magazine is empty. The weapon is then reloaded or replaced: after the time of the last shot (first
  // flag), or in the next frame (second flag).
  bool _needToSetReloadingWhenShotTimigIsDone = false, _needToCheckAutoreloadingOrChangingToNextWeapon = false;
  float _lastLaunch = -LAUNCH_PERIOD, _lastWeaponAutoChangeTime = -WEAPON_AUTO_CHANGE_PERIOD;  // game time
  float _shotCounter = 0;
  int _totalShotIndexInCurrentBattle = 0;

  CrosshairState _crosshair;
};

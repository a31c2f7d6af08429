#pragma once

#include <memory>
#include <optional>

#include "game/battle/contracts/IShotController.h"
#include "game/battle/hands/shot/IShotProcessor.h"
#include "game/battle/weapons/BattleWeapon.h"
#include "game/core/config/Option.h"

// The folders below hands/ have what a fighter does with what he holds. This one has the local player's trigger.

class BattleKillstreakBase;
class FirstLookColdWeaponController;
class IBattle;
class IFirstLookBattlePlayer;
class IHands;
class ISoldierController;
class LauncherWeapon;
struct PlayerMotionState;

// The local player's shots, zoom, reloads and changes of weapon. A button only sets a wish; each frame then moves the
// weapon on and fires if it can. A shot is seen and heard at once, but its round goes with the server's echo.
class ShotController : public engine::Object, public IShotController, private IShotProcessor::Owner {
 public:
  static constexpr float LAUNCH_PERIOD = 1;              // seconds for which asking for a booster keeps him busy
  static constexpr float WEAPON_AUTO_CHANGE_PERIOD = 1;  // seconds between two changes that he did not ask for
  static constexpr int SHOT_COUNTER_DECOY_SPEED = 4;     // in a sixtieth of a second without shooting

  // The body's other controllers may be made later, before his first spawn.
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

  // --- the rules in which one kind of body differs from another
  virtual bool AreHandsFull() const;  // for the trigger
  virtual bool MayFireByItself(const BattleWeapon& weapon) const;
  virtual float CrosshairSize(const BattleWeapon& weapon, PlayerMotionState motion) const;
  virtual bool HasSights(const BattleWeapon& weapon) const;
  virtual bool LeavesNoHandFree(const BattleKillstreakBase& killstreak) const;  // for a booster
  // The magazine is empty, and nothing keeps him busy.
  virtual void ReplaceEmptyWeapon(const BattleWeapon& weapon);
  // False when he keeps it.
  virtual bool ProcessWeaponAutoChange(const BattleWeapon& weapon);
  void ProcessChangeToNextWeapon();
  bool ChangeByItself(SlotNumber slot);                                           // not so soon after the last time
  float SpreadAngle(const BattleWeapon& weapon, PlayerMotionState motion) const;  // degrees

  // --- a shot
  virtual void Fire(BattleWeapon& weapon);
  virtual void StopFire(BattleWeapon& weapon);
  virtual void FeelShot(const BattleWeapon& weapon);  // the shot has gone out
  virtual void OnEcho() { TellShotProcessor(); }      // and comes back
  void TellShotProcessor();
  virtual void WorkBolt(BattleWeapon& weapon);  // after reloading

 private:
  // --- firing: ShotController.cpp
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

  // --- zoom, reloading and switching: ShotControllerActions.cpp
  bool AreHandsPromised() const;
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
  std::unique_ptr<IShotProcessor> _currentShotProcessor;  // none while a weapon is being drawn

  bool _shot = false, _zoom = false;  // the player's wishes
  bool _wasTriggerPulled = false;     // since the last frame: a click may be over before the next
  bool _inputShotButtonState = false, _isAiming = false;
  bool _isBoosterWished = false;  // asked for while he changed his weapon, it waits for his hands
  bool _isReloadWished = false;   // and this for the bolt
  bool _isBusy = false, _isBlocked = false;
  // The magazine is empty: what follows is decided when the last shot's time is over, or in the next frame.
  bool _needToSetReloadingWhenShotTimigIsDone = false, _needToCheckAutoreloadingOrChangingToNextWeapon = false;
  float _lastLaunch = -LAUNCH_PERIOD, _lastWeaponAutoChangeTime = -WEAPON_AUTO_CHANGE_PERIOD;  // game time
  float _shotCounter = 0;
  int _totalShotIndexInCurrentBattle = 0;

  CrosshairState _crosshair;
  float _cachedAspectFactor;
};

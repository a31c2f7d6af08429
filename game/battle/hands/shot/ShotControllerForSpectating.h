/*
 * Lets callers use IShotController for a user who only watches, without asking whether he plays.
 * Actions do nothing or report failure, and the queries about busy hands, zoom and shooting answer
 * no. Only the aiming flag is real state: it is stored as given and returned.
 */
#pragma once

#include "engine/base/Object.h"
#include "game/battle/contracts/IShotController.h"

// The shot controller of a spectator, who never shoots, zooms, reloads or switches weapons.
class ShotControllerForSpectating : public engine::Object, public IShotController {
 public:
  void Spawn() override {}
  void Kill() override {}
  void Clean() override {}
  void CustomUpdate() override {}
  void Block(bool) override {}
  void ResetWeapon() override {}
  bool OnShot(BattleWeapon&) override { return false; }

  void OnFirstShotButtonInputStart() override {}
  void OnFirstShotButtonInputEnd() override {}
  void OnSecondShotButtonInputStart() override {}
  void OnSecondShotButtonInputEnd() override {}
  void OnInputQuickShot() override {}
  bool TryToStartReloading() override { return false; }
  // Even a forced change is refused, so a caller must not take force as a promise of success.
  bool ChangeWeapon(SlotNumber, bool) override { return false; }
  void LaunchBooster() override {}
  void LaunchKillStreak(uint8_t) override {}
  bool TryPlaceBattleUnit() override { return false; }
  bool PickDroppedWeapon(const DropWeaponBehaviour&) override { return false; }
  bool TakeSupplyCaseDrop(const SupplyCaseBattleUnit&) override { return false; }
  bool PickProvisionBattleUnit(const ProvisionBattleUnit&) override { return false; }
  bool DropCurrentWeapon() override { return false; }

  // Stays false even while IsAiming returns true. The two are independent here, whereas
  // ShotController drops an aiming state that disagrees with its zoom.
  bool Zoom() const override { return false; }
  bool ProcessZoom(bool) override { return false; }
  void SetZoom(bool) override {}
  bool IsAiming() const override { return _isAiming; }
  void SetIsAiming(bool isAiming) override { _isAiming = isAiming; }
  void CancelZoom() override {}
  // Anything multiplied by this 0 vanishes, while ShotController returns 1 without zoom.
  float GetCameraEffectMultiplier() const override { return 0; }
  float GetShotShakeEffectMultiplier() const override { return 0; }

  bool IsBusy() const override { return false; }
  bool IsBoosterOrGrenadeBusy() const override { return false; }
  bool IsBusyByColdWpnCtrl() const override { return false; }
  bool IsChanging() const override { return false; }
  bool IsLaunch() const override { return false; }
  bool IsShooting() const override { return false; }
  bool NeedToSetReloadingWhenShotTimigIsDone() const override { return false; }
  int ShotCounter() const override { return 0; }
  int TotalShotIndexInCurrentBattle() const override { return 0; }
  CrosshairState Crosshair() const override { return {}; }

 private:
  bool _isAiming = false;
};

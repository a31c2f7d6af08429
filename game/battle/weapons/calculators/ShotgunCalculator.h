#pragma once

#include "game/battle/weapons/calculators/TargetDelayCalculator.h"

// Calculator for all shotguns. A shot casts one ray for each pellet, always with the spread of a first shot.
//
// A shotgun that loads round by round sends a request for each round. Its states are Reloading;
// PartiallyReloadedAndCanMadeShot, when it may fire for a moment; and WaitingForPartialReloadingContinuing, when the
// player's client requests the next round.
class ShotgunCalculator : public TargetDelayCalculator {
 public:
  static constexpr int SHOTGUN_BULLET_COUNT = 8;
  static constexpr int DELAY_BETWEEN_SINGLE_AMMO_LOADING_TO_SHOOT_MSEC = 100;

  ShotgunCalculator(BattleWeapon& weapon, IBattlePlayer& owner, IBattle& battle);

  void UpdateWeapon() override;
  bool CanFire() override;
  std::optional<Shot> Fire(const PlayerMotionState& motionState, const engine::SceneObject& shotOrigin,
                           const engine::SceneObject* customOrigin, engine::Ray& originalRay) override;
  Shot BotFire(const PlayerMotionState& motionState, const engine::SceneObject& shotOrigin,
               const WeaponSpreadModification& spreadModification) override;
  bool CheckIfCanHitTarget(const engine::SceneObject& shotOrigin, ScanResult& scanResult) override;
  bool CheckIfCanHitTargetForBot(BotSight sight) override;
  bool HasInvalidTarget() const override;
  bool IsReloading() const override;
  void StartReloading() override;
  bool InterruptReloading() override;

 private:
  bool BoltsAfterThisShot() const override;
  void UpdatePartialReloading();

  ScanResult _scanResult;
  int _timeWhenReloadingStartingWillFinish = 0, _timeWhenShotWindowWillFinish = 0;
};

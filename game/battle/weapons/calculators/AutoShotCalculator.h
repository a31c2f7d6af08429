#pragma once

#include "game/battle/weapons/calculators/TargetDelayCalculator.h"

// Calculator for the local player's ordinary firearms. After the player has pulled the trigger, the weapon counts as on
// target until it fires.
class AutoShotCalculator : public TargetDelayCalculator {
 public:
  AutoShotCalculator(BattleWeapon& weapon, IBattlePlayer& owner, IBattle& battle);

  bool CanFire() override { return RequestDelayedShot(); }
  std::optional<Shot> Fire(const PlayerMotionState& motionState, const engine::SceneObject& shotOrigin,
                           const engine::SceneObject* customOrigin, engine::Ray& originalRay) override;
  bool CheckIfCanHitTarget(const engine::SceneObject& shotOrigin, ScanResult& scanResult) override;
  bool CheckIfCanHitTargetForBot(BotSight sight) override;

 protected:
  bool RequestDelayedShot();  // returns true once the delay is over

 private:
  bool _shot = false;  // the trigger was pulled, and the shot has not been fired yet
};

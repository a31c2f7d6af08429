#pragma once

#include "game/battle/weapons/calculators/TargetDelayCalculator.h"

// The local player's ordinary firearms. A shot that he has asked for counts as on target until it is fired.
class AutoShotCalculator : public TargetDelayCalculator {
 public:
  AutoShotCalculator(BattleWeapon& weapon, IBattlePlayer& owner, IBattle& battle);

  bool CanFire() override { return AskForShot(); }
  std::optional<Shot> Fire(const PlayerMotionState& motionState, const engine::SceneObject& shotOrigin,
                           const engine::SceneObject* customOrigin, engine::Ray& originalRay) override;
  bool CheckIfCanHitTarget(const engine::SceneObject& shotOrigin, ScanResult& scanResult) override;
  bool CheckIfCanHitTargetForBot(BotSight sight) override;

 protected:
  bool AskForShot();  // true once the delay is over

 private:
  bool _shot = false;  // asked for, and not yet fired
};

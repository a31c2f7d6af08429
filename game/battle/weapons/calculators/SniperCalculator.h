#pragma once

#include "game/battle/weapons/calculators/AutoShotCalculator.h"

// Calculator for all sniper rifles. A rifle with a bolt builds up its aiming delay only through the sight, and restarts
// it after each shot.
class SniperCalculator : public AutoShotCalculator {
 public:
  using AutoShotCalculator::AutoShotCalculator;

  void SetZoom(bool isOn) override;
  bool CanFire() override;
  bool CanFireBot() override { return _delaySec == 0 ? CanFire() : RequestDelayedShot(); }
  std::optional<Shot> Fire(const PlayerMotionState& motionState, const engine::SceneObject& shotOrigin,
                           const engine::SceneObject* customOrigin, engine::Ray& originalRay) override;
  float GetTargetTime() const override;

 private:
  bool FiresByItself() const override;
  bool IsAimingAtTarget() const override { return _canHitTarget && (_zoom || !BoltsAfterThisShot()); }
  bool BoltsAfterThisShot() const override;
};

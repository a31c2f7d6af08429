#pragma once

#include "game/battle/weapons/calculators/WeaponCalculator.h"

// Base class for weapons that can fire by themselves. With auto-shot on, a delay builds up while the crosshair is on an
// enemy. When it is complete, the state is TargetReady. If the player pulls the trigger earlier, the weapon waits for
// the rest of the delay in the state ReadyShotDelay.
class TargetDelayCalculator : public WeaponCalculator {
 public:
  void UpdateWeapon() override;
  float GetTargetTime() const override;

 protected:
  static constexpr float kBotAimDegrees = 10;  // a bot's aim counts as on target within this angle

  // `missingDelaySec`: the delay in seconds if the weapon has no shot settings.
  TargetDelayCalculator(BattleWeapon& weapon, IBattlePlayer& owner, IBattle& battle, float missingDelaySec);

  virtual bool FiresByItself() const;
  virtual bool IsAimingAtTarget() const { return _canHitTarget; }
  virtual bool BoltsAfterThisShot() const { return false; }

  float DelayProgress() const { return _delaySec > 0 ? _targetTime / _delaySec : 0; }
  bool KeepDelayIf(bool hasTarget);  // if `hasTarget` is false, resets the delay; returns `hasTarget`

  float _delaySec;
  float _targetTime = 0;  // seconds of the delay that have built up

 private:
  void UpdateShotDelay();
};

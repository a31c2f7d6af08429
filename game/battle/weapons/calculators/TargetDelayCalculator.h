#pragma once

#include "game/battle/weapons/calculators/WeaponCalculator.h"

// What the weapons share that can fire by themselves. With auto-shot on, a delay builds up while the crosshair rests on
// an enemy, and the weapon is then TargetReady. A trigger that is pulled earlier waits for the rest, in ReadyShotDelay.
class TargetDelayCalculator : public WeaponCalculator {
 public:
  void UpdateWeapon() override;
  float GetTargetTime() const override;

 protected:
  static constexpr float kBotAimDegrees = 10;  // within which a bot is on his target

  // `missingDelaySec` holds for a weapon without shot settings.
  TargetDelayCalculator(BattleWeapon& weapon, IBattlePlayer& owner, IBattle& battle, float missingDelaySec);

  virtual bool FiresByItself() const;
  virtual bool IsAimingAtTarget() const { return _canHitTarget; }
  virtual bool BoltsAfterThisShot() const { return false; }

  float BuiltUpShare() const { return _delaySec > 0 ? _targetTime / _delaySec : 0; }
  bool KeepDelayIf(bool hasTarget);  // answers its argument

  float _delaySec;
  float _targetTime = 0;  // seconds that have built up

 private:
  void UpdateShotDelay();
};

/*
 * Builds up the auto-shot delay and turns it into state changes. Target checks in the derived
 * classes call KeepDelayIf, which clears the delay when the target is lost, and UpdateWeapon
 * reacts to the result.
 */
#include "game/battle/weapons/calculators/TargetDelayCalculator.h"

#include <algorithm>

#include "engine/base/Time.h"
#include "game/battle/config/WeaponShotAssetData.h"
#include "game/core/config/OptionsManager.h"

using namespace engine;
using enum WeaponState;

TargetDelayCalculator::TargetDelayCalculator(BattleWeapon& weapon, IBattlePlayer& owner, IBattle& battle,
                                             float missingDelaySec)
    : WeaponCalculator(weapon, owner, battle),
      _delaySec(ShotSettings() ? ShotSettings()->autoShotDelay : missingDelaySec) {}

bool TargetDelayCalculator::FiresByItself() const {
  return OptionsManager::EnableAutoshot();
}

void TargetDelayCalculator::UpdateWeapon() {
  switch (CurrentState()) {
    case ReadyToShooting:
      if (!FiresByItself()) {
        if (!BoltsAfterThisShot()) _targetTime = _delaySec;
        break;
      }
      // Without a target, only the reported progress drops to 0 here. KeepDelayIf is what clears
      // the time itself.
      IsAimingAtTarget() ? UpdateShotDelay() : OnTargetDelayUpdate(0);
      // The exact comparison works because std::min returns _delaySec itself at the end.
      if (_delaySec > 0 && _targetTime == _delaySec) SetState(TargetReady);
      break;
    case ReadyShotDelay:
      UpdateShotDelay();
      if (_targetTime == _delaySec) SetState(TargetReady);
      break;
    case TargetReady:
      // KeepDelayIf has cleared the delay, so the target is lost and the weapon must aim again.
      if (FiresByItself() && _targetTime == 0) SetState(ReadyToShooting);
      break;
    case Shooting:
      UpdateShooting(BoltsAfterThisShot());
      break;
    default:
      WeaponCalculator::UpdateWeapon();
  }
}

void TargetDelayCalculator::UpdateShotDelay() {
  // Without auto-shot there is nothing to wait for, so the delay is complete after one update.
  _targetTime = FiresByItself() ? std::min(_targetTime + Time::UnscaledDelta(), _delaySec) : _delaySec;
  OnTargetDelayUpdate(DelayProgress());
}

float TargetDelayCalculator::GetTargetTime() const {
  return OptionsManager::EnableAutoshot() ? DelayProgress() : 0;
}

bool TargetDelayCalculator::KeepDelayIf(bool hasTarget) {
  _canHitTarget = hasTarget;
  if (!hasTarget) _targetTime = 0;
  return hasTarget;
}

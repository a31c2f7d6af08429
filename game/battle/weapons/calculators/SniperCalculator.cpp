/*
 * Adapts the auto-shot delay to rifles with a bolt, which lose the built-up delay on each shot and
 * each zoom change.
 */
#include "game/battle/weapons/calculators/SniperCalculator.h"

#include "game/battle/weapons/BattleWeapon.h"
#include "game/core/config/OptionsManager.h"

using namespace engine;

bool SniperCalculator::BoltsAfterThisShot() const {
  // Unlike a shotgun, a rifle bolts whatever its loaded ammunition.
  return _weapon.IsNeededToBoltAfterShot;
}

bool SniperCalculator::FiresByItself() const {
  return OptionsManager::EnableAutoshot() && !(OptionsManager::ManualShootingMode() && BoltsAfterThisShot());
}

void SniperCalculator::SetZoom(bool isOn) {
  _zoom = isOn;
  if (BoltsAfterThisShot()) _targetTime = 0;
}

bool SniperCalculator::CanFire() {
  // Without a delay, UpdateWeapon never goes from ReadyToShooting to TargetReady by itself, so the
  // ordinary check has to decide.
  if (_delaySec == 0) return WeaponCalculator::CanFire();
  return FiresByItself() ? CurrentState() == WeaponState::TargetReady : RequestDelayedShot();
}

std::optional<Shot> SniperCalculator::Fire(const PlayerMotionState& motionState, const SceneObject& shotOrigin,
                                           const SceneObject* customOrigin, Ray& originalRay) {
  if (BoltsAfterThisShot()) _targetTime = 0;
  return AutoShotCalculator::Fire(motionState, shotOrigin, customOrigin, originalRay);
}

float SniperCalculator::GetTargetTime() const {
  // A rifle with a bolt reports its progress even when auto-shot is off.
  return OptionsManager::EnableAutoshot() || BoltsAfterThisShot() ? DelayProgress() : 0;
}

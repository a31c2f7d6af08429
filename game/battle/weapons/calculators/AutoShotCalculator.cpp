#include "game/battle/weapons/calculators/AutoShotCalculator.h"

#include <algorithm>

using namespace engine;
using enum WeaponState;

AutoShotCalculator::AutoShotCalculator(BattleWeapon& weapon, IBattlePlayer& owner, IBattle& battle)
    : TargetDelayCalculator(weapon, owner, battle, 1) {}

bool AutoShotCalculator::RequestDelayedShot() {
  if (CurrentState() == ReadyToShooting) {
    _shot = true;
    SetState(ReadyShotDelay);
  }
  return CurrentState() == TargetReady;
}

std::optional<Shot> AutoShotCalculator::Fire(const PlayerMotionState& motionState, const SceneObject& shotOrigin,
                                             const SceneObject* customOrigin, Ray& originalRay) {
  _shot = false;
  return WeaponCalculator::Fire(motionState, shotOrigin, customOrigin, originalRay);
}

bool AutoShotCalculator::CheckIfCanHitTarget(const SceneObject& shotOrigin, ScanResult& scanResult) {
  // A weapon switch, a reload or a death has cancelled the shot.
  if (CurrentState() != ReadyShotDelay && CurrentState() != TargetReady) _shot = false;
  const bool hasTarget = WeaponCalculator::CheckIfCanHitTarget(shotOrigin, scanResult);
  // After the player has pulled the trigger, the delay continues even without a target. In a burst, only the first shot
  // has a delay.
  if (_shot || ShotCount() > 0) return hasTarget || _shot;
  return KeepDelayIf(hasTarget);
}

bool AutoShotCalculator::CheckIfCanHitTargetForBot(BotSight sight) {
  return KeepDelayIf(
      std::ranges::any_of(sight, [](const SeenTarget& seen) { return seen.AngleToTarget < kBotAimDegrees; }));
}

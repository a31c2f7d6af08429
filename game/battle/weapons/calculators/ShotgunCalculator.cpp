/*
 * Fires several pellets per shot and adds the states of round-by-round loading to the auto-shot
 * delay of the base class. UpdateWeapon handles the loading states itself and passes the others
 * on. CanFire may start the delay instead of allowing the shot, and UpdateWeapon then completes
 * it. CheckIfCanHitTarget stores its scan, which HasInvalidTarget reads later.
 */
#include "game/battle/weapons/calculators/ShotgunCalculator.h"

#include <algorithm>

#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/contracts/IBattle.h"
#include "game/battle/weapons/BattleWeapon.h"
#include "game/battle/weapons/calculators/WeaponSpreadCalculator.h"

using namespace engine;
using enum WeaponState;

ShotgunCalculator::ShotgunCalculator(BattleWeapon& weapon, IBattlePlayer& owner, IBattle& battle)
    : TargetDelayCalculator(weapon, owner, battle, 0) {}

bool ShotgunCalculator::BoltsAfterThisShot() const {
  // With exactly one round loaded, the shot ends without a bolt.
  return _weapon.IsNeededToBoltAfterShot && _weapon.LoadedAmmo != 1;
}

void ShotgunCalculator::UpdateWeapon() {
  const WeaponState state = CurrentState();
  if (state == ReloadingStarting) {
    if (IsPast(_timeWhenReloadingStartingWillFinish)) SetState(Reloading);
  } else if (state == Reloading && _weapon.ReloadingType == BaseWeapon::ReloadingTypes::Partial) {
    UpdatePartialReloading();
  } else if (state == PartiallyReloadedAndCanMadeShot) {
    // UpdateWeapon does not leave WaitingForPartialReloadingContinuing; a call such as
    // ProcessReloadingData or InterruptReloading has to.
    if (IsPast(_timeWhenShotWindowWillFinish)) SetState(WaitingForPartialReloadingContinuing);
  } else {
    TargetDelayCalculator::UpdateWeapon();
  }
}

void ShotgunCalculator::UpdatePartialReloading() {
  if (!IsPast(TimeWhenReloadingWillBeFinished())) return;
  _timeWhenShotWindowWillFinish = BattleTimeMSec() + DELAY_BETWEEN_SINGLE_AMMO_LOADING_TO_SHOOT_MSEC;
  // With 3 of 8 rounds loaded and 5 in reserve, loading goes on. A full magazine or an empty
  // reserve ends it, and the weapon is ready at once.
  const bool goesOn = _weapon.LoadedAmmo < _weapon.MaxLoadedAmmo && _weapon.AmmoReserve > 0;
  SetState(goesOn ? PartiallyReloadedAndCanMadeShot : ReadyToShooting);
}

bool ShotgunCalculator::CanFire() {
  const WeaponState state = CurrentState();
  if (state != ReadyToShooting) return state == TargetReady || state == PartiallyReloadedAndCanMadeShot;
  // With auto-shot on, the first call only starts the delay and returns false. A later call
  // succeeds once UpdateWeapon has reached TargetReady.
  if (FiresByItself()) SetState(ReadyShotDelay);
  return !FiresByItself();
}

std::optional<Shot> ShotgunCalculator::Fire(const PlayerMotionState& motionState, const SceneObject& shotOrigin,
                                            const SceneObject* customOrigin, Ray& originalRay) {
  using namespace WeaponSpreadCalculator;
  StopFire();
  originalRay = AimOf(shotOrigin, customOrigin);
  const float maxDegrees = CalculateSpreadAngle(0, _weapon.WeaponSpread, motionState);
  Shot shot;
  for (int pellet = 0; pellet < SHOTGUN_BULLET_COUNT; ++pellet) {
    // The pellet number takes the place of the shot count, so each pellet reads its own spread
    // value.
    const float degrees = maxDegrees * SpreadFraction(pellet, _battle->WpnSpreadRandomArray());
    const Ray ray = Tilt(originalRay, customOrigin ? *customOrigin : shotOrigin, degrees);
    const RaycastHit hit = Cast(ray);
    // The first pellet supplies the shot's hit point and rotation. All pellets add their targets,
    // so one enemy can be listed several times.
    if (pellet == 0) shot = ShotAlong(ray, hit);
    AddTarget(shot, hit);
  }
  StartShotTime();
  return shot;
}

// A bot's shotgun has the same spread as a player's, so the spread modification is ignored.
Shot ShotgunCalculator::BotFire(const PlayerMotionState& motionState, const SceneObject& shotOrigin,
                                const WeaponSpreadModification&) {
  Ray aim;
  // Dereferencing is valid because Fire returns a shot on every path.
  return *Fire(motionState, shotOrigin, nullptr, aim);
}

bool ShotgunCalculator::CheckIfCanHitTarget(const SceneObject& shotOrigin, ScanResult& scanResult) {
  scanResult = _scanResult = Scan(shotOrigin);
  // HoldTarget keeps a lost target for a moment, so a brief slip of the aim does not reset the
  // delay.
  const bool hasTarget = HoldTarget(_scanResult.HasTarget && _scanResult.DistanceToTarget < _weapon.MaxRange);
  // After the player has pulled the trigger, the delay continues even without a target.
  return CurrentState() == ReadyShotDelay ? hasTarget : KeepDelayIf(hasTarget);
}

bool ShotgunCalculator::CheckIfCanHitTargetForBot(BotSight sight) {
  return KeepDelayIf(std::ranges::any_of(sight, [this](const SeenTarget& seen) {
    return seen.AngleToTarget < kBotAimDegrees && seen.DistanceToTarget < _weapon.MaxRange;
  }));
}

bool ShotgunCalculator::HasInvalidTarget() const {
  // Tells an enemy that is seen but too far away from no enemy at all.
  return _scanResult.HasTarget && _scanResult.DistanceToTarget > _weapon.MaxRange;
}

bool ShotgunCalculator::IsReloading() const {
  // The pauses between two rounds count as reloading too, so InterruptReloading also works there.
  return WeaponCalculator::IsReloading() || CurrentState() == PartiallyReloadedAndCanMadeShot ||
         CurrentState() == WaitingForPartialReloadingContinuing;
}

void ShotgunCalculator::StartReloading() {
  // Three tenths of the reload time, at most 250 ms: 600 gives 180, while 2000 would give 600 and
  // is cut to 250.
  _timeWhenReloadingStartingWillFinish = BattleTimeMSec() + Clamp(_weapon.ReloadDurMSec * 3 / 10, 1, 250);
  WeaponCalculator::StartReloading();
}

bool ShotgunCalculator::InterruptReloading() {
  if (!IsReloading() && CurrentState() != Bolt) return false;
  StopReloading();
  return true;
}

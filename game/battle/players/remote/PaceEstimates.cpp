/*
 * Turns positions and shots into rates. The speed is sampled once per period, whereas the fire
 * rate adds up the gaps between shots until there are enough for an average.
 */
#include "game/battle/players/remote/PaceEstimates.h"

#include "engine/base/Time.h"
#include "game/battle/weapons/BaseWeapon.h"

using namespace engine;

void SpeedEstimate::Calculate(const Vec3& position) {
  constexpr float kPeriodSeconds = 0.25f;
  if (Time::UnscaledNow() <= _nextSampleTime) return;
  // Without the height, jumping and falling do not count as speed.
  const Vec3 onGround{position.x, 0, position.z};
  _speed = Distance(onGround, std::exchange(_lastPosition, onGround)) / kPeriodSeconds;
  _nextSampleTime = Time::UnscaledNow() + kPeriodSeconds;
}

void FirerateEstimate::Calculate(const BaseWeapon& shotWpn) {
  const float interval = static_cast<float>(shotWpn.ShotDurMSec) * 0.001f;
  const float before = std::exchange(_lastShotTime, Time::UnscaledNow()), gap = _lastShotTime - before;
  ++_totalShotCount;
  _current = interval > 0 ? 1 / interval : 0;
  if (before <= 0) return;

  // A longer gap ends the burst and clears the sums. At an interval of 100 ms, shots 150 ms apart
  // still belong together.
  if (gap < 2 * interval) {
    constexpr int kShotsPerEstimate = 10;
    const int magazine = shotWpn.MaxLoadedAmmo;
    // A magazine of 7 gives 3 shots, and one of 1 gives 1.
    const int period = shotWpn.LoadedAmmo >= kShotsPerEstimate ? kShotsPerEstimate
                       : magazine / 2 > 0                      ? magazine / 2
                                                               : magazine;
    _totalShootingTime += gap;
    if (_totalShootingTime <= 0 || period <= 0 || _totalShotCount % period != 0) return;
    _approximate = static_cast<float>(_totalShotCount) / _totalShootingTime;
  }
  _totalShotCount = 0;
  _totalShootingTime = 0;
}

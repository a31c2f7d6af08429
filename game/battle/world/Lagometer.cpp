/*
 * Counts movements and the late ones among them; the first report after an interval has run out
 * publishes their percentage as `LagValue` and begins the next interval.
 */
#include "game/battle/world/Lagometer.h"

#include "engine/base/Time.h"

using namespace engine;

void Lagometer::Restart() {
  Reset();
  LagValue = -1;
}

void Lagometer::Reset() {
  _resetTime = Time::TickCount() + UPDATE_INTERVAL;
  // Starting at 1 keeps the divisor in Report above zero.
  _delayedPackagesCount = _packagesCount = 1;
}

void Lagometer::Report(int delta, int ping) {
  if (Time::TickCount() >= _resetTime) {
    const float share = static_cast<float>(_delayedPackagesCount) / static_cast<float>(_packagesCount);
    LagValue = _packagesCount > MIN_PACKAGE_COUNT_PER_INTERVAL ? static_cast<int>(share * 100) : -1;
    Reset();
  }
  if (ping >= NORMAL_PING) return;
  if (delta > DELAY_LIMIT) ++_delayedPackagesCount;
  ++_packagesCount;
}

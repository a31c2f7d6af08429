#pragma once

#include "engine/base/Time.h"
#include "game/battle/world/navigation/MapWaypointsManager.h"

// The position of a plane on its path. The flight lasts as long as the killstreak.
class PlaneRun {
 public:
  // Starts at the point of the path that is nearest to `from`, so that a client that takes over the plane continues its
  // flight.
  PlaneRun(const FlightPath& way, float durationSec, const engine::Vec3& from) : _way(way), _durationSec(durationSec) {
    constexpr int kSteps = 100;
    for (int step = 1; step <= kSteps; ++step) {
      const float progress = static_cast<float>(step) / kSteps;
      if (Distance(way.GetPosition(progress), from) < Distance(way.GetPosition(_progress), from)) _progress = progress;
    }
  }

  const FlightPath& Way() const { return _way; }
  float DurationSec() const { return _durationSec; }
  float Progress() const { return _progress; }  // starts at 0; continues past 1 until the server removes the plane
  engine::Vec3 Advance() {
    _progress += engine::Time::Delta() / _durationSec;
    return _way.GetPosition(_progress);
  }

 private:
  const FlightPath _way;
  const float _durationSec;
  float _progress = 0;
};

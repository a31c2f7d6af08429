#pragma once

#include "engine/base/Time.h"
#include "game/battle/world/navigation/MapWaypointsManager.h"

// A plane's flight along its way, in the time that its killstreak lasts.
class PlaneRun {
 public:
  // A client that takes the plane over goes on from where it is.
  PlaneRun(const FlightPath& way, float durationSec, const engine::Vec3& from) : _way(way), _durationSec(durationSec) {
    constexpr int kSteps = 100;
    for (int step = 1; step <= kSteps; ++step) {
      const float progress = static_cast<float>(step) / kSteps;
      if (Distance(way.GetPosition(progress), from) < Distance(way.GetPosition(_progress), from)) _progress = progress;
    }
  }

  const FlightPath& Way() const { return _way; }
  float DurationSec() const { return _durationSec; }
  float Progress() const { return _progress; }  // from 0; it flies on past 1, until the server ends it
  engine::Vec3 Advance() {
    _progress += engine::Time::Delta() / _durationSec;
    return _way.GetPosition(_progress);
  }

 private:
  const FlightPath _way;
  const float _durationSec;
  float _progress = 0;
};

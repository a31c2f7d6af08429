#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Math.h"

struct TimeSpaceTransform {
  engine::Vec3 Position;
  int64_t TimeStamp = 0;  // milliseconds
  bool Grounded = false;
};

// The recent positions of a moving object, for showing it with a delay.
class TimeSpaceCurve {
 public:
  static constexpr int TIME_BACK = 100;  // delay between reaching a position and showing it, milliseconds

  TimeSpaceCurve() { _curve.reserve(64); }

  void Push(const engine::Vec3& position, bool isGrounded, int64_t time) {
    _curve.push_back({position, time + TIME_BACK, isGrounded});
  }
  // Returns the first sample that is due at `time` or later, or else the last one. Removes the samples that it skips.
  // The list must not be empty.
  TimeSpaceTransform Pop(int64_t time) {
    auto due = _curve.begin();
    if (due->TimeStamp >= time) return *due;
    while (due->TimeStamp < time && due + 1 != _curve.end()) ++due;
    const TimeSpaceTransform sample = *due;
    _curve.erase(_curve.begin(), due + 1);
    return sample;
  }
  void Clear() { _curve.clear(); }
  size_t Count() const { return _curve.size(); }

 private:
  std::vector<TimeSpaceTransform> _curve;
};

#pragma once

#include <cstdint>
#include <vector>

#include "engine/base/Math.h"

struct TimeSpaceTransform {
  engine::Vec3 Position;
  int64_t TimeStamp = 0;  // milliseconds
  bool Grounded = false;
};

// The last places of something that moves, for whoever shows it a little late.
class TimeSpaceCurve {
 public:
  static constexpr int TIME_BACK = 100;  // milliseconds from when a place is reached until it is due

  TimeSpaceCurve() { _curve.reserve(64); }

  void Push(const engine::Vec3& position, bool isGrounded, int64_t time) {
    _curve.push_back({position, time + TIME_BACK, isGrounded});
  }
  // The first place that is due at this time or later, or else the last. Those that it passes are forgotten. There must
  // be one.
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

#pragma once

#include <cmath>

#include "engine/base/Math.h"
#include "engine/base/Time.h"

// The fraction of the remaining distance to cover in this frame (exponential smoothing), if `share` is the fraction for
// a frame of 1/60 second.
inline float SmoothingFactor(float share, float deltaSeconds = engine::Time::Delta()) {
  return 1 - std::pow(1 - engine::Clamp01(share), deltaSeconds * 60);
}

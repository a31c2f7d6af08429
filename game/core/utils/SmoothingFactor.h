#pragma once

#include <cmath>

#include "engine/base/Math.h"
#include "engine/base/Time.h"

// How much of its way something covers in this frame that covers `share` of it in each sixtieth of a second.
inline float SmoothingFactor(float share, float deltaSeconds = engine::Time::Delta()) {
  return 1 - std::pow(1 - engine::Clamp01(share), deltaSeconds * 60);
}

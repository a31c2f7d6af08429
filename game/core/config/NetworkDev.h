#pragma once

#include "engine/base/Enum.h"

// How the movement of remote players is interpolated between two updates. The last mode continues its easing when the
// next update is late.
ENGINE_ENUM(NetworkInterpolationMode, uint8_t, BEZIER_LINEAR_IN = 1, SMOOTH_LINEAR_IN, SMOOTH_LINEAR_IN_EX);

// Settings of each room for moves that are sent one by one, not in snapshots.
struct NetworkDev {
  static inline int TPS = 100;  // despite its name, the milliseconds between two moves
  static inline NetworkInterpolationMode InterpolationMode = NetworkInterpolationMode::SMOOTH_LINEAR_IN_EX;
};

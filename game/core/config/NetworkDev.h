#pragma once

#include "engine/base/Enum.h"

// How the movement of remote players is interpolated between two updates. The last mode continues its easing when the
// next update is late.
ENGINE_ENUM(NetworkInterpolationMode, uint8_t, BEZIER_LINEAR_IN = 1, SMOOTH_LINEAR_IN, SMOOTH_LINEAR_IN_EX);

// How moves are sent and displayed in rooms without ENABLE_SIM_TICK. Each room sets these values.
struct NetworkDev {
  static inline int TPS = 100;  // despite its name, the milliseconds between two moves
  static inline NetworkInterpolationMode InterpolationMode = NetworkInterpolationMode::SMOOTH_LINEAR_IN_EX;
};

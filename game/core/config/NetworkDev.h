#pragma once

#include "engine/base/Enum.h"

// How others' fighters move between two reports. The last one goes on easing when no newer report has come.
ENGINE_ENUM(NetworkInterpolationMode, uint8_t, BEZIER_LINEAR_IN = 1, SMOOTH_LINEAR_IN, SMOOTH_LINEAR_IN_EX);

// What each room says about the moves that travel one by one, outside of snapshots.
struct NetworkDev {
  static inline int TPS = 100;  // despite its name, the milliseconds between two moves
  static inline NetworkInterpolationMode InterpolationMode = NetworkInterpolationMode::SMOOTH_LINEAR_IN_EX;
};

#pragma once

#include <LinearMath/btVector3.h>

#include <cstring>

#include "engine/base/Math.h"

namespace engine {

// Three floats for SIMD operations.
using Lanes = float __attribute__((vector_size(16)));

inline Lanes LanesOf(const Vec3& v) {
  return Lanes{v.x, v.y, v.z, 0};
}
inline Lanes LanesOf(const btVector3& v) {
  Lanes lanes;
  std::memcpy(&lanes, v.m_floats, sizeof lanes);  // `v` may be unaligned
  return lanes;
}

}  // namespace engine

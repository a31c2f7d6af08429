/*
 * Compares vectors by the distance between them, which must be below the tolerance.
 */
#pragma once

#include <gtest/gtest.h>

#include "engine/base/Math.h"

inline void ExpectNear(const engine::Vec3& a, const engine::Vec3& b, float within = 1e-3f) {
  EXPECT_LT(Distance(a, b), within) << a.ToString() << " is not " << b.ToString();
}

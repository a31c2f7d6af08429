/*
 * Holds a transform as plain values, with a scale that starts at one, not zero.
 */
#pragma once

#include "engine/base/Math.h"
#include "engine/describe/ClassInfo.h"

struct TransformSerializationSet {
  engine::Vec3 position;
  engine::Vec3 rotation;  // degrees
  engine::Vec3 scale{1, 1, 1};
  static void Describe(engine::ClassBuilder<TransformSerializationSet>& is);
};

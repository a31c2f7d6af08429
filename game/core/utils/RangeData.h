#pragma once

#include "engine/describe/ClassInfo.h"

// A value may lie between these two.
template <class T>
struct RangeData {
  T from{};
  T to{};
  static void Describe(engine::ClassBuilder<RangeData>& is) {
    is.Field("from", &RangeData::from);
    is.Field("to", &RangeData::to);
  }
};

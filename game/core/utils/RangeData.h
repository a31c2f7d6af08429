#pragma once

#include "engine/describe/ClassInfo.h"

// A value may lie between these two.
template <class T>
struct RangeData {
  T from{};
  T to{};
  static void Describe(engine::ClassBuilder<RangeData>& is) { is.template Fields<&RangeData::from, &RangeData::to>(); }
};

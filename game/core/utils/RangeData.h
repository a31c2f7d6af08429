#pragma once

#include "engine/describe/ClassInfo.h"

// A range from `from` to `to`.
template <class T>
struct RangeData {
  T from{};
  T to{};
  static void Describe(engine::ClassBuilder<RangeData>& is) { is.template Fields<&RangeData::from, &RangeData::to>(); }
};

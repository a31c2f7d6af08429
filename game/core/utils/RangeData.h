#pragma once

// A value may lie between these two.
template <class T>
struct RangeData {
  T from{};
  T to{};
};

#pragma once

#include <algorithm>
#include <vector>

#include "engine/base/Math.h"

// This folder interpolates the movement of remote objects. It shows them with a small delay, so that there are always
// two updates to interpolate between.

// The latest updates in order of arrival, newest first. Allocates memory only in its constructor.
template <class Report>
class ReportBuffer {
 public:
  explicit ReportBuffer(int capacity) : _reports(capacity) {}

  int Count() const { return _count; }
  bool IsEmpty() const { return _count == 0; }
  bool IsFull() const { return _count == std::ssize(_reports); }
  Report& operator[](int index) { return _reports[index]; }
  const Report& operator[](int index) const { return _reports[index]; }
  void Clear() { _count = 0; }

  // Inserts an update. If the buffer is full, the last one is dropped.
  void Insert(const Report& report, int index = 0) {
    if (index >= std::ssize(_reports)) return;
    if (!IsFull()) ++_count;
    std::shift_right(_reports.begin() + index, _reports.begin() + _count, 1);
    _reports[index] = report;
  }

  struct Span {
    const Report &older, &newer;
    float fraction;  // position between the two updates, 0 to 1; negative before the oldest one
  };
  // The two updates around `time`. `timeOf` is the member that has an update's time. The buffer must not be empty.
  Span UpdatesAround(int time, auto timeOf) const {
    int index = 0;
    while (index < _count - 1 && _reports[index].*timeOf > time) ++index;
    const Report &older = _reports[index], &newer = _reports[std::max(index - 1, 0)];
    const int gap = newer.*timeOf - older.*timeOf;
    return {older, newer, gap < 1 ? 0 : static_cast<float>(time - older.*timeOf) / static_cast<float>(gap)};
  }

 private:
  std::vector<Report> _reports;
  int _count = 0;
};

// Interpolates angles in degrees (0 to 360) along the shorter arc. `t` is not clamped.
inline float Clerp(float start, float finish, float t) {
  if (std::abs(finish - start) <= std::abs(std::min(start, finish) + 360 - std::max(start, finish))) {
    return engine::LerpUnclamped(start, finish, t);
  }
  const float around =
      finish > start ? engine::LerpUnclamped(start + 360, finish, t) : engine::LerpUnclamped(start, finish + 360, t);
  return around > 360 ? around - 360 : around;
}
inline engine::Vec3 Clerp(const engine::Vec3& start, const engine::Vec3& finish, float t) {
  return {Clerp(start.x, finish.x, t), Clerp(start.y, finish.y, t), Clerp(start.z, finish.z, t)};
}

#pragma once

#include <algorithm>
#include <vector>

#include "engine/base/Math.h"

// This folder shows what others move: it plays their reports a little behind the clock, so that there are two to blend.

// The latest reports in the order of their arrival, the newest first. It allocates only when it is made.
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

  // When it is full, the last one drops out.
  void Insert(const Report& report, int index = 0) {
    if (index >= std::ssize(_reports)) return;
    if (!IsFull()) ++_count;
    std::shift_right(_reports.begin() + index, _reports.begin() + _count, 1);
    _reports[index] = report;
  }

  struct Span {
    const Report &older, &newer;
    float fraction;  // below 0 before the oldest report
  };
  // The two between which this time lies, by the member that holds theirs. It must not be empty.
  Span Around(int time, auto timeOf) const {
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

// Blends degrees within 0..360 the short way round. `t` is not clamped.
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

#pragma once

#include <compare>

#include "engine/base/Math.h"

// Lines, segments and points as plain values.

struct Line;

struct SegmentLine {
  engine::Vec3 from, to;
  // Caution: sets `to` to the line's normalised direction, which is not a point on the line.
  static SegmentLine From(const Line& line);
};

struct Line {
  engine::Vec3 from, direction;
  // Caution: sets `direction` to the direction from the world's origin to `segment.to`, not from `segment.from`.
  static Line From(const SegmentLine& segment) { return {segment.from, segment.to.Normalized()}; }
};

inline SegmentLine SegmentLine::From(const Line& line) {
  return {line.from, line.direction.Normalized()};
}

// A segment with a point on it. Comparisons use the distance from that point to a goal.
struct SegLineWithDivider {
  SegmentLine line;
  float distanceToGoal = 0;
  engine::Vec3 dividerOnLine;

  SegLineWithDivider(const SegmentLine& segment, const engine::Vec3& divider, const engine::Vec3& goal)
      : line(segment), distanceToGoal(Distance(divider, goal)), dividerOnLine(divider) {}
  std::partial_ordering operator<=>(const SegLineWithDivider& other) const {
    return distanceToGoal <=> other.distanceToGoal;
  }
};

struct LineWithDivider {
  Line line;
  engine::Vec3 dividerOnLine;
  static LineWithDivider From(const SegLineWithDivider& segment) {
    return {Line::From(segment.line), segment.dividerOnLine};
  }
};

// A point that is compared by its distance to a goal.
struct DistanceSortedVector3 {
  engine::Vec3 position;
  float sortDistance = 0;

  DistanceSortedVector3(const engine::Vec3& point, const engine::Vec3& sortGoal)
      : position(point), sortDistance(Distance(point, sortGoal)) {}
  std::partial_ordering operator<=>(const DistanceSortedVector3& other) const {
    return sortDistance <=> other.sortDistance;
  }
};

namespace Math3d {

// `direction` must have length 1.
constexpr engine::Vec3 ProjectPointOnLine(const engine::Vec3& linePoint, const engine::Vec3& direction,
                                          const engine::Vec3& point) {
  return linePoint + direction * Dot(point - linePoint, direction);
}

// `point` must lie on the line through both ends. Returns 0 if it is between them, 1 if it is at `p1` or before it, and
// 2 if it is beyond `p2`.
constexpr int PointOnWhichSideOfLineSegment(const engine::Vec3& p1, const engine::Vec3& p2, const engine::Vec3& point) {
  if (Dot(point - p1, p2 - p1) <= 0) return 1;
  return (point - p1).SqrLength() <= (p2 - p1).SqrLength() ? 0 : 2;
}

inline engine::Vec3 ProjectPointOnLineSegment(const engine::Vec3& p1, const engine::Vec3& p2,
                                              const engine::Vec3& point) {
  const engine::Vec3 onLine = ProjectPointOnLine(p1, (p2 - p1).Normalized(), point);
  const int side = PointOnWhichSideOfLineSegment(p1, p2, onLine);
  return side == 0 ? onLine : side == 1 ? p1 : p2;
}

}  // namespace Math3d

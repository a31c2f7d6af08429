#pragma once

#include <array>
#include <span>
#include <vector>

#include "engine/base/Math.h"

// Bezier curves in space: quadratic ones have one control point, cubic ones two. On the curve, t is 0 to 1; other
// values extrapolate.
namespace BezierSampler {

using engine::Vec3;

// The point at `t` on a curve from `p0` to `p1`, with the control point `t0`.
Vec3 cubeBezier2(const Vec3& p0, const Vec3& p1, const Vec3& t0, float t);
// The point at `t` on a curve from `p0` to `p3`, with the control points `p1` and `p2`.
Vec3 Evaluation(float t, const Vec3& p0, const Vec3& p1, const Vec3& p2, const Vec3& p3);

// Return `iterations` points at equal steps of t, including the start but not the end.
std::vector<Vec3> GetBezier2Points(const Vec3& p0, const Vec3& p1, const Vec3& p2, int iterations);
std::vector<Vec3> GetBezier3Points(const Vec3& p0, const Vec3& p1, const Vec3& p2, const Vec3& p3, int iterations);
// Like GetBezier3Points, but without the start.
std::vector<Vec3> MakeBezierPoints(const Vec3& p0, const Vec3& p1, const Vec3& p2, const Vec3& p3, int division);

// Returns start, control point and end of a quadratic curve that approximates a path. Returns zeros if the path has
// fewer than three points.
std::array<Vec3, 3> PointsToBezier2(std::span<const Vec3> path);
// Returns the point with the greatest distance from the straight line between the first and the last point.
Vec3 GetHigherVector(std::span<const Vec3> points);

// The approximate length of a cubic curve. Short curves of a few metres are measured along their control points.
float BezierSingleLength(const std::array<Vec3, 4>& points);

// The component-wise maximum.
constexpr Vec3 ExpandBy(const Vec3& current, const Vec3& optosite) {
  return {std::max(current.x, optosite.x), std::max(current.y, optosite.y), std::max(current.z, optosite.z)};
}

}  // namespace BezierSampler

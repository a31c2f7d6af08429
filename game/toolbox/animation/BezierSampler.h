#pragma once

#include <array>
#include <span>
#include <vector>

#include "engine/base/Math.h"

// Curves through space: quadratic ones bend towards one control point, cubic ones towards two. Along a curve t runs
// from 0 to 1; it may go beyond.
namespace BezierSampler {

using engine::Vec3;

// From p0 to p1.
Vec3 cubeBezier2(const Vec3& p0, const Vec3& p1, const Vec3& t0, float t);
// From p0 to p3.
Vec3 Evaluation(float t, const Vec3& p0, const Vec3& p1, const Vec3& p2, const Vec3& p3);

// So many points at equal steps of t, from the start on and without the end.
std::vector<Vec3> GetBezier2Points(const Vec3& p0, const Vec3& p1, const Vec3& p2, int iterations);
std::vector<Vec3> GetBezier3Points(const Vec3& p0, const Vec3& p1, const Vec3& p2, const Vec3& p3, int iterations);
// The same without the start.
std::vector<Vec3> MakeBezierPoints(const Vec3& p0, const Vec3& p1, const Vec3& p2, const Vec3& p3, int division);

// Start, control point and end of a quadratic curve that comes near a path of three points or more; zeros for fewer.
std::array<Vec3, 3> PointsToBezier2(std::span<const Vec3> path);
// The point that lies farthest from the straight way between the first and the last one.
Vec3 GetHigherVector(std::span<const Vec3> points);

// A cubic curve's length, roughly: curves of a few metres are measured by their control points.
float BezierSingleLength(const std::array<Vec3, 4>& points);

// The greater of each component.
constexpr Vec3 ExpandBy(const Vec3& current, const Vec3& optosite) {
  return {std::max(current.x, optosite.x), std::max(current.y, optosite.y), std::max(current.z, optosite.z)};
}

}  // namespace BezierSampler

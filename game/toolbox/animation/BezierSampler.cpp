/*
 * Samples, approximates and measures Bezier curves. The point lists share one loop with different
 * ranges of t, and the two functions on paths share FindFarthest. Lengths are found by halving a
 * curve until its control points are a close enough measure.
 */
#include "game/toolbox/animation/BezierSampler.h"

using namespace engine;

namespace {

// With first 1, count 3 and steps 4, t is 0.25, 0.5 and 0.75. A count of 0 or less gives an empty
// list.
template <class Curve>
std::vector<Vec3> Sample(int first, int count, int steps, const Curve& curve) {
  std::vector<Vec3> points;
  for (int i = 0; i < count; ++i) points.push_back(curve(static_cast<float>(first + i) / static_cast<float>(steps)));
  return points;
}

struct Farthest {
  Vec3 point, offset;
};
// Finds the point that is farthest from the straight line between the first and the last point. Point i of n is
// compared with the position at i / n of the line. `offset` is the vector from this position to the farthest of the
// points before it.
Farthest FindFarthest(std::span<const Vec3> points) {
  Farthest farthest{points.front(), {}};
  float greatest = 0;
  for (size_t i = 1; i < points.size(); ++i) {
    const Vec3 onStraightLine =
        Lerp(points.front(), points.back(), static_cast<float>(i) / static_cast<float>(points.size()));
    const float distance = Distance(points[i], onStraightLine);
    if (distance <= greatest) continue;
    greatest = distance;
    farthest = {points[i], farthest.point - onStraightLine};
  }
  return farthest;
}

}  // namespace

Vec3 BezierSampler::cubeBezier2(const Vec3& p0, const Vec3& p1, const Vec3& t0, float t) {
  const float rest = 1 - t;
  return p0 * (rest * rest) + t0 * (2 * t * rest) + p1 * (t * t);
}

Vec3 BezierSampler::Evaluation(float t, const Vec3& p0, const Vec3& p1, const Vec3& p2, const Vec3& p3) {
  const float rest = 1 - t;
  return p0 * (rest * rest * rest) + p1 * (3 * t * rest * rest) + p2 * (3 * t * t * rest) + p3 * (t * t * t);
}

std::vector<Vec3> BezierSampler::GetBezier2Points(const Vec3& p0, const Vec3& p1, const Vec3& p2, int iterations) {
  // cubeBezier2 takes the control point after both ends, so p1 and p2 change places.
  return Sample(0, iterations, iterations, [&](float t) { return cubeBezier2(p0, p2, p1, t); });
}
std::vector<Vec3> BezierSampler::GetBezier3Points(const Vec3& p0, const Vec3& p1, const Vec3& p2, const Vec3& p3,
                                                  int iterations) {
  return Sample(0, iterations, iterations, [&](float t) { return Evaluation(t, p0, p1, p2, p3); });
}
std::vector<Vec3> BezierSampler::MakeBezierPoints(const Vec3& p0, const Vec3& p1, const Vec3& p2, const Vec3& p3,
                                                  int division) {
  return Sample(1, division, division + 1, [&](float t) { return Evaluation(t, p0, p1, p2, p3); });
}

std::array<Vec3, 3> BezierSampler::PointsToBezier2(std::span<const Vec3> path) {
  if (path.size() < 3) return {};
  const Farthest farthest = FindFarthest(path);
  // For the path (0, 0, 0), (1, 2, 0), (2, 0, 0) the middle point is farthest and the offset is
  // (-0.67, 0, 0), so the control point becomes (1.67, 3, 0).
  return {path.front(), farthest.point * Vec3{1, 1.5f, 1} - farthest.offset, path.back()};
}

// Needs at least one point, since front() of an empty span is undefined.
Vec3 BezierSampler::GetHigherVector(std::span<const Vec3> points) {
  return FindFarthest(points).point;
}

float BezierSampler::BezierSingleLength(const std::array<Vec3, 4>& points) {
  const auto& [p0, p1, p2, p3] = points;
  const Vec3 first = p0 - p1, second = p2 - p1, third = p3 - p2;
  const float length = first.Length() + second.Length() + third.Length();
  const Vec3 middle = second.Normalized();
  // `first` points back to the start, so on a straight curve its product with `middle` is -1, and
  // fabs makes it 1. The sum is then 2; two right angles give 0 and a length limit of 32.
  const float straightness = std::fabs(Dot(first.Normalized(), middle)) + std::fabs(Dot(third.Normalized(), middle));
  if (straightness > 1.98f || length < (4 - straightness) * 8) return length;

  const Vec3 a = (p0 + p1) / 2, b = (p1 + p2) / 2, c = (p2 + p3) / 2;
  const Vec3 left = (a + b) / 2, right = (b + c) / 2, half = (left + right) / 2;
  // Both halves meet at the point for t = 0.5. Each has a shorter control polygon than the whole,
  // so the recursion ends.
  return BezierSingleLength({p0, a, left, half}) + BezierSingleLength({half, right, c, p3});
}

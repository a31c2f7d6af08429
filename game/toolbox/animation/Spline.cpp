/*
 * Stores a path as a flat list of points and evaluates and edits it as a chain of cubic curves.
 * Neighbouring segments share an anchor, so an open path has 3n + 1 points and a closed one 3n,
 * its last segment borrowing point 0. The editing methods rely on anchors staying at multiples of
 * three, which is why segments are added and removed in groups of three points.
 */
#include "game/toolbox/animation/Spline.h"

#include "engine/base/Log.h"
#include "game/toolbox/animation/BezierSampler.h"

using namespace engine;

// Both are written because `position()` prefers the object; the stored position takes over when
// there is none.
void SplinePoint::SetPosition(const Vec3& position) {
  ownPosition = position;
  if (anchorTransform) anchorTransform->SetPosition(position);
}

Spline::Spline(const Vec3& center)
    : points{{center - Vec3::Right()},
             {center + Vec3{-0.5f, 0.5f, 0}},
             {center + Vec3{0.5f, -0.5f, 0}},
             {center + Vec3::Right()}} {}

Vec3 Spline::operator[](int index) const {
  if (Has(index)) return points[index].position();
  Log::Error("Index ({0}) is more than points count ({1}) or less zero", index, pointsCount());
  return {};
}

// In a closed spline of 6 points, segment 1 uses the points 3, 4, 5 and 0. The check for an empty
// list prevents a modulo by zero in `LoopIndex`.
std::array<Vec3, 4> Spline::GetSegmentPoints(int segment) const {
  const int first = segment * 3;
  return {(*this)[first], (*this)[first + 1], (*this)[first + 2], (*this)[points.empty() ? 0 : LoopIndex(first + 3)]};
}

Vec3 Spline::EvaluateBezier(float progress) const {
  if (segmentsCount() == 0) return {};
  const float along = progress * static_cast<float>(segmentsCount());
  // With two segments, progress 0.75 gives 1.5: segment 1 at 0.5. Progress 1 gives 2, which the
  // clamp turns into segment 1 at 1, the end of the path.
  const int segment = Clamp(FloorToInt(along), 0, segmentsCount() - 1);
  const auto [p0, p1, p2, p3] = GetSegmentPoints(segment);
  return BezierSampler::Evaluation(along - static_cast<float>(segment), p0, p1, p2, p3);
}

void Spline::InsertPoints(int index, std::span<const Vec3> positions) {
  index = Clamp(index, 0, pointsCount());
  for (const Vec3& position : positions) points.insert(points.begin() + index++, {position});
}

// Removes the whole range or, if part of it lies outside the list, nothing.
void Spline::RemovePoints(int startIndex, int count) {
  if (count > 0 && Has(startIndex) && Has(startIndex + count - 1)) {
    points.erase(points.begin() + startIndex, points.begin() + startIndex + count);
  }
}

void Spline::AddSegment(const Vec3& anchorPosition) {
  // Mirrors the last control point about the last anchor, so the path continues without a kink.
  // This expects the list to end with an anchor, as in an open spline.
  const Vec3 handle = (*this)[pointsCount() - 1] * 2 - (*this)[pointsCount() - 2];
  InsertPoints(pointsCount(), std::array{handle, (anchorPosition + handle) / 2, anchorPosition});
}

void Spline::InsertSegment(const Vec3& anchorPosition, int segmentIndex) {
  // Inserts between the segment's two control points: for segment 0, the new anchor gets index 3
  // and the old second control point moves from 2 to 5.
  InsertPoints(segmentIndex * 3 + 2, std::array{Vec3(), anchorPosition, Vec3()});
}

void Spline::RemoveSegment(int anchorIndex) {
  if (pointsCount() <= (isClosed ? 8 : 5)) return;
  // Point 3 becomes the first anchor. Its incoming control point is point 2, which is about to be
  // removed, so the last point takes over that position.
  if (anchorIndex == 0 && isClosed) points.back().SetPosition((*this)[2]);
  const bool isEnd = !isClosed && anchorIndex == pointsCount() - 1;
  // With 7 points in an open spline, anchor 0 removes points 0 to 2, anchor 3 removes 2 to 4, and
  // anchor 6 removes 4 to 6.
  RemovePoints(anchorIndex == 0 ? 0 : anchorIndex - (isEnd ? 2 : 1), 3);
}

void Spline::MovePoint(int index, const Vec3& position) {
  const Vec3 before = (*this)[index];
  if (!Has(index)) return;
  // Null beyond the ends of an open spline; a closed one wraps around, so the neighbour before
  // point 0 is the last point.
  const auto near = [&](int other) { return Has(other) || isClosed ? &points[LoopIndex(other)] : nullptr; };
  if (index % 3 == 0) {
    for (SplinePoint* handle : {near(index - 1), near(index + 1)}) {
      // For control point 2 the step is 1: its anchor is 3 and the opposite point 4. For 4 the
      // step is -1, which leads to 3 and 2.
      if (handle) handle->SetPosition(handle->position() + position - before);
    }
  } else if (const int step = index % 3 == 2 ? 1 : -1; SplinePoint* const opposite = near(index + 2 * step)) {
    opposite->SetPosition(near(index + step)->position() * 2 - before);
  }
  points[index].SetPosition(position);
}

ENGINE_DESCRIBE(SplinePoint) {
  is.Field("position", &SplinePoint::ownPosition);
  is.Fields<&SplinePoint::anchorTransform>();
}
ENGINE_DESCRIBE(Spline) {
  is.Fields<&Spline::points, &Spline::isClosed>();
}
ENGINE_DESCRIBE(SplineComponent) {
  is.Fields<&SplineComponent::spline>();
}

#pragma once

#include <array>
#include <span>
#include <vector>

#include "engine/describe/ClassInfo.h"
#include "engine/scene/SceneObject.h"

// A fixed position, or the position of an object.
struct SplinePoint {
  engine::Vec3 ownPosition;
  engine::Ref<engine::SceneObject> anchorTransform;

  engine::Vec3 position() const { return anchorTransform ? anchorTransform->Position() : ownPosition; }
  void SetPosition(const engine::Vec3& position);
  static void Describe(engine::ClassBuilder<SplinePoint>& is);
};

// A path of cubic Bezier curves. Every third point, starting with the first, is an anchor on the path. The two points
// between neighbouring anchors are the control points of that segment.
class Spline {
 public:
  explicit Spline(const engine::Vec3& center = {});  // one segment, two metres long

  std::vector<SplinePoint> points;
  bool isClosed = false;  // true: the last segment returns to the first anchor

  int pointsCount() const { return static_cast<int>(points.size()); }
  int segmentsCount() const { return pointsCount() / 3; }
  int LoopIndex(int index) const { return (index + pointsCount()) % pointsCount(); }
  engine::Vec3 operator[](int index) const;  // if out of range, logs an error and returns zero
  std::array<engine::Vec3, 4> GetSegmentPoints(int segment) const;
  // The position at `progress`, from 0 (start) to 1 (end). Each segment takes the same part of this range.
  engine::Vec3 EvaluateBezier(float progress) const;

  void InsertPoints(int index, std::span<const engine::Vec3> positions);
  void RemovePoints(int startIndex, int count);
  void AddSegment(const engine::Vec3& anchorPosition);  // continues in the direction of the last segment
  void InsertSegment(const engine::Vec3& anchorPosition, int segmentIndex);
  void RemoveSegment(int anchorIndex);  // an open spline keeps at least one segment, a closed one two
  // Moving an anchor also moves its two control points. Moving a control point also moves the one on the other side of
  // the anchor, to the mirror image of the moved point's previous position.
  void MovePoint(int index, const engine::Vec3& position);

  static void Describe(engine::ClassBuilder<Spline>& is);

 private:
  bool Has(int index) const { return index >= 0 && index < pointsCount(); }
};

class SplineComponent : public engine::Component {
 public:
  Spline spline;
  static void Describe(engine::ClassBuilder<SplineComponent>& is);
};

#pragma once

#include <array>
#include <span>
#include <vector>

#include "engine/describe/ClassInfo.h"
#include "engine/scene/SceneObject.h"

// A place of its own, or that of an object.
struct SplinePoint {
  engine::Vec3 ownPosition;
  engine::Ref<engine::SceneObject> anchorTransform;

  engine::Vec3 position() const { return anchorTransform ? anchorTransform->Position() : ownPosition; }
  void SetPosition(const engine::Vec3& position);
  static void Describe(engine::ClassBuilder<SplinePoint>& is);
};

// A path of cubic curves. Every third point, from the first on, is an anchor that it passes; the two between two
// anchors shape that segment.
class Spline {
 public:
  explicit Spline(const engine::Vec3& center = {});  // one segment, two metres wide

  std::vector<SplinePoint> points;
  bool isClosed = false;  // the last segment leads back to the first anchor

  int pointsCount() const { return static_cast<int>(points.size()); }
  int segmentsCount() const { return pointsCount() / 3; }
  int LoopIndex(int index) const { return (index + pointsCount()) % pointsCount(); }
  engine::Vec3 operator[](int index) const;  // zero, with an error, outside them
  std::array<engine::Vec3, 4> GetSegmentPoints(int segment) const;
  engine::Vec3 EvaluateBezier(float progress) const;  // 0..1, of which each segment has an equal share

  void InsertPoints(int index, std::span<const engine::Vec3> positions);
  void RemovePoints(int startIndex, int count);
  void AddSegment(const engine::Vec3& anchorPosition);  // goes on as the last one has ended
  void InsertSegment(const engine::Vec3& anchorPosition, int segmentIndex);
  void RemoveSegment(int anchorIndex);  // an open one keeps one segment, a closed one two
  // An anchor takes its two handles along; a handle's opposite one mirrors where it has been.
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

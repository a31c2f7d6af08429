#pragma once

#include "engine/render/Visual.h"

namespace engine {

// A ribbon along points that always faces the main camera. Width, colour and texture are interpolated from the first to
// the last point.
class Band : public Visual {
 public:
  float startWidth = 0.1f, endWidth = 0.1f;  // metres
  Color startColor, endColor;

  Mesh* DrawnMesh() const override;
  const Material& PlainMaterial() const override { return Material::PlainUnlit(); }
  static void Describe(ClassBuilder<Band>& is);

 private:
  // The points of the ribbon, which DrawnPlace transforms to world space.
  virtual std::vector<Vec3> DrawnPoints() const = 0;

  mutable Mesh _mesh;
};

// A line between given points.
class LineRenderer : public Band {
 public:
  std::vector<Vec3> points;
  bool usesWorldSpace = true;  // false: the points are in the object's space and move with it

  const Mat4& DrawnPlace() const override;
  static void Describe(ClassBuilder<LineRenderer>& is);

 private:
  std::vector<Vec3> DrawnPoints() const override { return points; }
};

// The path of its object during the last `seconds`, from the current position backwards.
class TrailRenderer : public Band {
 public:
  float seconds = 5;
  float minDistance = 0.1f;  // metres between two points

  void Clear() { _past.clear(); }

  const Mat4& DrawnPlace() const override;
  void OnEnable() override;
  void OnLateFrame() override;
  static void Describe(ClassBuilder<TrailRenderer>& is);

 private:
  struct PastPoint {
    Vec3 point;
    float time;
  };
  std::vector<Vec3> DrawnPoints() const override;

  std::vector<PastPoint> _past;  // oldest first
};

}  // namespace engine

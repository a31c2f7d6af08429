#pragma once

#include "engine/render/Visual.h"

namespace engine {

// A band along points that turns its flat side to the main camera. Its width and colour run evenly from the first point
// to the last, and so does its picture.
class Band : public Visual {
 public:
  float startWidth = 0.1f, endWidth = 0.1f;  // metres
  Color startColor, endColor;

  Mesh* DrawnMesh() const override;
  const Material& PlainMaterial() const override { return Material::PlainFlat(); }
  static void Describe(ClassBuilder<Band>& is);

 private:
  // Where DrawnPlace puts them.
  virtual std::vector<Vec3> DrawnPoints() const = 0;

  mutable Mesh _mesh;
};

// A line between points that somebody sets.
class LineRenderer : public Band {
 public:
  std::vector<Vec3> points;
  bool usesWorldSpace = true;  // else the points move with the object

  const Mat4& DrawnPlace() const override;
  static void Describe(ClassBuilder<LineRenderer>& is);

 private:
  std::vector<Vec3> DrawnPoints() const override { return points; }
};

// The way that its object has gone, from where it is now back to where it was some seconds ago.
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
  struct Past {
    Vec3 point;
    float time;
  };
  std::vector<Vec3> DrawnPoints() const override;

  std::vector<Past> _past;  // the oldest first
};

}  // namespace engine

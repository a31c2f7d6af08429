#pragma once

#include <vector>

#include "engine/render/Mesh.h"

namespace engine {

// Finds the opaque triangles that may show in a picture of one sample a pixel. A driver without a GPU works on every
// corner that it is given, on the calling thread, and most of a map's are turned away, out of sight, between the
// pixels or behind a wall. Part of the renderer.
class TriangleCuller {
 public:
  void Begin(const Mat4& viewProjection, float nearPlane, int width, int height);

  struct Sides {
    bool isTwoSided = false, isMirrored = false, liesInFront = false;
  };
  // A mesh at its place, and then any of its parts. Parts are numbered as they come, from 0.
  void AddMesh(const Mesh& mesh, const Mat4& place);
  void AddPart(int part, const Sides& sides);

  // Drops the small triangles that lie behind large ones. A gap of less than kCell pixels between those may be missed.
  void Finish();
  static constexpr int kCell = 3;

  // What is left of all parts, as indices into their meshes.
  const std::vector<uint32_t>& Indices() const { return _indices; }
  struct Stretch {
    int first = 0, count = 0;
  };
  Stretch Kept(int part) const { return _kept[part]; }

 private:
  struct Point {
    float x, y, ahead;  // pixels times `ahead`, and metres
    float pixelX, pixelY;
    uint32_t beyond;  // a bit for each side of the view
  };
  struct Candidate {
    const uint32_t* corners;
    float nearness;                    // 1 over the nearest corner's metres ahead; infinite: nothing hides it
    int16_t left, bottom, right, top;  // the grid's points around it
  };
  void AddWall(const Point& a, const Point& b, const Point& c);
  bool IsHidden(const Candidate& triangle) const;

  Mat4 _toPixels;
  float _nearPlane = 0, _width = 0, _height = 0;
  const Mesh* _mesh = nullptr;
  std::vector<Point> _points;  // of its corners

  int _columns = 0, _rows = 0;
  std::vector<float> _walls;  // the nearness of the large triangles, at every kCell pixels

  std::vector<Candidate> _candidates;
  std::vector<size_t> _partEnds;
  std::vector<uint32_t> _indices;
  std::vector<Stretch> _kept;
};

}  // namespace engine

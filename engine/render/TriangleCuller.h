#pragma once

#include <vector>

#include "engine/render/Mesh.h"

namespace engine {

// Finds the opaque triangles that may be visible. Without a GPU, the driver processes every vertex on the calling
// thread, although most of a map's triangles are out of view, smaller than a pixel or behind a wall. Only for images
// with one sample for each pixel. Used only by the renderer.
class TriangleCuller {
 public:
  void Begin(const Mat4& viewProjection, float nearPlane, int width, int height);

  struct Sides {
    bool isTwoSided = false, isMirrored = false, liesInFront = false;
  };
  // Sets the mesh for the following calls of AddPart.
  void AddMesh(const Mesh& mesh, const Mat4& place);
  void AddPart(int part, const Sides& sides);  // `part`: index in the mesh

  // Drops the small triangles that are behind large ones. May overlook gaps between the large ones that are narrower
  // than kCellPixels.
  void Finish();
  static constexpr int kCellPixels = 3;

  // The remaining triangles of all parts, as indices into their meshes.
  const std::vector<uint32_t>& Indices() const { return _indices; }
  struct Stretch {
    int first = 0, count = 0;
  };
  // The range in Indices() for one call of AddPart: `part` is 0 for the first call, 1 for the second.
  Stretch Kept(int part) const { return _kept[part]; }

 private:
  struct Point {
    float x, y, ahead;  // pixels multiplied by `ahead`, which is the distance in metres
    float pixelX, pixelY;
    uint32_t beyond;  // one bit for each side of the view, set if the point lies outside of that side
  };
  struct Candidate {
    const uint32_t* corners;
    float nearness;                    // 1 / distance of the nearest corner; infinite: always drawn
    int16_t left, bottom, right, top;  // the range of grid points around the triangle
  };
  void AddWall(const Point& a, const Point& b, const Point& c);
  bool IsHidden(const Candidate& triangle) const;

  Mat4 _toPixels;
  float _nearPlane = 0, _width = 0, _height = 0;
  const Mesh* _mesh = nullptr;
  std::vector<Point> _points;  // the vertices of _mesh

  int _columns = 0, _rows = 0;
  std::vector<float> _walls;  // depth buffer of the large triangles, with the nearness of every kCellPixels-th pixel

  std::vector<Candidate> _candidates;
  std::vector<size_t> _partEnds;
  std::vector<uint32_t> _indices;
  std::vector<Stretch> _kept;
};

}  // namespace engine

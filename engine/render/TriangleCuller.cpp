#include "engine/render/TriangleCuller.h"

#include <algorithm>
#include <limits>

namespace engine {

namespace {

constexpr uint32_t kBeforeNearPlane = 16;
constexpr float kWallPixels = 150;        // minimum area of a triangle that hides others
constexpr float kRoundingPixels = 0.01f;  // how far a driver may move a vertex by rounding
constexpr float kNearnessFactor = 1.01f;
constexpr float kNeverHidden = std::numeric_limits<float>::infinity();

// Whether the range contains the centre of a pixel. Neither value may be negative.
bool HoldsPixel(float low, float high) {
  return static_cast<int>(low + 0.5f - kRoundingPixels) != static_cast<int>(high + 0.5f + kRoundingPixels);
}

// A linear function of the position on the screen: its increase per column and per row, and its value at the origin.
struct Slope {
  double x, y, atOrigin;
};

}  // namespace

void TriangleCuller::Begin(const Mat4& viewProjection, float nearPlane, int width, int height) {
  _nearPlane = nearPlane;
  _width = static_cast<float>(width);
  _height = static_cast<float>(height);
  const Vec3 half{_width / 2, _height / 2, 1};
  _toPixels = Mat4::TRS(half, {}, half) * viewProjection;
  _columns = width / kCellPixels + 2;
  _rows = height / kCellPixels + 2;
  _walls.assign(static_cast<size_t>(_columns) * _rows, 0);
  _candidates.clear();
  _partEnds.clear();
}

void TriangleCuller::AddMesh(const Mesh& mesh, const Mat4& place) {
  _mesh = &mesh;
  const Mat4 all = _toPixels * place;
  const float width = _width, height = _height, nearPlane = _nearPlane;
  const Mesh::Positions positions = mesh.GetPositions();
  if (_points.size() < positions.size()) _points.resize(positions.size());
  Point* point = _points.data();
  for (size_t i = 0; i < positions.size(); ++i) {
    const Vec3 p = positions[i];
    const auto row = [&](int r) { return all.m[r][0] * p.x + all.m[r][1] * p.y + all.m[r][2] * p.z + all.m[r][3]; };
    const float x = row(0), y = row(1), ahead = row(3), nearness = 1 / std::max(ahead, nearPlane);
    const uint32_t beyond = (x < 0) | (x > width * ahead) << 1 | (y < 0) << 2 | (y > height * ahead) << 3 |
                            !(ahead > nearPlane) * kBeforeNearPlane;
    *point++ = {x, y, ahead, x * nearness, y * nearness, beyond};
  }
}

void TriangleCuller::AddPart(int part, const Sides& sides) {
  const auto isSeen = [&](bool isClockwise) { return sides.isTwoSided || isClockwise != sides.isMirrored; };
  const auto least = [](float a, float b, float c) { return std::min(a, std::min(b, c)); };
  const auto most = [](float a, float b, float c) { return std::max(a, std::max(b, c)); };
  const uint32_t* const indices = _mesh->Indices().data();
  for (int i = _mesh->PartStart(part), end = _mesh->PartStart(part + 1); i + 2 < end; i += 3) {
    const Point &a = _points[indices[i]], &b = _points[indices[i + 1]], &c = _points[indices[i + 2]];
    if (a.beyond & b.beyond & c.beyond) continue;
    if ((a.beyond | b.beyond | c.beyond) & kBeforeNearPlane) {
      const Vec3 normal =
          Cross(Vec3{b.x - a.x, b.y - a.y, b.ahead - a.ahead}, {c.x - a.x, c.y - a.y, c.ahead - a.ahead});
      if (isSeen(Dot(normal, {a.x, a.y, a.ahead}) < 0)) AddWall(a, b, c);
      _candidates.push_back({indices + i, kNeverHidden});
      continue;
    }
    const float area =
        ((b.pixelX - a.pixelX) * (c.pixelY - a.pixelY) - (b.pixelY - a.pixelY) * (c.pixelX - a.pixelX)) / 2;
    if (!isSeen(area < 0)) continue;
    const float left = std::max(0.0f, least(a.pixelX, b.pixelX, c.pixelX));
    const float right = std::min(_width, most(a.pixelX, b.pixelX, c.pixelX));
    const float bottom = std::max(0.0f, least(a.pixelY, b.pixelY, c.pixelY));
    const float top = std::min(_height, most(a.pixelY, b.pixelY, c.pixelY));
    if (!HoldsPixel(left, right) || !HoldsPixel(bottom, top)) continue;
    // Large triangles are always drawn. The coarse depth buffer may miss a narrow gap between two walls. If a large
    // triangle behind the gap were left out, the sky would be visible there.
    const bool isWall = std::fabs(area) > kWallPixels;
    if (isWall) AddWall(a, b, c);
    const auto before = [](float pixels) { return static_cast<int16_t>(static_cast<int>(pixels) / kCellPixels); };
    _candidates.push_back({indices + i,
                           isWall || sides.liesInFront ? kNeverHidden : 1 / least(a.ahead, b.ahead, c.ahead),
                           before(left), before(bottom), before(right + kCellPixels), before(top + kCellPixels)});
  }
  _partEnds.push_back(_candidates.size());
}

// Adds a large triangle to the depth buffer `_walls`. The nearness (1 / distance) of a point is the sum of three
// weights, one for each corner. They are linear in screen space, and all positive within the triangle. This avoids
// dividing by the distance of the corners, so the triangle may extend behind the camera.
void TriangleCuller::AddWall(const Point& a, const Point& b, const Point& c) {
  const auto edge = [](const Point& p, const Point& q) {
    const double x = p.x, y = p.y, ahead = p.ahead;
    return Slope{y * q.ahead - ahead * q.y, ahead * q.x - x * q.ahead, x * q.y - y * q.x};
  };
  Slope weights[] = {edge(b, c), edge(c, a), edge(a, b)}, nearness{};
  const double volume = weights[0].x * a.x + weights[0].y * a.y + weights[0].atOrigin * a.ahead;
  if (!std::isnormal(volume)) return;
  for (Slope& weight : weights) {
    weight = {weight.x * kCellPixels / volume, weight.y * kCellPixels / volume, weight.atOrigin / volume};
    nearness = {nearness.x + weight.x, nearness.y + weight.y, nearness.atOrigin + weight.atOrigin};
  }
  const Slope beyondNearPlane{-nearness.x, -nearness.y, 1 / _nearPlane - nearness.atOrigin};

  int firstRow = 0, lastRow = _rows - 1;
  if (!((a.beyond | b.beyond | c.beyond) & kBeforeNearPlane)) {
    const auto [low, high] = std::minmax({a.pixelY, b.pixelY, c.pixelY});
    firstRow = static_cast<int>(std::max(low, 0.0f)) / kCellPixels;
    lastRow = static_cast<int>(std::min(high, _height)) / kCellPixels + 1;
  }
  for (int row = firstRow; row <= lastRow; ++row) {
    double from = 0, to = _columns - 1;
    for (const Slope& limit : {weights[0], weights[1], weights[2], beyondNearPlane}) {
      const double atLeft = limit.y * row + limit.atOrigin;
      if (limit.x > 0) {
        from = std::max(from, -atLeft / limit.x);
      } else if (limit.x < 0) {
        to = std::min(to, -atLeft / limit.x);
      } else if (atLeft < 0) {
        to = -1;
      }
    }
    if (!(from <= to)) continue;
    float* const walls = &_walls[static_cast<size_t>(row) * _columns];
    const auto atLeft = static_cast<float>(nearness.y * row + nearness.atOrigin), step = static_cast<float>(nearness.x);
    for (int column = static_cast<int>(from + 0.999), last = static_cast<int>(to); column <= last; ++column) {
      walls[column] = std::max(walls[column], atLeft + step * static_cast<float>(column));
    }
  }
}

bool TriangleCuller::IsHidden(const Candidate& triangle) const {
  const float nearness = triangle.nearness * kNearnessFactor;
  for (int row = triangle.bottom; row <= triangle.top; ++row) {
    for (int column = triangle.left; column <= triangle.right; ++column) {
      if (!(_walls[static_cast<size_t>(row) * _columns + column] > nearness)) return false;
    }
  }
  return true;
}

void TriangleCuller::Finish() {
  _indices.clear();
  _kept.clear();
  size_t next = 0;
  for (const size_t end : _partEnds) {
    const auto first = static_cast<int>(_indices.size());
    for (; next < end; ++next) {
      const Candidate& triangle = _candidates[next];
      if (!IsHidden(triangle)) _indices.insert(_indices.end(), triangle.corners, triangle.corners + 3);
    }
    _kept.push_back({first, static_cast<int>(_indices.size()) - first});
  }
}

}  // namespace engine

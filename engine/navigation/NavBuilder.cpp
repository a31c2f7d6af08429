/*
 * Turns convex shapes, obstacles and links into the binary data of a Detour navigation mesh. Build
 * runs four steps in a fixed order, each using what earlier ones left in the fields: the shapes
 * become columns of a height field, the open space above them is narrowed and divided into
 * regions, the regions become polygons, and Pack joins these with the links. A step that fails
 * ends the build with an empty string. Hash covers the same input together with `kVersion`, so
 * that a change to either can be noticed.
 */
#include "engine/navigation/NavBuilder.h"

#include <recastnavigation/DetourNavMesh.h>
#include <recastnavigation/DetourNavMeshBuilder.h>
#include <recastnavigation/Recast.h>

#include "engine/base/Log.h"
#include "engine/physics/Sweep.h"

namespace engine {

namespace {

constexpr int kVersion = 1;  // increase it if a change in this file leads to different meshes
// An agent with a radius of 0.45 m gets cells of 0.15 m, for which `kMaxCells` allows about 614 m
// along a side.
constexpr float kCellsPerRadius = 3, kCellHeight = 0.05f;
constexpr int kMaxCells = 4096;  // along each side of the height field
static_assert(NavSource::kOpenArea == RC_WALKABLE_AREA);

template <class T>
using Owned = std::unique_ptr<T, void (*)(T*)>;

Bounds BoundsOf(const CapsuleShape& capsule) {
  // Begins at a point of the shape. A box that began at the origin would always include the
  // origin.
  Bounds bounds{capsule.from, {}};
  bounds.Encapsulate(capsule.to);
  return {bounds.center, bounds.extents + Vec3::One() * capsule.radius};
}
Bounds BoundsOf(std::span<const Vec3> corners) {
  Bounds bounds{corners[0], {}};
  for (const Vec3& corner : corners) bounds.Encapsulate(corner);
  return bounds;
}
Bounds BoundsOf(const OrientedBox& box) {
  return BoundsOf(box.Corners());
}
Bounds BoundsOf(const ConvexPart& convexPart) {
  return std::visit([](const auto& form) { return BoundsOf(form); }, convexPart.form);
}

// Converts convex parts to a height field, and that to polygons.
class Builder {
 public:
  // The agent's height is rounded up, so that passages are not taken for higher than they are:
  // 1.83 m is 36.6 cells and becomes 37.
  explicit Builder(const NavSource& source)
      : _source(source),
        _cell(source.agent.radius / kCellsPerRadius),
        _height(CeilToInt(source.agent.height / kCellHeight)),
        _step(RoundToInt(source.agent.stepHeight / kCellHeight)) {}

  std::string Build() { return FillColumns() && FindWalkableSpace() && MakePolygons() ? Pack() : ""; }

 private:
  bool FillColumns() {
    // Needs at least one part, which BuildNavMesh ensures.
    Bounds bounds = BoundsOf(_source.convexParts[0]);
    for (const ConvexPart& convexPart : _source.convexParts) bounds.Encapsulate(BoundsOf(convexPart));
    const Vec3 min = bounds.Min() - Vec3::One() * _cell, max = bounds.Max() + Vec3::One() * _cell;
    // Spans store heights in few bits. RC_SPAN_MAX_HEIGHT is 8191, which at 0.05 m allows about
    // 409 m from bottom to top.
    if (std::max(max.x - min.x, max.z - min.z) > kMaxCells * _cell ||
        max.y - min.y > RC_SPAN_MAX_HEIGHT * kCellHeight) {
      Log::Error("[NavSurface] The colliders reach too far: from {0} to {1}", min, max);
      return false;
    }
    int width = 0, depth = 0;
    rcCalcGridSize(&min.x, &max.x, _cell, &width, &depth);
    if (!rcCreateHeightfield(&_context, *_columns, width, depth, &min.x, &max.x, _cell, kCellHeight)) return false;
    for (const ConvexPart& convexPart : _source.convexParts)
      std::visit([this](const auto& form) { Fill(form); }, convexPart.form);
    // The order matters. This filter makes low steps walkable, and the next two only take ground
    // away. If it ran last, it could bring back ledges and low passages that they had removed.
    rcFilterLowHangingWalkableObstacles(&_context, _step, *_columns);
    rcFilterLedgeSpans(&_context, _height, _step, *_columns);
    rcFilterWalkableLowHeightSpans(&_context, _height, *_columns);
    return true;
  }

  unsigned char AreaOf(const Vec3& normal) const {
    return normal.y >= std::cos(_source.agent.slopeLimit * kDegToRad) ? RC_WALKABLE_AREA : RC_NULL_AREA;
  }

  void Fill(const Triangle& triangle) {
    const auto& [a, b, c] = triangle;
    rcRasterizeTriangle(&_context, &a.x, &b.x, &c.x, AreaOf(Cross(b - a, c - a).Normalized()), *_columns, _step);
  }

  void Fill(const OrientedBox& box) {
    // Wound so that the cross product in Fill points out of the box. The top, 2 6 7 3, gets an
    // upward normal; in reverse order it would count as too steep.
    constexpr int kSides[6][4] = {{0, 4, 6, 2}, {1, 3, 7, 5}, {0, 1, 5, 4}, {2, 6, 7, 3}, {0, 2, 3, 1}, {4, 5, 7, 6}};
    const std::array<Vec3, 8> corners = box.Corners();
    for (const auto& side : kSides) {
      Fill(Triangle{corners[side[0]], corners[side[1]], corners[side[2]]});
      Fill(Triangle{corners[side[0]], corners[side[2]], corners[side[3]]});
    }
    // The ray is tested along the box's own axes. Rotation keeps lengths, so the distance is also
    // right in the world, and only the normal must be turned back.
    const Quat toBox = box.rotation.Inverse();
    FillInside(BoundsOf(box), [&](const Vec3& origin, const Vec3& direction) {
      Contact contact = IntersectBox({toBox * (origin - box.center), toBox * direction}, box.halfSize);
      contact.normal = box.rotation * contact.normal;
      return contact;
    });
  }

  // Fills a capsule. Its radius is at least the size of a cell, because a thin pole could otherwise fit between the
  // centres of the cells.
  void Fill(const CapsuleShape& capsule) {
    // The centre of a cell is at most 0.71 cells from an upright axis that passes through the
    // cell, so a radius of one cell is sure to reach it. The empty normal has no upward part, so
    // AreaOf does not treat the top as ground.
    FillInside(BoundsOf(capsule), [&](const Vec3& origin, const Vec3& direction) {
      return Contact{
          IntersectCapsule({origin, direction}, capsule.from, capsule.to, std::max(capsule.radius, _cell)).distance,
          {}};
    });
  }

  // Fills the inside of a shape. Otherwise the ground inside large shapes would be walkable.
  template <class Meet>
  void FillInside(const Bounds& bounds, const Meet& meet) {
    const Vec3 origin{_columns->bmin[0], _columns->bmin[1], _columns->bmin[2]};
    const Vec3 first = (bounds.Min() - origin) / _cell, last = (bounds.Max() - origin) / _cell;
    const float above = bounds.Max().y + 1, below = bounds.Min().y - 1;
    // Converts a height to cells, rounded up. A shape from 0.12 m to 0.32 m gives 3 and 7, and the
    // span goes from 3 - 1 = 2 to 7. The minimum of 1 keeps the bottom from becoming negative and
    // the top above it.
    const auto level = [&](float y) { return Clamp(CeilToInt((y - origin.y) / kCellHeight), 1, RC_SPAN_MAX_HEIGHT); };
    for (int z = std::max(FloorToInt(first.z), 0); z <= std::min(FloorToInt(last.z), _columns->height - 1); ++z) {
      for (int x = std::max(FloorToInt(first.x), 0); x <= std::min(FloorToInt(last.x), _columns->width - 1); ++x) {
        const Vec2 middle{origin.x + (x + 0.5f) * _cell, origin.z + (z + 0.5f) * _cell};
        // Both rays start 1 m outside the bounds and so meet the shape from outside. As it is
        // convex, everything between the two hits is solid.
        const Contact top = meet({middle.x, above, middle.y}, -Vec3::Up());
        const Contact bottom = meet({middle.x, below, middle.y}, Vec3::Up());
        if (std::isinf(top.distance) || std::isinf(bottom.distance)) continue;
        // Overlapping spans are merged. If their tops are at most `_step` cells apart, the higher
        // area number wins, so walkable beats unwalkable.
        rcAddSpan(&_context, *_columns, x, z, level(below + bottom.distance) - 1, level(above - top.distance),
                  AreaOf(top.normal), _step);
      }
    }
  }

  bool FindWalkableSpace() {
    // Square metres; smaller islands are removed, and smaller regions merged with others.
    constexpr float kMinIslandArea = 2, kSmallRegion = 9;
    if (!rcBuildCompactHeightfield(&_context, _height, _step, *_columns, *_openSpace)) return false;
    // These cells add up to one radius, so the agent's centre keeps that distance from walls and
    // ledges.
    if (!rcErodeWalkableArea(&_context, kCellsPerRadius, *_openSpace)) return false;
    if (std::ssize(_source.obstacles) > NavSource::kMaxObstacles) {
      Log::Error("[NavSurface] Only the first {0} obstacles count", NavSource::kMaxObstacles);
    }
    for (int i = 0; i < std::min<int>(_source.obstacles.size(), NavSource::kMaxObstacles); ++i) {
      OrientedBox box = _source.obstacles[i];
      // Obstacles are only marked, and after the erosion, so their distance to the agent must be
      // added here. The step height includes ground slightly below or above the box.
      box.halfSize += Vec3{_source.agent.radius, _source.agent.stepHeight, _source.agent.radius};
      const std::array<Vec3, 8> corners = box.Corners();
      // The base is the outline, and corners 0 and 2 give the lower and upper height. This fits
      // boxes that are only turned about the vertical axis. An area number for each obstacle keeps
      // its polygons separate from the ground.
      const Vec3 outline[] = {corners[0], corners[1], corners[5], corners[4]};
      rcMarkConvexPolyArea(&_context, &outline[0].x, 4, corners[0].y, corners[2].y, NavSource::kFirstObstacleArea + i,
                           *_openSpace);
    }
    // The regions grow from the distance field, so that must come first. The limits are numbers of
    // cells: at 0.15 m, 2 square metres are about 88 and 9 are about 400.
    return rcBuildDistanceField(&_context, *_openSpace) &&
           rcBuildRegions(&_context, *_openSpace, 0, kMinIslandArea / (_cell * _cell), kSmallRegion / (_cell * _cell));
  }

  bool MakePolygons() {
    constexpr float kEdgeError = 1.2f;  // cells by which an edge may deviate from the exact outline
    constexpr float kMaxEdgeLength = 8, kHeightSpacing = 0.6f, kHeightError = 0.06f;
    const Owned<rcContourSet> outlines{rcAllocContourSet(), rcFreeContourSet};
    if (!rcBuildContours(&_context, *_openSpace, kEdgeError, kMaxEdgeLength / _cell, *outlines) ||
        outlines->nconts == 0 || !rcBuildPolyMesh(&_context, *outlines, DT_VERTS_PER_POLYGON, *_polygons) ||
        !rcBuildPolyMeshDetail(&_context, *_polygons, *_openSpace, kHeightSpacing, kHeightError, *_heights)) {
      return false;
    }
    // Detour's filters skip polygons without flags. Ground and links have different bits, so that
    // a filter can tell them apart.
    std::fill_n(_polygons->flags, _polygons->npolys, 1 << static_cast<int>(NavArea::Walkable));
    // The library returns heights that are one cell above the ground.
    for (int i = 0; i < _heights->nverts; ++i) _heights->verts[3 * i + 1] -= kCellHeight;
    return true;
  }

  std::string Pack() const {
    const size_t count = _source.links.size();
    // The lists run in parallel, with two ends for each link. A link's number is its index in
    // `_source.links`, by which it can be found again.
    std::vector<Vec3> ends;
    std::vector<unsigned char> directions;
    std::vector<unsigned> numbers;
    for (const NavSource::Link& link : _source.links) {
      ends.insert(ends.end(), {link.start, link.end});
      directions.push_back(link.leadsBothWays ? DT_OFFMESH_CON_BIDIR : 0);
      numbers.push_back(numbers.size());
    }
    const std::vector<float> reaches(count, 2 * _source.agent.radius);
    const std::vector<unsigned short> flags(count, 1 << static_cast<int>(NavArea::Jump));
    const std::vector<unsigned char> areas(count, 0);
    const rcPolyMesh& mesh = *_polygons;
    // Only points into the lists above and the Recast meshes, so they must exist until
    // dtCreateNavMeshData has copied them.
    dtNavMeshCreateParams parts{.verts = mesh.verts,
                                .vertCount = mesh.nverts,
                                .polys = mesh.polys,
                                .polyFlags = mesh.flags,
                                .polyAreas = mesh.areas,
                                .polyCount = mesh.npolys,
                                .nvp = mesh.nvp,
                                .detailMeshes = _heights->meshes,
                                .detailVerts = _heights->verts,
                                .detailVertsCount = _heights->nverts,
                                .detailTris = _heights->tris,
                                .detailTriCount = _heights->ntris,
                                .offMeshConVerts = reinterpret_cast<const float*>(ends.data()),
                                .offMeshConRad = reaches.data(),
                                .offMeshConFlags = flags.data(),
                                .offMeshConAreas = areas.data(),
                                .offMeshConDir = directions.data(),
                                .offMeshConUserID = numbers.data(),
                                .offMeshConCount = static_cast<int>(count),
                                .bmin = {mesh.bmin[0], mesh.bmin[1], mesh.bmin[2]},
                                .bmax = {mesh.bmax[0], mesh.bmax[1], mesh.bmax[2]},
                                .walkableHeight = _source.agent.height,
                                .walkableRadius = _source.agent.radius,
                                .walkableClimb = _source.agent.stepHeight,
                                .cs = _cell,
                                .ch = kCellHeight,
                                .buildBvTree = true};
    unsigned char* data = nullptr;
    int size = 0;
    if (!dtCreateNavMeshData(&parts, &data, &size)) return "";
    const Owned<void> owned{data, dtFree};
    // The length is passed because the data may contain zero bytes. The string is a copy, made
    // before `owned` frees the original.
    return {reinterpret_cast<const char*>(data), static_cast<size_t>(size)};
  }

  const NavSource& _source;
  const float _cell;
  const int _height, _step;  // the agent's height and step height, in cells
  rcContext _context{false};
  const Owned<rcHeightfield> _columns{rcAllocHeightfield(), rcFreeHeightField};
  const Owned<rcCompactHeightfield> _openSpace{rcAllocCompactHeightfield(), rcFreeCompactHeightfield};
  const Owned<rcPolyMesh> _polygons{rcAllocPolyMesh(), rcFreePolyMesh};
  const Owned<rcPolyMeshDetail> _heights{rcAllocPolyMeshDetail(), rcFreePolyMeshDetail};
};

}  // namespace

// Can be continued: hashing "a" and passing the result as `sum` for "b" gives the same as hashing
// "ab" at once.
uint64_t HashOf(std::string_view bytes, uint64_t sum) {
  for (const unsigned char byte : bytes) sum = (sum ^ byte) * 1099511628211u;
  return sum;
}

uint64_t NavSource::Hash() const {
  uint64_t sum = kHashSeed;
  // Adds values to the hash. They must not have padding between their members.
  const auto add = [&](const auto&... values) {
    ((sum = HashOf({reinterpret_cast<const char*>(&values), sizeof values}, sum)), ...);
  };
  // Settings that Builder reads must also be listed here, or a change to them would leave the hash
  // as it was.
  add(kVersion, DT_NAVMESH_VERSION, agent.radius, agent.height, agent.stepHeight, agent.slopeLimit);
  add(convexParts.size(), links.size());
  for (const ConvexPart& convexPart : convexParts) std::visit(add, convexPart.form);
  // Added one by one, because a bool after floats is followed by padding, whose bytes are not
  // defined.
  for (const Link& link : links) add(link.start, link.end, link.leadsBothWays);
  for (const OrientedBox& obstacle : obstacles) add(obstacle);
  return sum;
}

std::string BuildNavMesh(const NavSource& source) {
  return source.convexParts.empty() ? "" : Builder(source).Build();
}

}  // namespace engine

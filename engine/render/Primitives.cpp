/*
 * Generates the triangles of basic shapes from rows of vertices and edits finished ones. For
 * turned shapes, a list of RimPoints, either made by Round or computed directly, goes to Turn,
 * which sweeps it around the y axis. Pull extrudes a closed outline and fills its two faces, while
 * Box, Plane, Loft and Tube lay out their own rows. JoinRows then connects the rows; it treats
 * every vertex present as part of the grid, so extra vertices for lids must come later. Normals
 * must be set before any triangle is added, since they decide which side is the front.
 */
#include "engine/render/Primitives.h"

#include <algorithm>
#include <bit>
#include <cstring>
#include <numeric>
#include <string_view>

namespace engine::primitives {

namespace {

// A corner of an outline is shaded smoothly if the cosine of the angle between the directions of its two edges is at
// least this.
constexpr float kMinSmoothCosine = 0.87f;

using engine::Cross;
// Positive if `b` points anticlockwise from `a`. Fill and Pull rely on this sign.
float Cross(Vec2 a, Vec2 b) {
  return a.x * b.y - a.y * b.x;
}
Vec2 OnCircle(float radians) {
  return {std::cos(radians), std::sin(radians)};
}
float Share(int part, int whole) {
  return static_cast<float>(part) / static_cast<float>(whole);
}
// Normalises a vector of any length. Normalized() returns zero for very short ones, which occur in small shapes.
Vec3 Direction(const Vec3& v) {
  const float length = v.Length();
  return length > 0 ? v / length : Vec3();
}

// Orders the vertices so that the front faces in the direction of their normals. Triangles without an area are left
// out.
void AddTriangle(Triangles& to, uint32_t a, uint32_t b, uint32_t c) {
  const Vertex* const v = to.vertices.data();
  const Vec3 face = Cross(v[b].position - v[a].position, v[c].position - v[a].position);
  // Grids contain such triangles by design: where an outline touches the axis, and between the two
  // points of a sharp corner.
  if (face.SqrLength() < 1e-17f) return;
  // Callers can therefore pass the corners in either order. Only the normals have to be right.
  if (Dot(face, v[a].normal + v[b].normal + v[c].normal) < 0) std::swap(b, c);
  to.indices.insert(to.indices.end(), {a, b, c});
}

// Treats the vertices as a grid whose rows have `length` points, and adds the triangles between neighbouring points.
// `isClosed`: the last point of a row is connected to its first.
void JoinRows(Triangles& to, size_t length, bool isClosed) {
  const auto columns = static_cast<uint32_t>(length);
  // Each cell of the grid has two triangles, so six indices for each vertex are enough.
  to.indices.reserve(to.vertices.size() * 6);
  for (uint32_t row = 0; row + columns < to.vertices.size(); row += columns) {
    // An open row of five points has four cells, a closed one has five, the last of which wraps
    // around to column 0.
    for (uint32_t column = 0; column + !isClosed < columns; ++column) {
      const uint32_t here = row + column, next = row + (column + 1) % columns;
      AddTriangle(to, here, here + columns, next + columns);
      AddTriangle(to, here, next + columns, next);
    }
  }
}

// Closes a convex row of vertices with a flat cap.
void AddLid(Triangles& to, size_t row, size_t length, const Vec3& normal) {
  // The row is copied because its own vertices keep their normals for the side, while the lid
  // needs a flat one.
  const auto first = static_cast<uint32_t>(to.vertices.size());
  for (size_t i = 0; i < length; ++i) to.vertices.push_back({to.vertices[row + i].position, normal});
  for (uint32_t i = 2; i < length; ++i) AddTriangle(to, first, first + i - 1, first + i);
}

// Turn reads `at` as the distance from the axis and the height, Pull as x and y.
struct RimPoint {
  Vec2 at, normal;
  Vec2 inwards;  // how the point moves when both adjacent edges move inwards by 1
};

Vec2 RightOf(Vec2 way) {
  return {way.y, -way.x};
}

// Returns the outline with rounded corners and normals to its right. A sharp corner becomes two points with different
// normals.
std::vector<RimPoint> Round(std::span<const Corner> outline, bool isClosed, int steps) {
  std::vector<RimPoint> rim;
  const size_t count = outline.size();
  for (size_t i = 0; i < count; ++i) {
    const Corner &before = outline[(i + count - 1) % count], &corner = outline[i], &after = outline[(i + 1) % count];
    Vec2 in = (corner.at - before.at).Normalized(), out = (after.at - corner.at).Normalized();
    // The ends of an open outline have only one edge. Using it twice makes the cosine 1, so they
    // become a single point and are never rounded.
    if (!isClosed && i == 0) in = out;
    if (!isClosed && i + 1 == count) out = in;
    const float cosine = Dot(in, out);
    const Vec2 middle = RightOf(in + out).Normalized();
    if (corner.radius <= 0 || steps == 0 || cosine > 0.999f) {
      // A corner has to move further than its edges: at a right angle the dot product is 0.707, so
      // it moves by 1.414. The limit of 0.3 stops very acute corners from shooting far inwards.
      const Vec2 inwards = -middle / std::max(Dot(middle, RightOf(in)), 0.3f);
      if (cosine < kMinSmoothCosine) rim.push_back({corner.at, RightOf(in), inwards});
      rim.push_back({corner.at, cosine < kMinSmoothCosine ? RightOf(out) : middle, inwards});
      continue;
    }
    // Rounding errors can push the cosine slightly past 1, for which acos returns no number.
    const float bend = std::acos(Clamp(cosine, -1.0f, 1.0f));
    const auto room = [&](const Corner& other) {
      // If the other corner is rounded too, each may use only half of the edge between them, so
      // their arcs cannot overlap.
      return Distance(other.at, corner.at) * (other.radius > 0 ? 0.5f : 1);
    };
    // The distance from the corner to where the arc touches both edges. For a right angle this is
    // the radius itself, since tan(45°) is 1.
    const float reach = std::min({corner.radius * std::tan(bend / 2), room(before), room(after)});
    // `steps` applies to a quarter turn: with 4 steps, a bend of 45° gets 2 pieces.
    const int pieces = std::max(1, RoundToInt(static_cast<float>(steps) * bend / (kPi / 2)));
    for (int piece = 0; piece <= pieces; ++piece) {
      // With this weight for the corner, the rational Bézier curve is an arc.
      const float t = Share(piece, pieces), a = (1 - t) * (1 - t), b = 2 * t * (1 - t) * std::cos(bend / 2), c = t * t;
      const Vec2 normal = RightOf(in * (1 - t) + out * t).Normalized();
      // At t = 0 this is `reach` before the corner on the incoming edge, and at t = 1 `reach`
      // after it on the outgoing one.
      rim.push_back({corner.at + (out * c - in * a) * (reach / (a + b + c)), normal, -normal});
    }
  }
  return rim;
}

Triangles Turn(std::span<const RimPoint> rim, int sides, float arcDegrees) {
  Triangles turned;
  // Each row has one vertex more than it has sides. On a full circle the last lies on the first
  // but has u = 1 instead of 0, so the texture does not run backwards over the last side.
  turned.vertices.reserve(rim.size() * (sides + 1));
  for (size_t row = 0; row < rim.size(); ++row) {
    const RimPoint& point = rim[row];
    for (int side = 0; side <= sides; ++side) {
      // On a full circle, the first vertex is shifted by half a side. Shapes with four or eight sides then have flat
      // sides towards the x and z axes.
      const float start = arcDegrees == 360 ? kPi / static_cast<float>(sides) : 0;
      const Vec2 around = OnCircle(start + arcDegrees * kDegToRad * Share(side, sides));
      // v falls from 1 at the first point to 0 at the last, in equal steps for each point
      // regardless of distance. The outline needs at least two points.
      turned.vertices.push_back({{around.x * point.at.x, point.at.y, around.y * point.at.x},
                                 {around.x * point.normal.x, point.normal.y, around.y * point.normal.x},
                                 {Share(side, sides), 1 - Share(row, rim.size() - 1)}});
    }
  }
  // Open even for a full circle, because the extra vertex already closes it.
  JoinRows(turned, sides + 1, false);
  return turned;
}

// Triangulates an anticlockwise outline by ear clipping. Returns the indices of the triangles.
std::vector<uint32_t> Fill(std::span<const RimPoint> rim) {
  std::vector<uint32_t> left, ears;
  for (uint32_t i = 0; i < rim.size(); ++i) {
    // Sharp corners appear twice in the rim, so one of the two is skipped. The indices still count
    // the full rim, which lets Pull use them for its rows.
    if (Distance(rim[i].at, rim[(i + 1) % rim.size()].at) > 1e-6f) left.push_back(i);
  }
  // `misses` counts the corners in a row that were no ear. After a whole round without one, the
  // loop ends with what it has, so a crossing outline cannot hang it. The remainder wraps `i`
  // after the last corner was removed.
  for (size_t i = 0, misses = 0; left.size() >= 3 && misses <= left.size(); i %= left.size()) {
    const uint32_t ear[] = {left[(i + left.size() - 1) % left.size()], left[i], left[(i + 1) % left.size()]};
    const Vec2 a = rim[ear[0]].at, b = rim[ear[1]].at, c = rim[ear[2]].at;
    const auto isInside = [&](uint32_t other) {
      const Vec2 p = rim[other].at;
      // Points at the same place as a corner of the ear do not block it. This also excludes the
      // ear's own corners, which are still in `left`.
      return p != a && p != b && p != c && Cross(b - a, p - a) >= 0 && Cross(c - b, p - b) >= 0 &&
             Cross(a - c, p - c) >= 0;
    };
    // A negative value is an inward corner. Straight corners pass as ears, and AddTriangle later
    // drops their flat triangles.
    if (Cross(b - a, c - b) < 0 || std::ranges::any_of(left, isInside)) {
      ++i, ++misses;
      continue;
    }
    ears.insert(ears.end(), std::begin(ear), std::end(ear));
    left.erase(left.begin() + static_cast<ptrdiff_t>(i));
    misses = 0;
  }
  return ears;
}

// Interpolates from `b` to `c` along a spline that does not overshoot. `a` and `d` are the values before and after
// them.
float Spline(float a, float b, float c, float d, float t) {
  // The harmonic mean of both slopes: 1 and 3 give 1.5. If the values turn around or stay level at
  // a point, the slope there is 0, which prevents overshooting.
  const auto slope = [](float in, float out) { return in * out > 0 ? 2 * in * out / (in + out) : 0; };
  const float from = slope(b - a, c - b), to = slope(c - b, d - c);
  // A cubic that is `b` at t = 0 and `c` at t = 1, with the slopes `from` and `to` at these ends.
  return b + t * (from + t * (3 * (c - b) - 2 * from - to + t * (from + to - 2 * (c - b))));
}

// Puts `steps` sections into each gap and the last cut at the end: three cuts with 4 steps become
// nine. `cuts` must not be empty.
std::vector<CrossSection> Refine(std::span<const CrossSection> cuts, int steps) {
  std::vector<CrossSection> fine;
  for (size_t i = 0; i + 1 < cuts.size(); ++i) {
    const CrossSection &b = cuts[i], &c = cuts[i + 1];
    for (int step = 0; step < steps; ++step) {
      const auto between = [&](auto of) {
        // Beyond either end, the values continue in a straight line, so the first and last gap
        // have a neighbour for their slope.
        const float before = i > 0 ? of(cuts[i - 1]) : 2 * of(b) - of(c);
        const float after = i + 2 < cuts.size() ? of(cuts[i + 2]) : 2 * of(c) - of(b);
        return Spline(before, of(b), of(c), after, Share(step, steps));
      };
      fine.push_back({between([](const CrossSection& cut) { return cut.height; }),
                      {between([](const CrossSection& cut) { return cut.size.x; }),
                       between([](const CrossSection& cut) { return cut.size.y; })},
                      {between([](const CrossSection& cut) { return cut.shift.x; }),
                       between([](const CrossSection& cut) { return cut.shift.y; })}});
    }
  }
  // The steps stop short of the end of each gap, which is the start of the next. Only the last cut
  // has no next gap to add it.
  fine.push_back(cuts.back());
  return fine;
}

}  // namespace

Bounds Triangles::Extent() const {
  return BoundsOf(vertices);
}

void Triangles::Transform(const Mat4& place) {
  const Vec3 x = place.TransformVector(Vec3::Right()), y = place.TransformVector(Vec3::Up()),
             z = place.TransformVector(Vec3::Forward()), origin = place.Position();
  // A negative determinant means that the matrix turns the shape inside out.
  const bool isMirrored = Dot(Cross(x, y), z) < 0;
  const float sign = isMirrored ? -1 : 1;
  // Normals transformed like positions would tilt under uneven scaling. These cross products keep
  // them perpendicular: with x scaled by 2, the normal (1, 1, 0) becomes (1, 2, 0) before it is
  // normalised.
  const Vec3 normalX = Cross(y, z) * sign, normalY = Cross(z, x) * sign, normalZ = Cross(x, y) * sign;
  for (Vertex& vertex : vertices) {
    const Vec3 p = vertex.position, n = vertex.normal;
    vertex.position = origin + x * p.x + y * p.y + z * p.z;
    vertex.normal = Direction(normalX * n.x + normalY * n.y + normalZ * n.z);
  }
  // Mirroring reverses the winding, so two corners of each triangle are swapped to keep the front
  // outside.
  for (size_t i = 0; isMirrored && i + 2 < indices.size(); i += 3) std::swap(indices[i + 1], indices[i + 2]);
}

// Scales x and z around the y axis and shifts them, by nothing at the bottom and by the full
// values at the top. Halfway up, a scale of 0.5 acts as 0.75.
void Triangles::Taper(Vec2 scale, Vec2 shift) {
  const Bounds extent = Extent();
  const float height = 2 * extent.extents.y;
  if (height <= 0) return;
  for (Vertex& vertex : vertices) {
    Vec3 &p = vertex.position, &n = vertex.normal;
    const float up = (p.y - extent.Min().y) / height;
    // The lower limit keeps a taper to a point from dividing the normals by 0 below.
    const Vec2 here{std::max(LerpUnclamped(1, scale.x, up), 1e-3f), std::max(LerpUnclamped(1, scale.y, up), 1e-3f)};
    // How far the surface moves sideways for each unit of height. It needs the original position,
    // so `p` changes last.
    const Vec2 slope = (Vec2{p.x * (scale.x - 1), p.z * (scale.y - 1)} + shift) / height;
    n = Direction({n.x / here.x, n.y - n.x / here.x * slope.x - n.z / here.y * slope.y, n.z / here.y});
    p = {p.x * here.x + shift.x * up, p.y, p.z * here.y + shift.y * up};
  }
}

// Splits the triangles that cross this height, so that edges run along it. Nothing is removed, and
// a corner exactly at the height counts as above.
void Triangles::CutAt(float height) {
  const auto isBelow = [&](uint32_t corner) { return vertices[corner].position.y < height; };
  const auto addBetween = [&](uint32_t from, uint32_t to) {
    // A copy and not a reference, because push_back can move the vertices.
    Vertex cut = vertices[from];
    const float share = InverseLerp(cut.position.y, vertices[to].position.y, height);
    cut.position = Lerp(cut.position, vertices[to].position, share);
    cut.normal = Lerp(cut.normal, vertices[to].normal, share).Normalized();
    cut.uv += (vertices[to].uv - cut.uv) * share;
    vertices.push_back(cut);
    return static_cast<uint32_t>(vertices.size() - 1);
  };
  // `end` is fixed before the loop: the appended triangles no longer cross the height and need no
  // visit.
  for (size_t first = 0, end = indices.size(); first < end; first += 3) {
    for (size_t turn = 0; turn < 3; ++turn) {
      const uint32_t separateCorner = indices[first + turn], b = indices[first + (turn + 1) % 3],
                     c = indices[first + (turn + 2) % 3];
      // Looks for the corner that is alone on its side. A triangle entirely on one side has none
      // and stays as it is.
      if (isBelow(separateCorner) == isBelow(b) || isBelow(separateCorner) == isBelow(c)) continue;
      const uint32_t toB = addBetween(separateCorner, b), toC = addBetween(separateCorner, c);
      indices[first + (turn + 1) % 3] = toB;
      indices[first + (turn + 2) % 3] = toC;
      // The old triangle has shrunk to the tip at the lone corner. The remaining four-sided part
      // becomes two triangles with the same winding.
      indices.insert(indices.end(), {toB, b, c, toB, c, toC});
      break;
    }
  }
}

// Gives each index its own vertex, so that three consecutive vertices form a triangle. Unused
// vertices disappear.
void Triangles::Unweld() {
  std::vector<Vertex> apart;
  apart.reserve(indices.size());
  for (const uint32_t index : indices) apart.push_back(vertices[index]);
  vertices = std::move(apart);
  std::iota(indices.begin(), indices.end(), 0);
}

// Merges vertices whose bytes are all equal, so even 0 and -0 keep two apart. The result is in
// order of first use, without unused vertices.
void Triangles::Weld() {
  constexpr uint32_t kNone = ~0u;
  std::vector<Vertex> kept;
  kept.reserve(vertices.size());
  std::vector<uint32_t> newIndices(vertices.size(), kNone);
  // More than twice as many rows as vertices, so the search below always meets a free one: 100
  // vertices get 256 rows.
  std::vector<uint32_t> table(std::bit_ceil(2 * vertices.size() + 1), kNone);  // hash table of the indices in `kept`
  for (uint32_t& index : indices) {
    // Remembers the result for each old vertex, so one that several triangles use is looked up
    // only once.
    uint32_t& newIndex = newIndices[index];
    if (newIndex == kNone) {
      const Vertex& vertex = vertices[index];
      const std::string_view bytes(reinterpret_cast<const char*>(&vertex), sizeof vertex);
      size_t row = std::hash<std::string_view>()(bytes) % table.size();
      while (table[row] != kNone && std::memcmp(&kept[table[row]], &vertex, sizeof vertex) != 0) {
        row = (row + 1) % table.size();
      }
      if (table[row] == kNone) {
        table[row] = static_cast<uint32_t>(kept.size());
        kept.push_back(vertex);
      }
      newIndex = table[row];
    }
    index = newIndex;
  }
  vertices = std::move(kept);
}

void Triangles::Flatten() {
  // A shared vertex could hold the normal of only one of its triangles.
  Unweld();
  for (size_t i = 0; i + 2 < vertices.size(); i += 3) {
    Vertex* const v = &vertices[i];
    v[0].normal = v[1].normal = v[2].normal =
        Direction(Cross(v[1].position - v[0].position, v[2].position - v[0].position));
  }
}

// Each corner is an eighth of a sphere. With a radius of 0 these are points, and only the six faces remain.
Triangles Box(const Vec3& size, float radius, int steps) {
  const Vec3 half = size / 2;
  // A larger radius would make the corner spheres overlap. With `steps` 0 the box is sharp.
  radius = steps == 0 ? 0 : std::min({radius, half.x, half.y, half.z});
  // One step still gives each corner separate vertices for its adjoining faces, with normals at
  // right angles. That keeps the edges hard.
  if (radius <= 0) steps = 1;
  // The centres of the corner spheres lie at this distance from the middle.
  const Vec3 inner = half - Vec3::One() * radius;
  // In the order of the angles below: quarter 0 covers 0° to 90°, where x and z are both positive.
  constexpr Vec2 kQuarters[] = {{1, 1}, {-1, 1}, {-1, -1}, {1, -1}};
  Triangles box;
  box.vertices.reserve(8 * (steps + 1) * (steps + 1));
  for (const int upper : {0, 1}) {
    for (int row = 0; row <= steps; ++row) {
      // The lower half goes from -90° to 0° and the upper one from 0° to 90°. Here y is the
      // vertical part of the normal and x scales its horizontal part.
      const Vec2 rise = OnCircle(kPi / 2 * (Share(row, steps) + static_cast<float>(upper - 1)));
      for (int quarter = 0; quarter < 4; ++quarter) {
        const Vec3 corner = inner * Vec3{kQuarters[quarter].x, upper ? 1.0f : -1.0f, kQuarters[quarter].y};
        for (int column = 0; column <= steps; ++column) {
          const Vec2 around = OnCircle(kPi / 2 * (Share(column, steps) + static_cast<float>(quarter)));
          const Vec3 normal{around.x * rise.x, rise.y, around.y * rise.x};
          box.vertices.push_back({corner + normal * radius, normal});
        }
      }
    }
  }
  const uint32_t quarter = steps + 1, columns = 4 * quarter;
  // The cells between two quarters, and between the lower and upper half, become the flat sides.
  JoinRows(box, columns, true);
  // In the first and last row, the vertices of a quarter coincide and point straight down or up.
  // One from each quarter is enough for the lid.
  for (const uint32_t lid : {0u, static_cast<uint32_t>(box.vertices.size()) - columns}) {
    AddTriangle(box, lid, lid + quarter, lid + 2 * quarter);
    AddTriangle(box, lid, lid + 2 * quarter, lid + 3 * quarter);
  }
  return box;
}

Triangles Plane(Vec2 size) {
  Triangles plane;
  for (const Vec2 uv : {Vec2{0, 0}, Vec2{1, 0}, Vec2{0, 1}, Vec2{1, 1}}) {
    // The top of the texture lies towards +z. Only the upper side has triangles.
    plane.vertices.push_back({{(uv.x - 0.5f) * size.x, 0, (0.5f - uv.y) * size.y}, Vec3::Up(), uv});
  }
  JoinRows(plane, 2, false);
  return plane;
}

Triangles Capsule(float bottomRadius, float topRadius, float length, int sides) {
  // The angle at which the caps meet the cone between them.
  const float seam = length > 0 ? std::asin(Clamp((bottomRadius - topRadius) / length, -0.9f, 0.9f)) : 0;
  // A step on a cap then covers about the same angle as a side: 64 sides give 16 steps for a
  // quarter circle.
  const int steps = std::max(2, sides / 4);
  std::vector<RimPoint> rim;
  const auto addCap = [&](float from, float to, float radius, float height) {
    for (int step = 0; step <= steps; ++step) {
      const Vec2 normal = OnCircle(LerpUnclamped(from, to, Share(step, steps)));
      rim.push_back({normal * radius + Vec2{0, height}, normal});
    }
  };
  // Both caps meet at the same angle, so JoinRows makes the wall between them with matching
  // normals. The total height is `length` plus both radii.
  addCap(-kPi / 2, seam, bottomRadius, -length / 2);
  addCap(seam, kPi / 2, topRadius, length / 2);
  return Turn(rim, sides, 360);
}

// `radius` reaches to the middle of the tube and `thickness` is the tube's own radius, so the
// outside is at their sum. With less than 360°, the ends stay open.
Triangles Ring(float radius, float thickness, int sides, float arcDegrees) {
  const int steps = Clamp(sides / 3, 4, 8);
  std::vector<RimPoint> rim;
  for (int step = 0; step <= steps; ++step) {
    const Vec2 normal = OnCircle(2 * kPi * Share(step, steps));
    rim.push_back({normal * thickness + Vec2{radius, 0}, normal});
  }
  return Turn(rim, sides, arcDegrees);
}

// The normals lie to the right of the outline, so it has to run upwards on the +x side for the
// surface to face outwards.
Triangles Lathe(std::span<const Corner> outline, int sides, int steps, float arcDegrees) {
  return Turn(Round(outline, false, steps), sides, arcDegrees);
}

Triangles Pull(std::span<const Corner> outline, float depth, float radius, int steps) {
  std::vector<Corner> corners(outline.begin(), outline.end());
  float area = 0;
  for (size_t i = 0; i < corners.size(); ++i) area += Cross(corners[i].at, corners[(i + 1) % corners.size()].at);
  // Twice the signed area is negative for a clockwise outline. Fill needs the other direction, and
  // so do the normals from Round to point outwards.
  if (area < 0) std::ranges::reverse(corners);
  const std::vector<RimPoint> rim = Round(corners, true, steps);
  radius = steps == 0 ? 0 : std::min(radius, depth / 2);
  // Without a radius, each end still has two rows at the same place: one with normals for the
  // face, one for the sides.
  const int rows = radius > 0 ? steps : 1;

  Triangles pulled;
  pulled.vertices.reserve(2 * (rows + 1) * rim.size());
  for (const int front : {0, 1}) {
    for (int row = 0; row <= rows; ++row) {
      const Vec2 rise = OnCircle(kPi / 2 * (Share(row, rows) + static_cast<float>(front - 1)));
      const float z = (depth / 2 - radius) * (front ? 1.0f : -1.0f) + radius * rise.y;
      for (const RimPoint& point : rim) {
        // On the face, rise.x is 0 and the outline moves inwards by the whole radius; at the sides
        // it is 1 and the outline stays.
        const Vec2 at = point.at + point.inwards * (radius * (1 - rise.x));
        pulled.vertices.push_back({{at.x, at.y, z}, {point.normal.x * rise.x, point.normal.y * rise.x, rise.y}});
      }
    }
  }
  JoinRows(pulled, rim.size(), true);
  // The outline is triangulated once for both faces, whose rows have the same order of points.
  // AddTriangle flips the winding for the back.
  const std::vector<uint32_t> ears = Fill(rim);
  for (const uint32_t lid : {0u, static_cast<uint32_t>(pulled.vertices.size() - rim.size())}) {
    for (size_t i = 0; i < ears.size(); i += 3)
      AddTriangle(pulled, lid + ears[i], lid + ears[i + 1], lid + ears[i + 2]);
  }
  return pulled;
}

Triangles Loft(std::span<const CrossSection> cuts, float squareness, int sides, int steps) {
  const std::vector<CrossSection> fine = Refine(cuts, steps);
  const int rows = static_cast<int>(fine.size());
  std::vector<Vec2> oval;
  for (int side = 0; side < sides; ++side) {
    // The offset of half a side puts the corners of a four-sided shape at 45°, so its flat sides
    // face the axes.
    const Vec2 around = OnCircle(2 * kPi * (Share(side, sides) + Share(1, 2 * sides)));
    // With squareness 0 the exponent is 1 and the circle stays. With 1 it is 0.2, which pushes the
    // point at 30° from (0.87, 0.5) to about (0.97, 0.87).
    const auto bulge = [&](float v) { return std::copysign(std::pow(std::fabs(v), 1 - 0.8f * squareness), v); };
    oval.push_back({bulge(around.x), bulge(around.y)});
  }
  const auto point = [&](int row, int side) {
    // At the first and last row, the missing neighbour is the row itself. Its direction is then
    // zero, and only the other one counts.
    const CrossSection& cut = fine[Clamp(row, 0, rows - 1)];
    const Vec2 at = cut.shift + oval[(side + sides) % sides] * cut.size / 2;
    return Vec3{at.x, cut.height, at.y};
  };
  Triangles skin;
  for (int row = 0; row < rows; ++row) {
    for (int side = 0; side < sides; ++side) {
      const Vec3 here = point(row, side);
      const Vec3 up = Direction(point(row + 1, side) - here) + Direction(here - point(row - 1, side));
      const Vec3 around = Direction(point(row, side + 1) - here) + Direction(here - point(row, side - 1));
      // Where the section has shrunk to a point, there is no direction around it, so the normal
      // points straight down or up.
      const bool isTip = around == Vec3();
      skin.vertices.push_back({here, isTip ? Vec3{0, row == 0 ? -1.0f : 1.0f, 0} : Direction(Cross(up, around))});
    }
  }
  JoinRows(skin, sides, true);
  // The cuts have to run from bottom to top, since the first one gets the lid that faces down.
  AddLid(skin, 0, sides, -Vec3::Up());
  AddLid(skin, (rows - 1) * sides, sides, Vec3::Up());
  return skin;
}

Triangles Tube(std::span<const Vec3> path, float radius, float bendRadius, int sides, int steps) {
  std::vector<Vec3> line{path.front()};
  for (size_t i = 1; i + 1 < path.size(); ++i) {
    const Vec3 in = path[i] - path[i - 1], out = path[i + 1] - path[i];
    // With less than half of each adjoining piece, two neighbouring bends cannot overlap.
    const float reach = std::min({bendRadius, in.Length() * 0.49f, out.Length() * 0.49f});
    for (int step = 0; step <= steps; ++step) {
      const float t = Share(step, steps);
      // A curve from `reach` before the corner to `reach` after it, with the corner as its control
      // point. `steps` must be at least 1.
      line.push_back(path[i] + (out.Normalized() * (t * t) - in.Normalized() * ((1 - t) * (1 - t))) * reach);
    }
  }
  line.push_back(path.back());
  const auto wayAt = [&](size_t i) {
    // Averages the directions before and after the point. At the ends one of them is zero and
    // drops out.
    return Direction(Direction(line[std::min(i + 1, line.size() - 1)] - line[i]) +
                     Direction(line[i] - line[i - (i > 0)]));
  };
  Triangles tube;
  Quat frame;
  for (size_t i = 0; i < line.size(); ++i) {
    // Turns the previous frame on to the new direction instead of starting afresh, so the rings do
    // not twist against each other along the tube.
    frame = Quat::FromTo(frame * Vec3::Forward(), wayAt(i)) * frame;
    for (int side = 0; side < sides; ++side) {
      const Vec2 around = OnCircle(2 * kPi * Share(side, sides));
      const Vec3 normal = frame * Vec3{around.x, around.y, 0};
      tube.vertices.push_back({line[i] + normal * radius, normal});
    }
  }
  JoinRows(tube, sides, true);
  // The lids face away from the tube, so the start uses the reversed direction.
  AddLid(tube, 0, sides, -wayAt(0));
  AddLid(tube, (line.size() - 1) * sides, sides, wayAt(line.size() - 1));
  return tube;
}

}  // namespace engine::primitives

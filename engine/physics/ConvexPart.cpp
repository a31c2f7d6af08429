#include "engine/physics/ConvexPart.h"

#include <algorithm>
#include <span>

#include "engine/physics/Sweep.h"

namespace engine {

namespace {

constexpr Vec3 kAxes[] = {Vec3::Right(), Vec3::Up(), Vec3::Forward()};
constexpr float kMinSeparation = 1e-5f;  // metres; the direction between nearer points is unreliable

// The nearest points of a convex part and of a capsule's centre line.
struct Nearest {
  Vec3 onPart, onLine;
  float SqrDistance() const { return (onLine - onPart).SqrLength(); }
};

Nearest NearestOfSegments(const Vec3& from, const Vec3& to, const CapsuleShape& line) {
  const Vec3 way = to - from, along = line.to - line.from, apart = from - line.from;
  const float across = way.SqrLength() * along.SqrLength() - Dot(way, along) * Dot(way, along);
  const float part =
      across > 1e-12f ? (Dot(way, along) * Dot(along, apart) - Dot(way, apart) * along.SqrLength()) / across : 0;
  const Vec3 onLine = NearestOnSegment(Lerp(from, to, part), line.from, line.to);
  return {NearestOnSegment(onLine, from, to), onLine};
}

Gap GapTo(const CapsuleShape& convexPart, const CapsuleShape& capsule) {
  const Nearest nearest = NearestOfSegments(convexPart.from, convexPart.to, capsule);
  const float distance = std::sqrt(nearest.SqrDistance());
  const Vec3 direction = distance > kMinSeparation ? (nearest.onLine - nearest.onPart) / distance : Vec3::Right();
  return {distance - convexPart.radius - capsule.radius, nearest.onPart + direction * convexPart.radius, direction,
          direction};
}

Vec3 Within(const Vec3& point, const Vec3& half) {
  return {Clamp(point.x, -half.x, half.x), Clamp(point.y, -half.y, half.y), Clamp(point.z, -half.z, half.z)};
}

// The point of a segment that is nearest to a box around the origin. The derivative of the squared distance along the
// segment is increasing, and linear between the planes of the box's sides. The nearest point is where it is 0.
Vec3 NearestToBox(const Vec3& from, const Vec3& way, const Vec3& half) {
  const auto speedAt = [&](float part) {
    const Vec3 point = from + way * part;
    return Dot(point - Within(point, half), way);
  };
  float low = 0, high = 1;
  if (speedAt(low) >= 0) return from;
  if (speedAt(high) <= 0) return from + way;
  for (const Vec3& axis : kAxes) {
    if (Dot(way, axis) == 0) continue;
    for (const float side : {-1.0f, 1.0f}) {
      const float part = (side * Dot(half, axis) - Dot(from, axis)) / Dot(way, axis);
      if (part > low && part < high) (speedAt(part) < 0 ? low : high) = part;
    }
  }
  return from + way * Lerp(low, high, speedAt(low) / (speedAt(low) - speedAt(high)));
}

Gap GapTo(const OrientedBox& box, const CapsuleShape& capsule) {
  const Quat toBox = box.rotation.Inverse();
  const Vec3 from = toBox * (capsule.from - box.center), to = toBox * (capsule.to - box.center);
  const Vec3 onLine = NearestToBox(from, to - from, box.halfSize), onBox = Within(onLine, box.halfSize);
  const float distance = Distance(onLine, onBox);
  Gap gap{.point = box.center + box.rotation * onBox};
  if (distance > kMinSeparation) {
    const Vec3 direction = (onLine - onBox) / distance;
    gap.width = distance - capsule.radius;
    gap.direction = box.rotation * direction;
    gap.surface = -Vec3::Up();
    for (const Vec3& axis : kAxes) {
      const float share = Dot(direction, axis);
      const Vec3 side = box.rotation * (share < 0 ? -axis : axis);
      if (std::fabs(share) > 0.01f && side.y > gap.surface.y) gap.surface = side;
    }
    return gap;
  }
  // The capsule's centre line is inside the box. Leave through the nearest side.
  gap.width = -std::numeric_limits<float>::infinity();
  for (const Vec3& axis : kAxes) {
    for (const Vec3& side : {axis, -axis}) {
      const float width = std::min(Dot(from, side), Dot(to, side)) - Dot(box.halfSize, axis) - capsule.radius;
      if (width <= gap.width) continue;
      gap.width = width;
      gap.direction = gap.surface = box.rotation * side;
    }
  }
  return gap;
}

Gap GapTo(const Triangle& triangle, const CapsuleShape& capsule) {
  const auto& [a, b, c] = triangle;
  const Vec3 normal = Cross(b - a, c - a).Normalized();
  const auto isOver = [&](const Vec3& point) {
    return Dot(Cross(b - a, point - a), normal) > 0 && Dot(Cross(c - b, point - b), normal) > 0 &&
           Dot(Cross(a - c, point - c), normal) > 0;
  };
  Nearest nearest = NearestOfSegments(a, b, capsule);
  const auto consider = [&](const Nearest& other) {
    if (other.SqrDistance() < nearest.SqrDistance()) nearest = other;
  };
  consider(NearestOfSegments(b, c, capsule));
  consider(NearestOfSegments(c, a, capsule));
  const float fromHeight = Dot(capsule.from - a, normal), toHeight = Dot(capsule.to - a, normal);
  if (isOver(capsule.from)) consider({capsule.from - normal * fromHeight, capsule.from});
  if (isOver(capsule.to)) consider({capsule.to - normal * toHeight, capsule.to});
  if (fromHeight * toHeight < 0) {
    const Vec3 through = Lerp(capsule.from, capsule.to, fromHeight / (fromHeight - toHeight));
    if (isOver(through)) consider({through, through});
  }
  const float distance = std::sqrt(nearest.SqrDistance());
  if (distance <= kMinSeparation)
    return {std::min(fromHeight, toHeight) - capsule.radius, nearest.onPart, normal, normal};
  return {distance - capsule.radius, nearest.onPart, (nearest.onLine - nearest.onPart) / distance, normal};
}

// The corners of a box or triangle, and the directions of its edges.
struct Hull {
  std::array<Vec3, 8> corners;
  std::array<Vec3, 3> edges;

  std::pair<float, float> Along(const Vec3& axis) const {
    float low = Dot(corners[0], axis), high = low;
    for (const Vec3& corner : corners) {
      low = std::min(low, Dot(corner, axis));
      high = std::max(high, Dot(corner, axis));
    }
    return {low, high};
  }
};

Hull HullOf(const ConvexPart& convexPart) {
  if (const OrientedBox* box = std::get_if<OrientedBox>(&convexPart.form)) {
    return {box->Corners(), {box->rotation * kAxes[0], box->rotation * kAxes[1], box->rotation * kAxes[2]}};
  }
  const auto& [a, b, c] = std::get<Triangle>(convexPart.form);
  return {{a, b, c, c, c, c, c, c}, {b - a, c - b, a - c}};
}

// Whether two shapes overlap. Separating axis test: convex shapes are apart if a plane parallel to two of their edges
// lies between them.
bool Overlap(const Hull& a, const Hull& b) {
  const Vec3 edges[] = {a.edges[0], a.edges[1], a.edges[2], b.edges[0], b.edges[1], b.edges[2]};
  for (size_t i = 0; i < std::size(edges); ++i) {
    for (size_t k = 0; k < i; ++k) {
      const Vec3 axis = Cross(edges[i], edges[k]).Normalized();
      const auto [aLow, aHigh] = a.Along(axis);
      const auto [bLow, bHigh] = b.Along(axis);
      if (aHigh < bLow || bHigh < aLow) return false;
    }
  }
  return true;
}

}  // namespace

std::array<Vec3, 8> OrientedBox::Corners() const {
  std::array<Vec3, 8> corners;
  for (int i = 0; i < 8; ++i) {
    corners[i] = center + rotation * (halfSize * Vec3{i & 1 ? 1.0f : -1, i & 2 ? 1.0f : -1, i & 4 ? 1.0f : -1});
  }
  return corners;
}

Gap GapBetween(const ConvexPart& convexPart, const CapsuleShape& capsule) {
  return std::visit([&](const auto& form) { return GapTo(form, capsule); }, convexPart.form);
}

bool Overlap(const ConvexPart& a, const ConvexPart& b) {
  if (const CapsuleShape* capsule = std::get_if<CapsuleShape>(&b.form)) return GapBetween(a, *capsule).width <= 0;
  if (const CapsuleShape* capsule = std::get_if<CapsuleShape>(&a.form)) return GapBetween(b, *capsule).width <= 0;
  return Overlap(HullOf(a), HullOf(b));
}

}  // namespace engine

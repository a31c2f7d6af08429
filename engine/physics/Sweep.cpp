#include "engine/physics/Sweep.h"

namespace engine {

namespace {

void TakeNearer(Contact& nearest, const Contact& contact) {
  if (contact.distance < nearest.distance) nearest = contact;
}

// Returns where a ray enters a box around the origin. If it starts inside, there is no contact.
Contact EnterBox(const Vec3& origin, const Vec3& direction, const Vec3& halfSize) {
  constexpr Vec3 kAxes[] = {Vec3::Right(), Vec3::Up(), Vec3::Forward()};
  Contact contact{-1, {}};
  float exit = std::numeric_limits<float>::infinity();
  for (const Vec3& axis : kAxes) {
    const float from = Dot(origin, axis), speed = Dot(direction, axis), half = Dot(halfSize, axis);
    if (speed == 0) {
      if (std::fabs(from) > half) return {};
      continue;
    }
    const float side = speed > 0 ? -1.0f : 1.0f;
    const float near = (side * half - from) / speed;
    if (near > contact.distance) contact = {near, axis * side};
    exit = std::min(exit, (-side * half - from) / speed);
  }
  return contact.distance >= 0 && contact.distance <= exit ? contact : Contact{};
}

}  // namespace

Vec3 NearestOnSegment(const Vec3& point, const Vec3& from, const Vec3& to) {
  const Vec3 way = to - from;
  const float length = way.SqrLength();
  return length > 0 ? from + way * Clamp01(Dot(point - from, way) / length) : from;
}

Contact IntersectSphere(const Sweep& sweep, const Vec3& center, float radius) {
  const float reach = radius + sweep.radius;
  // Starts the calculation at the point of the path nearest to the centre, because this is precise even if the origin
  // is far away.
  const float middle = Dot(center - sweep.origin, sweep.direction);
  const Vec3 aside = sweep.origin + sweep.direction * middle - center;
  const float square = reach * reach - aside.SqrLength();
  if (square < 0) return {};
  const float distance = middle - std::sqrt(square);
  if (distance < 0) return {};
  return {distance, (aside - sweep.direction * (middle - distance)).Normalized()};
}

Contact IntersectCapsule(const Sweep& sweep, const Vec3& from, const Vec3& to, float radius) {
  const float reach = radius + sweep.radius;
  const float length = Distance(from, to);
  if (length < 1e-5f) return IntersectSphere(sweep, from, radius);
  const Vec3 axis = (to - from) / length;
  // Seen along its axis, the capsule is a circle, so its side is hit like a sphere.
  const float along = Dot(sweep.direction, axis);
  const Vec3 across = sweep.direction - axis * along;
  const float speed = across.SqrLength();
  const Vec3 start = sweep.origin - from;
  const Vec3 startAside = start - axis * Dot(start, axis);
  if (speed < 1e-10f) {
    if (startAside.SqrLength() > reach * reach) return {};
    return IntersectSphere(sweep, along > 0 ? from : to, radius);
  }
  const float middle = -Dot(startAside, across) / speed;
  const Vec3 aside = startAside + across * middle;
  const float square = reach * reach - aside.SqrLength();
  if (square < 0) return {};
  const float distance = middle - std::sqrt(square / speed);
  const float height = Dot(start, axis) + along * distance;
  if (height < 0) return IntersectSphere(sweep, from, radius);
  if (height > length) return IntersectSphere(sweep, to, radius);
  if (distance < 0) return {};
  return {distance, (startAside + across * distance).Normalized()};
}

Contact IntersectBox(const Sweep& sweep, const Vec3& halfSize) {
  if (sweep.radius == 0) return EnterBox(sweep.origin, sweep.direction, halfSize);

  // The sphere touches the box when its centre touches the box expanded by the radius, with round edges. This shape
  // consists of three boxes, each expanded along one axis, and of a capsule around every edge.
  const Vec3& half = halfSize;
  const Vec3 nearest{Clamp(sweep.origin.x, -half.x, half.x), Clamp(sweep.origin.y, -half.y, half.y),
                     Clamp(sweep.origin.z, -half.z, half.z)};
  const Vec3 aside = sweep.origin - nearest;
  if (aside.SqrLength() <= sweep.radius * sweep.radius) return {};
  // EnterBox finds nothing if the sphere starts inside the expanded box, which is possible right beside an edge.
  const bool startsAtEdge = std::max({std::fabs(aside.x), std::fabs(aside.y), std::fabs(aside.z)}) <= sweep.radius;
  if (!startsAtEdge && EnterBox(sweep.origin, sweep.direction, half + Vec3::One() * sweep.radius).normal == Vec3{})
    return {};

  Contact contact;
  for (const Vec3& thicker : {Vec3::Right(), Vec3::Up(), Vec3::Forward()}) {
    TakeNearer(contact, EnterBox(sweep.origin, sweep.direction, half + thicker * sweep.radius));
  }
  for (const float i : {-1.0f, 1.0f}) {
    for (const float k : {-1.0f, 1.0f}) {
      const auto meetEdge = [&](const Vec3& middle, const Vec3& toEnd) {
        TakeNearer(contact, IntersectCapsule(sweep, middle - toEnd, middle + toEnd, 0));
      };
      meetEdge({0, i * half.y, k * half.z}, {half.x, 0, 0});
      meetEdge({i * half.x, 0, k * half.z}, {0, half.y, 0});
      meetEdge({i * half.x, k * half.y, 0}, {0, 0, half.z});
    }
  }
  return contact;
}

Contact IntersectTriangle(const Sweep& sweep, const Vec3& a, const Vec3& b, const Vec3& c) {
  const Vec3 normal = Cross(b - a, c - a).Normalized();
  const float speed = -Dot(sweep.direction, normal);
  if (speed <= 0) return {};
  const float height = Dot(sweep.origin - a, normal);
  const float distance = (height - sweep.radius) / speed;

  // Without this tolerance, a ray through the edge between two triangles could miss both.
  constexpr float kEdgeTolerance = 1e-4f;
  const auto isInside = [&](const Vec3& point) {
    const auto isWithin = [&](const Vec3& from, const Vec3& to) {
      return Dot(Cross(to - from, point - from), normal) >= -kEdgeTolerance * Distance(from, to);
    };
    return isWithin(a, b) && isWithin(b, c) && isWithin(c, a);
  };
  if (distance >= 0 && isInside(sweep.origin + sweep.direction * distance)) return {distance, normal};
  if (sweep.radius == 0) return {};

  const float squareRadius = sweep.radius * sweep.radius;
  if (height * height <= squareRadius && isInside(sweep.origin)) return {};
  Contact contact;
  for (const auto& [from, to] : {std::pair{a, b}, std::pair{b, c}, std::pair{c, a}}) {
    if ((sweep.origin - NearestOnSegment(sweep.origin, from, to)).SqrLength() <= squareRadius) return {};
    TakeNearer(contact, IntersectCapsule(sweep, from, to, 0));
  }
  return contact;
}

}  // namespace engine

#include "engine/physics/CapsuleMover.h"

#include <optional>

#include "engine/base/Time.h"
#include "engine/physics/Colliders.h"

namespace engine {

namespace {

constexpr float kEpsilon = 1e-4f;  // metres
constexpr int kMaxSlides = 4;

struct Stop {
  float distance = 0;
  Gap gap;
  Collider* collider = nullptr;
};

// One move of a capsule among the convex parts around it. A copy can try another path, and the better one is then used.
class CapsuleMove {
 public:
  CapsuleMove(const std::vector<ConvexPart>& convexParts, const CapsuleShape& body, const CapsuleMover& mover,
              float groundLevel)
      : _convexParts(&convexParts),
        _body{body.from, body.to, body.radius + mover.skinWidth},
        _minFloorNormalY(std::cos(mover.slopeLimit * kDegToRad)),
        _highestFoothold(std::max(groundLevel, body.from.y - body.radius) + mover.stepHeight) {}

  const Vec3& Covered() const { return _covered; }
  const std::optional<Stop>& Ground() const { return _ground; }
  std::span<const Stop> Touched() const { return {_touched.data(), _touchedCount}; }

  // Pushes the capsule out of everything on these layers that it overlaps.
  void Depenetrate(int layers) {
    for (int round = 0; round < kMaxSlides; ++round) {
      Gap deepest{.width = -2 * kEpsilon};
      for (const ConvexPart& convexPart : *_convexParts) {
        if (!(layers >> convexPart.collider->Owner().Layer() & 1)) continue;
        const Gap gap = IsBehind(convexPart) ? Gap{} : GapBetween(convexPart, _body);
        if (gap.width < deepest.width) deepest = gap;
      }
      if (deepest.direction == Vec3{}) return;
      Shift(deepest.direction * -deepest.width);
    }
  }

  // Moves straight up until it hits something. Returns the distance covered.
  float Lift(float height) {
    const std::optional<Stop> stop = Sweep(Vec3::Up(), height);
    Shift(Vec3::Up() * (stop ? stop->distance : height));
    return stop ? stop->distance : height;
  }

  void Rise(float height) {
    Slide(Vec3::Up() * height, [](const Stop& stop) { return stop.gap.direction; });
  }

  // Moves horizontally and slides along obstacles. Ground that is too steep to stand on acts as a vertical wall, so
  // that the capsule cannot climb it.
  void Walk(const Vec3& way) {
    Slide(way, [&](const Stop& stop) {
      const Vec3& normal = stop.gap.direction;
      return normal.y >= _minFloorNormalY ? normal : Vec3{normal.x, 0, normal.z}.Normalized();
    });
  }

  // Moves down. Stops on the first walkable surface, and slides off all others.
  void Sink(float depth) {
    Slide(-Vec3::Up() * depth, [&](const Stop& stop) {
      _ground = FootholdAt(stop);
      return _ground ? Vec3::Up() : stop.gap.direction;
    });
  }

  // Moves straight down. Returns false if it lands on a surface that is too steep or higher than a step.
  bool Lower(float depth) {
    const std::optional<Stop> stop = Sweep(-Vec3::Up(), depth);
    Shift(-Vec3::Up() * (stop ? stop->distance : depth));
    if (stop) _ground = FootholdAt(*stop);
    return !stop || (_ground && _ground->gap.point.y <= _highestFoothold);
  }

 private:
  void Shift(const Vec3& way) {
    _body.from += way;
    _body.to += way;
    _covered += way;
  }

  // Whether the capsule is completely behind the triangle. It then does not collide, because only the front of a
  // triangle collides.
  bool IsBehind(const ConvexPart& convexPart) const {
    const Triangle* const triangle = std::get_if<Triangle>(&convexPart.form);
    if (!triangle) return false;
    const auto& [a, b, c] = *triangle;
    const Vec3 normal = Cross(b - a, c - a);
    return Dot(_body.from - a, normal) < 0 && Dot(_body.to - a, normal) < 0;
  }

  // Returns where the capsule first touches something within `length`, or nothing. Conservative advancement: the
  // capsule repeatedly advances by the distance that would close the gap at the current closing speed. This never leads
  // too far, because the parts are convex.
  std::optional<Stop> Sweep(const Vec3& direction, float length) const {
    constexpr int kMaxTries = 16;
    std::optional<Stop> first;
    for (const ConvexPart& convexPart : *_convexParts) {
      if (IsBehind(convexPart)) continue;
      float distance = 0;
      for (int i = 0; distance <= length; ++i) {
        const Vec3 way = direction * distance;
        const Gap gap = GapBetween(convexPart, {_body.from + way, _body.to + way, _body.radius});
        const float closing = -Dot(direction, gap.direction);
        if (closing < 1e-3f) break;
        if (gap.width < kEpsilon || i == kMaxTries) {
          first = {length = distance, gap, convexPart.collider};
          break;
        }
        distance += gap.width / closing;
      }
    }
    return first;
  }

  // Moves the capsule. When an obstacle stops it, the rest of the movement continues along a plane. `planeOf` returns
  // the normal of this plane.
  template <class F>
  void Slide(const Vec3& wanted, const F& planeOf) {
    Vec3 left = wanted, lastPlane;
    for (int i = 0; i < kMaxSlides && left.Length() > kEpsilon / 2 && Dot(left, wanted) > 0; ++i) {
      const Vec3 direction = left.Normalized();
      const std::optional<Stop> stop = Sweep(direction, left.Length());
      if (!stop) return Shift(left);
      Shift(direction * stop->distance);
      const Vec3 plane = planeOf(*stop);
      if (_ground) return;
      if (_touchedCount < _touched.size()) _touched[_touchedCount++] = *stop;
      left = ProjectOnPlane(left - direction * stop->distance, plane);
      if (Dot(left, lastPlane) < 0) left = Project(left, Cross(plane, lastPlane).Normalized());
      lastPlane = plane;
    }
  }

  // Returns the contact on which the capsule stands after this stop, or nothing. At the edge of a step, the capsule's
  // round end touches the edge from the side. This contact seems too steep to stand on, but the top of the step carries
  // the capsule.
  std::optional<Stop> FootholdAt(Stop stop) const {
    if (stop.gap.direction.y >= _minFloorNormalY) {
      stop.gap.surface = stop.gap.surface.y >= _minFloorNormalY ? stop.gap.surface : stop.gap.direction;
      return stop;
    }
    for (const ConvexPart& convexPart : *_convexParts) {
      const Gap gap = GapBetween(convexPart, _body);
      const bool isUnderFoot = gap.width < 10 * kEpsilon && gap.direction.y > 0.02f && gap.point.y <= _highestFoothold;
      if (isUnderFoot && gap.surface.y >= _minFloorNormalY) return Stop{0, gap, convexPart.collider};
    }
    return {};
  }

  const std::vector<ConvexPart>* _convexParts;
  CapsuleShape _body;  // the moving capsule; its radius includes the skin width
  float _minFloorNormalY, _highestFoothold;
  Vec3 _covered;
  std::optional<Stop> _ground;
  std::array<Stop, 2 * kMaxSlides> _touched;
  size_t _touchedCount = 0;
};

float LevelDistance(const Vec3& way) {
  return Vec2{way.x, way.z}.Length();
}

}  // namespace

// The distance by which the ground has moved the point where the capsule stood.
Vec3 CapsuleMover::RideOnGround() const {
  if (!_ground || !_ground->IsActiveAndEnabled() || Owner().Position() != _leftAt) return {};
  if (!(carrierLayers >> _ground->Owner().Layer() & 1)) return {};
  const Vec3 way = _ground->Owner().TransformPoint(_footholdOnGround) - _foothold;
  return way.Length() > kEpsilon ? way : Vec3{};
}

void CapsuleMover::Move(const Vec3& wanted) {
  if (!IsActiveAndEnabled()) return;
  const bool wasGrounded = _ground && Owner().Position() == _leftAt;
  const Vec3 ride = RideOnGround(), total = wanted + ride, level{total.x, 0, total.z};

  static std::vector<ConvexPart> convexParts;
  convexParts.clear();
  Bounds around = WorldBounds();
  AddConvexParts(around, convexParts);
  const CapsuleShape body = std::get<CapsuleShape>(convexParts[0].form);
  convexParts.clear();
  around.Encapsulate(Bounds{around.center + total, around.extents});
  around.extents += Vec3::One() * (skinWidth + stepHeight);
  const int layers = Physics::LayersMetBy(Owner().Layer());
  Colliders::Get().Update(layers);
  Colliders::Get().ForEachWithin(around, layers, [&](Collider& other) {
    if (other.IsTrigger() || other.Owner().IsChildOf(Owner()) || !CollidesWith(other)) return;
    other.AddConvexParts(around, convexParts);
  });

  CapsuleMove way(convexParts, body, *this, wasGrounded ? _foothold.y + ride.y : -Physics::kNoLimit);
  // First raise the capsule as far as the ground below it has risen.
  const float lifted = way.Lift(std::max(ride.y, 0.0f)), upwards = total.y - lifted;
  way.Depenetrate(pushingLayers);
  if (upwards > 0) way.Rise(upwards);
  CapsuleMove overStep = way;
  way.Walk(level);
  if (wasGrounded && upwards <= 0 && !way.Touched().empty()) {
    const float height = overStep.Lift(stepHeight);
    overStep.Walk(level);
    const bool getsFarther = LevelDistance(overStep.Covered()) > LevelDistance(way.Covered()) + kEpsilon;
    if (getsFarther && overStep.Lower(height)) way = overStep;
  }
  if (upwards <= 0 && !way.Ground()) way.Sink(-upwards);

  Owner().SetPosition(Owner().Position() + way.Covered());
  _leftAt = Owner().Position();
  _velocity = Time::Delta() > 0 ? (way.Covered() - ride) / Time::Delta() : Vec3{};
  _ground = way.Ground() ? way.Ground()->collider : nullptr;
  if (_ground) {
    _foothold = way.Ground()->gap.point;
    _footholdOnGround = _ground->Owner().InverseTransformPoint(_foothold);
  }

  // The references stay valid, because an object that a handler destroys is only freed at the end of the frame.
  for (const Stop& stop : way.Touched()) OnHit({*stop.collider, stop.gap.point, stop.gap.direction});
  if (const auto& ground = way.Ground()) OnHit({*ground->collider, ground->gap.point, ground->gap.surface});
}

ENGINE_DESCRIBE(CapsuleMover) {
  is.Base<CapsuleCollider>();
  is.Fields<&CapsuleMover::stepHeight, &CapsuleMover::slopeLimit, &CapsuleMover::skinWidth>();
}

}  // namespace engine

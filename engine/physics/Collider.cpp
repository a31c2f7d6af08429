/*
 * Turns the settings of colliders into shapes in world space, and tells Colliders and Dynamics
 * when these change. A new form or pose is only noted at first; Place later derives the placed
 * values, or the matrices of a mesh, from the object's transform. Intersect and Split read these
 * results and not the transform, so Place must have run before them, which is why WorldBounds and
 * AddConvexParts call Colliders::Update. A limb cluster registers in the same way and joins the
 * active colliders under its object to itself.
 */
#include "engine/physics/Collider.h"

#include "engine/physics/Colliders.h"
#include "engine/physics/Dynamics.h"
#include "engine/physics/Rigidbody.h"
#include "engine/physics/TriangleTree.h"

namespace engine {

namespace {

Vec3 Absolute(const Vec3& v) {
  return {std::fabs(v.x), std::fabs(v.y), std::fabs(v.z)};
}

// The bounding box of a shape with the half-axes `a`, `b` and `c`.
Bounds BoundsAround(const Vec3& center, const Vec3& a, const Vec3& b, const Vec3& c) {
  // Adding the absolute half-axes gives the furthest reach on each world axis. A cube with half
  // size 1, turned 45 degrees about y, has x parts of 0.71, 0 and 0.71, so it reaches 1.41 along
  // x.
  return {center, Absolute(a) + Absolute(b) + Absolute(c)};
}

}  // namespace

void Collider::SetTrigger(bool isTrigger) {
  // The flag changes only while the collider is unregistered, so that it is added again under its
  // new role.
  if (IsActiveAndEnabled()) OnDisable();
  _isTrigger = isTrigger;
  if (IsActiveAndEnabled()) OnEnable();
}

Rigidbody* Collider::AttachedBody() const {
  for (const SceneObject* object = &Owner(); object; object = object->Parent()) {
    Rigidbody* const body = object->GetComponent<Rigidbody>();
    // A disabled body does not end the search; one further up can still take the collider.
    if (body && body->IsActiveAndEnabled()) return body;
  }
  return nullptr;
}

bool Collider::LayersCollide(const Collider& other) const {
  return Physics::LayersCollide(Owner().Layer(), other.Owner().Layer());
}

bool Collider::CollidesWith(const Collider& other) const {
  // Looking in one list is enough, because IgnoreCollision enters the pair on both sides.
  return LayersCollide(other) && std::find(_ignored.begin(), _ignored.end(), &other) == _ignored.end();
}

void Collider::IgnoreCollision(Collider& other, bool ignores) {
  for (const auto& [first, second] : {std::pair{this, &other}, std::pair{&other, this}}) {
    // Removes the old entry even when ignoring, so that repeated calls leave no duplicates.
    // References that have become null go as well.
    std::erase_if(first->_ignored, [&](const Ref<Collider>& ignored) { return !ignored || ignored == second; });
    if (ignores) first->_ignored.push_back(second);
    Dynamics::NoteChange(*first);
  }
  Colliders::Get().NoteOtherPairs();
}

Bounds Collider::WorldBounds() const {
  // OnMoved only notes a move, so the bounds may be outdated until the layer is updated. `_layer`
  // is the layer whose tree holds the collider.
  Colliders::Get().Update(1 << _layer);
  return _placedBounds;
}

void Collider::AddConvexParts(const Bounds& within, std::vector<ConvexPart>& convexParts) {
  Colliders::Get().Update(1 << _layer);
  Split(within, convexParts);
}

void Collider::FormChanged() {
  // A disabled collider needs no notice, since OnEnable registers it with its current settings.
  if (!IsActiveAndEnabled()) return;
  OnMoved();
  Dynamics::NoteChange(*this);
}

void Collider::OnEnable() {
  Colliders::Get().Add(*this);
  Dynamics::NoteChange(*this);
}
void Collider::OnDisable() {
  // Mirrors the order in OnEnable: Dynamics is notified while the collider is still registered.
  Dynamics::NoteChange(*this);
  Colliders::Get().Remove(*this);
}
void Collider::OnMoved() {
  Colliders::Get().NoteMove(*this);
  if (_isFree) Dynamics::NoteMove(*this);
}

ENGINE_DESCRIBE(Collider) {
  is.Base<Component>();
  is.Fields<&Collider::_isTrigger>();
}

// --- limbs

void LimbCluster::OnEnable() {
  Colliders::Get().Add(*this);
  for (Collider* limb : Owner().GetComponentsInChildren<Collider>()) {
    if (limb->IsActiveAndEnabled()) Colliders::Get().Join(*limb, this);
  }
}

// Join with null has to take the limb out of `_limbs`, or the loop would not end. The cluster is
// removed only after its last limb has left.
void LimbCluster::OnDisable() {
  while (!_limbs.empty()) Colliders::Get().Join(*_limbs.back(), nullptr);
  Colliders::Get().Remove(*this);
}

ENGINE_DESCRIBE(LimbCluster) {
  is.Base<Component>();
  is.Fields<&LimbCluster::radius>();
}

// --- boxes

void BoxCollider::SetBox(const Vec3& center, const Vec3& size) {
  _center = center;
  _size = size;
  FormChanged();
}

Bounds BoxCollider::Place() {
  const SceneObject& object = Owner();
  _placedCenter = object.TransformPoint(_center);
  _placedRotation = object.Rotation();
  // A mirrored object has a negative scale, but half sizes must be positive: size 2 at scale -3
  // gives 3.
  _placedHalf = Absolute(_size * object.LocalToWorld().LossyScale()) / 2;
  return BoundsAround(_placedCenter, _placedRotation * Vec3{_placedHalf.x, 0, 0},
                      _placedRotation * Vec3{0, _placedHalf.y, 0}, _placedRotation * Vec3{0, 0, _placedHalf.z});
}

Contact BoxCollider::Intersect(const Sweep& sweep, float) const {
  // The box is axis-aligned around the origin in this space. A rotation keeps lengths, so radius
  // and distance need no conversion and only the normal is turned back.
  const Quat toBox = _placedRotation.Inverse();
  Contact contact =
      IntersectBox({toBox * (sweep.origin - _placedCenter), toBox * sweep.direction, sweep.radius}, _placedHalf);
  contact.normal = _placedRotation * contact.normal;
  return contact;
}

void BoxCollider::Split(const Bounds&, std::vector<ConvexPart>& convexParts) {
  convexParts.push_back({OrientedBox{_placedCenter, _placedHalf, _placedRotation}, this});
}

// Only the settings are listed, because Place derives the placed values from them.
ENGINE_DESCRIBE(BoxCollider) {
  is.Base<Collider>();
  is.Fields<&BoxCollider::_center, &BoxCollider::_size>();
}

// --- spheres

void SphereCollider::SetSphere(const Vec3& center, float radius) {
  _center = center;
  _radius = radius;
  FormChanged();
}

// Multiplies the radius by the largest of the three scale factors, because a sphere cannot be stretched.
Bounds SphereCollider::Place() {
  const Vec3 scale = Absolute(Owner().LocalToWorld().LossyScale());
  _placedCenter = Owner().TransformPoint(_center);
  _placedRadius = _radius * std::max({scale.x, scale.y, scale.z});
  return {_placedCenter, Vec3::One() * _placedRadius};
}

Contact SphereCollider::Intersect(const Sweep& sweep, float) const {
  return IntersectSphere(sweep, _placedCenter, _placedRadius);
}

void SphereCollider::Split(const Bounds&, std::vector<ConvexPart>& convexParts) {
  // A sphere is passed on as a capsule whose two ends coincide.
  convexParts.push_back({CapsuleShape{_placedCenter, _placedCenter, _placedRadius}, this});
}

ENGINE_DESCRIBE(SphereCollider) {
  is.Base<Collider>();
  is.Fields<&SphereCollider::_center, &SphereCollider::_radius>();
}

// --- capsules

void CapsuleCollider::SetCapsule(const Vec3& center, float radius, float height) {
  _center = center;
  _radius = radius;
  _height = height;
  FormChanged();
}

Bounds CapsuleCollider::Place() {
  const Mat4& toWorld = Owner().LocalToWorld();
  const Vec3 scale = Absolute(toWorld.LossyScale());
  _placedRadius = _radius * std::max(scale.x, scale.z);
  const Vec3 center = Owner().TransformPoint(_center);
  const Vec3 up = toWorld.TransformVector(Vec3::Up()).Normalized();
  // The height includes the caps, so the ends of the axis lie one radius further in: height 2 and
  // radius 0.5 at scale 1 put them 0.5 from the center. A capsule lower than its diameter becomes
  // a sphere.
  const Vec3 toCap = up * std::max(0.0f, _height * scale.y / 2 - _placedRadius);
  _placedFrom = center - toCap;
  _placedTo = center + toCap;
  return {center, Absolute(toCap) + Vec3::One() * _placedRadius};
}

Contact CapsuleCollider::Intersect(const Sweep& sweep, float) const {
  return IntersectCapsule(sweep, _placedFrom, _placedTo, _placedRadius);
}

void CapsuleCollider::Split(const Bounds&, std::vector<ConvexPart>& convexParts) {
  convexParts.push_back({CapsuleShape{_placedFrom, _placedTo, _placedRadius}, this});
}

ENGINE_DESCRIBE(CapsuleCollider) {
  is.Base<Collider>();
  is.Fields<&CapsuleCollider::_center, &CapsuleCollider::_radius, &CapsuleCollider::_height>();
}

// --- meshes

void MeshCollider::SetSharedMesh(Mesh* mesh) {
  _mesh = mesh;
  // Place keeps the old triangles when `_mesh` is null, so they must be dropped here for a null
  // mesh to clear the shape.
  _triangles = nullptr;
  FormChanged();
}

Bounds MeshCollider::Place() {
  if (_mesh) _triangles = TriangleTree::Of(*_mesh);
  if (!_triangles) return {Owner().Position(), {}};
  _toWorld = Owner().LocalToWorld();
  _fromWorld = _toWorld.Inverse();
  const auto& m = _toWorld.m;
  const Vec3 x{m[0][0], m[1][0], m[2][0]}, y{m[0][1], m[1][1], m[2][1]}, z{m[0][2], m[1][2], m[2][2]};
  // Negative if an odd number of axes is mirrored, as with scale (-1, 1, 1). This reverses the
  // corner order, so Intersect and Split swap two corners to keep the front side in front.
  _isMirrored = Dot(Cross(x, y), z) < 0;
  const auto reach = [&](int axis) {
    return Vec3{_fromWorld.m[axis][0], _fromWorld.m[axis][1], _fromWorld.m[axis][2]};
  };
  // The length of a row is the most that one local coordinate can change per metre in the world.
  // Scale (2, 1, 0.5) gives 0.5, 1 and 2, so a radius of 0.1 becomes 0.2, which is enough on every
  // axis.
  _localPerMetre = std::max({reach(0).Length(), reach(1).Length(), reach(2).Length()});
  return _triangles->LocalBounds().Transformed(_toWorld);
}

Contact MeshCollider::Intersect(const Sweep& sweep, float reach) const {
  Contact nearest;
  if (!_triangles) return nearest;
  // The direction is scaled but not normalised, so that distances remain those in world space.
  const Sweep local{_fromWorld.TransformPoint(sweep.origin), _fromWorld.TransformVector(sweep.direction),
                    sweep.radius * _localPerMetre};
  // The local sweep only selects candidates. The exact test uses world space, because under uneven
  // scale the swept sphere would no longer be a sphere in mesh space.
  _triangles->ForEachOnWay(local, reach, [&](const Triangle& triangle) {
    const Vec3 a = _toWorld.TransformPoint(triangle[0]), b = _toWorld.TransformPoint(triangle[1]),
               c = _toWorld.TransformPoint(triangle[2]);
    const Contact contact = _isMirrored ? IntersectTriangle(sweep, a, c, b) : IntersectTriangle(sweep, a, b, c);
    if (contact.distance >= nearest.distance) return;
    nearest = contact;
    // Lowering `reach` lets the walk skip what lies behind the nearest hit. The minimum keeps a
    // contact beyond `reach` from raising it.
    reach = std::min(reach, contact.distance);
  });
  return nearest;
}

void MeshCollider::Split(const Bounds& within, std::vector<ConvexPart>& convexParts) {
  if (!_triangles) return;
  // The triangle is taken by value, so its corners can be changed without touching the shared
  // tree.
  _triangles->ForEachWithin(within.Transformed(_fromWorld), [&](Triangle triangle) {
    for (Vec3& corner : triangle) corner = _toWorld.TransformPoint(corner);
    if (_isMirrored) std::swap(triangle[1], triangle[2]);
    convexParts.push_back({triangle, this});
  });
}

ENGINE_DESCRIBE(MeshCollider) {
  is.Base<Collider>();
  is.Fields<&MeshCollider::_mesh>();
}

}  // namespace engine

/*
 * Builds Bullet collision shapes from colliders and the transforms that place them. Spheres,
 * capsules and boxes are built around their own origin and need PlaceOf to put them in the world,
 * while a hull keeps the world-space corners of its triangles, which matches the identity returned
 * for them. A mesh shape stores no triangles: it asks its collider for them at each query, and
 * finds that collider through the shape's user pointer.
 */
#include "engine/physics/SolverShapes.h"

#include "engine/physics/Collider.h"

namespace engine {

namespace {

// Gives the library a mesh collider's triangles when it asks for them, in the object's space without its scale.
class MeshShape : public btConcaveShape {
 public:
  // Bullet chooses the collision algorithm by this type. A concave type makes it ask for triangles
  // through processAllTriangles.
  MeshShape() { m_shapeType = FAST_CONCAVE_MESH_PROXYTYPE; }

  void processAllTriangles(btTriangleCallback* callback, const btVector3& min, const btVector3& max) const override {
    const btTransform place = PlaceOf(ColliderOf(this)->Owner());
    btVector3 worldMin, worldMax;
    // The query box is in the object's space but AddConvexParts takes world bounds, so this
    // computes the world box that encloses it. A box from 0 to 4 along an axis then becomes centre
    // 2 and half size 2.
    btTransformAabb(min, max, 0, place, worldMin, worldMax);
    _convexParts.clear();
    ColliderOf(this)->AddConvexParts(
        Bounds{FromSolver((worldMin + worldMax) / 2), FromSolver((worldMax - worldMin) / 2)}, _convexParts);
    for (size_t i = 0; i < _convexParts.size(); ++i) {
      btVector3 corners[3];
      // `place` has no scale, so its inverse leaves the object's scale in the corners. Each part
      // must be a triangle, or std::get throws.
      std::ranges::transform(std::get<Triangle>(_convexParts[i].form), corners,
                             [&](const Vec3& corner) { return place.invXform(ToSolver(corner)); });
      callback->processTriangle(corners, 0, static_cast<int>(i));
    }
  }
  // Ignores the transform passed in, since the collider already knows its world bounds.
  void getAabb(const btTransform&, btVector3& min, btVector3& max) const override {
    const Bounds bounds = ColliderOf(this)->WorldBounds();
    min = ToSolver(bounds.Min());
    max = ToSolver(bounds.Max());
  }
  // Scaling is ignored because the corners already contain it.
  void setLocalScaling(const btVector3&) override {}
  const btVector3& getLocalScaling() const override { return _scale; }
  void calculateLocalInertia(btScalar, btVector3& inertia) const override { inertia.setZero(); }
  const char* getName() const override { return "Mesh"; }

 private:
  const btVector3 _scale{1, 1, 1};
  mutable std::vector<ConvexPart> _convexParts;
};

}  // namespace

btTransform PlaceAt(const Vec3& position, const Quat& rotation) {
  return btTransform(ToSolver(rotation.Normalized()), ToSolver(position));
}

btTransform PlaceOf(const SceneObject& object) {
  return PlaceAt(object.Position(), object.Rotation());
}

btTransform PlaceOf(const ConvexPart& convexPart) {
  if (const auto* box = std::get_if<OrientedBox>(&convexPart.form)) return PlaceAt(box->center, box->rotation);
  const auto* capsule = std::get_if<CapsuleShape>(&convexPart.form);
  if (!capsule) return btTransform::getIdentity();
  // Bullet's capsule lies along its local y axis, so this fits only a capsule that lies along the
  // object's y axis.
  return PlaceAt((capsule->from + capsule->to) / 2, convexPart.collider->Owner().Rotation());
}

bool IsSame(const btTransform& a, const btTransform& b) {
  // The limits are for squared distances: 1e-8 means 0.0001 metres. Two rows of a rotation matrix
  // determine the third, so that one is not compared.
  return a.getOrigin().distance2(b.getOrigin()) < 1e-8f &&
         a.getBasis()[0].distance2(b.getBasis()[0]) + a.getBasis()[1].distance2(b.getBasis()[1]) < 1e-9f;
}

Collider* ColliderOf(const btCollisionShape* shape) {
  return static_cast<Collider*>(shape->getUserPointer());
}

// The list must not be empty. Its first part decides the kind of shape, and for a capsule or box
// it is the only one used.
std::unique_ptr<btCollisionShape> ConvexShapeOf(const std::vector<ConvexPart>& convexParts) {
  if (const auto* capsule = std::get_if<CapsuleShape>(&convexParts[0].form)) {
    if (capsule->from == capsule->to) return std::make_unique<btSphereShape>(capsule->radius);
    // Bullet's height excludes the round ends: ends 1 apart with radius 0.5 make a capsule 2 high.
    return std::make_unique<btCapsuleShape>(capsule->radius, Distance(capsule->from, capsule->to));
  }
  std::unique_ptr<btCollisionShape> shape;
  if (const auto* box = std::get_if<OrientedBox>(&convexParts[0].form)) {
    shape = std::make_unique<btBoxShape>(ToSolver(box->halfSize));
  } else {
    auto hull = std::make_unique<btConvexHullShape>();
    for (const ConvexPart& convexPart : convexParts) {
      // `false` puts off the bounds, which are computed once after the last point.
      for (const Vec3& corner : std::get<Triangle>(convexPart.form)) hull->addPoint(ToSolver(corner), false);
    }
    hull->optimizeConvexHull();
    hull->recalcLocalAabb();
    shape = std::move(hull);
  }
  // Only lowers the margin, as Bullet may already have chosen a smaller one for a tiny box.
  // Spheres and capsules have returned above, because their margin is their radius.
  shape->setMargin(std::min(shape->getMargin(), kMargin));
  return shape;
}

// The caller must set the user pointer to the collider before Bullet uses the shape.
std::unique_ptr<btCollisionShape> MakeMeshShape() {
  return std::make_unique<MeshShape>();
}

}  // namespace engine

#include "engine/physics/SolverShapes.h"

#include "engine/physics/Collider.h"

namespace engine {

namespace {

// Gives the library a mesh collider's triangles when it asks for them, in the object's space without its scale.
class MeshShape : public btConcaveShape {
 public:
  MeshShape() { m_shapeType = FAST_CONCAVE_MESH_PROXYTYPE; }

  void processAllTriangles(btTriangleCallback* callback, const btVector3& min, const btVector3& max) const override {
    const btTransform place = PlaceOf(ColliderOf(this)->Owner());
    btVector3 worldMin, worldMax;
    btTransformAabb(min, max, 0, place, worldMin, worldMax);
    _pieces.clear();
    ColliderOf(this)->AddPieces(Bounds{FromSolver((worldMin + worldMax) / 2), FromSolver((worldMax - worldMin) / 2)},
                                _pieces);
    for (size_t i = 0; i < _pieces.size(); ++i) {
      btVector3 corners[3];
      std::ranges::transform(std::get<Triangle>(_pieces[i].form), corners,
                             [&](const Vec3& corner) { return place.invXform(ToSolver(corner)); });
      callback->processTriangle(corners, 0, static_cast<int>(i));
    }
  }
  void getAabb(const btTransform&, btVector3& min, btVector3& max) const override {
    const Bounds bounds = ColliderOf(this)->WorldBounds();
    min = ToSolver(bounds.Min());
    max = ToSolver(bounds.Max());
  }
  void setLocalScaling(const btVector3&) override {}
  const btVector3& getLocalScaling() const override { return _scale; }
  void calculateLocalInertia(btScalar, btVector3& inertia) const override { inertia.setZero(); }
  const char* getName() const override { return "Mesh"; }

 private:
  const btVector3 _scale{1, 1, 1};
  mutable std::vector<Piece> _pieces;
};

}  // namespace

btTransform PlaceAt(const Vec3& position, const Quat& rotation) {
  return btTransform(ToSolver(rotation.Normalized()), ToSolver(position));
}

btTransform PlaceOf(const SceneObject& object) {
  return PlaceAt(object.Position(), object.Rotation());
}

btTransform PlaceOf(const Piece& piece) {
  if (const auto* box = std::get_if<TurnedBox>(&piece.form)) return PlaceAt(box->center, box->rotation);
  const auto* round = std::get_if<Rounded>(&piece.form);
  if (!round) return btTransform::getIdentity();
  return PlaceAt((round->from + round->to) / 2, piece.collider->Owner().Rotation());
}

bool IsSame(const btTransform& a, const btTransform& b) {
  return a.getOrigin().distance2(b.getOrigin()) < 1e-8f &&
         a.getBasis()[0].distance2(b.getBasis()[0]) + a.getBasis()[1].distance2(b.getBasis()[1]) < 1e-9f;
}

Collider* ColliderOf(const btCollisionShape* shape) {
  return static_cast<Collider*>(shape->getUserPointer());
}

std::unique_ptr<btCollisionShape> ConvexShapeOf(const std::vector<Piece>& pieces) {
  if (const auto* round = std::get_if<Rounded>(&pieces[0].form)) {
    if (round->from == round->to) return std::make_unique<btSphereShape>(round->radius);
    return std::make_unique<btCapsuleShape>(round->radius, Distance(round->from, round->to));
  }
  std::unique_ptr<btCollisionShape> shape;
  if (const auto* box = std::get_if<TurnedBox>(&pieces[0].form)) {
    shape = std::make_unique<btBoxShape>(ToSolver(box->halfSize));
  } else {
    auto hull = std::make_unique<btConvexHullShape>();
    for (const Piece& piece : pieces) {
      for (const Vec3& corner : std::get<Triangle>(piece.form)) hull->addPoint(ToSolver(corner), false);
    }
    hull->optimizeConvexHull();
    hull->recalcLocalAabb();
    shape = std::move(hull);
  }
  shape->setMargin(std::min(shape->getMargin(), kMargin));
  return shape;
}

std::unique_ptr<btCollisionShape> MakeMeshShape() {
  return std::make_unique<MeshShape>();
}

}  // namespace engine

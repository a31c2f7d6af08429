/*
 * Finds the contacts of a box or convex hull with one triangle, for Bullet. The registered factory
 * makes an algorithm whose processCollision turns the triangle into a flat polyhedron, looks for a
 * separating axis and, if there is none, clips the triangle against the body's sides. Contacts go
 * into a manifold that the caller supplies. The working memory is static and shared by the
 * instances, so two calls must not run at the same time.
 */
#include "engine/physics/TriangleTouch.h"

#include <BulletCollision/BroadphaseCollision/btCollisionAlgorithm.h>
#include <BulletCollision/CollisionDispatch/btCollisionDispatcher.h>
#include <BulletCollision/CollisionDispatch/btCollisionObjectWrapper.h>
#include <BulletCollision/CollisionDispatch/btManifoldResult.h>
#include <BulletCollision/CollisionShapes/btConvexPolyhedron.h>
#include <BulletCollision/CollisionShapes/btTriangleShape.h>
#include <BulletCollision/NarrowPhaseCollision/btPolyhedralContactClipping.h>

#include <array>

namespace engine {

namespace {

// A triangle as a body of two sides, around its middle.
class Flat {
 public:
  // The array sizes stay fixed, so Take overwrites elements without allocating. The centre is zero
  // because Take stores the corners relative to their mean.
  Flat() {
    _form.m_vertices.resize(3);
    _form.m_uniqueEdges.resize(3);
    _form.m_faces.resize(2);
    _form.m_localCenter.setZero();
    _form.m_extents.setZero();
    _form.m_radius = 0;
  }

  // False for one without a surface.
  bool Take(const std::array<btVector3, 3>& corners) {
    _place = btTransform(btQuaternion::getIdentity(), (corners[0] + corners[1] + corners[2]) / 3);
    const btVector3 across = (corners[1] - corners[0]).cross(corners[2] - corners[0]);
    // Corners on one line give a zero cross product, which cannot be normalised. The form then
    // still holds the previous triangle and must not be used.
    if (across.fuzzyZero()) return false;
    const btVector3 normal = across.normalized();
    for (int i = 0; i < 3; ++i) {
      _form.m_vertices[i] = corners[i] - _place.getOrigin();
      _form.m_uniqueEdges[i] = (corners[(i + 1) % 3] - corners[i]).normalized();
      _form.m_faces[0].m_plane[i] = normal[i];
      _form.m_faces[1].m_plane[i] = -normal[i];
    }
    // Both planes pass through the local origin, the mean of the corners: (0,0,0), (3,0,0),
    // (0,0,3) are stored as (-1,0,-1), (2,0,-1), (-1,0,2).
    _form.m_faces[0].m_plane[3] = _form.m_faces[1].m_plane[3] = 0;
    return true;
  }
  const btConvexPolyhedron& Form() const { return _form; }
  const btTransform& Place() const { return _place; }

 private:
  btConvexPolyhedron _form;
  btTransform _place;
};

class TriangleTouch : public btCollisionAlgorithm {
 public:
  explicit TriangleTouch(const btCollisionAlgorithmConstructionInfo& info)
      : btCollisionAlgorithm(info), _contacts(info.m_manifold) {}

  void processCollision(const btCollisionObjectWrapper* body, const btCollisionObjectWrapper* ground,
                        const btDispatcherInfo&, btManifoldResult* result) override {
    static Flat triangle;
    static btVertexArray corners, clipped;
    std::array<btVector3, 3> worldCorners;
    const auto& shape = *static_cast<const btTriangleShape*>(ground->getCollisionShape());
    std::ranges::transform(shape.m_vertices1, worldCorners.begin(), ground->getWorldTransform());
    if (!triangle.Take(worldCorners)) return;

    // Both calls below receive the result to write contacts to, so it needs its manifold first.
    result->setPersistentManifold(_contacts);
    const btTransform& place = body->getWorldTransform();
    // The pointer is used unchecked, so the body's shape must have had its polyhedral features
    // initialised.
    const btConvexPolyhedron& sides =
        *static_cast<const btPolyhedralConvexShape*>(body->getCollisionShape())->getConvexPolyhedron();
    btVector3 away;
    if (!btPolyhedralContactClipping::findSeparatingAxis(sides, triangle.Form(), place, triangle.Place(), away,
                                                         *result))
      return;
    // A limit this low leaves the depth of a contact uncapped. At the other end, gaps up to the
    // breaking threshold still give contacts.
    constexpr float kDeepest = -1e30f;
    corners.resize(0);
    clipped.resize(0);
    for (const btVector3& corner : worldCorners) corners.push_back(corner);
    btPolyhedralContactClipping::clipFaceAgainstHull(away, sides, place, corners, clipped, kDeepest,
                                                     _contacts->getContactBreakingThreshold(), *result);
  }
  btScalar calculateTimeOfImpact(btCollisionObject*, btCollisionObject*, const btDispatcherInfo&,
                                 btManifoldResult*) override {
    return 1;
  }
  void getAllContactManifolds(btManifoldArray&) override {}  // they are the mesh's

 private:
  btPersistentManifold* const _contacts;
};

struct Maker : btCollisionAlgorithmCreateFunc {
  btCollisionAlgorithm* CreateCollisionAlgorithm(btCollisionAlgorithmConstructionInfo& info,
                                                 const btCollisionObjectWrapper*,
                                                 const btCollisionObjectWrapper*) override {
    // The memory belongs to the dispatcher, which takes it back itself, so delete must not be used
    // on it.
    return new (info.m_dispatcher1->allocateCollisionAlgorithm(sizeof(TriangleTouch))) TriangleTouch(info);
  }
};

}  // namespace

void RegisterTriangleTouch(btCollisionDispatcher& dispatcher) {
  // Static, because the dispatcher keeps the pointer. The triangle is registered as the second of
  // the pair, which the casts in processCollision rely on.
  static Maker maker;
  for (const int shape : {BOX_SHAPE_PROXYTYPE, CONVEX_HULL_SHAPE_PROXYTYPE})
    dispatcher.registerCollisionCreateFunc(shape, TRIANGLE_SHAPE_PROXYTYPE, &maker);
}

}  // namespace engine

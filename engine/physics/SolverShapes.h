#pragma once

#include <btBulletDynamicsCommon.h>

#include <memory>
#include <vector>

#include "engine/physics/ConvexPart.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// Converts between the engine's types and those of the physics library, and makes the library's shapes from colliders.

constexpr float kMargin = 0.01f;  // metres by which the library rounds edges

inline btVector3 ToSolver(const Vec3& v) {
  return {v.x, v.y, v.z};
}
inline btQuaternion ToSolver(const Quat& q) {
  return {q.x, q.y, q.z, q.w};
}
inline Vec3 FromSolver(const btVector3& v) {
  return {v.x(), v.y(), v.z()};
}
inline Quat FromSolver(const btQuaternion& q) {
  return {q.x(), q.y(), q.z(), q.w()};
}
btTransform PlaceAt(const Vec3& position, const Quat& rotation = {});
btTransform PlaceOf(const SceneObject& object);
btTransform PlaceOf(const ConvexPart& convexPart);  // the identity for a triangle, whose corners are in world space
bool IsSame(const btTransform& a, const btTransform& b);

// Returns the collider from which the shape was made, or null.
Collider* ColliderOf(const btCollisionShape* shape);
// One convex shape for all convex parts of a collider. A mesh becomes its convex hull.
std::unique_ptr<btCollisionShape> ConvexShapeOf(const std::vector<ConvexPart>& convexParts);
// A mesh collider's triangles as they are. Only for bodies that the solver does not move.
std::unique_ptr<btCollisionShape> MakeMeshShape();

}  // namespace engine

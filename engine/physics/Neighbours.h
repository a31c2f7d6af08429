#pragma once

#include <memory>
#include <optional>
#include <unordered_map>
#include <vector>

#include "engine/physics/Rigidbody.h"
#include "engine/physics/SolverShapes.h"

namespace engine {

// A collider that is close to a free body, but does not belong to one itself. The solver's world contains it while it
// is close.
struct Neighbour {
  Ref<Rigidbody> source;  // null: the collider has no body
  Bounds bounds;
  Vec3 scale;  // the scale of the collider's object when `shape` was created
  std::unique_ptr<btCollisionShape> shape;
  std::unique_ptr<btRigidBody> body;
  int holders = 0;  // number of free bodies that have it in their list `neighbours`
  int seenInStep = 0;
  bool hasMoved = false;
};

// A rigid body that the solver moves. Its origin in the solver is its centre of mass.
struct FreeBody {
  Ref<Rigidbody> source;
  int depth = 0;                       // depth of its object in the scene
  const Rigidbody* carrier = nullptr;  // the next body above it in the scene; if that one moves, this one moves along
  bool isStill = false;                // whether both this body and its carrier are at rest
  bool wasMoved = false;               // whether game code has moved its object since the last step
  btCompoundShape form{false};
  std::vector<std::unique_ptr<btCollisionShape>> shapes;
  std::unique_ptr<btRigidBody> body;
  btVector3 center{0, 0, 0};  // centre of mass in the object's space, without the object's scale
  btTransform before;         // the body's transform one step ago
  btTransform shown;          // the object's transform, as the solver last set it
  // The colliders within `room`. They must be searched again when the body leaves `room`, or when the colliders on
  // `layers` have another version than `version`.
  std::vector<Neighbour*> neighbours;
  Bounds room;
  int layers = 0;
  std::optional<int64_t> version;

  bool Has(const Collider& collider) const;
  // Whether the body was asleep after the last step, and has not been woken since.
  bool IsAtRest() const { return source->IsSleeping() && !body->isActive(); }
  btTransform ToCenter() const { return btTransform(btQuaternion::getIdentity(), center); }
  // Null for a body that is not free.
  static FreeBody* Of(const btRigidBody& body) { return static_cast<FreeBody*>(body.getUserPointer()); }
};
using FreeBodies = std::vector<std::unique_ptr<FreeBody>>;

// Finds the colliders near the free bodies and keeps only these in the solver's world.
class Neighbours {
 public:
  Neighbours(btDynamicsWorld& world, const FreeBodies& bodies) : _world(world), _bodies(bodies) {}

  // Call it before each step of the solver.
  void Update();
  bool Has(const Collider& collider) const { return _known.contains(&collider); }
  // Call it when the collider has changed or was removed. The next update searches for it again.
  void Forget(const Collider& collider);
  // Removes the free body from the world.
  void Remove(FreeBody& free);

 private:
  bool IsCurrent(const FreeBody& free) const;
  void Find(FreeBody& free);
  Neighbour* Follow(Collider& collider);
  void Release(FreeBody& free);
  void TakeOut(btRigidBody& body);
  bool AreClose(btRigidBody& a, btRigidBody& b) const;

  btDynamicsWorld& _world;
  const FreeBodies& _bodies;
  std::unordered_map<const Collider*, Neighbour> _known;
  bool _hasUnused = false;  // whether a neighbour is no longer in the list of any free body
  int _step = 0;
  std::vector<ConvexPart> _convexParts;
};

}  // namespace engine

#include "engine/physics/Neighbours.h"

#include "engine/base/Time.h"
#include "engine/physics/Colliders.h"

namespace engine {

bool FreeBody::Has(const Collider& collider) const {
  return std::ranges::any_of(shapes, [&](const auto& shape) { return ColliderOf(shape.get()) == &collider; });
}

void Neighbours::Update() {
  ++_step;
  for (const auto& free : _bodies) {
    if (!IsCurrent(*free)) Find(*free);
  }

  if (!std::exchange(_hasUnused, false)) return;
  std::erase_if(_known, [&](const auto& entry) {
    const bool isUnused = entry.second.holders == 0;
    if (isUnused) _world.removeRigidBody(entry.second.body.get());
    return isUnused;
  });
}

void Neighbours::Forget(const Collider& collider) {
  const auto found = _known.find(&collider);
  if (found == _known.end()) return;
  TakeOut(*found->second.body);
  for (const auto& free : _bodies) std::erase(free->neighbours, &found->second);
  _known.erase(found);
}

void Neighbours::Remove(FreeBody& free) {
  TakeOut(*free.body);
  Release(free);
}

bool Neighbours::AreClose(btRigidBody& a, btRigidBody& b) const {
  return _world.getPairCache()->findPair(a.getBroadphaseHandle(), b.getBroadphaseHandle());
}

// Removes the body from the solver's world. Wakes the bodies that may have lain on it, so that they search again for
// what is below them.
void Neighbours::TakeOut(btRigidBody& body) {
  for (const auto& free : _bodies) {
    if (!AreClose(*free->body, body)) continue;
    free->source->WakeUp();
    free->body->activate();  // wakes the body at once, even in the middle of a step
    free->version.reset();
  }
  _world.removeRigidBody(&body);
}

void Neighbours::Release(FreeBody& free) {
  for (Neighbour* neighbour : free.neighbours) _hasUnused |= --neighbour->holders == 0;
  free.neighbours.clear();
}

bool Neighbours::IsCurrent(const FreeBody& free) const {
  Colliders::Get().Update(free.layers);
  if (free.version != Colliders::Get().Version(free.layers)) return false;
  if (std::ranges::any_of(free.neighbours, &Neighbour::hasMoved)) return false;
  if (free.IsAtRest()) return true;
  btVector3 min, max;
  free.body->getAabb(min, max);
  return free.room.Contains(FromSolver(min)) && free.room.Contains(FromSolver(max));
}

void Neighbours::Find(FreeBody& free) {
  // The neighbours on which the body may lie while it sleeps. It wakes up if one of them is gone.
  std::vector<Neighbour*> before;
  if (!free.body->isActive()) {
    std::ranges::copy_if(free.neighbours, std::back_inserter(before),
                         [&](const Neighbour* neighbour) { return AreClose(*free.body, *neighbour->body); });
  }
  Release(free);
  free.layers = free.shapes.empty() ? 0 : Physics::LayersMetBy(ColliderOf(free.shapes[0].get())->Owner().Layer());
  Colliders::Get().Update(free.layers);
  free.version = Colliders::Get().Version(free.layers);
  btVector3 min, max;
  free.body->getAabb(min, max);
  free.room = {FromSolver((min + max) / 2), FromSolver((max - min) / 2)};
  // The searched space is larger than the body, so that a falling body need not search again in every step.
  free.room.extents += Vec3::One() * (0.2f + free.body->getLinearVelocity().length() * Time::PhysicsDelta());
  Colliders::Get().ForEachWithin(free.room, free.layers, [&](Collider& collider) {
    Neighbour* const neighbour = collider.IsTrigger() || free.Has(collider) ? nullptr : Follow(collider);
    if (!neighbour) return;
    free.neighbours.push_back(neighbour);
    ++neighbour->holders;
    if (neighbour->hasMoved) free.body->activate();
  });
  const auto isStillThere = [&](Neighbour* neighbour) { return std::ranges::count(free.neighbours, neighbour) > 0; };
  if (!std::ranges::all_of(before, isStillThere)) free.body->activate();
}

// Adds a collider to the solver's world, or updates its pose there. Returns null if free bodies do not collide with it.
// Call it only for colliders that belong to no free body.
Neighbour* Neighbours::Follow(Collider& collider) {
  constexpr float kMaxStepMetres = 1;  // a longer move counts as a teleport, without speed
  const auto found = _known.find(&collider);
  Neighbour* const known = found != _known.end() ? &found->second : nullptr;
  if (known && known->seenInStep == _step) return known;
  Rigidbody* const source = known ? known->source.Get() : collider.AttachedBody();
  if (source && (!source->IsKinematic() || !source->detectsCollisions)) return nullptr;
  const Bounds bounds = collider.WorldBounds();
  if (known && !known->hasMoved && known->bounds == bounds) {
    known->seenInStep = _step;
    return known;
  }

  const Vec3 scale = collider.Owner().LossyScale();
  if (known && Distance(known->scale, scale) > 1e-3f) Forget(collider);
  const bool isMesh = dynamic_cast<MeshCollider*>(&collider);
  _convexParts.clear();
  if (!isMesh) collider.AddConvexParts(bounds, _convexParts);
  const btTransform place = isMesh ? PlaceOf(collider.Owner()) : PlaceOf(_convexParts[0]);
  Neighbour& neighbour = _known[&collider];
  neighbour.source = source;
  neighbour.bounds = bounds;
  neighbour.seenInStep = _step;
  if (!neighbour.body) {
    neighbour.scale = scale;
    neighbour.shape = isMesh ? MakeMeshShape() : ConvexShapeOf(_convexParts);
    neighbour.shape->setUserPointer(&collider);
    neighbour.body = std::make_unique<btRigidBody>(0, nullptr, neighbour.shape.get());
    neighbour.body->setCollisionFlags(btCollisionObject::CF_KINEMATIC_OBJECT);
    neighbour.body->setWorldTransform(place);
    // Friction and bounciness are 1, because the library multiplies those of the two bodies: only the free body's own
    // values count.
    neighbour.body->setFriction(1);
    neighbour.body->setRestitution(1);
    _world.addRigidBody(neighbour.body.get());
  }

  // The library computes an active body's speed from its last two transforms.
  btRigidBody& body = *neighbour.body;
  const btTransform last = body.getWorldTransform();
  neighbour.hasMoved = !IsSame(last, place);
  body.setInterpolationWorldTransform(last.getOrigin().distance(place.getOrigin()) < kMaxStepMetres ? last : place);
  body.setWorldTransform(place);
  body.setLinearVelocity({0, 0, 0});
  body.setAngularVelocity({0, 0, 0});
  body.forceActivationState(neighbour.hasMoved ? DISABLE_DEACTIVATION : ISLAND_SLEEPING);
  return &neighbour;
}

}  // namespace engine

#include "engine/physics/Dynamics.h"

#include <BulletCollision/CollisionDispatch/btCompoundCompoundCollisionAlgorithm.h>

#include "engine/base/Time.h"
#include "engine/physics/Colliders.h"
#include "engine/physics/CollisionHandlers.h"
#include "engine/physics/Neighbours.h"
#include "engine/physics/TouchingPairs.h"

namespace engine {

namespace {

constexpr float kContactMetres = 0.01f;  // bodies closer than this touch

// The nearest rigid body above `body` in the scene. While `body` is disabled, its colliders belong to that one.
const Rigidbody* BodyAbove(const Rigidbody& body) {
  const SceneObject* const parent = body.Owner().Parent();
  return parent ? parent->GetComponentInParent<Rigidbody>() : nullptr;
}

// Whether two shapes that have come close to each other may collide. Called by the library.
bool ShapesCollide(const btCollisionShape* a, const btCollisionShape* b) {
  const Collider *first = ColliderOf(a), *second = ColliderOf(b);
  return !first || !second || first->CollidesWith(*second);
}

// Leaves out pairs of bodies that pass through each other, such as the limbs of dead fighters. Otherwise the solver
// would link these bodies, and linked bodies can only fall asleep together.
struct PairFilter : btOverlapFilterCallback {
  bool needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const override {
    const auto &first = *static_cast<btCollisionObject*>(a->m_clientObject),
               &second = *static_cast<btCollisionObject*>(b->m_clientObject);
    if (first.isKinematicObject() && second.isKinematicObject()) return false;
    return HasShape(first, [&](const btCollisionShape* own) {
      return HasShape(second, [&](const btCollisionShape* other) { return ShapesCollide(own, other); });
    });
  }

  template <class Fits>
  static bool HasShape(const btCollisionObject& object, Fits fits) {
    const btCollisionShape* const shape = object.getCollisionShape();
    if (!shape->isCompound()) return fits(shape);
    const auto& form = *static_cast<const btCompoundShape*>(shape);
    for (int i = 0; i < form.getNumChildShapes(); ++i) {
      if (fits(form.getChildShape(i))) return true;
    }
    return false;
  }
};

}  // namespace

class Dynamics::Solver {
 public:
  // Never destroyed, because static objects may still hold a scene at exit.
  static Solver& Get() {
    static Solver& solver = *new Solver;
    return solver;
  }

  void Step();
  void Interpolate();
  void Drop(const Rigidbody* source);
  void Drop(const Joint& joint);
  void NoteChange(Collider& collider);
  void NoteChange(Rigidbody& source);
  void Forget(const Rigidbody& source) { std::erase(_changed, &source); }
  void NoteMove(Collider& collider);
  void Add(Joint& joint);
  void Remove(Joint& joint);

 private:
  // The library's objects, created with the first free body.
  struct Parts {
    explicit Parts(const FreeBodies& bodies) : neighbours(world, bodies) {}

    btDefaultCollisionConfiguration settings;
    btCollisionDispatcher dispatcher{&settings};
    PairFilter filter;
    btDbvtBroadphase broadphase;
    btSequentialImpulseConstraintSolver constraints;
    btDiscreteDynamicsWorld world{&dispatcher, &broadphase, &constraints, &settings};
    Neighbours neighbours;
  };
  using Constraint = btGeneric6DofSpring2Constraint;

  btDiscreteDynamicsWorld& World();
  FreeBody* Find(const Rigidbody* source) const;
  void TakeChanges(Rigidbody& source);
  void SetFree(Rigidbody& source);
  static bool WasMoved(const FreeBody& free);
  void TakeChanges(FreeBody& free);
  static void Listen(const FreeBody& free);
  static const Ref<Rigidbody>& BodyOf(Joint& joint);
  bool Connect(Joint& joint);
  void Release(Constraint& held);
  void LimitPushOut(FreeBody& free);
  void StopAtWalls(FreeBody& free);
  void CopyToSource(FreeBody& free);
  void Show(FreeBody& free, const btTransform& place);
  void NotifyCollisions();

  // Bodies whose state game code changed. A step checks no others, because most bones of fighters only follow clips.
  std::vector<Rigidbody*> _changed;
  std::unique_ptr<Parts> _parts;
  FreeBodies _free;  // sorted so that parents come before their children
  std::unordered_map<const Rigidbody*, FreeBody*> _freeBySource;
  std::vector<Joint*> _joints, _looseJoints;  // `_looseJoints`: the joints that must be updated by Connect in each step
  bool _haveEndsChanged = false;              // whether a joint or free body was added or removed since the last step

  std::unordered_map<const Joint*, std::unique_ptr<Constraint>> _constraints;
  std::vector<ConvexPart> _convexParts;
  TouchingPairs _touches;
  bool _isShowing = false;
  float _stepTime = 0;
};

btDiscreteDynamicsWorld& Dynamics::Solver::World() {
  if (!_parts) {
    _parts = std::make_unique<Parts>(_free);
    _parts->world.setGravity({0, 0, 0});  // each body has its own gravity
    _parts->world.setForceUpdateAllAabbs(false);
    _parts->world.getDispatchInfo().m_enableSatConvex = true;  // finds all contacts between two faces at once
    _parts->world.getSolverInfo().m_numIterations = 20;
    // Solves each group of touching bodies separately, and stops iterating when the remaining error is below 3 cm a
    // second.
    _parts->world.getSolverInfo().m_minimumSolverBatchSize = 1;
    _parts->world.getSolverInfo().m_leastSquaresResidualThreshold = 1e-3f;
    _parts->world.getPairCache()->setOverlapFilterCallback(&_parts->filter);
    gDeactivationTime = 0.5f;
    _parts->world.getSolverInfo().m_splitImpulsePenetrationThreshold = -kMargin;
    gCompoundChildShapePairCallback = gCompoundCompoundChildShapePairCallback = &ShapesCollide;
  }
  return _parts->world;
}

FreeBody* Dynamics::Solver::Find(const Rigidbody* source) const {
  const auto found = _freeBySource.find(source);
  return found == _freeBySource.end() ? nullptr : found->second;
}

void Dynamics::Solver::Step() {
  _stepTime = Time::Now();
  for (Rigidbody* source : std::exchange(_changed, {})) TakeChanges(*source);
  if (!_parts) return;

  for (const auto& free : _free) TakeChanges(*free);
  if (std::exchange(_haveEndsChanged, false)) _looseJoints = _joints;
  std::erase_if(_looseJoints, [this](Joint* joint) { return Connect(*joint); });
  _parts->neighbours.Update();
  if (std::ranges::none_of(_free, [](const auto& free) { return free->body->isActive(); })) return;

  World().stepSimulation(Time::PhysicsDelta(), 0);
  for (const auto& free : _free) {
    const FreeBody* const carrier = Find(free->carrier);
    free->isStill = free->IsAtRest() && (!carrier || carrier->isStill);
    if (free->isStill) continue;
    LimitPushOut(*free);
    StopAtWalls(*free);
    CopyToSource(*free);
  }
  NotifyCollisions();
}

void Dynamics::Solver::TakeChanges(Rigidbody& source) {
  if (const auto position = std::exchange(source._nextPosition, {})) source.Owner().SetPosition(*position);
  if (const auto rotation = std::exchange(source._nextRotation, {})) source.Owner().SetRotation(*rotation);
  if (source._isKinematic) {
    Drop(&source);
  } else if (!Find(&source)) {
    SetFree(source);
  }
}

void Dynamics::Solver::SetFree(Rigidbody& source) {
  btDiscreteDynamicsWorld& world = World();
  auto free = std::make_unique<FreeBody>();
  free->source = &source;
  for (const SceneObject* outer = source.Owner().Parent(); outer; outer = outer->Parent()) ++free->depth;
  free->carrier = BodyAbove(source);
  free->shown = PlaceOf(source.Owner());

  std::vector<btTransform> places;
  btVector3 weighted{0, 0, 0};
  float room = 0;
  for (Collider* collider : source.Owner().GetComponentsInChildren<Collider>()) {
    if (!collider->IsActiveAndEnabled() || collider->IsTrigger() || collider->AttachedBody() != &source) continue;
    const Bounds bounds = collider->WorldBounds();
    _convexParts.clear();
    collider->AddConvexParts(bounds, _convexParts);
    if (_convexParts.empty()) continue;
    _parts->neighbours.Forget(*collider);
    free->shapes.push_back(ConvexShapeOf(_convexParts));
    // Computes the faces of the shape. With them, all its corners that touch a triangle become contacts at once,
    // instead of one in each step.
    auto* const polyhedron = dynamic_cast<btPolyhedralConvexShape*>(free->shapes.back().get());
    if (polyhedron) polyhedron->initializePolyhedralFeatures();
    free->shapes.back()->setUserPointer(collider);
    places.push_back(PlaceOf(_convexParts[0]));
    const float volume = bounds.extents.x * bounds.extents.y * bounds.extents.z;
    weighted += ToSolver(bounds.center) * volume;
    room += volume;
  }
  if (room > 0) free->center = free->shown.invXform(weighted / room);
  free->before = free->shown * free->ToCenter();
  for (size_t i = 0; i < places.size(); ++i) {
    free->form.addChildShape(free->before.inverseTimes(places[i]), free->shapes[i].get());
  }

  const float mass = std::max(source.mass, 1e-3f);
  btVector3 inertia{mass, mass, mass};
  if (!places.empty()) free->form.calculateLocalInertia(mass, inertia);
  // Most bodies have a single shape in their centre of mass. The solver is faster without the compound around it.
  const bool isSingleShape = places.size() == 1 && IsSame(free->form.getChildTransform(0), btTransform::getIdentity());
  btCollisionShape* const form = isSingleShape ? free->shapes[0].get() : &free->form;
  free->body = std::make_unique<btRigidBody>(mass, nullptr, form, inertia);
  free->body->setUserPointer(free.get());
  free->body->setCenterOfMassTransform(free->before);
  // A body sleeps after half a second below 0.35 metres and 2 radians a second. The limits are high, because connected
  // bodies that lie on each other never rest completely.
  free->body->setSleepingThresholds(0.35f, 2);
  world.addRigidBody(free->body.get());
  source.WakeUp();
  const auto deeper = std::ranges::find_if(_free, [&](const auto& other) { return other->depth > free->depth; });
  _freeBySource[&source] = free.get();
  for (const auto& shape : free->shapes) ColliderOf(shape.get())->_isFree = true;
  Listen(*free);
  _free.insert(deeper, std::move(free));
  _haveEndsChanged = true;
}

// Removes a body from the solver. If it is still free, the next step adds it again.
void Dynamics::Solver::Drop(const Rigidbody* source) {
  FreeBody* const free = Find(source);
  if (!free) return;
  NoteChange(*free->source);
  std::erase_if(_constraints, [&](const auto& entry) {
    Constraint& held = *entry.second;
    const bool isAtBody = &held.getRigidBodyA() == free->body.get() || &held.getRigidBodyB() == free->body.get();
    if (isAtBody) Release(held);
    return isAtBody;
  });
  _parts->neighbours.Remove(*free);
  for (const auto& shape : free->shapes) ColliderOf(shape.get())->_isFree = false;
  _haveEndsChanged = true;
  _freeBySource.erase(source);
  std::erase_if(_free, [&](const auto& other) { return other.get() == free; });
}

void Dynamics::Solver::Add(Joint& joint) {
  _joints.push_back(&joint);
  _haveEndsChanged = true;
}

void Dynamics::Solver::Remove(Joint& joint) {
  Drop(joint);
  std::erase(_joints, &joint);
  _haveEndsChanged = true;
}

void Dynamics::Solver::Drop(const Joint& joint) {
  const auto found = _constraints.find(&joint);
  if (found == _constraints.end()) return;
  Release(*found->second);
  _constraints.erase(found);
}

void Dynamics::Solver::Release(Constraint& held) {
  for (const btRigidBody* body : {&held.getRigidBodyA(), &held.getRigidBodyB()}) {
    if (FreeBody* const free = FreeBody::Of(*body)) free->body->activate();
  }
  World().removeConstraint(&held);
}

void Dynamics::Solver::NoteChange(Collider& collider) {
  if (!_parts) return;
  _parts->neighbours.Forget(collider);
  if (_free.empty()) return;
  const auto holder = std::ranges::find_if(_free, [&](const auto& free) { return free->Has(collider); });
  Drop(holder != _free.end() ? (*holder)->source.Get() : collider.AttachedBody());
}

void Dynamics::Solver::NoteChange(Rigidbody& source) {
  if (source.IsActiveAndEnabled() && !std::ranges::count(_changed, &source)) _changed.push_back(&source);
}

void Dynamics::Solver::NoteMove(Collider& collider) {
  if (_isShowing) return;
  for (const auto& free : _free) {
    if (!free->Has(collider)) continue;
    free->wasMoved = true;
  }
}

// Reads the transforms of the objects with the body's colliders. This is necessary because an object only reports its
// next move if its transform was read before.
void Dynamics::Solver::Listen(const FreeBody& free) {
  for (const auto& shape : free.shapes) ColliderOf(shape.get())->Owner().LocalToWorld();
}

// Whether game code moved the body since the last step. The solver is not notified about bodies without colliders, so
// it compares their poses.
bool Dynamics::Solver::WasMoved(const FreeBody& free) {
  return (free.wasMoved || free.shapes.empty()) && !IsSame(PlaceOf(free.source->Owner()), free.shown);
}

// Applies what game code has changed on the body and its object since the last step.
void Dynamics::Solver::TakeChanges(FreeBody& free) {
  Rigidbody& source = *free.source;
  btRigidBody& body = *free.body;
  if (WasMoved(free)) {
    free.shown = PlaceOf(source.Owner());
    body.setCenterOfMassTransform(free.shown * free.ToCenter());
    body.activate();
  }
  free.wasMoved = false;
  free.before = body.getWorldTransform();
  if (free.IsAtRest()) return;
  if (!body.isActive()) body.activate();

  body.setGravity(ToSolver(source.usesGravity ? Physics::kGravity : Vec3{}));
  body.setDamping(source.drag, source.angularDrag);
  body.setFriction(source.friction);
  body.setRestitution(source.bounciness);
  body.setAngularFactor(source.freezesRotation ? 0 : 1);
  body.setCollisionFlags(source.detectsCollisions ? 0 : btCollisionObject::CF_NO_CONTACT_RESPONSE);
  body.setLinearVelocity(ToSolver(source._velocity));
  body.setAngularVelocity(ToSolver(source.freezesRotation ? Vec3{} : source._angularVelocity));
  const btVector3 toCenter = free.shown.getBasis() * free.center;
  body.applyCentralImpulse(ToSolver(std::exchange(source._impulse, {})));
  body.applyTorqueImpulse(ToSolver(std::exchange(source._torque, {})) -
                          toCenter.cross(ToSolver(std::exchange(source._offCenterImpulse, {}))));
  // Without this limit, the impulse that turns a rifle would spin a pistol so fast that it leaps off the ground.
  constexpr float kMaxTurnSpeed = 15;  // radians a second
  body.setAngularVelocity(ToSolver(ClampLength(FromSolver(body.getAngularVelocity()), kMaxTurnSpeed)));
}

const Ref<Rigidbody>& Dynamics::Solver::BodyOf(Joint& joint) {
  if (!joint._body) joint._body = joint.GetComponent<Rigidbody>();
  return joint._body;
}

// Connects the two ends of a joint in the solver. Returns true if the joint needs no further updates. If an end is not
// a free body, it may move, so the joint needs an update in each step.
bool Dynamics::Solver::Connect(Joint& joint) {
  const auto freeOf = [this](const Rigidbody* source) {
    return source && !source->_isKinematic ? Find(source) : nullptr;
  };
  FreeBody *const own = freeOf(BodyOf(joint).Get()), *const other = freeOf(joint.connectedBody.Get());
  const bool hasLostOther = !joint.connectedBody && !joint._isToWorld;
  if (!own && !other) return true;  // the joint has no effect until one of its ends is a free body
  if (!joint._rest || hasLostOther) return false;
  // An end that is not a free body is fixed in the world at its object's current pose.
  const auto bodyOf = [](FreeBody* free) { return free ? free->body.get() : &btTypedConstraint::getFixedBody(); };
  const auto frameOf = [](FreeBody* free, const SceneObject* object, const Vec3& anchor, const Quat& rotation) {
    if (!object) return PlaceAt(anchor, rotation);
    const btTransform frame = PlaceAt(anchor * object->LossyScale(), rotation);
    return (free ? free->ToCenter().inverse() : PlaceOf(*object)) * frame;
  };
  const btTransform ownFrame = frameOf(own, &joint.Owner(), joint.anchor, {});
  const btTransform otherFrame = frameOf(other, joint.connectedBody ? &joint.connectedBody->Owner() : nullptr,
                                         joint.ConnectedAnchor(), *joint._rest);

  if (const auto found = _constraints.find(&joint); found != _constraints.end()) {
    const Constraint& made = *found->second;
    if (&made.getRigidBodyA() != bodyOf(own) || &made.getRigidBodyB() != bodyOf(other)) Drop(joint);
  }
  std::unique_ptr<Constraint>& constraint = _constraints[&joint];
  if (!constraint) {
    constraint = std::make_unique<Constraint>(*bodyOf(own), *bodyOf(other), ownFrame, otherFrame);
    World().addConstraint(constraint.get(), true);
  } else if (!IsSame(ownFrame, constraint->getFrameOffsetA()) || !IsSame(otherFrame, constraint->getFrameOffsetB())) {
    constraint->setFrames(ownFrame, otherFrame);
    (own ? own : other)->body->activate();
  }
  constraint->setAngularLowerLimit(ToSolver(joint.lowLimits * kDegToRad));
  constraint->setAngularUpperLimit(ToSolver(joint.highLimits * kDegToRad));
  return own && other;
}

// The solver moves a body by its velocity, and also pushes it out of colliders that it overlaps. Limits the speed of
// that push to maxDepenetrationVelocity.
void Dynamics::Solver::LimitPushOut(FreeBody& free) {
  btTransform place = free.body->getWorldTransform();
  const btVector3 unpushed = free.before.getOrigin() + free.body->getLinearVelocity() * Time::PhysicsDelta();
  const Vec3 push = FromSolver(place.getOrigin() - unpushed);
  const float maxPush = std::max(free.source->maxDepenetrationVelocity, 0.0f) * Time::PhysicsDelta();
  if (push.Length() <= maxPush) return;
  place.setOrigin(unpushed + ToSolver(ClampLength(push, maxPush)));
  free.body->setCenterOfMassTransform(place);
  free.body->activate();  // the push adds no velocity, so the body could fall asleep during it
}

// Prevents tunnelling. Otherwise a small, fast body could pass through a thin wall within one step, and a flat one
// could sink through a triangle.
void Dynamics::Solver::StopAtWalls(FreeBody& free) {
  constexpr float kMinFastMetres = 0.02f, kMinMovingMetres = 5e-4f;  // distance in one step
  const Vec3 from = FromSolver(free.before.getOrigin());
  const Vec3 way = FromSolver(free.body->getWorldTransform().getOrigin()) - from;
  if (free.shapes.empty() || !free.source->detectsCollisions) return;
  if (way.Length() < (free.shapes[0]->isPolyhedral() ? kMinMovingMetres : kMinFastMetres)) return;
  const Collider& own = *ColliderOf(free.shapes[0].get());
  const int layers = Physics::LayersMetBy(own.Owner().Layer());
  const RaycastHit wall = Colliders::Get().Cast(
      {from, way.Normalized()}, way.Length(), layers,
      [&](const Collider& other) { return _parts->neighbours.Has(other) && own.CollidesWith(other); });
  if (!wall) return;
  btTransform place = free.body->getWorldTransform();
  place.setOrigin(ToSolver(wall.point + wall.normal * (2 * kMargin)));
  free.body->setCenterOfMassTransform(place);
}

void Dynamics::Solver::CopyToSource(FreeBody& free) {
  Rigidbody& source = *free.source;
  source._isSleeping = !free.body->isActive();
  source._velocity = FromSolver(free.body->getLinearVelocity());
  source._angularVelocity = FromSolver(free.body->getAngularVelocity());
  Show(free, free.body->getWorldTransform());
}

void Dynamics::Solver::Show(FreeBody& free, const btTransform& place) {
  SceneObject& object = free.source->Owner();
  free.shown = place * free.ToCenter().inverse();
  _isShowing = true;
  object.SetPositionAndRotation(FromSolver(free.shown.getOrigin()), FromSolver(free.shown.getRotation()));
  _isShowing = false;
  Listen(free);
}

void Dynamics::Solver::Interpolate() {
  const auto isInterpolated = [](const auto& free) { return free->source->interpolates && !free->source->_isSleeping; };
  if (std::ranges::none_of(_free, isInterpolated)) return;
  for (const auto& free : _free) {
    if (free->isStill) continue;
    // Stop if game code moved a body or made it kinematic, because the next step must handle that first.
    if (free->source->_isKinematic || WasMoved(*free)) return;
  }
  const float part = Clamp01((Time::Now() - _stepTime) / Time::PhysicsDelta());
  for (const auto& free : _free) {
    if (free->isStill) continue;
    const btTransform &from = isInterpolated(free) ? free->before : free->body->getWorldTransform(),
                      &to = free->body->getWorldTransform();
    Show(*free, PlaceAt(Lerp(FromSolver(from.getOrigin()), FromSolver(to.getOrigin()), part),
                        Lerp(FromSolver(from.getRotation()), FromSolver(to.getRotation()), part)));
  }
}

void Dynamics::Solver::NotifyCollisions() {
  const auto colliderAt = [](const btCollisionObject* object, int part) {
    const btCollisionShape* const shape = object->getCollisionShape();
    if (!shape->isCompound()) return ColliderOf(shape);
    const auto& form = *static_cast<const btCompoundShape*>(shape);
    return ColliderOf(form.getChildShape(Clamp(part, 0, form.getNumChildShapes() - 1)));
  };
  _touches.BeginStep();
  for (int i = 0; i < _parts->dispatcher.getNumManifolds(); ++i) {
    const btPersistentManifold& contacts = *_parts->dispatcher.getManifoldByIndexInternal(i);
    if (!contacts.getBody0()->hasContactResponse() || !contacts.getBody1()->hasContactResponse()) continue;
    const Collider *first = nullptr, *second = nullptr;
    for (int k = 0; k < contacts.getNumContacts(); ++k) {
      const btManifoldPoint& contact = contacts.getContactPoint(k);
      if (contact.getDistance() > kContactMetres && contact.getAppliedImpulse() == 0) continue;
      Collider* const a = colliderAt(contacts.getBody0(), contact.m_index0);
      Collider* const b = colliderAt(contacts.getBody1(), contact.m_index1);
      if (a == first && b == second) continue;
      _touches.Add({a, b, FromSolver(contact.getPositionWorldOnB()), FromSolver(contact.m_normalWorldOnB)});
      first = a;
      second = b;
    }
  }
  for (const TouchingPairs::Touch& touch : _touches.Now()) {
    if (!_touches.IsNew(touch)) continue;
    const auto tell = [&](const Ref<Collider>& collider, const Ref<Collider>& met, const Vec3& normal) {
      TouchingPairs::Notify<CollisionHandler>(collider, met, "OnCollisionEnter", [&](auto& listener, Collider& other) {
        listener.OnCollisionEnter({other, touch.point, normal});
      });
    };
    tell(touch.a, touch.b, touch.normal);
    tell(touch.b, touch.a, -touch.normal);
  }
}

void Dynamics::Add(Rigidbody& body) {
  Colliders::Get().NoteOtherPairs();
  Solver::Get().NoteChange(body);
  Solver::Get().Drop(BodyAbove(body));
}
void Dynamics::Remove(Rigidbody& body) {
  Colliders::Get().NoteOtherPairs();
  Solver::Get().Drop(&body);
  Solver::Get().Drop(BodyAbove(body));
  Solver::Get().Forget(body);
}

void Dynamics::Add(Joint& joint) {
  Solver::Get().Add(joint);
}
void Dynamics::Remove(Joint& joint) {
  Solver::Get().Remove(joint);
}

void Dynamics::NoteChange(Collider& collider) {
  Solver::Get().NoteChange(collider);
}
void Dynamics::NoteChange(Rigidbody& body) {
  Solver::Get().NoteChange(body);
}
void Dynamics::NoteMove(Collider& collider) {
  Solver::Get().NoteMove(collider);
}
void Dynamics::Step() {
  Solver::Get().Step();
}
void Dynamics::Interpolate() {
  Solver::Get().Interpolate();
}

}  // namespace engine

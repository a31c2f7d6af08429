#include "engine/physics/Dynamics.h"

#include <BulletCollision/CollisionDispatch/btCompoundCompoundCollisionAlgorithm.h>
#include <btBulletDynamicsCommon.h>

#include "engine/base/Time.h"
#include "engine/physics/Colliders.h"
#include "engine/physics/Contacts.h"
#include "engine/physics/Touches.h"

namespace engine {

namespace {

constexpr float kMargin = 0.01f;    // by which the solver rounds edges
constexpr float kTouching = 0.01f;  // bodies that are nearer than this touch
constexpr float kLeap = 1;          // what goes farther in one step was put there, and has no speed from it

btVector3 ToSolver(const Vec3& v) {
  return {v.x, v.y, v.z};
}
btQuaternion ToSolver(const Quat& q) {
  return {q.x, q.y, q.z, q.w};
}
Vec3 FromSolver(const btVector3& v) {
  return {v.x(), v.y(), v.z()};
}
Quat FromSolver(const btQuaternion& q) {
  return {q.x(), q.y(), q.z(), q.w()};
}
btTransform PlaceAt(const Vec3& position, const Quat& rotation = {}) {
  return btTransform(ToSolver(rotation.Normalized()), ToSolver(position));
}
btTransform PlaceOf(const SceneObject& object) {
  return PlaceAt(object.Position(), object.Rotation());
}
bool IsSame(const btTransform& a, const btTransform& b) {
  return a.getOrigin().distance2(b.getOrigin()) < 1e-8f &&
         a.getBasis()[0].distance2(b.getBasis()[0]) + a.getBasis()[1].distance2(b.getBasis()[1]) < 1e-9f;
}
Bounds BoundsBetween(const btVector3& min, const btVector3& max) {
  return {FromSolver((min + max) / 2), FromSolver((max - min) / 2)};
}
Collider* ColliderOf(const btCollisionShape* shape) {
  return static_cast<Collider*>(shape->getUserPointer());
}

// Hands the solver a mesh collider's triangles as it asks for them, in the object's space without its scale.
class MeshShape : public btConcaveShape {
 public:
  MeshShape() { m_shapeType = FAST_CONCAVE_MESH_PROXYTYPE; }

  void processAllTriangles(btTriangleCallback* callback, const btVector3& min, const btVector3& max) const override {
    const btTransform place = PlaceOf(ColliderOf(this)->Owner());
    btVector3 worldMin, worldMax;
    btTransformAabb(min, max, 0, place, worldMin, worldMax);
    _pieces.clear();
    ColliderOf(this)->AddPieces(BoundsBetween(worldMin, worldMax), _pieces);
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

// Where the shape of a piece stands. Triangles are in the world's space as they are.
btTransform PlaceOf(const Piece& piece) {
  if (const auto* box = std::get_if<TurnedBox>(&piece.form)) return PlaceAt(box->center, box->rotation);
  const auto* round = std::get_if<Rounded>(&piece.form);
  if (!round) return btTransform::getIdentity();
  return PlaceAt((round->from + round->to) / 2, piece.collider->Owner().Rotation());
}

// Of all pieces of one collider. A mesh becomes the hull around it.
std::unique_ptr<btCollisionShape> SolidShapeOf(const std::vector<Piece>& pieces) {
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

// Which has the colliders of this one while it is switched off.
const Rigidbody* BodyAbove(const Rigidbody& body) {
  const SceneObject* const parent = body.Owner().Parent();
  return parent ? parent->GetComponentInParent<Rigidbody>() : nullptr;
}

// Asked for each pair of shapes that come near each other.
bool ShapesCollide(const btCollisionShape* a, const btCollisionShape* b) {
  const Collider *first = ColliderOf(a), *second = ColliderOf(b);
  return !first || !second || first->CollidesWith(*second);
}

// Bodies that pass through each other, as the limbs of the fallen do, make no pair: pairs cost time, and all that
// they link falls asleep only together.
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

// Any other collider, while a free body is near it.
struct Neighbour {
  Ref<Rigidbody> source;  // none: a thing without a body
  Bounds bounds;
  Vec3 scale;  // of its object, for which the shape is made
  std::unique_ptr<btCollisionShape> shape;
  std::unique_ptr<btRigidBody> body;
  int holders = 0;  // free bodies that know it
  int seenInStep = 0;
  bool hasMoved = false;
};

// A rigid body that is free, as the solver has it: around the centre of its mass.
struct FreeBody {
  Ref<Rigidbody> source;
  int depth = 0;                       // of its object in the scene
  const Rigidbody* carrier = nullptr;  // which moves its object, too
  bool isStill = false;                // it rests, and so does its carrier
  bool wasMoved = false;               // its object, by the game
  btCompoundShape form{false};
  std::vector<std::unique_ptr<btCollisionShape>> shapes;
  std::unique_ptr<btRigidBody> body;
  btVector3 center{0, 0, 0};  // in the object's space, without its scale
  btTransform before;         // the body, one step ago
  btTransform shown;          // the object, as it was last put
  // What was near it when the colliders of these layers had that version. It holds while the body stays in the room.
  std::vector<Neighbour*> neighbours;
  Bounds room;
  int layers = 0;
  std::optional<int64_t> version;

  bool Has(const Collider& collider) const {
    return std::ranges::any_of(shapes, [&](const auto& shape) { return ColliderOf(shape.get()) == &collider; });
  }
  // None for a body that is not free.
  static FreeBody* Of(const btRigidBody& body) { return static_cast<FreeBody*>(body.getUserPointer()); }
  btTransform ToCenter() const { return btTransform(btQuaternion::getIdentity(), center); }
};

}  // namespace

class Dynamics::Solver {
 public:
  // Outlives every static that may still hold a scene.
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
  // What the solver needs; made when the first body is set free. Its lists are small, since new memory costs a frame
  // more than the few that go beyond them.
  struct Parts {
    btDefaultCollisionConfiguration settings{[] {
      btDefaultCollisionConstructionInfo sizes;
      sizes.m_defaultMaxPersistentManifoldPoolSize = sizes.m_defaultMaxCollisionAlgorithmPoolSize = 128;
      return sizes;
    }()};
    btCollisionDispatcher dispatcher{&settings};
    PairFilter filter;
    btDbvtBroadphase broadphase;
    btSequentialImpulseConstraintSolver constraints;
    btDiscreteDynamicsWorld world{&dispatcher, &broadphase, &constraints, &settings};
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
  void MeetNeighbours();
  void LeaveNeighbours(FreeBody& free);
  bool KnowsNeighbours(const FreeBody& free) const;
  void FindNeighbours(FreeBody& free);
  Neighbour* Follow(Collider& collider);
  void Forget(Collider& collider);
  void TakeOut(btRigidBody& body);
  bool AreClose(btRigidBody& a, btRigidBody& b);
  void LimitPushOut(FreeBody& free);
  void StopAtWalls(FreeBody& free);
  void HandBack(FreeBody& free);
  // It has fallen asleep, its source knows, and nobody has woken it since.
  static bool IsAtRest(const FreeBody& free) { return free.source->_isSleeping && !free.body->isActive(); }
  void Show(FreeBody& free, const btTransform& place);
  void TellCollisions();

  std::vector<Rigidbody*> _changed;  // a step looks at no others: of ten fighters' bones, most only follow their clips
  std::unique_ptr<Parts> _parts;
  std::vector<std::unique_ptr<FreeBody>> _free;  // parents before their children
  std::unordered_map<const Rigidbody*, FreeBody*> _freeBySource;
  std::vector<Joint*> _joints, _looseJoints;  // the latter until they are connected for good
  bool _hasNewEnds = false;                   // a joint or a free body has come or gone

  std::unordered_map<const Collider*, Neighbour> _neighbours;
  bool _hasLoneNeighbour = false;
  std::unordered_map<const Joint*, std::unique_ptr<Constraint>> _constraints;
  std::vector<Piece> _pieces;
  Touches _touches;
  bool _isShowing = false;
  int _step = 0;
  float _stepTime = 0;
};

btDiscreteDynamicsWorld& Dynamics::Solver::World() {
  if (!_parts) {
    _parts = std::make_unique<Parts>();
    _parts->world.setGravity({0, 0, 0});  // bodies have their own
    _parts->world.setForceUpdateAllAabbs(false);
    _parts->world.getDispatchInfo().m_enableSatConvex = true;  // meets whole sides
    _parts->world.getSolverInfo().m_numIterations = 20;
    // A heap of bodies is solved by itself, and only until its speeds are right within 3 cm a second.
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
  ++_step;
  _stepTime = Time::Now();
  for (Rigidbody* source : std::exchange(_changed, {})) TakeChanges(*source);
  if (_free.empty() && _neighbours.empty()) return;

  for (const auto& free : _free) TakeChanges(*free);
  if (std::exchange(_hasNewEnds, false)) _looseJoints = _joints;
  std::erase_if(_looseJoints, [this](Joint* joint) { return Connect(*joint); });
  MeetNeighbours();
  if (std::ranges::none_of(_free, [](const auto& free) { return free->body->isActive(); })) return;

  World().stepSimulation(Time::PhysicsDelta(), 0);
  for (const auto& free : _free) {
    const FreeBody* const carrier = Find(free->carrier);
    free->isStill = IsAtRest(*free) && (!carrier || carrier->isStill);
    if (free->isStill) continue;
    LimitPushOut(*free);
    StopAtWalls(*free);
    HandBack(*free);
  }
  TellCollisions();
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
    _pieces.clear();
    collider->AddPieces(bounds, _pieces);
    if (_pieces.empty()) continue;
    Forget(*collider);
    free->shapes.push_back(SolidShapeOf(_pieces));
    // With its sides at hand, a triangle holds all corners that lie on it, and not just one in each step.
    auto* const edged = dynamic_cast<btPolyhedralConvexShape*>(free->shapes.back().get());
    if (edged) edged->initializePolyhedralFeatures();
    free->shapes.back()->setUserPointer(collider);
    places.push_back(PlaceOf(_pieces[0]));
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
  // Most are of one shape that lies in their middle: then the solver needs to look for no parts.
  const bool isOne = places.size() == 1 && IsSame(free->form.getChildTransform(0), btTransform::getIdentity());
  btCollisionShape* const form = isOne ? free->shapes[0].get() : &free->form;
  free->body = std::make_unique<btRigidBody>(mass, nullptr, form, inertia);
  free->body->setUserPointer(free.get());
  free->body->setCenterOfMassTransform(free->before);
  free->body->setSleepingThresholds(0.35f, 2);  // for half a second; a heap of joints never lies quite still
  World().addRigidBody(free->body.get());
  source.WakeUp();
  const auto deeper = std::ranges::find_if(_free, [&](const auto& other) { return other->depth > free->depth; });
  _freeBySource[&source] = free.get();
  for (const auto& shape : free->shapes) ColliderOf(shape.get())->_isFree = true;
  Listen(*free);
  _free.insert(deeper, std::move(free));
  _hasNewEnds = true;
}

// The next step makes it anew, if it is still free.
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
  TakeOut(*free->body);
  for (const auto& shape : free->shapes) ColliderOf(shape.get())->_isFree = false;
  LeaveNeighbours(*free);
  _hasNewEnds = true;
  _freeBySource.erase(source);
  std::erase_if(_free, [&](const auto& other) { return other.get() == free; });
}

bool Dynamics::Solver::AreClose(btRigidBody& a, btRigidBody& b) {
  return World().getPairCache()->findPair(a.getBroadphaseHandle(), b.getBroadphaseHandle());
}

// Bodies that may have lain on the source wake up, and look whether something is still there.
void Dynamics::Solver::TakeOut(btRigidBody& body) {
  for (const auto& free : _free) {
    if (!AreClose(*free->body, body)) continue;
    free->source->WakeUp();
    free->body->activate();  // in the middle of a step, too
    free->version.reset();
  }
  World().removeRigidBody(&body);
}

void Dynamics::Solver::Add(Joint& joint) {
  _joints.push_back(&joint);
  _hasNewEnds = true;
}

void Dynamics::Solver::Remove(Joint& joint) {
  Drop(joint);
  std::erase(_joints, &joint);
  _hasNewEnds = true;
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
  if (_free.empty() && _neighbours.empty()) return;
  Forget(collider);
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

// An object tells that it moves only after somebody has asked where it is.
void Dynamics::Solver::Listen(const FreeBody& free) {
  for (const auto& shape : free.shapes) ColliderOf(shape.get())->Owner().LocalToWorld();
}

void Dynamics::Solver::Forget(Collider& collider) {
  const auto found = _neighbours.find(&collider);
  if (found == _neighbours.end()) return;
  TakeOut(*found->second.body);
  for (const auto& free : _free) std::erase(free->neighbours, &found->second);
  _neighbours.erase(found);
}

// By the game. A body without a form does not hear of it.
bool Dynamics::Solver::WasMoved(const FreeBody& free) {
  return (free.wasMoved || free.shapes.empty()) && !IsSame(PlaceOf(free.source->Owner()), free.shown);
}

// What the game has done to the body and its object since the last step.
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
  if (IsAtRest(free)) return;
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
  // The impulse that turns a rifle would make a whirl of a pistol, which leaps away from where it strikes the ground.
  constexpr float kFastestTurn = 15;  // radians a second
  body.setAngularVelocity(ToSolver(ClampLength(FromSolver(body.getAngularVelocity()), kFastestTurn)));
}

const Ref<Rigidbody>& Dynamics::Solver::BodyOf(Joint& joint) {
  if (!joint._body) joint._body = joint.GetComponent<Rigidbody>();
  return joint._body;
}

// Answers whether that holds for good: the place of an end that is no free body changes.
bool Dynamics::Solver::Connect(Joint& joint) {
  const auto freeOf = [this](const Rigidbody* source) {
    return source && !source->_isKinematic ? Find(source) : nullptr;
  };
  FreeBody *const own = freeOf(BodyOf(joint).Get()), *const other = freeOf(joint.connectedBody.Get());
  const bool hasLostOther = !joint.connectedBody && !joint._isToWorld;
  if (!own && !other) return true;  // nothing is held, until one of them is set free
  if (!joint._rest || hasLostOther) return false;
  // An end that is no free body hangs in the world, where its object is.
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

void Dynamics::Solver::MeetNeighbours() {
  for (const auto& free : _free) {
    if (!KnowsNeighbours(*free)) FindNeighbours(*free);
  }

  if (!std::exchange(_hasLoneNeighbour, false)) return;
  std::erase_if(_neighbours, [&](const auto& entry) {
    const bool isLone = entry.second.holders == 0;
    if (isLone) World().removeRigidBody(entry.second.body.get());
    return isLone;
  });
}

void Dynamics::Solver::LeaveNeighbours(FreeBody& free) {
  for (Neighbour* neighbour : free.neighbours) _hasLoneNeighbour |= --neighbour->holders == 0;
  free.neighbours.clear();
}

bool Dynamics::Solver::KnowsNeighbours(const FreeBody& free) const {
  Colliders::Get().Update(free.layers);
  if (free.version != Colliders::Get().Version(free.layers)) return false;
  if (std::ranges::any_of(free.neighbours, &Neighbour::hasMoved)) return false;
  if (IsAtRest(free)) return true;
  btVector3 min, max;
  free.body->getAabb(min, max);
  return free.room.Contains(FromSolver(min)) && free.room.Contains(FromSolver(max));
}

void Dynamics::Solver::FindNeighbours(FreeBody& free) {
  // While it sleeps, it may lie on some of them.
  std::vector<Neighbour*> before;
  if (!free.body->isActive()) {
    std::ranges::copy_if(free.neighbours, std::back_inserter(before),
                         [&](const Neighbour* neighbour) { return AreClose(*free.body, *neighbour->body); });
  }
  LeaveNeighbours(free);
  free.layers = free.shapes.empty() ? 0 : Physics::LayersMetBy(ColliderOf(free.shapes[0].get())->Owner().Layer());
  Colliders::Get().Update(free.layers);
  free.version = Colliders::Get().Version(free.layers);
  btVector3 min, max;
  free.body->getAabb(min, max);
  free.room = BoundsBetween(min, max);
  // It need not search again in each step of a fall.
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

// Brings a collider that is no part of a free body into the solver.
Neighbour* Dynamics::Solver::Follow(Collider& collider) {
  const auto found = _neighbours.find(&collider);
  Neighbour* const known = found != _neighbours.end() ? &found->second : nullptr;
  if (known && known->seenInStep == _step) return known;
  Rigidbody* const source = known ? known->source.Get() : collider.AttachedBody();
  if (source && (!source->_isKinematic || !source->detectsCollisions)) return nullptr;
  const Bounds bounds = collider.WorldBounds();
  if (known && !known->hasMoved && known->bounds == bounds) {
    known->seenInStep = _step;
    return known;
  }

  const Vec3 scale = collider.Owner().LossyScale();
  if (known && Distance(known->scale, scale) > 1e-3f) Forget(collider);
  const bool isMesh = dynamic_cast<MeshCollider*>(&collider);
  _pieces.clear();
  if (!isMesh) collider.AddPieces(bounds, _pieces);
  const btTransform place = isMesh ? PlaceOf(collider.Owner()) : PlaceOf(_pieces[0]);
  Neighbour& neighbour = _neighbours[&collider];
  neighbour.source = source;
  neighbour.bounds = bounds;
  neighbour.seenInStep = _step;
  if (!neighbour.body) {
    neighbour.scale = scale;
    neighbour.shape = isMesh ? std::make_unique<MeshShape>() : SolidShapeOf(_pieces);
    neighbour.shape->setUserPointer(&collider);
    neighbour.body = std::make_unique<btRigidBody>(0, nullptr, neighbour.shape.get());
    neighbour.body->setCollisionFlags(btCollisionObject::CF_KINEMATIC_OBJECT);
    neighbour.body->setWorldTransform(place);
    // The free body alone says how it slides and bounces.
    neighbour.body->setFriction(1);
    neighbour.body->setRestitution(1);
    World().addRigidBody(neighbour.body.get());
  }

  // The solver takes the speed of an active one from its last two places.
  btRigidBody& body = *neighbour.body;
  const btTransform last = body.getWorldTransform();
  neighbour.hasMoved = !IsSame(last, place);
  body.setInterpolationWorldTransform(last.getOrigin().distance(place.getOrigin()) < kLeap ? last : place);
  body.setWorldTransform(place);
  body.setLinearVelocity({0, 0, 0});
  body.setAngularVelocity({0, 0, 0});
  body.forceActivationState(neighbour.hasMoved ? DISABLE_DEACTIVATION : ISLAND_SLEEPING);
  return &neighbour;
}

// What a step has moved the body beyond its speed is the solver's push out of other things.
void Dynamics::Solver::LimitPushOut(FreeBody& free) {
  btTransform place = free.body->getWorldTransform();
  const btVector3 unpushed = free.before.getOrigin() + free.body->getLinearVelocity() * Time::PhysicsDelta();
  const Vec3 push = FromSolver(place.getOrigin() - unpushed);
  const float most = std::max(free.source->maxDepenetrationVelocity, 0.0f) * Time::PhysicsDelta();
  if (push.Length() <= most) return;
  place.setOrigin(unpushed + ToSolver(ClampLength(push, most)));
  free.body->setCenterOfMassTransform(place);
  free.body->activate();  // the body has no speed, but it is not at rest
}

// A small fast body would step over a thin wall, and a flat one sink through a triangle.
void Dynamics::Solver::StopAtWalls(FreeBody& free) {
  constexpr float kFast = 0.02f, kResting = 5e-4f;  // metres a step
  const Vec3 from = FromSolver(free.before.getOrigin());
  const Vec3 way = FromSolver(free.body->getWorldTransform().getOrigin()) - from;
  if (free.shapes.empty() || !free.source->detectsCollisions) return;
  if (way.Length() < (free.shapes[0]->isPolyhedral() ? kResting : kFast)) return;
  const Collider& own = *ColliderOf(free.shapes[0].get());
  const int layers = Physics::LayersMetBy(own.Owner().Layer());
  const RaycastHit wall = Colliders::Get().Cast(
      {from, way.Normalized()}, way.Length(), layers,
      [&](const Collider& other) { return _neighbours.contains(&other) && own.CollidesWith(other); });
  if (!wall) return;
  btTransform place = free.body->getWorldTransform();
  place.setOrigin(ToSolver(wall.point + wall.normal * (2 * kMargin)));
  free.body->setCenterOfMassTransform(place);
}

void Dynamics::Solver::HandBack(FreeBody& free) {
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
  const auto wantsIt = [](const auto& free) { return free->source->interpolates && !free->source->_isSleeping; };
  if (std::ranges::none_of(_free, wantsIt)) return;
  for (const auto& free : _free) {
    // One of them was put somewhere, or has become kinematic: the next step sees to that first.
    if (free->isStill) continue;
    if (free->source->_isKinematic || WasMoved(*free)) return;
  }
  const float part = Clamp01((Time::Now() - _stepTime) / Time::PhysicsDelta());
  for (const auto& free : _free) {
    if (free->isStill) continue;
    const btTransform &from = wantsIt(free) ? free->before : free->body->getWorldTransform(),
                      &to = free->body->getWorldTransform();
    Show(*free, PlaceAt(Lerp(FromSolver(from.getOrigin()), FromSolver(to.getOrigin()), part),
                        Lerp(FromSolver(from.getRotation()), FromSolver(to.getRotation()), part)));
  }
}

void Dynamics::Solver::TellCollisions() {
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
      if (contact.getDistance() > kTouching && contact.getAppliedImpulse() == 0) continue;
      Collider* const a = colliderAt(contacts.getBody0(), contact.m_index0);
      Collider* const b = colliderAt(contacts.getBody1(), contact.m_index1);
      if (a == first && b == second) continue;
      _touches.Add({a, b, FromSolver(contact.getPositionWorldOnB()), FromSolver(contact.m_normalWorldOnB)});
      first = a;
      second = b;
    }
  }
  for (const Touches::Touch& touch : _touches.Now()) {
    if (!_touches.IsNew(touch)) continue;
    const auto tell = [&](const Ref<Collider>& collider, const Ref<Collider>& met, const Vec3& normal) {
      Touches::Tell<CollisionListener>(collider, met, "OnCollisionEnter", [&](auto& listener, Collider& other) {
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

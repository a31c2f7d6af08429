#pragma once

#include <memory>

#include "engine/base/Math.h"
#include "engine/scene/SceneObject.h"

namespace engine {

class LimbCluster;
class Mesh;
class Rigidbody;
class TriangleTree;
struct Contact;
struct ConvexPart;
struct Sweep;

// Gives its object a shape for collisions and the queries of Physics. It follows the object's transform, including its
// scale. The object's layer decides which queries find it.
class Collider : public Component {
 public:
  // Nothing collides with a trigger. It only detects what is inside; see CollisionHandlers.h.
  bool IsTrigger() const { return _isTrigger; }
  void SetTrigger(bool isTrigger);

  // The nearest enabled body on the collider's object or above it, or null.
  Rigidbody* AttachedBody() const;
  // Whether this collider collides with `other`, or detects it if one of them is a trigger. Queries do not check this.
  bool CollidesWith(const Collider& other) const;
  bool LayersCollide(const Collider& other) const;
  void IgnoreCollision(Collider& other, bool ignores = true);

  // WorldBounds and AddConvexParts need a collider that is active and enabled.
  Bounds WorldBounds() const;
  // Adds the collider's shape in world space, for callers that need more than a query returns. A mesh adds only the
  // triangles near `within`.
  void AddConvexParts(const Bounds& within, std::vector<ConvexPart>& convexParts);

  void OnEnable() override;
  void OnDisable() override;
  void OnMoved() override;
  static void Describe(ClassBuilder<Collider>& is);

 protected:
  void FormChanged();

 private:
  friend class Colliders;
  friend class Dynamics;
  // Moves the shape to the object's current pose and returns its bounds in world space.
  virtual Bounds Place() = 0;
  virtual Contact Intersect(const Sweep& sweep, float reach) const = 0;
  virtual void Split(const Bounds& within, std::vector<ConvexPart>& convexParts) = 0;

  bool _isTrigger = false;
  std::vector<Ref<Collider>> _ignored;
  Bounds _placedBounds;
  void* _leaf = nullptr;
  int _movedIndex = -1;  // index in the cluster's or layer's list of moved colliders; -1: not in the list
  LimbCluster* _cluster = nullptr;
  int _layer = 0;        // the layer whose tree contains it
  bool _isFree = false;  // whether it belongs to a rigid body that is not kinematic
  int64_t _version = 0;  // version at its last placement, see Colliders::Version
};

// Groups the colliders of a character's limbs. A raycast that passes far from the character then does not need to
// update their poses. Put it on the bone from which the limbs hang. `radius` must enclose them in every pose; disable
// colliders that move further away.
class LimbCluster : public Component {
 public:
  float radius = 1;  // metres

  void OnEnable() override;
  void OnDisable() override;
  static void Describe(ClassBuilder<LimbCluster>& is);

 private:
  friend class Colliders;

  std::vector<Collider*> _limbs, _moved;
  int _movedLayers = 0;
};

class BoxCollider : public Collider {
 public:
  const Vec3& Center() const { return _center; }  // in the object's own space, like all sizes here
  const Vec3& Size() const { return _size; }
  void SetBox(const Vec3& center, const Vec3& size);
  static void Describe(ClassBuilder<BoxCollider>& is);

 private:
  Bounds Place() override;
  Contact Intersect(const Sweep& sweep, float reach) const override;
  void Split(const Bounds& within, std::vector<ConvexPart>& convexParts) override;

  Vec3 _center, _size{1, 1, 1};
  Vec3 _placedCenter, _placedHalf;
  Quat _placedRotation;
};

class SphereCollider : public Collider {
 public:
  const Vec3& Center() const { return _center; }
  float Radius() const { return _radius; }
  void SetSphere(const Vec3& center, float radius);
  static void Describe(ClassBuilder<SphereCollider>& is);

 private:
  Bounds Place() override;
  Contact Intersect(const Sweep& sweep, float reach) const override;
  void Split(const Bounds& within, std::vector<ConvexPart>& convexParts) override;

  Vec3 _center;
  float _radius = 0.5f;
  Vec3 _placedCenter;
  float _placedRadius = 0;
};

// A capsule along the object's y axis.
class CapsuleCollider : public Collider {
 public:
  const Vec3& Center() const { return _center; }
  float Radius() const { return _radius; }
  float Height() const { return _height; }  // including the caps
  void SetCapsule(const Vec3& center, float radius, float height);
  static void Describe(ClassBuilder<CapsuleCollider>& is);

 private:
  Bounds Place() override;
  Contact Intersect(const Sweep& sweep, float reach) const override;
  void Split(const Bounds& within, std::vector<ConvexPart>& convexParts) override;

  Vec3 _center;
  float _radius = 0.5f, _height = 2;
  Vec3 _placedFrom, _placedTo;
  float _placedRadius = 0;
};

// The triangles of a mesh. Later changes of the mesh have no effect. Only the fronts of the triangles collide.
class MeshCollider : public Collider {
 public:
  Mesh* SharedMesh() const { return _mesh.Get(); }
  void SetSharedMesh(Mesh* mesh);
  static void Describe(ClassBuilder<MeshCollider>& is);

 private:
  Bounds Place() override;
  Contact Intersect(const Sweep& sweep, float reach) const override;
  void Split(const Bounds& within, std::vector<ConvexPart>& convexParts) override;

  Ref<Mesh> _mesh;
  std::shared_ptr<const TriangleTree> _triangles;
  Mat4 _toWorld, _fromWorld;
  bool _isMirrored = false;
  // Converts a length in world space to one in the mesh's own space. If the scale differs between the axes, this is the
  // largest of the three factors.
  float _localPerMetre = 1;
};

}  // namespace engine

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

// Gives its object a form that the queries of Physics meet. It goes where the object goes and takes the object's scale;
// the object's layer says which queries see it.
class Collider : public Component {
 public:
  // Nothing bumps into a trigger; it only notices who is inside. See Contacts.h.
  bool IsTrigger() const { return _isTrigger; }
  void SetTrigger(bool isTrigger);

  Rigidbody* AttachedBody() const;  // the nearest enabled one, on its object or above
  // Whether the two bump into each other, or as triggers notice each other. Queries do not ask.
  bool CollidesWith(const Collider& other) const;
  bool LayersCollide(const Collider& other) const;
  void IgnoreCollision(Collider& other, bool ignores = true);

  // These two are for a collider that is active and enabled.
  Bounds WorldBounds() const;
  // The collider's form, for who needs more than a query tells; of a mesh, only the triangles near the bounds.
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
  // Takes the form to the object's place; answers what it fills there.
  virtual Bounds Place() = 0;
  virtual Contact Intersect(const Sweep& sweep, float reach) const = 0;
  virtual void Split(const Bounds& within, std::vector<ConvexPart>& convexParts) = 0;

  bool _isTrigger = false;
  std::vector<Ref<Collider>> _ignored;
  Bounds _placedBounds;
  void* _leaf = nullptr;
  int _movedIndex = -1;  // among the moved ones of its cluster, or of its layer
  LimbCluster* _cluster = nullptr;
  int _layer = 0;        // among whose colliders it is
  bool _isFree = false;  // as a part of a free body
  int64_t _version = 0;  // when it was placed
};

// On the bone from which a body's limbs hang, and never farther than this from it, however they move. Rays that pass
// at a distance then need not know where each limb is. What leaves the body is switched off while it does.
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
  const Vec3& Center() const { return _center; }  // in the object's own space, as are all measures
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

// Stands upright in the object.
class CapsuleCollider : public Collider {
 public:
  const Vec3& Center() const { return _center; }
  float Radius() const { return _radius; }
  float Height() const { return _height; }  // with the caps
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

// The triangles of a mesh, as they are when its first collider takes them. Only their fronts are met.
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
  float _localPerMetre = 1;  // at most
};

}  // namespace engine

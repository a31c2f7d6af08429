#pragma once

#include <vector>

#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// Something that cameras see: triangles at the object's place, with materials. The object's layer says which cameras.
class Visual : public Component {
 public:
  // The material is somebody else's and may be on many visuals: a change shows on all of them. None: the plain one.
  Material* SharedMaterial(int slot = 0) const;
  void SetSharedMaterial(Material* material, int slot = 0);
  int MaterialCount() const { return static_cast<int>(_materials.size()); }
  void SetMaterialCount(int count) { _materials.resize(count); }
  // A copy of the slot's material that only this visual has, made when it is first asked for.
  Material& OwnMaterial(int slot = 0);

  bool castsShadow = true;
  // Hides whatever is not within a hand's breadth of the camera: a weapon before the eye must not sink into a wall.
  bool liesInFront = false;
  // Of see-through visuals in one queue, the higher lies over the lower. Equal ones are drawn from far to near.
  int sortingOrder = 0;
  // Takes this material's outline, and nothing else of it.
  Ref<Material> outline;

  virtual Bounds WorldBounds() const;  // a point at the object's place where there is nothing to see

  // What a class of visuals draws, asked for each picture.
  virtual Mesh* DrawnMesh() const = 0;  // null: nothing to see
  virtual const Mat4& DrawnPlace() const { return Owner().LocalToWorld(); }
  virtual Texture* DrawnTexture() const { return nullptr; }  // null: the material's
  virtual const Material& PlainMaterial() const;             // where no other is set

  // Every visual that is active and enabled, in no order.
  static const std::vector<Visual*>& Active();

  void OnEnable() override;
  void OnDisable() override;
  static void Describe(ClassBuilder<Visual>& is);

 private:
  friend class DrawList;
  friend class LodGroup;

  std::vector<MaterialSlot> _materials;
  int _activeIndex = -1;
  bool _isLeftOut = false;  // by the level of detail
};

class MeshRenderer : public Visual {
 public:
  Mesh* SharedMesh() const { return _mesh.Get(); }
  void SetSharedMesh(Mesh* mesh) { _mesh = mesh; }
  Mesh* DrawnMesh() const override { return _mesh.Get(); }
  static void Describe(ClassBuilder<MeshRenderer>& is);

 private:
  Ref<Mesh> _mesh;
};

}  // namespace engine

#pragma once

#include <memory>
#include <vector>

#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// One place for a material on a visual: a shared one, or an own copy that only this visual has.
class MaterialSlot {
 public:
  MaterialSlot() = default;
  MaterialSlot(Material* shared) : _shared(shared) {}
  MaterialSlot(const MaterialSlot& other);  // an own copy is copied
  MaterialSlot(MaterialSlot&&) = default;
  MaterialSlot& operator=(MaterialSlot other);

  Material* Get() const { return _own ? _own.get() : _shared.Get(); }
  Material& Own();

 private:
  Ref<Material> _shared;
  std::unique_ptr<Material> _own;
};

// Something that cameras see: triangles at the object's place, with materials. The object's layer says which cameras.
class Visual : public Component {
 public:
  // The material is somebody else's and may be on many visuals: a change shows on all of them. None: plain grey.
  Material* SharedMaterial(int slot = 0) const;
  void SetSharedMaterial(Material* material, int slot = 0);
  int MaterialCount() const { return static_cast<int>(_materials.size()); }
  void SetMaterialCount(int count) { _materials.resize(count); }
  // A copy of the slot's material that only this visual has, made when it is first asked for.
  Material& OwnMaterial(int slot = 0);

  bool castsShadow = true;

  virtual Mesh* DrawnMesh() const = 0;  // null: nothing to see
  Bounds WorldBounds() const;           // a point at the object's place where there is nothing to see

  // Every visual that is active and enabled, in no order.
  static const std::vector<Visual*>& Active();

  void OnEnable() override;
  void OnDisable() override;
  static void Describe(ClassBuilder<Visual>& is);

 private:
  std::vector<MaterialSlot> _materials;
  int _activeIndex = -1;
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

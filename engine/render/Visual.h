#pragma once

#include <vector>

#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// Base class of everything that cameras see: a mesh at the object's position, with materials. The object's layer
// decides which cameras see it.
class Visual : public Component {
 public:
  // The shared material may be used by many visuals, which all show its changes. Null: PlainMaterial is used.
  Material* SharedMaterial(int slot = 0) const;
  void SetSharedMaterial(Material* material, int slot = 0);
  int MaterialCount() const { return static_cast<int>(_materials.size()); }
  void SetMaterialCount(int count) { _materials.resize(count); }
  // Returns a private copy of the slot's material, which is created on first use.
  Material& OwnMaterial(int slot = 0);

  bool castsShadow = true;
  // Draws it in front of everything farther than about 20 cm from the camera, so that the player's weapon does not sink
  // into walls.
  bool liesInFront = false;
  // Among transparent visuals in the same queue, higher values are drawn on top. Equal ones are sorted from far to
  // near.
  int sortingOrder = 0;
  // The material with the outline to draw around this visual; its other properties are ignored. Null: the visual's own
  // materials may have an outline.
  Ref<Material> outline;

  virtual Bounds WorldBounds() const;  // an empty box at the object's position if nothing is visible

  // These define what a derived class draws. They are called in each frame.
  virtual Mesh* DrawnMesh() const = 0;  // null: nothing is visible
  virtual const Mat4& DrawnPlace() const { return Owner().LocalToWorld(); }
  virtual Texture* DrawnTexture() const { return nullptr; }  // null: the material's texture
  virtual const Material& PlainMaterial() const;             // used if no material is set

  // All active and enabled visuals, in no particular order.
  static const std::vector<Visual*>& Active();

  void OnEnable() override;
  void OnDisable() override;
  static void Describe(ClassBuilder<Visual>& is);

 private:
  friend class DrawList;
  friend class LodGroup;

  std::vector<MaterialSlot> _materials;
  int _activeIndex = -1;
  bool _isHiddenByLod = false;  // hidden by its LodGroup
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

#pragma once

#include "engine/render/Visual.h"

namespace engine {

// Draws a mesh that is deformed by its bones and blend shapes. The deformed mesh is shared by all cameras and shadows
// of a frame. It is only updated if it is drawn and something has moved.
class SkinnedMeshRenderer : public MeshRenderer {
 public:
  // In the order of the mesh's skin; vertices of a missing bone stay in the rest pose.
  std::vector<Ref<SceneObject>> bones;
  // Finds the bones by name below `skeleton`. For example, gloves use the skeleton of the body.
  void BindTo(SceneObject& skeleton);

  int FindShape(std::string_view name) const;  // -1 if the mesh has no shape of this name
  float ShapeWeight(int shape) const;          // 0..1
  void SetShapeWeight(int shape, float weight);

  Mesh* DrawnMesh() const override;
  Bounds WorldBounds() const override;  // in the rest pose
  static void Describe(ClassBuilder<SkinnedMeshRenderer>& is);

 private:
  bool TakeBonePlaces(const MeshSkin& skin) const;
  void Bend(const Mesh& rest, const MeshSkin& skin) const;

  std::vector<float> _shapeWeights;
  mutable Mesh _bent;
  mutable int _bentVersion = 0;       // version of the shared mesh from which `_bent` was made; 0: needs an update
  mutable std::vector<Mat4> _places;  // for each bone: from the rest pose to the current one
};

}  // namespace engine

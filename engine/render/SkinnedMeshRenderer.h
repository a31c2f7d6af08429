#pragma once

#include "engine/render/Visual.h"

namespace engine {

// Draws a mesh as its bones and blend shapes bend it. It is bent once for all cameras and shadows of a frame, and only
// if it is drawn and something has moved.
class SkinnedMeshRenderer : public MeshRenderer {
 public:
  std::vector<Ref<SceneObject>> bones;  // as the mesh's skin lists them; what hangs on a missing one stays at rest
  // Takes the objects of the bones' names from below `skeleton`: that is how a body wears gloves.
  void BindTo(SceneObject& skeleton);

  int FindShape(std::string_view name) const;  // -1: the mesh has none of this name
  float ShapeWeight(int shape) const;          // 1 is the whole shape
  void SetShapeWeight(int shape, float weight);

  Mesh* DrawnMesh() const override;
  Bounds WorldBounds() const override;  // at rest
  static void Describe(ClassBuilder<SkinnedMeshRenderer>& is);

 private:
  bool TakeBonePlaces(const MeshSkin& skin) const;
  void Bend(const Mesh& rest, const MeshSkin& skin) const;

  std::vector<float> _shapeWeights;
  mutable Mesh _bent;
  mutable int _bentVersion = 0;       // of the shared mesh; 0: it has to be bent anew
  mutable std::vector<Mat4> _places;  // for each bone: from rest to now
};

}  // namespace engine

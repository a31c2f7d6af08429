#pragma once

#include "engine/render/Visual.h"

namespace engine {

// While enabled, draws one outline around its object and everything below it, including objects that are attached
// later. Their own materials do not change.
class Outliner : public Component {
 public:
  Ref<Material> material;  // its shader is "Outline" or "Outline XRay"

  void OnLateFrame() override;
  void OnDisable() override;
  static void Describe(ClassBuilder<Outliner>& is);

 private:
  void RemoveOutlines();
  void AddOutlines(const SceneObject& object);

  std::vector<Ref<Visual>> _outlined;
};

}  // namespace engine

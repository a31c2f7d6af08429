#pragma once

#include "engine/render/Visual.h"

namespace engine {

// While it is enabled, one line runs around everything from its object down, whatever that takes into its hands. Things
// keep their own materials.
class Outliner : public Component {
 public:
  Ref<Material> material;  // one whose shader says "Outline"

  void OnLateFrame() override;
  void OnDisable() override;
  static void Describe(ClassBuilder<Outliner>& is);

 private:
  void TakeBack();
  void Give(const SceneObject& object);

  std::vector<Ref<Visual>> _outlined;
};

}  // namespace engine

#pragma once

#include "engine/base/Math.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// Light from far away that shines along its object's forward. The first active one lights the scene.
class Sun : public Component {
 public:
  Color color{1, 0.93f, 0.8f};
  float power = 3;
  bool castsShadow = true;
  float shadowDistance = 80;  // metres from the camera up to which things cast shadows
  // The lowest quality draws shadows only once, when it first sees this sun: those that the things on these layers
  // cast into this box. Without layers it has none.
  uint32_t stillLayers = 0;
  Vec3 stillCenter, stillSize;

  static Sun* Current();

  void OnEnable() override;
  void OnDisable() override;
  static void Describe(ClassBuilder<Sun>& is);
};

}  // namespace engine

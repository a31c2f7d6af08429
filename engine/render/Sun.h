#pragma once

#include "engine/base/Math.h"
#include "engine/scene/SceneObject.h"

namespace engine {

// Directional light along its object's forward axis. The first active one lights the scene.
class Sun : public Component {
 public:
  Color color{1, 0.93f, 0.8f};
  float power = 3;
  bool castsShadow = true;
  float shadowDistance = 80;  // distance from the camera in metres up to which objects cast shadows
  // At the lowest quality, shadows are drawn only once, when this sun is first used. They include the objects on
  // `stillLayers` within the box around `stillCenter`. If `stillLayers` is 0, there are no shadows.
  uint32_t stillLayers = 0;
  Vec3 stillCenter, stillSize;

  static Sun* Current();

  void OnEnable() override;
  void OnDisable() override;
  static void Describe(ClassBuilder<Sun>& is);
};

}  // namespace engine

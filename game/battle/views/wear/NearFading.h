#pragma once

#include "engine/scene/SceneObject.h"

class PlayerAppearance;
namespace engine {
class Fading;
}

// Makes a fighter transparent while the camera is inside the body or very close to it. Enemies stay opaque while the
// local player is alive. Also applies to the local player's own body, when a wall pushes the over-the-shoulder camera
// into the head.
class NearFading : public engine::Component {
 public:
  void OnCreate() override;
  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<NearFading>& is);

 private:
  engine::Ref<PlayerAppearance> _appearance;
  engine::Ref<engine::Fading> _fading;
};

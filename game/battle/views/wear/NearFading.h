#pragma once

#include "engine/scene/SceneObject.h"

class PlayerAppearance;
namespace engine {
class Fading;
}

// Makes a fighter transparent who is closer to the camera than the local player's hands. While the local player is
// alive, this does not apply to enemies. It also applies to the local player, when a wall pushes the over-the-shoulder
// camera into the head.
class NearFading : public engine::Component {
 public:
  void OnCreate() override;
  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<NearFading>& is);

 private:
  engine::Ref<PlayerAppearance> _appearance;
  engine::Ref<engine::Fading> _fading;
};

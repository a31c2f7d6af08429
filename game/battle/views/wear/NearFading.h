#pragma once

#include "engine/scene/SceneObject.h"

class PlayerAppearance;
namespace engine {
class Fading;
}

// Whoever is no enemy is seen through while he stands nearer to the player's eye than the player's own hands. So is the
// player himself, when a wall drives the camera over his shoulder into his head; and for the dead, everybody.
class NearFading : public engine::Component {
 public:
  void OnCreate() override;
  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<NearFading>& is);

 private:
  engine::Ref<PlayerAppearance> _appearance;
  engine::Ref<engine::Fading> _fading;
};

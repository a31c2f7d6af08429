#pragma once

#include <vector>

#include "engine/scene/SceneObject.h"

// Has hit colliders and target points, so that the bots of this client can aim at the local player and hit him. Each
// child object has one pose for standing and one for crouching.
class FirstLookFighterAIColliders : public engine::Component {
 public:
  struct ColliderData {
    engine::Ref<engine::SceneObject> part;
    engine::Vec3 standLocalPos, standLocalRot, crouchLocalPos, crouchLocalRot;
    static void Describe(engine::ClassBuilder<ColliderData>& is);
  };

  void Enable() { Owner().SetActive(true); }
  void Disable() { Owner().SetActive(false); }
  void Stand();
  void Crouch();

  static void Describe(engine::ClassBuilder<FirstLookFighterAIColliders>& is);

 private:
  std::vector<ColliderData> _data;
};

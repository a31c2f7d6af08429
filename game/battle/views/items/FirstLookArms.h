#pragma once

#include <array>
#include <optional>

#include "engine/animation/Animator.h"
#include "game/animation/rig/WeaponAnchors.h"

// The arms that come with each thing in the player's own hands, beside their model and animator. The clips know one
// weapon; this puts the left hand on the parts of the real one, and moves its magazine and its bolt.
class FirstLookArms : public engine::Component, public engine::PoseLayer {
 public:
  engine::Ref<engine::SceneObject> weapon;  // none for other things
  // After its parts or the arms' skin have changed.
  void Refit();

  void OnCreate() override;
  void Process(engine::Pose& pose, float deltaSeconds) override;
  static void Describe(engine::ClassBuilder<FirstLookArms>& is);

 private:
  void CloseLeftFist(engine::Pose& pose, float weight) const;

  std::optional<WeaponAnchors> _anchors;
  engine::Limb _leftArm;
  int _rightFist = -1;
  std::array<std::array<int, 3>, 4> _leftFingers{};  // joints, from the knuckle outwards
};

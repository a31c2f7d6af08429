#pragma once

#include <array>
#include <optional>

#include "engine/animation/Animator.h"
#include "game/animation/rig/WeaponAnchors.h"

// The first-person arms that belong to each held item, on the same object as their model and animator. The animation
// clips were made for one weapon. This class puts the left hand on the right spot of the actual weapon, and moves its
// magazine and bolt.
class FirstLookArms : public engine::Component, public engine::PoseLayer {
 public:
  engine::Ref<engine::SceneObject> weapon;  // null for items that are not weapons
  // Call it after the weapon's parts or the arms' skin have changed.
  void Refit();

  void OnCreate() override;
  void Process(engine::Pose& pose, float deltaSeconds) override;
  static void Describe(engine::ClassBuilder<FirstLookArms>& is);

 private:
  void CloseLeftFist(engine::Pose& pose, float weight) const;

  std::optional<WeaponAnchors> _anchors;
  engine::Limb _leftArm;
  int _rightFist = -1;
  std::array<std::array<int, 3>, 4> _leftFingers{};  // three joints for each finger, starting at the knuckle
};

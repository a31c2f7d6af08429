#pragma once

#include <memory>

#include "engine/animation/Animator.h"

class WeaponHold;

// The arms that come with each thing in the player's own hands, beside their model and animator. The clips know one
// weapon; this puts the left hand on the parts of the real one, and moves its magazine and its bolt.
class FirstLookArms : public engine::Component, public engine::PoseLayer {
 public:
  FirstLookArms();
  ~FirstLookArms() override;

  engine::Ref<engine::SceneObject> weapon;  // none for other things
  // After its parts or the arms' skin have changed.
  void Refit();

  void OnCreate() override;
  void Process(engine::Pose& pose, float deltaSeconds) override;
  static void Describe(engine::ClassBuilder<FirstLookArms>& is);

 private:
  std::unique_ptr<WeaponHold> _hold;
};

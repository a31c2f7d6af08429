#pragma once

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

class FootstepAudioPlayer;
namespace engine {
class Animator;
class NavAgent;
}  // namespace engine

// This folder animates the guard dog and plays its footsteps.

// Passes the dog's actual movement to its animator. The parameter "Velocity" is the speed as a fraction of the top
// speed. The normalised time of the state "Bend" on the third layer sets how far the body bends in a turn: 0.5 is
// straight.
class DogAnimatorHelper : public engine::Component {
 public:
  engine::Ref<engine::NavAgent> agent;
  engine::Ref<engine::Animator> animator;
  float rotationSmoothing = 0.15f, positionSmoothing = 0.15f;  // seconds by which the animation lags behind
  bool processBendAnimation = true;

  void OnEnable() override;
  void OnPhysicsStep() override;
  static void Describe(engine::ClassBuilder<DogAnimatorHelper>& is);

 private:
  engine::Vec3 _previousPosition;
  engine::Quat _previousRotation;
  float _bend = 0.5f, _bendVelocity = 0;
};

// Receives the footstep events of the dog's clips, and plays a sound for every second step.
class DogSoundHandler : public engine::Component {
 public:
  engine::Ref<FootstepAudioPlayer> footstepAudioPlayer;
  engine::Event<bool> OnStep;  // raised for each step that plays a sound; the argument is true for a left paw

  void OnFrontLeftLeg() { Step(Leg::LeftFront); }
  void OnFrontRightLeg() { Step(Leg::RightFront); }
  void OnBackLeftLeg() { Step(Leg::LeftBack); }
  void OnBackRightLeg() { Step(Leg::RightBack); }
  static void Describe(engine::ClassBuilder<DogSoundHandler>& is);

 private:
  enum class Leg { None, LeftFront, RightFront, LeftBack, RightBack };
  void Step(Leg leg);

  Leg _lastLeg = Leg::None;
  bool _isNextStepAudible = false;
};

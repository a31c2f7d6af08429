#pragma once

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"

class FootstepAudioPlayer;
namespace engine {
class Animator;
class NavAgent;
}  // namespace engine

// This folder has what moves the guard dog's bones, and lets his paws be heard.

// Tells his animator how he really goes: "Velocity", as a share of his top speed, and the time of the state "Bend" on
// the third layer, which is 0.5 while he goes straight.
class DogAnimatorHelper : public engine::Component {
 public:
  engine::Ref<engine::NavAgent> agent;
  engine::Ref<engine::Animator> animator;
  float rotationSmoothing = 0.15f, positionSmoothing = 0.15f;  // seconds
  bool processBendAnimation = true;

  void OnEnable() override;
  void OnPhysicsStep() override;
  static void Describe(engine::ClassBuilder<DogAnimatorHelper>& is);

 private:
  engine::Vec3 _previousPosition;
  engine::Quat _previousRotation;
  float _bend = 0.5f, _bendVelocity = 0;
};

// Hears his clips' footfalls, and sounds every second one.
class DogSoundHandler : public engine::Component {
 public:
  engine::Ref<FootstepAudioPlayer> footstepAudioPlayer;
  engine::Event<bool> OnStep;  // one that sounds; whether it is on his left

  void OnFrontLeftLeg() { Step(Leg::LeftFront); }
  void OnFrontRightLeg() { Step(Leg::RightFront); }
  void OnBackLeftLeg() { Step(Leg::LeftBack); }
  void OnBackRightLeg() { Step(Leg::RightBack); }
  static void Describe(engine::ClassBuilder<DogSoundHandler>& is);

 private:
  enum class Leg { None, LeftFront, RightFront, LeftBack, RightBack };
  void Step(Leg leg);

  Leg _lastLeg = Leg::None;
  bool _soundsNext = false;
};

/*
 * Derives a dog's animation from how far its object really moved and turned between physics steps,
 * and turns the footstep events of its clips into sounds. OnEnable stores the starting place,
 * which OnPhysicsStep compares with the current one and replaces.
 */
#include "game/animation/dog/DogAnimatorHelper.h"

#include <limits>

#include "engine/animation/Animator.h"
#include "engine/base/Time.h"
#include "engine/navigation/NavAgent.h"
#include "game/assets/audio/AudioPlayers.h"

using namespace engine;

// Otherwise the first step would count all movement made while disabled as speed.
void DogAnimatorHelper::OnEnable() {
  _previousPosition = Owner().Position();
  _previousRotation = Owner().Rotation();
}

void DogAnimatorHelper::OnPhysicsStep() {
  static const AnimatorName kVelocity = "Velocity", kBend = "Bend";
  constexpr int kBendLayer = 2;
  const float seconds = Time::Delta();
  if (!agent || !animator || seconds <= 0) return;
  const Quat turn = std::exchange(_previousRotation, Owner().Rotation()).Inverse() * Owner().Rotation();
  const float speed = Distance(std::exchange(_previousPosition, Owner().Position()), Owner().Position()) / seconds;
  const auto fractionOf = [](float value, float maximum) { return maximum > 0 ? value / maximum : 0; };

  const float turning = fractionOf(DeltaAngle(0, turn.EulerAngles().y) / seconds, agent->angularSpeed);
  // Turning at a quarter of the agent's top rate aims for 0.25 + 0.5 = 0.75. From half the top
  // rate on, the bend is at its limit.
  _bend = SmoothDamp(_bend, turning + 0.5f, _bendVelocity, rotationSmoothing, std::numeric_limits<float>::infinity(),
                     seconds);
  if (processBendAnimation) animator->Play(kBend, kBendLayer, Clamp01(_bend));
  animator->SetFloat(kVelocity, fractionOf(speed, agent->speed), positionSmoothing, seconds);
}

// Handles a footstep event of a clip. While two gaits are blended, both clips may report a step of the same paw. The
// second report is ignored.
void DogSoundHandler::Step(Leg leg) {
  // A repeated leg returns before the second exchange, so it does not disturb the alternation. The
  // flag starts false: the first step is silent, the second is heard.
  if (std::exchange(_lastLeg, leg) == leg || !std::exchange(_isNextStepAudible, !_isNextStepAudible)) return;
  const bool isLeft = leg == Leg::LeftFront || leg == Leg::LeftBack;
  if (footstepAudioPlayer) footstepAudioPlayer->PlayClip("Dog", isLeft, 0.2f);
  OnStep(isLeft);
}

ENGINE_DESCRIBE(DogAnimatorHelper) {
  using Self = DogAnimatorHelper;
  is.Fields<&Self::agent, &Self::animator, &Self::rotationSmoothing, &Self::positionSmoothing,
            &Self::processBendAnimation>();
}
ENGINE_DESCRIBE(DogSoundHandler) {
  using Self = DogSoundHandler;
  is.Fields<&Self::footstepAudioPlayer>();
  is.Methods<&Self::OnFrontLeftLeg, &Self::OnFrontRightLeg, &Self::OnBackLeftLeg, &Self::OnBackRightLeg>();
}

#include "engine/animation/Animator.h"

#include <algorithm>

#include "engine/animation/AnimatorController.h"
#include "engine/base/Time.h"
#include "engine/render/Camera.h"
#include "engine/scene/FrameLoop.h"

namespace engine {

namespace {

constexpr float kUnseenPoseSeconds = 0.99f / 8;  // minimum time between two poses while no camera sees the object

std::vector<Animator*> skippedPoses;  // animators whose last pose update was skipped because no camera saw them

// Updates the poses of objects that became visible, because OnLateFrame may have moved or switched the camera.
void UpdateVisiblePoses() {
  for (size_t i = 0; i < skippedPoses.size();) {
    Animator& animator = *skippedPoses[i];
    if (Camera::IsWatched(animator.Owner(), animator.reach)) {
      animator.CatchUp();  // removes the animator from `skippedPoses`
    } else {
      ++i;
    }
  }
}

void UpdateAllPoses() {
  while (!skippedPoses.empty()) skippedPoses.back()->CatchUp();
}

[[maybe_unused]] const bool isHooked =
    (FrameLoop::OnDraw.Add(&UpdateVisiblePoses), Camera::OnRenderToTexture.Add(&UpdateAllPoses), true);

}  // namespace

Pose& Animator::GetPose() {
  _pose.SetRoot(Owner());
  return _pose;
}

void Animator::SetController(AnimatorController* controller) {
  GetPose();
  _givenController = controller;
  StateMachine::SetController(controller);
}

void Animator::RemoveLayer(const PoseLayer* layer) {
  // Only sets the entry to null, because erasing it would disturb a loop over the layers that may be running.
  for (Ref<PoseLayer>& entry : _procedural) {
    if (entry == layer) entry = nullptr;
  }
}

void Animator::Step(float deltaSeconds) {
  std::erase(_procedural, nullptr);
  Advance(deltaSeconds);
  for (size_t i = 0; i < _procedural.size(); ++i) {
    if (PoseLayer* const layer = _procedural[i].Get()) layer->Advance(deltaSeconds);
  }
  _secondsSincePose += deltaSeconds;
}

void Animator::Show() {
  const float deltaSeconds = std::exchange(_secondsSincePose, 0);
  if (std::exchange(_isPoseSkipped, false)) std::erase(skippedPoses, this);
  _pose.Reset();
  Apply();
  for (size_t i = 0; i < _procedural.size(); ++i) {
    if (PoseLayer* const layer = _procedural[i].Get()) layer->Process(_pose, deltaSeconds);
  }
  _pose.Write();
}

void Animator::Update(float deltaSeconds) {
  Step(deltaSeconds);
  Show();
  DispatchEvents(Owner());
}

void Animator::OnAnimate() {
  Step(Time::Delta());
  if (reach > 0 && _secondsSincePose < kUnseenPoseSeconds && !Camera::IsWatched(Owner(), reach)) {
    if (!std::exchange(_isPoseSkipped, true)) skippedPoses.push_back(this);
  } else {
    Show();
  }
  DispatchEvents(Owner());
}

void Animator::CatchUp() {
  if (_isPoseSkipped) Show();
}

void Animator::OnCreate() {
  if (!Controller()) SetController(_givenController.Get());
}
void Animator::OnEnable() {
  FrameLoop::OnAnimate.Add(this, &Animator::OnAnimate);
  if (std::exchange(_wasInactive, false)) ResetTriggers();
  // Updates the pose now. The handler that was just added is not called in this frame if OnAnimate is already running.
  _secondsSincePose = 0;
  Show();
}
void Animator::OnDisable() {
  FrameLoop::OnAnimate.Remove(this, &Animator::OnAnimate);
  if (std::exchange(_isPoseSkipped, false)) std::erase(skippedPoses, this);
  _wasInactive = !keepsState && !Owner().IsActive();
  if (_wasInactive) Restart();
}

ENGINE_DESCRIBE(Animator) {
  is.Base<Component>();
  is.Field("controller", &Animator::_givenController);
  is.Fields<&Animator::speed, &Animator::firesEvents, &Animator::keepsState, &Animator::reach>();
}

}  // namespace engine

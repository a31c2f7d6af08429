#include "engine/animation/Animator.h"

#include "engine/animation/AnimatorController.h"
#include "engine/base/Time.h"
#include "engine/scene/FrameLoop.h"

namespace engine {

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
  // A gap, since this may happen while the layers work.
  for (Ref<PoseLayer>& entry : _procedural) {
    if (entry == layer) entry = nullptr;
  }
}

void Animator::Update(float deltaSeconds) {
  std::erase(_procedural, nullptr);
  Advance(deltaSeconds);
  Show(deltaSeconds);
  Tell(Owner());
}

void Animator::Show(float deltaSeconds) {
  _pose.Reset();
  Apply();
  for (size_t i = 0; i < _procedural.size(); ++i) {
    if (PoseLayer* const layer = _procedural[i].Get()) layer->Process(_pose, deltaSeconds);
  }
  _pose.Write();
}

void Animator::OnAnimate() {
  Update(Time::Delta());
}

void Animator::OnCreate() {
  if (!Controller()) SetController(_givenController.Get());
}
void Animator::OnEnable() {
  FrameLoop::OnAnimate.Add(this, &Animator::OnAnimate);
  if (std::exchange(_hasSlept, false)) ResetTriggers();
  // Another animator's handler may have woken it, too late for this frame's turn.
  Show(0);
}
void Animator::OnDisable() {
  FrameLoop::OnAnimate.Remove(this, &Animator::OnAnimate);
  _hasSlept = !keepsState && !Owner().IsActive();
  if (_hasSlept) Restart();
}

ENGINE_DESCRIBE(Animator) {
  is.Base<Component>();
  is.Field("controller", &Animator::_givenController);
  is.Fields<&Animator::speed, &Animator::firesEvents, &Animator::keepsState>();
}

}  // namespace engine

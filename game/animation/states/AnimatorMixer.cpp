/*
 * Lets a second controller drive chosen bones of a model. Activation collects the bone indexes and
 * registers the mixer as a layer of the main animator; setting a controller then attaches it to
 * that animator's pose. `Advance` moves the second controller's time, and `Process` keeps its
 * result for the chosen bones only.
 */
#include "game/animation/states/AnimatorMixer.h"

#include <stdexcept>

#include "engine/animation/AnimatorController.h"

using namespace engine;

void AnimatorMixer::OnEnable() {
  if (!mainAnimator) return;
  _taken.clear();
  for (const Ref<SceneObject>& object : mixTransforms) {
    const int bone = object ? mainAnimator->GetPose().Add(*object) : -1;
    // Skips missing objects, whose index is -1, and also index 0.
    if (bone > 0) _taken.push_back({bone});
  }
  _mixed.activeLayerIndex = activeLayerIndex;
  mainAnimator->AddLayer(this);
}

void AnimatorMixer::Dispose() {
  if (mainAnimator) mainAnimator->RemoveLayer(this);
  _mixed.Detach();
}

std::string_view AnimatorMixer::MixedAnimatorName() const {
  return runtimeAnimatorController() ? std::string_view(runtimeAnimatorController()->Name()) : "";
}

void AnimatorMixer::SetRuntimeAnimatorController(AnimatorController* controller) {
  _mixed.SetRuntimeAnimatorController(controller);
  if (!Machine() && IsActiveAndEnabled() && mainAnimator) _mixed.Attach(mainAnimator->GetPose(), Owner());
}

void AnimatorMixer::Evaluate(float deltaTime) {
  if (!IsValid() || !mainAnimator) return;
  // Moves the state machine directly, so this also works while `IsPlaying` is false. The main
  // animator is then updated by 0 seconds, which refreshes the pose without advancing its own
  // clips.
  Machine()->Advance(deltaTime);
  mainAnimator->Update(0);
}

void AnimatorMixer::AddStateEventListener(Name state, const AnimatorStateUpdateDelegate& listener) {
  _mixed.AddStateEventListener(state, listener);
}
void AnimatorMixer::RemoveStateEventListener(Name state, const AnimatorStateUpdateDelegate& listener) {
  _mixed.RemoveStateEventListener(state, listener);
}

void AnimatorMixer::Advance(float deltaSeconds) {
  if (IsPlaying) _mixed.Step(deltaSeconds);
}

void AnimatorMixer::Process(Pose& pose, float) {
  if (!IsValid()) return;
  _before.resize(pose.Count());
  // Saves the whole pose first, because `Apply` overwrites bones that are not taken as well.
  for (int bone = 0; bone < pose.Count(); ++bone) _before[bone] = pose[bone];
  _mixed.Apply();
  for (Taken& taken : _taken) taken = {taken.bone, pose[taken.bone].position, pose.PlaceOf(taken.bone).rotation};

  for (int bone = 0; bone < std::ssize(_before); ++bone) pose[bone] = _before[bone];
  // Keeps the order of `mixTransforms`, parents first. The rotations are relative to the root, so
  // turning a parent after its child would turn the child again.
  for (const Taken& taken : _taken) {
    pose[taken.bone].position = taken.localPosition;
    pose.SetRotation(taken.bone, taken.rotation);
  }
}

ENGINE_DESCRIBE(AnimatorMixer) {
  is.Fields<&AnimatorMixer::mainAnimator, &AnimatorMixer::mixTransforms, &AnimatorMixer::activeLayerIndex>();
}

// --- AnimatorControllerMixerAdapter

void AnimatorControllerMixerAdapter::SetRuntimeAnimatorController(AnimatorController*) {
  throw std::logic_error("A mixer's adapter does not swap controllers");
}

bool AnimatorControllerMixerAdapter::fireEvents() const {
  return _target && _target->mainAnimator && _target->mainAnimator->firesEvents;
}
void AnimatorControllerMixerAdapter::SetFireEvents(bool fires) {
  if (_target && _target->mainAnimator) _target->mainAnimator->firesEvents = fires;
}
void AnimatorControllerMixerAdapter::PlayAnimator() {
  if (_target) _target->PlayAnimator();
}
void AnimatorControllerMixerAdapter::PauseAnimator() {
  if (_target) _target->PauseAnimator();
}
void AnimatorControllerMixerAdapter::Evaluate(float deltaTime) {
  if (_target) _target->Evaluate(deltaTime);
}

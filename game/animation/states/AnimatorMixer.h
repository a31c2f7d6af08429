#pragma once

#include <vector>

#include "engine/animation/Animator.h"
#include "game/animation/states/SecondController.h"

// Plays a second controller on a model without animation layers, and applies its pose to some of the bones. After each
// activation it does nothing until a controller is set.
class AnimatorMixer : public IAnimatorControllerMono, public engine::PoseLayer {
 public:
  engine::Ref<engine::Animator> mainAnimator;
  std::vector<engine::Ref<engine::SceneObject>> mixTransforms;  // parents before their children
  int activeLayerIndex = 1;                                     // the layer whose events are sent to listeners
  bool IsPlaying = true;

  std::string_view MixedAnimatorName() const;
  engine::AnimatorController* runtimeAnimatorController() const override { return _mixed.runtimeAnimatorController(); }
  void SetRuntimeAnimatorController(engine::AnimatorController* controller) override;
  bool IsObjectActive() const override { return Owner().IsActive(); }

  bool fireEvents() const override { return true; }
  void SetFireEvents(bool) override {}
  void PlayAnimator() override { _mixed.PlayAnimator(); }
  void PauseAnimator() override { _mixed.PauseAnimator(); }
  void Evaluate(float deltaTime) override;

  void AddStateEventListener(Name state, const AnimatorStateUpdateDelegate& listener) override;
  void RemoveStateEventListener(Name state, const AnimatorStateUpdateDelegate& listener) override;
  engine::StateMachine* Machine() const override { return _mixed.Machine(); }

  void Dispose();
  void OnEnable() override;
  void OnFrame() override { _mixed.RaiseStateEvents(); }
  void OnLateFrame() override { _mixed.RaiseClipEvents(); }
  void OnDisable() override { Dispose(); }
  static void Describe(engine::ClassBuilder<AnimatorMixer>& is);

 private:
  void Advance(float deltaSeconds) override;
  void Process(engine::Pose& pose, float deltaSeconds) override;

  struct Taken {
    int bone;
    engine::Vec3 localPosition;
    engine::Quat rotation;  // relative to the root
  };
  SecondController _mixed;
  std::vector<Taken> _taken;
  std::vector<engine::BonePose> _before;
};

// Adapts a mixer to the common animator interface. As with a model's own animator, the controller cannot be replaced,
// and state events are not available.
class AnimatorControllerMixerAdapter : public engine::Object, public IAnimatorController {
 public:
  explicit AnimatorControllerMixerAdapter(AnimatorMixer* target) : _target(target) {}

  void SetRuntimeAnimatorController(engine::AnimatorController* controller) override;
  bool IsObjectActive() const override { return _target && _target->IsObjectActive(); }

  bool fireEvents() const override;  // returns the setting of the main animator
  void SetFireEvents(bool fires) override;
  void PlayAnimator() override;
  void PauseAnimator() override;
  void Evaluate(float deltaTime) override;

  void AddStateEventListener(Name, const AnimatorStateUpdateDelegate&) override {}
  void RemoveStateEventListener(Name, const AnimatorStateUpdateDelegate&) override {}
  engine::StateMachine* Machine() const override { return _target ? _target->Machine() : nullptr; }

 private:
  engine::Ref<AnimatorMixer> _target;
};

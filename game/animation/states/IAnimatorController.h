#pragma once

#include <optional>
#include <span>

#include "engine/animation/AnimatorInfo.h"
#include "engine/base/Callback.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class AnimatorController;
class StateMachine;
}  // namespace engine

ENGINE_ENUM(StateEventType, int32_t, SourceChanged, NoSelfTransitionStart, EnterState, Update, End,
            NoSelfTransitionExit, LoopEnd, ExitStateMachine, SelfTransition);

// Receives the event type, and the current and next state of the layer.
using AnimatorStateUpdateDelegate =
    engine::Callback<StateEventType, const engine::AnimatorStateInfo&, const engine::AnimatorStateInfo&>;

// Common interface of everything that plays the states of an animator: a model's own animator, or a layer of a
// fighter's animation. While it is invalid, commands are ignored, and queries return 0, false or null.
class IAnimatorController {
 public:
  using Name = engine::AnimatorName;
  virtual ~IAnimatorController() = default;

  virtual engine::AnimatorController* runtimeAnimatorController() const;  // null if no controller is set
  virtual void SetRuntimeAnimatorController(engine::AnimatorController* controller) = 0;
  bool IsValid() const;
  virtual bool IsObjectActive() const = 0;

  // --- time
  virtual bool fireEvents() const = 0;  // whether events of the clips are raised
  virtual void SetFireEvents(bool fires) = 0;
  float speed() const;
  void SetSpeed(float speed);
  virtual void PlayAnimator() = 0;
  virtual void PauseAnimator() = 0;
  virtual void Evaluate(float deltaTime) = 0;  // advances the animation manually

  // --- states. Layer -1 stands for the first layer that has the state.
  // Without `normalizedTime`, a state that is already playing continues.
  virtual void Play(Name state, int layer = -1, std::optional<float> normalizedTime = {});
  void CrossFade(Name state, float normalizedTransitionDuration, int layer = -1, float normalizedTimeOffset = 0);
  void CrossFadeInFixedTime(Name state, float fixedTransitionDuration, int layer = -1, float fixedTimeOffset = 0);
  // Sets the time of a state that is playing or in transition, without restarting it.
  void SetStateTime(Name state, int layer, float normalizedTime);

  virtual engine::AnimatorStateInfo GetCurrentAnimatorStateInfo(int layerIndex) const;
  // The target state of the current transition.
  virtual engine::AnimatorStateInfo GetNextAnimatorStateInfo(int layerIndex) const;
  // The clips of the current state, and those of the target state of a transition.
  virtual std::span<const engine::AnimatorClipInfo> GetCurrentAnimatorClipInfo(int layerIndex) const;
  virtual std::span<const engine::AnimatorClipInfo> GetNextAnimatorClipInfo(int layerIndex) const;
  engine::AnimatorTransitionInfo GetAnimatorTransitionInfo(int layerIndex) const;
  bool IsInTransition(int layerIndex) const;

  // Adding the same method of the same receiver again has no effect.
  virtual void AddStateEventListener(Name state, const AnimatorStateUpdateDelegate& listener) = 0;
  virtual void RemoveStateEventListener(Name state, const AnimatorStateUpdateDelegate& listener) = 0;

  // --- layers
  int GetLayerCount() const;
  bool HasLayer(int layerIndex) const { return layerIndex >= 0 && layerIndex < GetLayerCount(); }
  std::string_view GetLayerName(int layerIndex) const;
  float GetLayerWeight(int layerIndex) const;
  void SetLayerWeight(int layerIndex, float weight);

  // --- parameters
  virtual bool ContainParam(Name parameter, engine::AnimatorParameterType type) const;
  virtual float GetFloat(Name parameter) const;
  virtual void SetFloat(Name parameter, float value);
  void SetInteger(Name parameter, int value);
  bool GetBool(Name parameter) const;
  void SetBool(Name parameter, bool value);
  void SetTrigger(Name parameter) { SetBool(parameter, true); }
  void ResetTrigger(Name parameter) { SetBool(parameter, false); }

  // The underlying state machine; null if nothing is playing.
  virtual engine::StateMachine* Machine() const = 0;
};

// A controller that is a component, so that templates can refer to it.
class IAnimatorControllerMono : public engine::Component, public IAnimatorController {};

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

// Hears what happens to a state, with the layer's current and next state.
using AnimatorStateUpdateDelegate =
    engine::Callback<StateEventType, const engine::AnimatorStateInfo&, const engine::AnimatorStateInfo&>;

// Whatever plays the states of an animator: a model's own animator, or a layer of a fighter's animation. While it is
// not valid, commands do nothing and questions answer 0, false or nothing.
class IAnimatorController {
 public:
  using Name = engine::AnimatorName;
  virtual ~IAnimatorController() = default;

  virtual engine::AnimatorController* runtimeAnimatorController() const;  // what it plays; null: nothing
  virtual void SetRuntimeAnimatorController(engine::AnimatorController* controller) = 0;
  bool IsValid() const;
  virtual bool IsObjectActive() const = 0;

  // --- time
  virtual bool fireEvents() const = 0;  // clips' events
  virtual void SetFireEvents(bool fires) = 0;
  float speed() const;
  void SetSpeed(float speed);
  virtual void PlayAnimator() = 0;
  virtual void PauseAnimator() = 0;
  virtual void Evaluate(float deltaTime) = 0;  // a step by hand

  // --- states. The layer -1 is the first that has the state.
  // Without a time, a state that plays already goes on.
  virtual void Play(Name state, int layer = -1, std::optional<float> normalizedTime = {});
  void CrossFade(Name state, float normalizedTransitionDuration, int layer = -1, float normalizedTimeOffset = 0);
  void CrossFadeInFixedTime(Name state, float fixedTransitionDuration, int layer = -1, float fixedTimeOffset = 0);
  // Of a state that plays or is being gone over to, without beginning it anew.
  void SetStateTime(Name state, int layer, float normalizedTime);

  virtual engine::AnimatorStateInfo GetCurrentAnimatorStateInfo(int layerIndex) const;
  // The state that a running transition leads to.
  virtual engine::AnimatorStateInfo GetNextAnimatorStateInfo(int layerIndex) const;
  // The clips of these states, as they are now.
  virtual std::span<const engine::AnimatorClipInfo> GetCurrentAnimatorClipInfo(int layerIndex) const;
  virtual std::span<const engine::AnimatorClipInfo> GetNextAnimatorClipInfo(int layerIndex) const;
  engine::AnimatorTransitionInfo GetAnimatorTransitionInfo(int layerIndex) const;
  bool IsInTransition(int layerIndex) const;

  // The same method of the same receiver listens once, however often it is added.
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

  // What really plays; null while nothing does.
  virtual engine::StateMachine* Machine() const = 0;
};

// One that stands in the scene, so that templates can refer to it.
class IAnimatorControllerMono : public engine::Component, public IAnimatorController {};

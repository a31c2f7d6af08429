#pragma once

#include <vector>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "game/animation/pose/PoseLayerRuntimeHandle.h"
#include "game/animation/states/machine/StateMachineParameters.h"

// Plays a whole controller: holds the parameters, updates the layers and combines their poses. The derived component
// decides when to update, and applies the result. If a layer does not exist, commands are ignored and queries return
// zero.
class PoseMachinePlayer : public StateMachineParameters {
 public:
  using Name = engine::AnimatorName;

  PoseStateMachineController* controller() const { return _controller.Get(); }
  void SetController(PoseStateMachineController* controller);  // ignored if it is already playing
  void Initialize();  // resets all layers to their first state, and all parameters to their defaults
  bool IsUpdateStateMachine = true;

  void ActivateState(int layerIndex, Name state, float duration);
  void ForceStateDuration(int layerIndex, Name state, float duration);
  // Ignored unless the state has a custom duration.
  void SetStateCustomDuration(int layerIndex, Name state, float duration);
  void SetStateModifier(int layerIndex, Name state, PoseModifierData* modifier);
  void ForcePlayingStateCurrentTime(int layerIndex, float seconds);

  int layersCount() const { return static_cast<int>(_layers.size()); }
  const PoseLayerRuntimeHandle* Layer(int layerIndex) const;
  bool IsEmptyLayer(int layerIndex) const;
  bool IsInTransition(int layerIndex) const;
  PoseStateInfo GetCurrentStateInfoForLayer(int layerIndex) const;
  PoseStateInfo GetNextStateInfoForLayer(int layerIndex) const;
  PoseTransitionInfo GetTransitionInfoForLayer(int layerIndex) const;
  float GetLayerStateNormalizedTime(int layerIndex) const;
  float GetLayerStateTime(int layerIndex) const;

  // Raised after an update for each state whose time has advanced.
  engine::Event<const PoseStateInfo&> OnStateUpdateEvent;

 protected:
  // Returns false if `IsUpdateStateMachine` is false or there is no controller.
  bool UpdateStateMachine(float deltaSeconds);
  // The combined pose of all layers.
  RuntimePoseData mainData() const;
  virtual void OnCut() {}  // called before the pose changes abruptly

  engine::Ref<PoseStateMachineController> _controller;
  engine::Ref<engine::Component> _invokeEventsObject;  // its methods are called by the events of the states

 private:
  bool HasLayer(int layerIndex) const { return layerIndex >= 0 && layerIndex < layersCount(); }
  void RaiseEvents();
  void Invoke(const PoseStateEvent& event) const;

  std::vector<PoseLayerRuntimeHandle> _layers;
};

#pragma once

#include <vector>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "game/animation/pose/PoseLayerRuntimeHandle.h"
#include "game/animation/states/machine/StateMachineParameters.h"

// Plays a whole controller: it has the parameters, steps the layers and joins their poses. The component that derives
// from it says when, and shows the result. For a layer that it lacks, commands do nothing and answers are zero.
class PoseMachinePlayer : public StateMachineParameters {
 public:
  using Name = engine::AnimatorName;

  PoseStateMachineController* controller() const { return _controller.Get(); }
  void SetController(PoseStateMachineController* controller);  // the same one goes on
  void Initialize();  // every layer in its first state, and every parameter at its default
  bool IsUpdateStateMachine = true;

  void ActivateState(int layerIndex, Name state, float duration);
  void ForceStateDuration(int layerIndex, Name state, float duration);
  void SetStateCustomDuration(int layerIndex, Name state, float duration);  // only where one was forced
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

  // After a step, for each state whose time has run.
  engine::Event<const PoseStateInfo&> OnStateUpdateEvent;

 protected:
  // False while it is frozen, or has nothing to play.
  bool UpdateStateMachine(float deltaSeconds);
  // What the layers show together.
  RuntimePoseData mainData() const;
  virtual void OnCut() {}  // the pose is about to change without a fade

  engine::Ref<PoseStateMachineController> _controller;
  engine::Ref<engine::Component> _invokeEventsObject;  // has the methods that the states' events name

 private:
  bool HasLayer(int layerIndex) const { return layerIndex >= 0 && layerIndex < layersCount(); }
  void Tell();
  void Invoke(const PoseStateEvent& event) const;

  std::vector<PoseLayerRuntimeHandle> _layers;
};

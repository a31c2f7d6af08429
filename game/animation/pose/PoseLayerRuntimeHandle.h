#pragma once

#include <string_view>
#include <vector>

#include "engine/animation/AnimatorInfo.h"
#include "game/animation/pose/PoseBlendTree.h"
#include "game/animation/pose/PoseStateMachineController.h"

struct BlendTreeInfo {
  PoseBlendTreeType blendTreeType{};
  float bParamValue = 0, bParamYValue = 0;
};

// Describes the current or the next state of a layer. All values are zero if there is none.
struct PoseStateInfo {
  int stateID = 0;  // the hash of its name
  std::string_view stateName;
  float normalizedTime = 0, duration = 0;
  bool isManualyUpdateState = false, isBlendTree = false;
  BlendTreeInfo bTreeInfo;
};

struct PoseTransitionInfo {
  int ownerID = 0, destinationID = 0;
  float duration = 0, normalizedTime = 0;
  bool IsExit = false;
};

// Runs one layer of a prepared controller for one owner: its state, its fade and the resulting pose. Transitions are
// not tested during a fade. State names refer to the current state machine; unknown names are ignored.
class PoseLayerRuntimeHandle {
 public:
  using Name = engine::AnimatorName;

  // Starts in the layer's first state.
  PoseLayerRuntimeHandle(StateMachineHandle::IParameterController& parameters, const PoseMachineLayer& layer);

  void UpdateLayerStateMachine(float deltaSeconds);
  // The pose of the last update. It is calculated on demand, because most poses are never read.
  RuntimePoseData currentRuntimePoseData() const;
  // Results of the last update: the events whose time was reached, and whether the time of the current state advanced.
  const std::vector<const PoseStateEvent*>& PassedEvents() const { return _passedEvents; }
  bool HasStateRun() const { return _hasStateRun; }

  // --- commands. A custom duration permanently replaces that of the state. ActivateState and AddCustomDuration keep
  // the current duration if `duration` is 0.
  void ActivateState(Name state, float duration);  // starts the state from its beginning, without a fade
  void AddCustomDuration(Name state, float duration);
  bool SetCustomDuration(Name state, float duration);  // ignored unless the state has a custom duration
  bool RemoveCustomDuration(Name state);
  void SetCustomModifier(Name state, PoseModifierData* modifier);
  void ForcePlayingStateCurrentTime(float seconds) { _current.seconds = seconds; }

  // --- queries
  StateMachineHandle::EvaluationType blending() const { return _blending; }
  bool IsEmptyLayer() const { return !_current.state; }
  bool isInTransition() const { return static_cast<bool>(_transition); }
  PoseStateInfo currentStateInfo() const { return InfoOf(_current); }
  PoseStateInfo nextStateInfo() const { return InfoOf(_next); }
  PoseTransitionInfo currentTransitionInfo() const;
  // Values of the current state. During a fade, they are null and false.
  const PoseData* additiveData() const;
  bool isItemUseConstraint() const;
  // The held item's transform in the reference pose (`Additive`) of the root machine's first state that has one.
  PositionAndRotationData desiredItemTransform() const;

 private:
  struct Playing {
    engine::Ref<PoseState> state;
    float seconds = 0;
  };
  struct Custom {
    int stateID;
    std::optional<float> duration;
    engine::Ref<PoseModifierData> modifier;
  };

  void UpdateState(float deltaSeconds);
  void UpdateEndedState(float deltaSeconds);
  void UpdateTransition(float deltaSeconds);
  void FinishTransition();
  // Returns false if the state has already reached its end.
  bool Advance(Playing& playing, float deltaSeconds);

  bool TestAnyState() { return Test(_machine->AnyStateTransitions); }
  bool Test(const PoseTransitions& links);
  void TestWithoutExitTime(const PoseTransitions& links);
  void Take(PoseTransition& link);
  void LeaveMachine();
  void ChangeState(PoseState* state, float seconds = 0);

  RuntimePoseData PoseOf(const Playing& playing) const;
  PoseStateInfo InfoOf(const Playing& playing) const;
  engine::Vec2 BlendProgressOf(const PoseState& state, const PoseBlendTree& tree) const;
  float DurationOf(const PoseState& state) const;
  float ProgressOf(const Playing& playing) const;
  const Custom* FindCustom(int stateID) const;
  Custom* CustomOf(Name state);  // creates the entry if necessary; null if the state is unknown

  StateMachineHandle::IParameterController& _parameters;
  float _weight;
  StateMachineHandle::EvaluationType _blending;
  engine::Ref<PoseUpdateMask> _updateMask;
  engine::Ref<PoseStateMachine> _root, _machine;

  Playing _current, _next;
  engine::Ref<PoseTransition> _transition;  // the current fade; null if there is none
  float _transitionSeconds = 0;
  bool _isLeaving = false;
  std::vector<Custom> _customs;

  // The result of the last update: the current state, and during a fade also the next one.
  struct {
    Playing from, to;
    float share = 0;
  } _shown;
  std::vector<const PoseStateEvent*> _passedEvents;
  bool _hasStateRun = false;
};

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

// All zero where there is no such state.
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

// Runs one layer of a prepared controller for one owner: its state, its fade, and the pose that they make. No link is
// tested while a fade runs. States are named among those of the machine that it is in; an unknown name changes nothing.
class PoseLayerRuntimeHandle {
 public:
  using Name = engine::AnimatorName;

  // The layer begins in its first state.
  PoseLayerRuntimeHandle(StateMachineHandle::IParameterController& parameters, const PoseMachineLayer& layer);

  void UpdateLayerStateMachine(float deltaSeconds);
  // That of the last update, made when it is asked for: nobody looks at most of them.
  RuntimePoseData currentRuntimePoseData() const;
  // What the last update has to tell: the events that it passed, and whether the current state's time ran as usual.
  const std::vector<const PoseStateEvent*>& PassedEvents() const { return _passedEvents; }
  bool HasStateRun() const { return _hasStateRun; }

  // --- commands. A custom duration takes the place of a state's own from then on; 0 is none.
  void ActivateState(Name state, float duration);  // at once, from its beginning
  void AddCustomDuration(Name state, float duration);
  bool SetCustomDuration(Name state, float duration);  // only where it has one
  bool RemoveCustomDuration(Name state);
  void SetCustomModifier(Name state, PoseModifierData* modifier);
  void ForcePlayingStateCurrentTime(float seconds) { _current.seconds = seconds; }

  // --- questions
  StateMachineHandle::EvaluationType blending() const { return _blending; }
  bool IsEmptyLayer() const { return !_current.state; }
  bool isInTransition() const { return static_cast<bool>(_transition); }
  PoseStateInfo currentStateInfo() const { return InfoOf(_current); }
  PoseStateInfo nextStateInfo() const { return InfoOf(_next); }
  PoseTransitionInfo currentTransitionInfo() const;
  // These two are the current state's, and nothing during a fade.
  const PoseData* additiveData() const;
  bool isItemUseConstraint() const;
  // Of the first state of the root machine that has an additive pose.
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
  void GoOnFromTheEnd(float deltaSeconds);
  void UpdateTransition(float deltaSeconds);
  void FinishTransition();
  // False once it stands at its end.
  bool Advance(Playing& playing, float deltaSeconds);

  bool TestAnyState() { return Test(_machine->AnyStateTransitions); }
  bool Test(const PoseTransitions& links);
  void TestRunning(const PoseTransitions& links);
  void Take(PoseTransition& link);
  void LeaveMachine();
  void ChangeState(PoseState* state, float seconds = 0);

  RuntimePoseData PoseOf(const Playing& playing) const;
  PoseStateInfo InfoOf(const Playing& playing) const;
  engine::Vec2 BlendProgressOf(const PoseState& state, const PoseBlendTree& tree) const;
  float DurationOf(const PoseState& state) const;
  float ProgressOf(const Playing& playing) const;
  const Custom* FindCustom(int stateID) const;
  Custom* CustomOf(Name state);  // makes it for a state that exists

  StateMachineHandle::IParameterController& _parameters;
  float _weight;
  StateMachineHandle::EvaluationType _blending;
  engine::Ref<PoseUpdateMask> _updateMask;
  engine::Ref<PoseStateMachine> _root, _machine;

  Playing _current, _next;
  engine::Ref<PoseTransition> _transition;  // the fade that runs
  float _transitionSeconds = 0;
  bool _isLeaving = false;
  std::vector<Custom> _customs;

  // What the last update shows: how one state stood, and in a fade the next.
  struct {
    Playing from, to;
    float share = 0;
  } _shown;
  std::vector<const PoseStateEvent*> _passedEvents;
  bool _hasStateRun = false;
};

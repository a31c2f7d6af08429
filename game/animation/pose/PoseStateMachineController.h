#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "game/animation/pose/PoseData.h"
#include "game/animation/pose/PoseModifierData.h"
#include "game/animation/states/StateMachineHandle.h"

// The data of pose state machines. A controller and its machines are stored in one file, in which states and machines
// refer to each other by name. Members that are declared after `Describe` are filled when the controller is prepared.

class PoseState;
class PoseStateMachine;

ENGINE_ENUM(PoseEventType, int32_t, Int, Float, Bool, ObjRef);

// Calls a method of a component by name when a state reaches `eventTime`. `eventType` selects the value that is passed.
struct PoseStateEvent {
  PoseEventType eventType = PoseEventType::Int;
  std::string functionName;
  float eventTime = 0;  // normalised time in the state, 0 to 1
  int intValue = 0;
  float floatValue = 0;
  bool boolValue = false;
  engine::Ref<engine::Asset> objectReferenceValue;
  static void Describe(engine::ClassBuilder<PoseStateEvent>& is);
};

class PoseTransition : public StateMachineHandle::BaseLink {
 public:
  std::string to;  // a state or machine of the same layer; empty: exit
  std::vector<StateMachineHandle::TransitionCondition> Conditions;
  float Duration = 0;        // duration of the fade in seconds
  bool HasExitTime = false;  // true: not taken before the state has ended
  static void Describe(engine::ClassBuilder<PoseTransition>& is);

  engine::Ref<PoseState> DestinationPoseState;
  engine::Ref<PoseStateMachine> DestinationStateMachine;

  int conditionsCount() const override { return static_cast<int>(Conditions.size()); }
  const StateMachineHandle::TransitionCondition* GetCondition(int idx) const override;
  StateMachineHandle::BaseStateWithOutputs* destinationState() const override;
  StateMachineHandle::BaseStateMachine* destinationStateMachine() const override;
};
// The first transition whose conditions are met is taken.
using PoseTransitions = std::vector<std::unique_ptr<PoseTransition>>;

class PoseState : public StateMachineHandle::BaseStateWithOutputs {
 public:
  std::string name;
  engine::Ref<PoseProvider> Source;  // null: the neutral pose
  engine::Ref<PoseData> Additive;    // reference pose; the rig's offset from it is added to this state's pose
  PoseTransitions Transitions;
  float Duration = 0;  // seconds; 0: the state does not play, and only waits for a transition
  bool IsLoop = false, IsManualUpdateState = false;
  std::string TimeParameterName;  // optional; this parameter sets the state's normalised time (0 to 1)
  engine::Ref<PoseModifierData> ModifierData;
  bool modificationBackward = false;
  bool IsItemUseConstraint = false;  // the held item follows the left hand
  std::vector<PoseStateEvent> events;
  static void Describe(engine::ClassBuilder<PoseState>& is);

  int id = 0;  // hashes of the state's name and of its parameters
  int timeHash = 0, blendXHash = 0, blendYHash = 0;

  int ID() const override { return id; }
  int linksCount() const override { return static_cast<int>(Transitions.size()); }
  PoseTransition* operator[](int idx) const override;
};

class PoseStateMachine : public StateMachineHandle::BaseStateMachine {
 public:
  std::string name;
  std::vector<std::unique_ptr<PoseState>> States;  // the first one is the initial state
  std::vector<std::unique_ptr<PoseStateMachine>> StateMachines;
  PoseTransitions AnyStateTransitions, EntranceStateTransitions;
  PoseTransitions Transitions;  // tested when a transition inside this machine leads to its exit
  static void Describe(engine::ClassBuilder<PoseStateMachine>& is);

  engine::Ref<PoseStateMachine> parent;

  PoseState* DefaultState() const { return GetState(0); }
  PoseState* FindState(int id) const;  // does not search child machines

  int ID() const override { return engine::StringHash(name); }
  PoseStateMachine* parentStateMachine() const override { return parent.Get(); }
  int statesCount() const override { return static_cast<int>(States.size()); }
  PoseState* GetState(int idx) const override;
  int stateMachinesCount() const override { return static_cast<int>(StateMachines.size()); }
  PoseStateMachine* GetChildStateMachine(int idx) const override;
  int linksCount() const override { return static_cast<int>(Transitions.size()); }
  PoseTransition* GetLink(int idx) const override;
  int enterStateLinksCount() const override { return static_cast<int>(EntranceStateTransitions.size()); }
  PoseTransition* GetEntranceLink(int idx) const override;
  int anyStateLinksCount() const override { return static_cast<int>(AnyStateTransitions.size()); }
  PoseTransition* GetAnyStateLink(int idx) const override;
};

// A layer with its state machine.
struct PoseMachineLayer : StateMachineHandle::BaseStateMachineLayer {
  std::unique_ptr<PoseStateMachine> machine;
  static void Describe(engine::ClassBuilder<PoseMachineLayer>& is);
};

// The poses of a weapon in the fighter's hands, and the transitions between them.
class PoseStateMachineController : public StateMachineHandle::BaseStateMachineController {
 public:
  engine::Ref<PoseStateMachineController> base;  // if set, its layers and parameters are used instead of those below
  std::optional<RuntimePoseData> hold;           // added to the pose of the layers
  std::vector<PoseMachineLayer> layers;
  std::vector<StateMachineHandle::BaseStateMachineParameter> Parameters;
  static void Describe(engine::ClassBuilder<PoseStateMachineController>& is);

  // Resolves all names; called once. If the controller is invalid, returns false and logs the reason.
  bool Prepare();
  const PoseStateMachineController& Shared() const { return base ? *base : *this; }

  int layersCount() const override { return static_cast<int>(Shared().layers.size()); }
  const PoseMachineLayer* GetLayer(int idx) const override;
  int parametersCount() const override { return static_cast<int>(Shared().Parameters.size()); }
  const StateMachineHandle::BaseStateMachineParameter* GetParameter(int idx) const override;

 private:
  std::optional<bool> _isValid;
};

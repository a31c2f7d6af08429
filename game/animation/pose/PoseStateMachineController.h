#pragma once

#include <memory>
#include <optional>
#include <vector>

#include "game/animation/pose/PoseData.h"
#include "game/animation/pose/PoseModifierData.h"
#include "game/animation/states/StateMachineHandle.h"

// A machine of poses as data. All of it stands in its controller's file, where states and machines refer to each other
// by name; the members below a Describe follow when the controller is prepared.

class PoseState;
class PoseStateMachine;

ENGINE_ENUM(PoseEventType, int32_t, Int, Float, Bool, ObjRef);

// Calls a described method with the value that its type chooses.
struct PoseStateEvent {
  PoseEventType eventType = PoseEventType::Int;
  std::string functionName;
  float eventTime = 0;  // 0..1 through the state
  int intValue = 0;
  float floatValue = 0;
  bool boolValue = false;
  engine::Ref<engine::Asset> objectReferenceValue;
  static void Describe(engine::ClassBuilder<PoseStateEvent>& is);
};

class PoseTransition : public StateMachineHandle::BaseLink {
 public:
  std::string to;  // a state or a machine of its layer; empty for an exit
  std::vector<StateMachineHandle::TransitionCondition> Conditions;
  float Duration = 0;        // seconds of the fade
  bool HasExitTime = false;  // not before its state has ended
  static void Describe(engine::ClassBuilder<PoseTransition>& is);

  engine::Ref<PoseState> DestinationPoseState;
  engine::Ref<PoseStateMachine> DestinationStateMachine;

  int conditionsCount() const override { return static_cast<int>(Conditions.size()); }
  const StateMachineHandle::TransitionCondition* GetCondition(int idx) const override;
  StateMachineHandle::BaseStateWithOutputs* destinationState() const override;
  StateMachineHandle::BaseStateMachine* destinationStateMachine() const override;
};
using PoseTransitions = std::vector<std::unique_ptr<PoseTransition>>;  // the first that holds is taken

class PoseState : public StateMachineHandle::BaseStateWithOutputs {
 public:
  std::string name;
  engine::Ref<PoseProvider> Source;  // none: the neutral pose
  engine::Ref<PoseData> Additive;    // the pose that the clips are taken to show
  PoseTransitions Transitions;
  float Duration = 0;  // seconds; without any it only tests its links
  bool IsLoop = false, IsManualUpdateState = false;
  std::string TimeParameterName;  // if there is one, it says from 0 to 1 where the state stands
  engine::Ref<PoseModifierData> ModifierData;
  bool modificationBackward = false;
  bool IsItemUseConstraint = false;  // the held item goes with the left hand
  std::vector<PoseStateEvent> events;
  static void Describe(engine::ClassBuilder<PoseState>& is);

  int id = 0;  // the hashes of its name, and of its parameters
  int timeHash = 0, blendXHash = 0, blendYHash = 0;

  int ID() const override { return id; }
  int linksCount() const override { return static_cast<int>(Transitions.size()); }
  PoseTransition* operator[](int idx) const override;
};

class PoseStateMachine : public StateMachineHandle::BaseStateMachine {
 public:
  std::string name;
  std::vector<std::unique_ptr<PoseState>> States;  // the first is the one to begin with
  std::vector<std::unique_ptr<PoseStateMachine>> StateMachines;
  PoseTransitions AnyStateTransitions, EntranceStateTransitions;
  PoseTransitions Transitions;  // where an exit leads
  static void Describe(engine::ClassBuilder<PoseStateMachine>& is);

  engine::Ref<PoseStateMachine> parent;

  PoseState* DefaultState() const { return GetState(0); }
  PoseState* FindState(int id) const;  // among its own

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

// A layer that owns its machine.
struct PoseMachineLayer : StateMachineHandle::BaseStateMachineLayer {
  std::unique_ptr<PoseStateMachine> machine;
  static void Describe(engine::ClassBuilder<PoseMachineLayer>& is);
};

// The poses that a weapon takes in its fighter's hands, and what leads from one to the next.
class PoseStateMachineController : public StateMachineHandle::BaseStateMachineController {
 public:
  engine::Ref<PoseStateMachineController> base;  // whose layers and parameters it has, in place of its own
  std::optional<RuntimePoseData> hold;           // on top of whatever its layers show
  std::vector<PoseMachineLayer> layers;
  std::vector<StateMachineHandle::BaseStateMachineParameter> Parameters;
  static void Describe(engine::ClassBuilder<PoseStateMachineController>& is);

  // Looks up all names, once. False, with the reason in the log, for a faulty controller.
  bool Prepare();
  const PoseStateMachineController& Shared() const { return base ? *base : *this; }

  int layersCount() const override { return static_cast<int>(Shared().layers.size()); }
  const PoseMachineLayer* GetLayer(int idx) const override;
  int parametersCount() const override { return static_cast<int>(Shared().Parameters.size()); }
  const StateMachineHandle::BaseStateMachineParameter* GetParameter(int idx) const override;

 private:
  std::optional<bool> _isSound;
};

#pragma once

#include <memory>
#include <string>
#include <vector>

#include "game/animation/states/StateMachineHandle.h"

// State machines without animations that only make decisions, built by code. A machine owns its states and child
// machines, and each of them owns its transitions. An id is the hash of a name.

class AIState;
class AIStateMachine;

using AILinkCondition = StateMachineHandle::TransitionCondition;

class AILink : public StateMachineHandle::BaseLink {
 public:
  AILink();  // creates a transition to the machine's exit
  explicit AILink(AIState& destination);
  explicit AILink(AIStateMachine& destination);

  engine::Ref<AIState> toState;
  engine::Ref<AIStateMachine> toMachine;
  std::vector<AILinkCondition> conditionParameters;

  int DestinationID() const;  // hash of the destination's name; -1 if the destination no longer exists
  // Uses the default mode for the parameter's type. Note that a trigger's default mode is IfNot.
  AILinkCondition& AddCondition(std::string parameterName, StateMachineHandle::StateMachineParameterType type);
  void RemoveCondition(const AILinkCondition& condition);
  static StateMachineHandle::LinkConditionMode DefaultModeByParameterType(
      StateMachineHandle::StateMachineParameterType type);

  int conditionsCount() const override { return static_cast<int>(conditionParameters.size()); }
  const AILinkCondition* GetCondition(int idx) const override;
  StateMachineHandle::BaseStateWithOutputs* destinationState() const override;
  StateMachineHandle::BaseStateMachine* destinationStateMachine() const override;
};
using AILinks = std::vector<std::unique_ptr<AILink>>;

class AIState : public StateMachineHandle::BaseStateWithOutputs {
 public:
  explicit AIState(std::string name) { SetName(std::move(name)); }

  AILinks links;
  AILink& AddLink(AIState& destination) { return *links.emplace_back(std::make_unique<AILink>(destination)); }
  void RemoveLink(const AILink& link);
  void RemoveLinks(const AIState& target);
  std::vector<AILink*> FindByDestination(const AIState& target) const;
  bool IsLinkedWith(const AIState& state) const;  // compares the names of the states

  int ID() const override { return engine::StringHash(Name()); }
  int linksCount() const override { return static_cast<int>(links.size()); }
  AILink* operator[](int idx) const override;  // if out of range, logs an error and returns null
  std::string ToString() const;
};

class AIStateMachine : public StateMachineHandle::BaseStateMachine {
 public:
  explicit AIStateMachine(std::string name) { SetName(std::move(name)); }

  engine::Ref<AIState> defaultState;
  AILinks anyStateLinks;       // transitions from any state; only used in the root of a layer
  AILinks links;               // tested when a transition inside this machine leads to its exit
  AILinks entranceStateLinks;  // only for tools that display the machine

  // Adds a state. If the name is taken, appends a number: Idle0, Idle1.
  AIState& AddState(const std::string& name);
  AIStateMachine& AddChildStateMachine(std::string name);
  void RemoveState(int id);
  // Returns the name, or if it is taken, the first free one of "Idle 0", "Idle 1" and so on.
  std::string MakeUniqueStateName(const std::string& name) const;
  std::string MakeUniqueStateMachineName(const std::string& name) const;

  // --- queries; null or -1 if there is no match
  AIState* FindState(int id) const { return GetState(IndexOfState(id)); }
  AIState* FindStateRecursive(std::string_view name) const;  // searches all levels
  AIStateMachine* FindChildStateMachine(int id);             // may return this machine itself
  int IndexOfState(int id) const;
  int IndexOfStateMachine(int id) const;
  bool StateExist(std::string_view name) const { return FindStateRecursive(name); }
  bool IsStatesLinked(int fromID, int toID) const;

  // Copies the machine with its states, child machines and the transitions between them. If the original is not an
  // AIStateMachine, the copy begins with the first state.
  static std::unique_ptr<AIStateMachine> CopyOf(const StateMachineHandle::BaseStateMachine& original);

  int ID() const override { return engine::StringHash(Name()); }
  AIStateMachine* parentStateMachine() const override { return _parentStateMachine.Get(); }
  int statesCount() const override { return static_cast<int>(_states.size()); }
  AIState* GetState(int idx) const override;
  int stateMachinesCount() const override { return static_cast<int>(_stateMachines.size()); }
  AIStateMachine* GetChildStateMachine(int idx) const override;
  int linksCount() const override { return static_cast<int>(links.size()); }
  AILink* GetLink(int idx) const override;
  int enterStateLinksCount() const override { return static_cast<int>(entranceStateLinks.size()); }
  AILink* GetEntranceLink(int idx) const override;
  int anyStateLinksCount() const override { return static_cast<int>(anyStateLinks.size()); }
  AILink* GetAnyStateLink(int idx) const override;

 private:
  engine::Ref<AIStateMachine> _parentStateMachine;
  std::vector<std::unique_ptr<AIState>> _states;
  std::vector<std::unique_ptr<AIStateMachine>> _stateMachines;
};

// Returns the name, or if it is taken, the first free name with a number appended.
template <class IsTaken>
std::string FirstFreeName(const std::string& name, const char* between, const IsTaken& isTaken) {
  std::string candidate = name;
  for (int counter = 0; isTaken(candidate); ++counter) candidate = name + between + std::to_string(counter);
  return candidate;
}

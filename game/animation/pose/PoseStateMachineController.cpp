/*
 * Turns the names stored in pose state machines into hashes and direct references, and gives
 * access to the parts by index. Prepare makes two passes over the machine tree of a layer:
 * InitNamesAndParents fills the ids and parent links, and ResolveTransitions then uses them to
 * find destinations. Errors in the data are thrown as exceptions inside these passes, and Prepare
 * turns them into a logged failure. A controller with a base reads its layers and parameters
 * through Shared, while its own layers are still prepared.
 */
#include "game/animation/pose/PoseStateMachineController.h"

#include <stdexcept>

#include "engine/base/Log.h"
#include "game/animation/pose/PoseBlendTree.h"

using namespace engine;

namespace {

// The result points into the list, so it holds only until the list is changed. A negative index or
// one past the end gives null.
template <class T>
const T* ElementAt(const std::vector<T>& list, int idx) {
  return idx >= 0 && idx < std::ssize(list) ? &list[idx] : nullptr;
}

// Null has two causes here: an index out of range, or an entry that owns nothing.
template <class T>
T* OwnedAt(const std::vector<std::unique_ptr<T>>& list, int idx) {
  return ElementAt(list, idx) ? list[idx].get() : nullptr;
}

// Throws instead of letting a null entry be dereferenced. The exception ends in Prepare, which
// marks the whole controller as invalid.
template <class T>
T& Present(const std::unique_ptr<T>& part) {
  if (!part) throw std::runtime_error("a part of it is missing");
  return *part;
}

// Has to finish for the whole tree before transitions are resolved, since the search compares
// state ids and climbs through parents. It also checks the states and child machines for null,
// which is why the later pass dereferences them directly.
void InitNamesAndParents(PoseStateMachine& machine) {
  machine.SetName(machine.name);
  for (const auto& entry : machine.States) {
    PoseState& state = Present(entry);
    state.SetName(state.name);
    state.id = StringHash(state.name);
    state.timeHash = StringHash(state.TimeParameterName);
    // Only a blend tree has blend parameters. With another source, or none, both hashes keep their
    // default of 0.
    if (const auto* const tree = dynamic_cast<PoseBlendTree*>(state.Source.Get())) {
      state.blendXHash = StringHash(tree->BlendParameterName);
      state.blendYHash = StringHash(tree->BlendParamaterY);
    }
  }
  for (const auto& child : machine.StateMachines) {
    Present(child).parent = &machine;
    InitNamesAndParents(*child);
    // DefaultState would be null for such a child, so a transition into it would have no state to
    // start with.
    if (child->States.empty()) throw std::runtime_error(Format("the machine {0} has no state", child->name));
  }
}

// Searches depth first: the states of a machine, then its own name, then its children. A state
// therefore wins over its machine if both have the same name, and a successful search sets just
// one of the two destinations.
bool FindDestinationIn(PoseTransition& link, PoseStateMachine& machine) {
  link.DestinationPoseState = machine.FindState(StringHash(link.to));
  if (link.DestinationPoseState) return true;
  if (machine.name == link.to) {
    link.DestinationStateMachine = &machine;
    return true;
  }
  for (const auto& child : machine.StateMachines) {
    if (FindDestinationIn(link, *child)) return true;
  }
  return false;
}

// Finds the state or machine to which each transition leads. Searches the transition's own machine first, then its
// parents.
void FindDestinations(const PoseTransitions& links, PoseStateMachine& own) {
  for (const auto& entry : links) {
    PoseTransition& link = Present(entry);
    // An exit has no named destination, so both references stay null.
    if (link.IsExit) continue;
    // Widens the search by one parent at a time, so the nearest match wins. If both a child
    // machine and its parent have a state "Idle", a link inside the child leads to the child's own
    // one.
    PoseStateMachine* within = &own;
    while (within && !FindDestinationIn(link, *within)) within = within->parentStateMachine();
    if (!within) throw std::runtime_error(Format("there is no state {0}", link.to));
  }
}

void ResolveTransitions(PoseStateMachine& machine) {
  for (const auto* links : {&machine.AnyStateTransitions, &machine.EntranceStateTransitions, &machine.Transitions}) {
    FindDestinations(*links, machine);
  }
  // These links are tested once the machine's exit has been reached, so an exit among them would
  // lead back to the same place. Their entries were checked for null by FindDestinations above.
  for (const auto& link : machine.Transitions) {
    if (link->IsExit) throw std::runtime_error(Format("the exit of {0} leads to itself", machine.name));
  }
  for (const auto& state : machine.States) FindDestinations(state->Transitions, machine);
  for (const auto& child : machine.StateMachines) ResolveTransitions(*child);
}

}  // namespace

bool PoseStateMachineController::Prepare() {
  // The first result is kept, whether good or bad, so a base shared by several controllers is
  // resolved and logged once.
  if (_isValid) return *_isValid;
  // Remains false if a step below throws, even when earlier layers have already been resolved.
  _isValid = false;
  try {
    // Shared follows a single step, so the layers of a base's base would be ignored. Such a chain
    // is rejected before the base is prepared.
    if (base && (base->base || !base->Prepare())) throw std::runtime_error("its base is faulty, or has a base itself");
    for (PoseMachineLayer& layer : layers) {
      layer.layerStateMachine = &Present(layer.machine);
      InitNamesAndParents(*layer.machine);
      ResolveTransitions(*layer.machine);
    }
    _isValid = true;
  } catch (const std::runtime_error& error) {
    Log::Error("[PoseStateMachineController] {0} cannot be played: {1}", Name(), error.what());
  }
  return *_isValid;
}

const PoseMachineLayer* PoseStateMachineController::GetLayer(int idx) const {
  return ElementAt(Shared().layers, idx);
}
const StateMachineHandle::BaseStateMachineParameter* PoseStateMachineController::GetParameter(int idx) const {
  return ElementAt(Shared().Parameters, idx);
}

const StateMachineHandle::TransitionCondition* PoseTransition::GetCondition(int idx) const {
  return ElementAt(Conditions, idx);
}
// After a successful Prepare, a link that is not an exit has either this destination or a machine
// as its destination. The other one is null.
StateMachineHandle::BaseStateWithOutputs* PoseTransition::destinationState() const {
  return DestinationPoseState.Get();
}
StateMachineHandle::BaseStateMachine* PoseTransition::destinationStateMachine() const {
  return DestinationStateMachine.Get();
}

PoseTransition* PoseState::operator[](int idx) const {
  return OwnedAt(Transitions, idx);
}

// Compares hashes rather than names, so it depends on the ids filled by InitNamesAndParents.
PoseState* PoseStateMachine::FindState(int id) const {
  for (const auto& state : States) {
    if (state->id == id) return state.get();
  }
  return nullptr;
}
PoseState* PoseStateMachine::GetState(int idx) const {
  return OwnedAt(States, idx);
}
PoseStateMachine* PoseStateMachine::GetChildStateMachine(int idx) const {
  return OwnedAt(StateMachines, idx);
}
PoseTransition* PoseStateMachine::GetLink(int idx) const {
  return OwnedAt(Transitions, idx);
}
PoseTransition* PoseStateMachine::GetEntranceLink(int idx) const {
  return OwnedAt(EntranceStateTransitions, idx);
}
PoseTransition* PoseStateMachine::GetAnyStateLink(int idx) const {
  return OwnedAt(AnyStateTransitions, idx);
}

ENGINE_DESCRIBE(PoseStateEvent) {
  using Self = PoseStateEvent;
  is.Fields<&Self::eventType, &Self::functionName, &Self::eventTime, &Self::intValue, &Self::floatValue,
            &Self::boolValue, &Self::objectReferenceValue>();
}
ENGINE_DESCRIBE(PoseTransition) {
  is.Base<StateMachineHandle::BaseLink>();
  is.Fields<&PoseTransition::to, &PoseTransition::Conditions, &PoseTransition::Duration,
            &PoseTransition::HasExitTime>();
}
ENGINE_DESCRIBE(PoseState) {
  using Self = PoseState;
  is.Fields<&Self::name, &Self::Source, &Self::Additive, &Self::Transitions, &Self::Duration, &Self::IsLoop,
            &Self::IsManualUpdateState, &Self::TimeParameterName, &Self::ModifierData, &Self::modificationBackward,
            &Self::IsItemUseConstraint, &Self::events>();
}
ENGINE_DESCRIBE(PoseStateMachine) {
  using Self = PoseStateMachine;
  is.Fields<&Self::name, &Self::States, &Self::StateMachines, &Self::AnyStateTransitions,
            &Self::EntranceStateTransitions, &Self::Transitions>();
}
ENGINE_DESCRIBE(PoseMachineLayer) {
  is.Base<StateMachineHandle::BaseStateMachineLayer>();
  is.Fields<&PoseMachineLayer::machine>();
}
ENGINE_DESCRIBE(PoseStateMachineController) {
  using Self = PoseStateMachineController;
  is.Fields<&Self::base, &Self::hold, &Self::layers, &Self::Parameters>();
}

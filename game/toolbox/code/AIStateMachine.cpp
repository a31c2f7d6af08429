/*
 * Builds, searches and copies the trees of states, child machines and transitions that the layers
 * run. Names are hashed into ids, and lookups turn an id into an index and the index into a
 * pointer, with -1 and null passing through as "no match". States, machines and transitions are
 * held by unique pointers, so references to them survive when their lists grow. Copying also
 * accepts machines of other types through the common base interface, and produces a tree that
 * refers only to its own parts.
 */
#include "game/toolbox/code/AIStateMachine.h"

#include <algorithm>
#include <map>

#include "engine/base/Log.h"

using namespace engine;
using StateMachineHandle::BaseLink;
using StateMachineHandle::BaseStateMachine;
using StateMachineHandle::BaseStateWithOutputs;
using StateMachineHandle::LinkConditionMode;
using StateMachineHandle::StateMachineParameterType;

namespace {

// Accepts any index. FindState and FindChildStateMachine rely on this when they pass on the -1 of
// a failed search.
template <class T>
T* PartAt(const std::vector<std::unique_ptr<T>>& list, int idx) {
  return idx >= 0 && idx < std::ssize(list) ? list[idx].get() : nullptr;
}

// Returns the first match, so of two parts with the same name, and therefore the same id, only the
// earlier can be found.
template <class T>
int IndexOfID(const std::vector<std::unique_ptr<T>>& list, int id) {
  const auto found = std::ranges::find(list, id, &T::ID);
  return found == list.end() ? -1 : static_cast<int>(found - list.begin());
}

// Copies the states and machines first, then the transitions between them.
struct MachineCopier {
  // Both maps lead from an original to its copy. They are filled by CopyParts and only read
  // afterwards.
  std::map<const BaseStateWithOutputs*, AIState*> states;
  std::map<const BaseStateMachine*, AIStateMachine*> machines;

  void CopyParts(const BaseStateMachine& from, AIStateMachine& to) {
    machines[&from] = &to;
    // AddState may change a name: if the original has two states called "Idle", the second copy
    // becomes "Idle0". Transitions still reach the right one, because the map is keyed by address
    // and not by name.
    for (int i = 0; i < from.statesCount(); ++i) states[from.GetState(i)] = &to.AddState(from.GetState(i)->Name());
    for (int i = 0; i < from.stateMachinesCount(); ++i) {
      CopyParts(*from.GetChildStateMachine(i), to.AddChildStateMachine(from.GetChildStateMachine(i)->Name()));
    }
  }

  template <class Original, class Copied>
  static Copied* CopyOf(const std::map<const Original*, Copied*>& copies, const Original* original) {
    // A destination outside the copied tree is not in the map and becomes null, so the copy never
    // points back into the original. Null destinations, as in an exit, stay null in the same way.
    const auto found = copies.find(original);
    return found == copies.end() ? nullptr : found->second;
  }

  template <class LinkAt>
  void CopyLinks(int count, const LinkAt& linkAt, AILinks& to) const {
    for (int i = 0; i < count; ++i) {
      const BaseLink& link = *linkAt(i);
      AILink& copy = *to.emplace_back(std::make_unique<AILink>());
      // The default constructor marks a transition as an exit, so the flag must be overwritten.
      // Otherwise DestinationID would report the exit for every copied transition.
      copy.IsExit = link.IsExit;
      copy.IsMuted = link.IsMuted;
      for (int each = 0; each < link.conditionsCount(); ++each) {
        copy.conditionParameters.push_back(*link.GetCondition(each));
      }
      copy.toState = CopyOf(states, link.destinationState());
      copy.toMachine = CopyOf(machines, link.destinationStateMachine());
    }
  }

  void CopyAllLinks() const {
    // The map's order does not matter, because each pass fills only the lists of its own copy.
    // Within a list, the transitions keep their order.
    for (const auto& [from, to] : states) {
      CopyLinks(
          from->linksCount(), [&](int i) { return (*from)[i]; }, to->links);
    }
    for (const auto& [from, to] : machines) {
      const auto* const own = dynamic_cast<const AIStateMachine*>(from);
      // An AIStateMachine without a default state gives a copy without one; the first state is
      // used only for other types.
      to->defaultState = CopyOf(states, own ? own->defaultState.Get() : from->GetState(0));
      CopyLinks(
          from->linksCount(), [&](int i) { return from->GetLink(i); }, to->links);
      CopyLinks(
          from->anyStateLinksCount(), [&](int i) { return from->GetAnyStateLink(i); }, to->anyStateLinks);
      CopyLinks(
          from->enterStateLinksCount(), [&](int i) { return from->GetEntranceLink(i); }, to->entranceStateLinks);
    }
  }
};

}  // namespace

// --- AILink

AILink::AILink() {
  // The flag is inherited, so it cannot be set in an initializer list. The other two constructors
  // leave it as the base class sets it.
  IsExit = true;
}
AILink::AILink(AIState& destination) : toState(&destination) {}
AILink::AILink(AIStateMachine& destination) : toMachine(&destination) {}

int AILink::DestinationID() const {
  // The exit flag is tested first, so it hides a destination that is also set. A state named
  // "Exit" has the same id as the exit.
  return IsExit ? StringHash("Exit") : toState ? toState->ID() : toMachine ? toMachine->ID() : -1;
}

LinkConditionMode AILink::DefaultModeByParameterType(StateMachineParameterType type) {
  switch (type) {
    case StateMachineParameterType::Float:
      return LinkConditionMode::Greater;
    case StateMachineParameterType::Int:
      return LinkConditionMode::Equals;
    case StateMachineParameterType::Bool:
      return LinkConditionMode::If;
    case StateMachineParameterType::Trigger:
      return LinkConditionMode::IfNot;
  }
  // Reached only by a value that is none of the enumerators above.
  return LinkConditionMode::NotEqual;
}

// The threshold is not set here; the caller can do it through the returned reference, which is
// valid only until the list of conditions changes.
AILinkCondition& AILink::AddCondition(std::string parameterName, StateMachineParameterType type) {
  return conditionParameters.emplace_back(AILinkCondition{std::move(parameterName), DefaultModeByParameterType(type)});
}

// Compares by value, so a copy of the condition will do. The threshold must match exactly, and of
// several equal conditions only the first is removed.
void AILink::RemoveCondition(const AILinkCondition& condition) {
  const auto found = std::ranges::find_if(conditionParameters, [&](const AILinkCondition& own) {
    return own.ParameterName == condition.ParameterName && own.ConditionMode == condition.ConditionMode &&
           own.threshold == condition.threshold;
  });
  if (found != conditionParameters.end()) conditionParameters.erase(found);
}

const AILinkCondition* AILink::GetCondition(int idx) const {
  return idx >= 0 && idx < conditionsCount() ? &conditionParameters[idx] : nullptr;
}
StateMachineHandle::BaseStateWithOutputs* AILink::destinationState() const {
  return toState.Get();
}
StateMachineHandle::BaseStateMachine* AILink::destinationStateMachine() const {
  return toMachine.Get();
}

// --- AIState

void AIState::RemoveLink(const AILink& link) {
  // Compares addresses, so an equal transition elsewhere does not match. The removed one is
  // destroyed, and the caller's reference must not be used afterwards.
  std::erase_if(links, [&](const auto& own) { return own.get() == &link; });
}

void AIState::RemoveLinks(const AIState& target) {
  // Transitions to a machine or to the exit have no target state and are kept.
  std::erase_if(links, [&](const auto& link) { return link->toState.Get() == &target; });
}

// The state still owns the returned transitions, so the pointers end with RemoveLink or
// RemoveLinks.
std::vector<AILink*> AIState::FindByDestination(const AIState& target) const {
  std::vector<AILink*> found;
  for (const auto& link : links) {
    if (link->toState.Get() == &target) found.push_back(link.get());
  }
  return found;
}

bool AIState::IsLinkedWith(const AIState& state) const {
  return std::ranges::any_of(links,
                             [&](const auto& link) { return link->toState && link->toState->ID() == state.ID(); });
}

AILink* AIState::operator[](int idx) const {
  if (!PartAt(links, idx)) Log::Error("OutOfBounds! please check linksCount before get link by index");
  return PartAt(links, idx);
}

std::string AIState::ToString() const {
  return Format("[BaseAIState] Name:{0} ID:{1}", Name(), ID());
}

// --- AIStateMachine

AIState& AIStateMachine::AddState(const std::string& name) {
  // Only this machine's own states count; a child machine may have a state of the same name. The
  // first state added does not become the default by itself.
  const auto isTaken = [&](const std::string& candidate) { return FindState(StringHash(candidate)); };
  return *_states.emplace_back(std::make_unique<AIState>(FirstFreeName(name, "", isTaken)));
}

AIStateMachine& AIStateMachine::AddChildStateMachine(std::string name) {
  AIStateMachine& child = *_stateMachines.emplace_back(std::make_unique<AIStateMachine>(std::move(name)));
  // Leave follows this pointer to step out of the child. The child's name is used as given, so
  // take one from MakeUniqueStateMachineName if it must be unique.
  child._parentStateMachine = this;
  return child;
}

void AIStateMachine::RemoveState(int id) {
  // Transitions of other states that lead here stay in their lists; RemoveLinks on those states
  // takes them out.
  if (const int index = IndexOfState(id); index >= 0) _states.erase(_states.begin() + index);
}

std::string AIStateMachine::MakeUniqueStateName(const std::string& name) const {
  // Separates the number with a space, unlike AddState: with "Idle" and "Idle 0" taken, the result
  // is "Idle 1".
  return FirstFreeName(name, " ", [&](const std::string& other) { return IndexOfState(StringHash(other)) >= 0; });
}

std::string AIStateMachine::MakeUniqueStateMachineName(const std::string& name) const {
  return FirstFreeName(name, " ",
                       [&](const std::string& other) { return IndexOfStateMachine(StringHash(other)) >= 0; });
}

// Searches this level first, then each child with everything below it before the next child. A
// state deep inside the first child is therefore found before one of the same name directly in the
// second.
AIState* AIStateMachine::FindStateRecursive(std::string_view name) const {
  AIState* found = FindState(StringHash(name));
  for (size_t i = 0; !found && i < _stateMachines.size(); ++i) found = _stateMachines[i]->FindStateRecursive(name);
  return found;
}

AIStateMachine* AIStateMachine::FindChildStateMachine(int id) {
  // Looks no deeper than the direct children.
  return id == ID() ? this : GetChildStateMachine(IndexOfStateMachine(id));
}

int AIStateMachine::IndexOfState(int id) const {
  return IndexOfID(_states, id);
}

int AIStateMachine::IndexOfStateMachine(int id) const {
  return IndexOfID(_stateMachines, id);
}

// Tests one direction only, and both states must belong directly to this machine; otherwise the
// result is false.
bool AIStateMachine::IsStatesLinked(int fromID, int toID) const {
  const AIState *const from = FindState(fromID), *const to = FindState(toID);
  return from && to && from->IsLinkedWith(*to);
}

std::unique_ptr<AIStateMachine> AIStateMachine::CopyOf(const BaseStateMachine& original) {
  auto copy = std::make_unique<AIStateMachine>(original.Name());
  MachineCopier copier;
  // All parts must exist before any transition is copied, because a transition may lead to a state
  // or machine that comes later in the tree. The copy has no parent, even if the original is a
  // child of another machine.
  copier.CopyParts(original, *copy);
  copier.CopyAllLinks();
  return copy;
}

AIState* AIStateMachine::GetState(int idx) const {
  return PartAt(_states, idx);
}
AIStateMachine* AIStateMachine::GetChildStateMachine(int idx) const {
  return PartAt(_stateMachines, idx);
}
AILink* AIStateMachine::GetLink(int idx) const {
  return PartAt(links, idx);
}
AILink* AIStateMachine::GetEntranceLink(int idx) const {
  return PartAt(entranceStateLinks, idx);
}
AILink* AIStateMachine::GetAnyStateLink(int idx) const {
  return PartAt(anyStateLinks, idx);
}

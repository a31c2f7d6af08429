#pragma once

#include "game/animation/states/StateMachineHandle.h"

// Selects the transition that a state machine takes. Reading a trigger resets it, even if another condition of the same
// transition fails afterwards.
namespace StateMachineRuntimeUtils {

bool CheckCondition(const StateMachineHandle::TransitionCondition& condition,
                    StateMachineHandle::IParameterController& parameters);
// Whether the transition is not muted and all conditions are met. Stops at the first condition that fails, so later
// triggers are not reset.
bool Passes(const StateMachineHandle::BaseLink& link, StateMachineHandle::IParameterController& parameters);

// Returns the first transition that passes, or null.
template <class Links>
auto* CheckoutConditions(const Links& links, StateMachineHandle::IParameterController& parameters) {
  for (const auto& link : links) {
    if (Passes(*link, parameters)) return &*link;
  }
  return decltype(&**links.begin())(nullptr);
}

// Returns the names from the root to `machine`, without separators. Empty for a root.
std::string GetStateMachinePath(const StateMachineHandle::BaseStateMachine* machine);

}  // namespace StateMachineRuntimeUtils

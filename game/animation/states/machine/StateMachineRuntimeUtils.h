#pragma once

#include "game/animation/states/StateMachineHandle.h"

// Which link a machine takes. A trigger is spent by the first condition that reads it, also where its link then fails.
namespace StateMachineRuntimeUtils {

bool CheckCondition(const StateMachineHandle::TransitionCondition& condition,
                    StateMachineHandle::IParameterController& parameters);
// The link is not muted, and all its conditions hold. Those behind one that fails are not read.
bool Passes(const StateMachineHandle::BaseLink& link, StateMachineHandle::IParameterController& parameters);

// The first of these pointers to links that passes, or null.
template <class Links>
auto* CheckoutConditions(const Links& links, StateMachineHandle::IParameterController& parameters) {
  for (const auto& link : links) {
    if (Passes(*link, parameters)) return &*link;
  }
  return decltype(&**links.begin())(nullptr);
}

// The names from the root down to it, with nothing between them. Empty for a root.
std::string GetStateMachinePath(const StateMachineHandle::BaseStateMachine* machine);

}  // namespace StateMachineRuntimeUtils

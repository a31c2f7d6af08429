/*
 * Decides whether a transition may be taken by reading its conditions from the parameters, and
 * builds the path of a state machine. Checking can change the parameters, so each check counts.
 */
#include "game/animation/states/machine/StateMachineRuntimeUtils.h"

namespace StateMachineRuntimeUtils {

using namespace StateMachineHandle;

bool CheckCondition(const TransitionCondition& condition, IParameterController& parameters) {
  switch (condition.ConditionMode) {
    case LinkConditionMode::If:
      return parameters.GetBool(condition.Key());
    case LinkConditionMode::IfNot:
      // A trigger that is set fails this test, and is still reset if the controller resets it on
      // reading.
      return !parameters.GetBool(condition.Key());
    case LinkConditionMode::Greater:
      return parameters.GetFloat(condition.Key()) > condition.threshold;
    case LinkConditionMode::Less:
      return parameters.GetFloat(condition.Key()) < condition.threshold;
    case LinkConditionMode::Equals:
      // The threshold is a float, so an Int never equals 2.5.
      return static_cast<float>(parameters.GetInt(condition.Key())) == condition.threshold;
    case LinkConditionMode::NotEqual:
      return static_cast<float>(parameters.GetInt(condition.Key())) != condition.threshold;
  }
  return false;
}

bool Passes(const BaseLink& link, IParameterController& parameters) {
  if (link.IsMuted) return false;
  // A link without conditions passes at once.
  for (int i = 0, count = link.conditionsCount(); i < count; ++i) {
    if (!CheckCondition(*link.GetCondition(i), parameters)) return false;
  }
  return true;
}

std::string GetStateMachinePath(const BaseStateMachine* machine) {
  if (!machine || !machine->parentStateMachine()) return {};
  std::string path;
  // Walks upwards and inserts each name in front: "Run" in "Move" in "Base" gives "BaseMoveRun".
  for (; machine; machine = machine->parentStateMachine()) path.insert(0, machine->Name());
  return path;
}

}  // namespace StateMachineRuntimeUtils

/*
 * Computes the ids by which parameters and transition targets are found, and describes the fields
 * of the data. Stored parameters and the code that reads them meet only if both add the type to
 * the name's hash through `HashAs`.
 */
#include "game/animation/states/StateMachineHandle.h"

#include "engine/base/Math.h"

namespace StateMachineHandle {

int ParameterKey::HashAs(StateMachineParameterType type) const {
  // Unsigned addition wraps around, where signed overflow would be undefined. The name hash 100
  // gives 104 for a Bool and 109 for a Trigger.
  return static_cast<int>(static_cast<unsigned>(hash) + static_cast<unsigned>(type));
}

int BaseStateMachineParameter::ParameterHash() const {
  return ParameterKey(Name).HashAs(ParameterType);
}

ParameterKey TransitionCondition::Key() const {
  // The key only views `ParameterName`, so it must not outlive the condition.
  if (nameHash == 0) nameHash = engine::StringHash(ParameterName);
  return {ParameterName, nameHash};
}

int BaseLink::destinationID() const {
  // A link that is no exit needs a destination; the state wins over the machine.
  if (IsExit) return engine::StringHash("Output");
  const BaseStateWithOutputs* state = destinationState();
  return state ? state->ID() : destinationStateMachine()->ID();
}

ENGINE_DESCRIBE(BaseStateMachineParameter) {
  is.Fields<&BaseStateMachineParameter::Name, &BaseStateMachineParameter::ParameterType,
            &BaseStateMachineParameter::defaultBool, &BaseStateMachineParameter::defaultFloat,
            &BaseStateMachineParameter::defaultInt>();
  is.Field("intEnumName", &BaseStateMachineParameter::IntEnumName);
  is.Field("isEnum", &BaseStateMachineParameter::IsEnum);
}

ENGINE_DESCRIBE(TransitionCondition) {
  is.Fields<&TransitionCondition::ParameterName, &TransitionCondition::ConditionMode,
            &TransitionCondition::threshold>();
}

ENGINE_DESCRIBE(BaseLink) {
  is.Field("isExit", &BaseLink::IsExit);
  is.Fields<&BaseLink::IsMuted>();
}

ENGINE_DESCRIBE(BaseStateMachineLayer) {
  is.Fields<&BaseStateMachineLayer::weight, &BaseStateMachineLayer::blending, &BaseStateMachineLayer::layerStateMachine,
            &BaseStateMachineLayer::updateMask>();
}

}  // namespace StateMachineHandle

/*
 * Derives integer IDs from names for parameters and link targets, and lists which fields of each
 * type are described, under which names.
 */
#include "game/core/utils/StateMachineHandle.h"

#include "engine/base/Math.h"

namespace StateMachineHandle {

int BaseStateMachineParameter::ParameterHash() const {
  // The sum is unsigned because it may exceed the range of int, and signed overflow would be
  // undefined. Adding the type separates parameters that share a name.
  return static_cast<int>(static_cast<unsigned>(engine::StringHash(Name)) + static_cast<unsigned>(ParameterType));
}

int BaseLink::destinationID() const {
  // The exit flag is tested first, so an exit link needs no destination. Any other link must have
  // a state or a state machine, and the state wins if both are set.
  if (IsExit) return engine::StringHash("Output");
  const BaseStateWithOutputs* state = destinationState();
  return state ? state->ID() : destinationStateMachine()->ID();
}

ENGINE_DESCRIBE(BaseStateMachineParameter) {
  is.Field("Name", &BaseStateMachineParameter::Name);
  is.Field("ParameterType", &BaseStateMachineParameter::ParameterType);
  is.Field("defaultBool", &BaseStateMachineParameter::defaultBool);
  is.Field("defaultFloat", &BaseStateMachineParameter::defaultFloat);
  is.Field("defaultInt", &BaseStateMachineParameter::defaultInt);
  is.Field("intEnumName", &BaseStateMachineParameter::IntEnumName);
  is.Field("isEnum", &BaseStateMachineParameter::IsEnum);
}

ENGINE_DESCRIBE(TransitionCondition) {
  is.Field("ParameterName", &TransitionCondition::ParameterName);
  is.Field("ConditionMode", &TransitionCondition::ConditionMode);
  is.Field("threshold", &TransitionCondition::threshold);
}

ENGINE_DESCRIBE(BaseLink) {
  // Some names differ from their members in case, such as "isExit" for IsExit, so renaming a
  // member must leave the text alone.
  is.Field("isExit", &BaseLink::IsExit);
  is.Field("IsMuted", &BaseLink::IsMuted);
}

ENGINE_DESCRIBE(BaseStateMachineLayer) {
  is.Field("weight", &BaseStateMachineLayer::weight);
  is.Field("blending", &BaseStateMachineLayer::blending);
  is.Field("layerStateMachine", &BaseStateMachineLayer::layerStateMachine);
  is.Field("updateMask", &BaseStateMachineLayer::updateMask);
}

}  // namespace StateMachineHandle

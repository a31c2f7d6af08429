/*
 * Stores the current parameter values of a running state machine and finds them by a hash of name
 * and type. Setters go through `Set`, which reports changes to `OnValueChanged`; resetting a
 * trigger, directly or by reading it, is not reported.
 */
#include "game/animation/states/machine/StateMachineParameters.h"

#include "engine/base/Log.h"

using namespace engine;

void StateMachineParameters::SetParameters(std::span<const Parameter> parameters) {
  // Both lists must be filled together, because an index found in `_hashes` is used in
  // `_parameters`. Pointers returned by `GetParameter` before this call become invalid.
  _parameters.assign(parameters.begin(), parameters.end());
  _hashes.clear();
  for (const Parameter& parameter : parameters) _hashes.push_back(parameter.ParameterHash());
}

StateMachineParameters::Parameter* StateMachineParameters::GetParameter(Key parameter, Type type) {
  // Searches the compact list of hashes, so no names are compared.
  const int hash = parameter.HashAs(type), *const hashes = _hashes.data();
  for (size_t i = 0, count = _hashes.size(); i < count; ++i) {
    if (hashes[i] == hash) return &_parameters[i];
  }
  return nullptr;
}

template <class T>
void StateMachineParameters::Set(Key parameter, Type type, T Parameter::*field, T value) {
  Parameter* const found = GetParameter(parameter, type);
  // An unchanged value is not reported. A trigger is the exception: setting it twice before it is
  // read reports it twice.
  if (!found || (found->*field == value && type != Type::Trigger)) return;
  found->*field = value;
  OnValueChanged(*found);
}

void StateMachineParameters::SetBool(Key parameter, bool value) {
  Set(parameter, Type::Bool, &Parameter::defaultBool, value);
}

void StateMachineParameters::SetTrigger(Key parameter) {
  Set(parameter, Type::Trigger, &Parameter::defaultBool, true);
}

void StateMachineParameters::SetFloat(Key parameter, float value) {
  Set(parameter, Type::Float, &Parameter::defaultFloat, value);
}

void StateMachineParameters::SetInt(Key parameter, int value) {
  Set(parameter, Type::Int, &Parameter::defaultInt, value);
}

void StateMachineParameters::ResetTrigger(Key parameter) {
  if (Parameter* const trigger = GetParameter(parameter, Type::Trigger)) trigger->defaultBool = false;
}

bool StateMachineParameters::GetBool(Key parameter) {
  // A Bool hides a trigger with the same name, which then stays set.
  if (const Parameter* const found = GetParameter(parameter, Type::Bool)) return found->defaultBool;
  // Returns the old value and clears it, so a second read gives false until the trigger is set
  // again.
  if (Parameter* const trigger = GetParameter(parameter, Type::Trigger))
    return std::exchange(trigger->defaultBool, false);
  Log::Warning("Bool parameter with name {0} does not exist ", parameter.name);
  return false;
}

float StateMachineParameters::GetFloat(Key parameter) {
  // The type must match: an Int with this name is not converted.
  if (const Parameter* const found = GetParameter(parameter, Type::Float)) return found->defaultFloat;
  Log::Warning("Float parameter with name {0} does not exist ", parameter.name);
  return -1;
}

int StateMachineParameters::GetInt(Key parameter) {
  if (const Parameter* const found = GetParameter(parameter, Type::Int)) return found->defaultInt;
  Log::Warning("Int parameter with name {0} does not exist ", parameter.name);
  return -1;
}

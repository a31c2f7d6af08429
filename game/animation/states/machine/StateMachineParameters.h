#pragma once

#include <span>
#include <vector>

#include "game/animation/states/StateMachineHandle.h"

// This folder runs layered state machines: it stores their parameters and selects transitions.

// The parameter values of a running state machine, initially copied from its controller. Setting an unknown parameter
// has no effect. Reading one logs a warning and returns false or -1.
class StateMachineParameters : public StateMachineHandle::IParameterController {
 public:
  using Key = StateMachineHandle::ParameterKey;
  using Type = StateMachineHandle::StateMachineParameterType;
  using Parameter = StateMachineHandle::BaseStateMachineParameter;

  void SetBool(Key parameter, bool value) override;
  void SetTrigger(Key parameter) override;
  void SetFloat(Key parameter, float value) override;
  void SetInt(Key parameter, int value) override;
  bool GetBool(Key parameter) override;  // also reads a trigger, which is then reset
  void ResetTrigger(Key parameter) override;
  float GetFloat(Key parameter) override;
  int GetInt(Key parameter) override;

  // Returns the first parameter with this name and type, or null. Its fields `defaultBool` and so on have the current
  // value, not the default.
  Parameter* GetParameter(Key parameter, Type type);
  const std::vector<Parameter>& Parameters() const { return _parameters; }

 protected:
  void SetParameters(std::span<const Parameter> parameters);
  virtual void OnValueChanged(const Parameter&) {}  // also called each time a trigger is set

 private:
  template <class T>
  void Set(Key parameter, Type type, T Parameter::*field, T value);

  std::vector<Parameter> _parameters;
  std::vector<int> _hashes;  // one for each parameter
};

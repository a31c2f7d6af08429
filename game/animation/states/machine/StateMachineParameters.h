#pragma once

#include <span>
#include <vector>

#include "game/animation/states/StateMachineHandle.h"

// This folder runs layered state machines: their parameters, and the choice of a link.

// The values of one running machine, which are copies of its controller's. Setting one that is not there does nothing;
// asking for it costs a warning, and gives false or -1.
class StateMachineParameters : public StateMachineHandle::IParameterController {
 public:
  using Key = StateMachineHandle::ParameterKey;
  using Type = StateMachineHandle::StateMachineParameterType;
  using Parameter = StateMachineHandle::BaseStateMachineParameter;

  void SetBool(Key parameter, bool value) override;
  void SetTrigger(Key parameter) override;
  void SetFloat(Key parameter, float value) override;
  void SetInt(Key parameter, int value) override;
  bool GetBool(Key parameter) override;  // also of a trigger, which it spends
  void ResetTrigger(Key parameter) override;
  float GetFloat(Key parameter) override;
  int GetInt(Key parameter) override;

  // The first of this name and type, or null. Its default is its value.
  Parameter* GetParameter(Key parameter, Type type);
  const std::vector<Parameter>& Parameters() const { return _parameters; }

 protected:
  void SetParameters(std::span<const Parameter> parameters);
  virtual void OnValueChanged(const Parameter&) {}  // and each time that a trigger is set

 private:
  template <class T>
  void Set(Key parameter, Type type, T Parameter::*field, T value);

  std::vector<Parameter> _parameters;
  std::vector<int> _hashes;  // one for each
};

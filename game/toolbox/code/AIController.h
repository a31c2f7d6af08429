#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "game/animation/states/machine/StateMachineParameters.h"
#include "game/toolbox/code/AIStateMachine.h"

class RuntimeAIController;

// A value to set for a parameter, as plain data.
struct ParameterSetItem {
  using Type = StateMachineParameters::Type;
  const std::string Name;
  const Type parameterType;
  virtual ~ParameterSetItem() = default;

 protected:
  ParameterSetItem(std::string name, Type type) : Name(std::move(name)), parameterType(type) {}
};
struct BoolParameterSetItem : ParameterSetItem {
  BoolParameterSetItem(std::string name, bool value) : ParameterSetItem(std::move(name), Type::Bool), Value(value) {}
  bool Value;
};
struct FloatParameterSetItem : ParameterSetItem {
  FloatParameterSetItem(std::string name, float value) : ParameterSetItem(std::move(name), Type::Float), Value(value) {}
  float Value;
};
struct IntParameterSetItem : ParameterSetItem {
  IntParameterSetItem(std::string name, int value) : ParameterSetItem(std::move(name), Type::Int), Value(value) {}
  int Value;
};
struct TriggerParameterSetItem : ParameterSetItem {
  explicit TriggerParameterSetItem(std::string name) : ParameterSetItem(std::move(name), Type::Trigger) {}
};

struct AIStateInfo {
  std::string_view stateName, layerName;
};

// Receives the events of a layer. Implementations must also derive from Object.
class IAIStateBehaviour {
 public:
  virtual ~IAIStateBehaviour() = default;
  virtual void OnEnterStateMachine(RuntimeAIController&, std::string_view machineName, std::string_view layerName) = 0;
  virtual void OnExitStateMachine(RuntimeAIController&, std::string_view machineName, std::string_view layerName) = 0;
  virtual void OnEnterState(RuntimeAIController&, const AIStateInfo& state) = 0;
  virtual void OnUpdateState(RuntimeAIController&, const AIStateInfo& state, float timeSinceActivated,
                             bool isPrimaryUpdateFrame) = 0;
  virtual void OnExitState(RuntimeAIController&, const AIStateInfo& state) = 0;
};

struct RuntimeLayerPlaybackInfo {
  std::string StateFullPath, StateName, StateMachineName;
  int StateID = 0, StateMachineID = 0;
  std::string ToString() const;
};

// A state machine with its current state.
class AIStateMachineLayer {
 public:
  AIStateMachineLayer(std::string name, std::unique_ptr<AIStateMachine> root);

  const std::string Name;
  bool IsEnable = true;
  std::vector<engine::Ref<IAIStateBehaviour>> layerStateHandlers;  // must be added after `Initialize`

  AIStateMachine& LayerStateMachine() const { return *_root; }
  bool IsExecute() const { return _isExecute; }
  RuntimeLayerPlaybackInfo GetLayerRuntimeInfo() const;

  void Initialize();
  void Disable() { _isExecute = false; }
  // Reset and ForceState do not notify the handlers.
  void Reset();
  bool ForceState(std::string_view name);
  void Update(RuntimeAIController& controller, bool isPrimaryUpdateFrame);

 private:
  bool Follow(const AILinks& links, RuntimeAIController& controller);
  void Leave(RuntimeAIController& controller);
  void SwitchMachine(AIStateMachine& machine, RuntimeAIController& controller);
  void ChangeState(AIState* state, RuntimeAIController& controller);
  template <class Call>
  void Notify(const Call& call) const;

  std::unique_ptr<AIStateMachine> _root;
  engine::Ref<AIStateMachine> _currentStateMachine;
  engine::Ref<AIState> _currentState;
  float _layerStateTiming = 0;
  bool _isExecute = false;
};

// Runs layers of state machines with common parameters. Invalid layer indices are ignored, and queries return empty
// values.
class RuntimeAIController : public engine::Object, public StateMachineParameters {
 public:
  engine::Event<const std::string&, Type> OnParameterValueChanged;
  // Name of the layer; whether it was enabled before, and whether it is enabled now.
  engine::Event<const std::string&, bool, bool> OnLayerActiveStateChanged;

  std::unique_ptr<RuntimeAIController> DoInstance() const;  // returns a copy for another owner
  // Reads a file with the format of PoseStateMachineController, whose states need no poses. Each call returns a new
  // controller, or null if the file is missing or faulty.
  static std::unique_ptr<RuntimeAIController> LoadController(std::string_view path);
  int layersCount() const { return static_cast<int>(_layers.size()); }
  AIStateMachineLayer* Layer(int index) const;
  std::string LayerIndexToName(int index) const { return Layer(index) ? Layer(index)->Name : ""; }
  int LayerNameToIndex(std::string_view name) const;  // -1: none

  void Initialize();
  void UpdateStateMachine(bool isPrimaryUpdateFrame);
  void Reset();  // sets all parameters to zero, and all layers to their default states
  bool IsExecute() const;

  void AddLayerHandler(int layerIndex, const engine::Ref<IAIStateBehaviour>& handler);
  void RemoveLayerHandler(int layerIndex, const IAIStateBehaviour& handler);
  void SetLayerState(int layerIndex, bool isEnabled);
  bool IsStateExist(std::string_view name) const;
  // Activates the state in the first layer that has it; logs an error if no layer has it.
  void ForceState(std::string_view name);
  RuntimeLayerPlaybackInfo GetLayerStateInfo(int layerIndex) const;

 protected:
  std::vector<std::unique_ptr<AIStateMachineLayer>> _layers;

 private:
  void OnValueChanged(const Parameter& parameter) override;
};

// A controller that can be edited.
class AIController : public RuntimeAIController {
 public:
  engine::Event<> OnParameterChanged;  // raised when a parameter is added, removed or renamed

  AIStateMachine& AddLayer(const std::string& name);  // returns the layer's empty root state machine
  void RemoveLayer(std::string_view name);

  void AddParameter(Parameter parameter);
  void RemoveParameter(Key name, Type type);
  void RenameParameter(Key name, Type type, std::string newName);
  // Whether no parameter of any type has this name.
  bool IsValidParameterName(std::string_view name) const;
  // Returns a free name: "Speed", or else "Speed 0".
  std::string ValidateParameterNameForThisController(const std::string& name) const;

 private:
  void Replace(std::vector<Parameter> parameters);
};

// Holds the controller of an object. The owner decides when to update it.
class AIStateMachineController : public engine::Component {
 public:
  std::shared_ptr<RuntimeAIController> StateMachine;

  void UpdateStateMachine(bool isPrimaryUpdateFrame) const;
  RuntimeLayerPlaybackInfo GetCurrentStateInfo(int layerIndex) const;
  bool IsContaintStateInAnyLayer(std::string_view name) const;  // logs an error if no layer has the state
  static void Describe(engine::ClassBuilder<AIStateMachineController>& is);
};

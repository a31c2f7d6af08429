#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "engine/scene/SceneObject.h"
#include "game/animation/states/machine/StateMachineParameters.h"
#include "game/toolbox/code/AIStateMachine.h"

class RuntimeAIController;

struct AIStateInfo {
  std::string_view stateName, layerName;
};

// Hears what a layer does. The class also derives from Object.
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

// One machine, and where it stands.
class AIStateMachineLayer {
 public:
  AIStateMachineLayer(std::string name, std::unique_ptr<AIStateMachine> root);

  const std::string Name;
  bool IsEnable = true;
  std::vector<engine::Ref<IAIStateBehaviour>> layerStateHandlers;  // added after Initialize

  AIStateMachine& LayerStateMachine() const { return *_root; }
  bool IsExecute() const { return _isExecute; }
  RuntimeLayerPlaybackInfo GetLayerRuntimeInfo() const;

  void Initialize();
  void Disable() { _isExecute = false; }
  // These two tell nobody.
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

// Runs layers of states on its parameters. An index outside the layers changes nothing and answers nothing.
class RuntimeAIController : public engine::Object, public StateMachineParameters {
 public:
  engine::Event<const std::string&, Type> OnParameterValueChanged;
  engine::Event<const std::string&, bool, bool> OnLayerActiveStateChanged;  // whether it was, and is

  std::unique_ptr<RuntimeAIController> DoInstance() const;  // a copy, for a user of his own
  int layersCount() const { return static_cast<int>(_layers.size()); }
  AIStateMachineLayer* Layer(int index) const;
  std::string LayerIndexToName(int index) const { return Layer(index) ? Layer(index)->Name : ""; }
  int LayerNameToIndex(std::string_view name) const;  // -1: none

  void Initialize();
  void UpdateStateMachine(bool isPrimaryUpdateFrame);
  void Reset();  // every value zero, every layer in its default state
  bool IsExecute() const;

  void AddLayerHandler(int layerIndex, const engine::Ref<IAIStateBehaviour>& handler);
  void RemoveLayerHandler(int layerIndex, const IAIStateBehaviour& handler);
  void SetLayerState(int layerIndex, bool isEnabled);
  bool IsStateExist(std::string_view name) const;
  void ForceState(std::string_view name);  // in the first layer that has it; else an error
  RuntimeLayerPlaybackInfo GetLayerStateInfo(int layerIndex) const;

 protected:
  std::vector<std::unique_ptr<AIStateMachineLayer>> _layers;

 private:
  void OnValueChanged(const Parameter& parameter) override;
};

// One that can be changed.
class AIController : public RuntimeAIController {
 public:
  engine::Event<> OnParameterChanged;  // one has come, gone, or got another name

  AIStateMachine& AddLayer(const std::string& name);  // answers its empty root
  void RemoveLayer(std::string_view name);

  void AddParameter(Parameter parameter);
  void RemoveParameter(Key name, Type type);
  void RenameParameter(Key name, Type type, std::string newName);
  bool IsValidParameterName(std::string_view name) const;                             // none of any type has it
  std::string ValidateParameterNameForThisController(const std::string& name) const;  // "Speed", else "Speed 0"

 private:
  void Replace(std::vector<Parameter> parameters);
};

// Keeps a controller on an object, whose owner says when it steps.
class AIStateMachineController : public engine::Component {
 public:
  std::shared_ptr<RuntimeAIController> StateMachine;

  void UpdateStateMachine(bool isPrimaryUpdateFrame) const;
  RuntimeLayerPlaybackInfo GetCurrentStateInfo(int layerIndex) const;
  bool IsContaintStateInAnyLayer(std::string_view name) const;  // else an error
  static void Describe(engine::ClassBuilder<AIStateMachineController>& is);
};

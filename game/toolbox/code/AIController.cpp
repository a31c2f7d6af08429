/*
 * Runs layered state machines that decide behaviour from a shared set of parameters. An update
 * passes from the component to its controller and on to the enabled layers; a layer tests the
 * transitions of its current state against the controller's parameters, moves on if one applies,
 * and then reports to its handlers. Initialize must come first, because a layer without a current
 * machine and state ignores updates. Handlers run in the middle of these steps and receive the
 * controller, so they can change its state while a transition is under way. The editable
 * controller changes its parameters by building a new list and setting it as a whole.
 */
#include "game/toolbox/code/AIController.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/storage/Resources.h"
#include "game/animation/pose/PoseStateMachineController.h"
#include "game/animation/states/machine/StateMachineRuntimeUtils.h"

using namespace engine;

std::string RuntimeLayerPlaybackInfo::ToString() const {
  return Format(
      "[RuntimeLayerPlaybackInfo] StateName={0}, StateID={1}, StateMachineName={2}, StateMachineID={3}, "
      "StateFullPath={4}",
      StateName, StateID, StateMachineName, StateMachineID, StateFullPath);
}

// --- AIStateMachineLayer

AIStateMachineLayer::AIStateMachineLayer(std::string name, std::unique_ptr<AIStateMachine> root)
    : Name(std::move(name)), _root(std::move(root)) {}

void AIStateMachineLayer::Initialize() {
  Reset();
  _isExecute = true;
  layerStateHandlers.clear();
}

// Unlike Initialize, this keeps the handlers. If the root has no default state, the current state
// becomes null and Update does nothing, not even test the transitions from any state.
void AIStateMachineLayer::Reset() {
  _currentStateMachine = _root.get();
  _currentState = _root->defaultState;
}

bool AIStateMachineLayer::ForceState(std::string_view name) {
  AIState* const state = _root->FindStateRecursive(name);
  if (state) _currentState = state;
  return state;
}

RuntimeLayerPlaybackInfo AIStateMachineLayer::GetLayerRuntimeInfo() const {
  if (!_currentState || !_currentStateMachine) return {};
  // The values follow the order of the struct's fields: path, state name, machine name, then the
  // two ids. Reordering the fields would silently swap the strings or the ids.
  return {StateMachineRuntimeUtils::GetStateMachinePath(_currentStateMachine.Get()), _currentState->Name(),
          _currentStateMachine->Name(), _currentState->ID(), _currentStateMachine->ID()};
}

// Iterates by index, because a handler may add another one.
template <class Call>
void AIStateMachineLayer::Notify(const Call& call) const {
  for (size_t i = 0; i < layerStateHandlers.size(); ++i) {
    // The handler's pointer is fetched before the call, so it stays usable if the handler adds
    // another one and the vector moves its elements. Null entries are skipped but stay in the
    // list.
    if (IAIStateBehaviour* const handler = layerStateHandlers[i].Get()) call(*handler);
  }
}

// Transitions come before the time step. With a delta of 0.02, a state entered in this update has
// its time set to 0 by ChangeState and then gets OnUpdateState with 0.02.
void AIStateMachineLayer::Update(RuntimeAIController& controller, bool isPrimaryUpdateFrame) {
  if (!_currentState || !_currentStateMachine) return;
  Follow(_currentState->links, controller);
  _layerStateTiming += Time::Delta();
  // Handlers called during Follow may have changed the layer, so the state is checked again before
  // its name is read.
  if (!_currentState) return;
  const AIStateInfo state{_currentState->Name(), Name};
  Notify([&](auto& handler) { handler.OnUpdateState(controller, state, _layerStateTiming, isPrimaryUpdateFrame); });
}

// Returns whether a transition was taken. Transitions from any state are tested first.
bool AIStateMachineLayer::Follow(const AILinks& links, RuntimeAIController& controller) {
  const AILink* link = StateMachineRuntimeUtils::CheckoutConditions(_root->anyStateLinks, controller);
  if (link) {
    // The transition belongs to the root, so an exit is resolved there: Leave then goes to the
    // root's default state if the root has no parent.
    _currentStateMachine = _root.get();
  } else if (!(link = StateMachineRuntimeUtils::CheckoutConditions(links, controller))) {
    return false;
  }
  if (link->toState) {
    ChangeState(link->toState.Get(), controller);
  } else if (AIStateMachine* const machine = link->toMachine.Get()) {
    // The machine changes before the state, so handlers get OnExitStateMachine,
    // OnEnterStateMachine, OnExitState and OnEnterState in this order.
    SwitchMachine(*machine, controller);
    ChangeState(machine->defaultState.Get(), controller);
  } else if (link->IsExit) {
    Leave(controller);
  } else {
    return false;
  }
  return true;
}

// Leads out of the current machine. Its own transitions are tested with the parent as the current
// machine, because one of them may be an exit too, which must then leave the parent. For C inside
// B inside A, an exit from C whose transition is also an exit makes B current, then A while B's
// transitions are tested. If none of B's applies, B becomes current again and starts at its
// default state.
void AIStateMachineLayer::Leave(RuntimeAIController& controller) {
  AIStateMachine& left = *_currentStateMachine;
  if (left.parentStateMachine() && !left.links.empty()) {
    SwitchMachine(*left.parentStateMachine(), controller);
    if (Follow(left.links, controller)) return;
    SwitchMachine(left, controller);
  }
  ChangeState(left.defaultState.Get(), controller);
}

// Exit handlers run before the assignment, so a query made from them still reports the old
// machine.
void AIStateMachineLayer::SwitchMachine(AIStateMachine& machine, RuntimeAIController& controller) {
  Notify([&](auto& handler) { handler.OnExitStateMachine(controller, _currentStateMachine->Name(), Name); });
  _currentStateMachine = &machine;
  Notify([&](auto& handler) { handler.OnEnterStateMachine(controller, machine.Name(), Name); });
}

void AIStateMachineLayer::ChangeState(AIState* state, RuntimeAIController& controller) {
  // A null state, such as the default of a machine that has none, leaves the current state and its
  // time as they are.
  if (!state) return;
  _layerStateTiming = 0;
  Notify([&](auto& handler) { handler.OnExitState(controller, {_currentState->Name(), Name}); });
  // Assigned between the two notifications: a state forced by an OnExitState handler is
  // overwritten here, while one forced by an OnEnterState handler remains. A transition from a
  // state to itself also passes through here and restarts its time.
  _currentState = state;
  Notify([&](auto& handler) { handler.OnEnterState(controller, {state->Name(), Name}); });
}

// --- RuntimeAIController

std::unique_ptr<RuntimeAIController> RuntimeAIController::DoInstance() const {
  // The copy gets parameters, machines and enabled flags, but no handlers and no current state, so
  // it needs its own Initialize.
  auto copy = std::make_unique<RuntimeAIController>();
  copy->SetParameters(Parameters());
  for (const auto& layer : _layers) {
    copy->_layers.push_back(
        std::make_unique<AIStateMachineLayer>(layer->Name, AIStateMachine::CopyOf(layer->LayerStateMachine())));
    copy->_layers.back()->IsEnable = layer->IsEnable;
  }
  return copy;
}

std::unique_ptr<RuntimeAIController> RuntimeAIController::LoadController(std::string_view path) {
  auto* const file = Resources::Load<PoseStateMachineController>(path);
  if (!file || !file->Prepare()) return nullptr;
  auto controller = std::make_unique<RuntimeAIController>();
  controller->SetParameters(file->Shared().Parameters);
  for (const PoseMachineLayer& layer : file->Shared().layers) {
    // The machine is copied so that this controller owns its states and never changes those of the
    // loaded file.
    controller->_layers.push_back(
        std::make_unique<AIStateMachineLayer>(layer.Name(), AIStateMachine::CopyOf(*layer.machine)));
  }
  return controller;
}

AIStateMachineLayer* RuntimeAIController::Layer(int index) const {
  return index >= 0 && index < layersCount() ? _layers[index].get() : nullptr;
}

int RuntimeAIController::LayerNameToIndex(std::string_view name) const {
  const auto found = std::ranges::find(_layers, name, &AIStateMachineLayer::Name);
  return found == _layers.end() ? -1 : static_cast<int>(found - _layers.begin());
}

void RuntimeAIController::Initialize() {
  std::ranges::for_each(_layers, &AIStateMachineLayer::Initialize);
}

void RuntimeAIController::UpdateStateMachine(bool isPrimaryUpdateFrame) {
  for (int i = 0; i < layersCount(); ++i) {
    // A disabled layer keeps its state and time, and continues from there once it is enabled
    // again.
    if (_layers[i]->IsEnable) _layers[i]->Update(*this, isPrimaryUpdateFrame);
  }
}

void RuntimeAIController::Reset() {
  std::vector<Parameter> parameters = Parameters();
  // The type is not examined; all three fields are cleared, with false converting to 0 for the
  // numbers.
  for (Parameter& parameter : parameters) parameter.defaultFloat = parameter.defaultInt = parameter.defaultBool = false;
  SetParameters(parameters);
  std::ranges::for_each(_layers, &AIStateMachineLayer::Reset);
}

bool RuntimeAIController::IsExecute() const {
  return std::ranges::any_of(_layers, &AIStateMachineLayer::IsExecute);
}

void RuntimeAIController::AddLayerHandler(int layerIndex, const Ref<IAIStateBehaviour>& handler) {
  if (AIStateMachineLayer* const layer = Layer(layerIndex)) layer->layerStateHandlers.push_back(handler);
}

void RuntimeAIController::RemoveLayerHandler(int layerIndex, const IAIStateBehaviour& handler) {
  if (!Layer(layerIndex)) return;
  // Compares addresses and removes every entry of this handler, so one that was added twice is
  // gone after one call.
  std::erase_if(Layer(layerIndex)->layerStateHandlers, [&](const auto& own) { return own.Get() == &handler; });
}

void RuntimeAIController::SetLayerState(int layerIndex, bool isEnabled) {
  AIStateMachineLayer* const layer = Layer(layerIndex);
  // The exchange stores the new flag and yields the old one for the event. The event is also
  // raised when both are equal.
  if (layer) OnLayerActiveStateChanged(layer->Name, std::exchange(layer->IsEnable, isEnabled), isEnabled);
}

bool RuntimeAIController::IsStateExist(std::string_view name) const {
  return std::ranges::any_of(_layers, [&](const auto& layer) { return layer->LayerStateMachine().StateExist(name); });
}

void RuntimeAIController::ForceState(std::string_view name) {
  // The test itself changes the state: none_of stops at the first layer where ForceState succeeds,
  // so later layers with a state of the same name stay untouched.
  if (std::ranges::none_of(_layers, [&](const auto& layer) { return layer->ForceState(name); })) {
    Log::Error("Forced state does not exist Name:{0}", name);
  }
}

RuntimeLayerPlaybackInfo RuntimeAIController::GetLayerStateInfo(int layerIndex) const {
  return Layer(layerIndex) ? Layer(layerIndex)->GetLayerRuntimeInfo() : RuntimeLayerPlaybackInfo();
}

void RuntimeAIController::OnValueChanged(const Parameter& parameter) {
  OnParameterValueChanged(parameter.Name, parameter.ParameterType);
}

// --- AIController

AIStateMachine& AIController::AddLayer(const std::string& name) {
  // The new layer has no current state until Initialize, which leaves time to fill the machine and
  // set its default state. The returned reference survives adding more layers, because the layer
  // holds its machine by pointer.
  _layers.push_back(std::make_unique<AIStateMachineLayer>(name, std::make_unique<AIStateMachine>(name)));
  return _layers.back()->LayerStateMachine();
}

void AIController::RemoveLayer(std::string_view name) {
  // The indices of all later layers drop by one, so indices stored elsewhere must be looked up
  // again.
  if (const int index = LayerNameToIndex(name); index >= 0) _layers.erase(_layers.begin() + index);
}

// Takes the list by value, so a caller can pass Parameters() itself without the controller reading
// from the list it is replacing. The event comes last, when the new list is already set.
void AIController::Replace(std::vector<Parameter> parameters) {
  SetParameters(parameters);
  OnParameterChanged();
}

void AIController::AddParameter(Parameter parameter) {
  std::vector<Parameter> parameters = Parameters();
  parameters.push_back(std::move(parameter));
  Replace(std::move(parameters));
}

void AIController::RemoveParameter(Key name, Type type) {
  const Parameter* const found = GetParameter(name, type);
  if (!found) return;
  std::vector<Parameter> parameters = Parameters();
  // The pointer refers to the controller's own list, so its offset is computed there and applied
  // to the copy: the third parameter gives offset 2.
  parameters.erase(parameters.begin() + (found - Parameters().data()));
  Replace(std::move(parameters));
}

void AIController::RenameParameter(Key name, Type type, std::string newName) {
  Parameter* const found = GetParameter(name, type);
  // An unchanged name raises no event. The new name is not compared with those of other
  // parameters; ValidateParameterNameForThisController supplies a free one.
  if (!found || found->Name == newName) return;
  found->Name = std::move(newName);
  Replace(Parameters());
}

bool AIController::IsValidParameterName(std::string_view name) const {
  return std::ranges::count(Parameters(), name, &Parameter::Name) == 0;
}

std::string AIController::ValidateParameterNameForThisController(const std::string& name) const {
  // With "Speed" and "Speed 0" taken, "Speed" gives "Speed 1". The number is appended to the full
  // input, so a taken "Speed 0" gives "Speed 0 0".
  return FirstFreeName(name, " ", [&](const std::string& other) { return !IsValidParameterName(other); });
}

// --- AIStateMachineController

void AIStateMachineController::UpdateStateMachine(bool isPrimaryUpdateFrame) const {
  if (StateMachine) StateMachine->UpdateStateMachine(isPrimaryUpdateFrame);
}

RuntimeLayerPlaybackInfo AIStateMachineController::GetCurrentStateInfo(int layerIndex) const {
  return StateMachine ? StateMachine->GetLayerStateInfo(layerIndex) : RuntimeLayerPlaybackInfo();
}

bool AIStateMachineController::IsContaintStateInAnyLayer(std::string_view name) const {
  // Without a controller, this also logs the error and returns false.
  if (StateMachine && StateMachine->IsStateExist(name)) return true;
  Log::Error("Dont contain state with signature {0}", name);
  return false;
}

ENGINE_DESCRIBE(AIStateMachineController) {}

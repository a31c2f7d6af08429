/*
 * Builds one runtime layer for each layer of a controller, updates them together and combines
 * their poses in order. The layers read their parameters from this object. Events are raised only
 * after all layers have been updated, and their handlers may change the controller or its layers.
 * Methods with a layer index check it first and then pass the call on to the layer.
 */
#include "game/animation/pose/PoseMachinePlayer.h"

#include "engine/base/Log.h"

using namespace engine;

void PoseMachinePlayer::SetController(PoseStateMachineController* controller) {
  if (std::exchange(_controller, controller) != controller) Initialize();
}

// OnCut runs while the old layers still exist. If there is no controller or it can't be prepared,
// no layers and no parameters remain, and updates return false.
void PoseMachinePlayer::Initialize() {
  OnCut();
  _layers.clear();
  if (!_controller || !_controller->Prepare()) return SetParameters({});
  SetParameters(_controller->Shared().Parameters);
  // Each layer keeps a reference to this object, so the player must stay at its address while it
  // has layers.
  for (const PoseMachineLayer& layer : _controller->Shared().layers) _layers.emplace_back(*this, layer);
}

bool PoseMachinePlayer::UpdateStateMachine(float deltaSeconds) {
  if (!IsUpdateStateMachine || _layers.empty() || !_controller) return false;
  // Update all layers before any event is raised, so that a handler doesn't see some of them a
  // step behind.
  for (PoseLayerRuntimeHandle& layer : _layers) layer.UpdateLayerStateMachine(deltaSeconds);
  RaiseEvents();
  return true;
}

RuntimePoseData PoseMachinePlayer::mainData() const {
  RuntimePoseData all;
  for (const PoseLayerRuntimeHandle& layer : _layers) {
    const RuntimePoseData pose = layer.currentRuntimePoseData();
    // A layer that isn't additive replaces everything before it, so the order matters: of an
    // override, an additive and another override layer, only the last pose remains.
    all = layer.blending() == StateMachineHandle::EvaluationType::Additive ? all + (all - pose) : pose;
  }
  return _controller && _controller->hold ? all + *_controller->hold : all;
}

// Checks the layers again after each event, because a handler may change the controller.
void PoseMachinePlayer::RaiseEvents() {
  for (int i = 0; HasLayer(i); ++i) {
    for (size_t passed = 0; HasLayer(i) && passed < _layers[i].PassedEvents().size(); ++passed) {
      Invoke(*_layers[i].PassedEvents()[passed]);
    }
    if (HasLayer(i) && _layers[i].HasStateRun()) OnStateUpdateEvent(_layers[i].currentStateInfo());
  }
}

void PoseMachinePlayer::Invoke(const PoseStateEvent& event) const {
  Component* const receiver = _invokeEventsObject.Get();
  const MethodInfo* const method = receiver ? receiver->Class().FindMethod(event.functionName) : nullptr;
  if (!method) return;
  // The event's type selects which of the four calls below takes effect. A method without an
  // argument accepts any of these types. One with a different argument type is not called, because
  // only the address of the value is passed on.
  const auto callWith = [&]<class T>(PoseEventType type, const T& value) {
    if (event.eventType != type) return;
    if (method->Argument() && method->Argument() != &TypeOf<T>()) {
      return Log::Error("[PoseMachinePlayer] {0} takes no {1}", event.functionName, type);
    }
    method->Call(receiver->Class().Instance(*receiver), &value);
  };
  callWith(PoseEventType::Int, event.intValue);
  callWith(PoseEventType::Float, event.floatValue);
  callWith(PoseEventType::Bool, event.boolValue);
  callWith(PoseEventType::ObjRef, event.objectReferenceValue);
}

void PoseMachinePlayer::ActivateState(int layerIndex, Name state, float duration) {
  if (!HasLayer(layerIndex)) return;
  // Called after the index check, so a missing layer causes no cut.
  OnCut();
  _layers[layerIndex].ActivateState(state, duration);
}

// Creates a custom duration if necessary, whereas SetStateCustomDuration only changes an existing
// one.
void PoseMachinePlayer::ForceStateDuration(int layerIndex, Name state, float duration) {
  if (HasLayer(layerIndex)) _layers[layerIndex].AddCustomDuration(state, duration);
}

void PoseMachinePlayer::SetStateCustomDuration(int layerIndex, Name state, float duration) {
  if (HasLayer(layerIndex)) _layers[layerIndex].SetCustomDuration(state, duration);
}

void PoseMachinePlayer::SetStateModifier(int layerIndex, Name state, PoseModifierData* modifier) {
  if (HasLayer(layerIndex)) _layers[layerIndex].SetCustomModifier(state, modifier);
}

// Events between the old and the new time are not passed. If a parameter controls the state's
// time, the next update overwrites this value.
void PoseMachinePlayer::ForcePlayingStateCurrentTime(int layerIndex, float seconds) {
  if (HasLayer(layerIndex)) _layers[layerIndex].ForcePlayingStateCurrentTime(seconds);
}

// The pointer is valid until the layers are rebuilt by Initialize.
const PoseLayerRuntimeHandle* PoseMachinePlayer::Layer(int layerIndex) const {
  return HasLayer(layerIndex) ? &_layers[layerIndex] : nullptr;
}

// Also false if the layer doesn't exist, so false alone doesn't mean that a state is playing.
bool PoseMachinePlayer::IsEmptyLayer(int layerIndex) const {
  return HasLayer(layerIndex) && _layers[layerIndex].IsEmptyLayer();
}

bool PoseMachinePlayer::IsInTransition(int layerIndex) const {
  return HasLayer(layerIndex) && _layers[layerIndex].isInTransition();
}

PoseStateInfo PoseMachinePlayer::GetCurrentStateInfoForLayer(int layerIndex) const {
  return HasLayer(layerIndex) ? _layers[layerIndex].currentStateInfo() : PoseStateInfo();
}

PoseStateInfo PoseMachinePlayer::GetNextStateInfoForLayer(int layerIndex) const {
  return HasLayer(layerIndex) ? _layers[layerIndex].nextStateInfo() : PoseStateInfo();
}

PoseTransitionInfo PoseMachinePlayer::GetTransitionInfoForLayer(int layerIndex) const {
  return HasLayer(layerIndex) ? _layers[layerIndex].currentTransitionInfo() : PoseTransitionInfo();
}

// Can exceed 1 when an update has gone past the end of the state.
float PoseMachinePlayer::GetLayerStateNormalizedTime(int layerIndex) const {
  return GetCurrentStateInfoForLayer(layerIndex).normalizedTime;
}

float PoseMachinePlayer::GetLayerStateTime(int layerIndex) const {
  const PoseStateInfo info = GetCurrentStateInfoForLayer(layerIndex);
  // Turns the progress back into seconds, such as 0.25 * 2 = 0.5. It is 0 for a state without a
  // duration.
  return info.normalizedTime * info.duration;
}

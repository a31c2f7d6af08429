/*
 * Runs the layers of a controller and holds the parameter values they share. Commands find a layer
 * and a state by name and pass them to a LayerPlayer, which does the actual playing; unknown names
 * end in an index of -1 or a null player. Advance moves the layers forward and uses up triggers,
 * Apply puts the result on the pose, and events wait in the queue until DispatchEvents.
 */
#include "engine/animation/StateMachine.h"

#include "engine/animation/LayerPlayer.h"

namespace engine {

StateMachine::StateMachine(Pose& pose) : _pose(pose) {}
// Defined here because destroying the unique_ptrs needs the complete LayerPlayer, which the header
// only declares.
StateMachine::~StateMachine() = default;

void StateMachine::SetController(AnimatorController* controller) {
  // The old players leave and are destroyed while _controller still refers to the old controller,
  // whose data they use. The values are then filled before new players are made, since players
  // read them by index.
  for (int layer = 0; layer < LayerCount(); ++layer) _layers[layer]->Leave();
  _layers.clear();
  _controller = controller && controller->Prepare() ? controller : nullptr;
  ResetParameters();
  for (int layer = 0; _controller && layer < std::ssize(_controller->layers); ++layer) {
    _layers.push_back(std::make_unique<LayerPlayer>(*this, layer));
  }
}

void StateMachine::Restart() {
  _eventQueue.Forget();
  ResetParameters();
  for (int layer = 0; layer < LayerCount(); ++layer) _layers[layer]->Restart();
}

// --- parameters

int StateMachine::IndexOf(AnimatorName parameter) const {
  return _controller ? _controller->FindParameter(parameter) : -1;
}

bool StateMachine::HasParameter(AnimatorName name, AnimatorParameterType type) const {
  const int index = IndexOf(name);
  return index >= 0 && _controller->parameters[index].type == type;
}

float StateMachine::GetFloat(AnimatorName name) const {
  const int index = IndexOf(name);
  return index < 0 ? 0 : static_cast<float>(_values[index].number);
}

void StateMachine::SetFloat(AnimatorName name, float value) {
  const int index = IndexOf(name);
  if (index >= 0 && std::isfinite(value)) _values[index].number = value;
}

void StateMachine::SetFloat(AnimatorName name, float value, float dampSeconds, float deltaSeconds) {
  // The exponential is the part of the distance that remains, so the result does not depend on the
  // frame rate. From 0 towards 10 with dampSeconds = 1, one step of 1 s gives about 6.3, and so do
  // two of 0.5 s.
  SetFloat(name, dampSeconds > 0 ? Lerp(value, GetFloat(name), std::exp(-deltaSeconds / dampSeconds)) : value);
}

int StateMachine::GetInteger(AnimatorName name) const {
  const int index = IndexOf(name);
  // Converting a double outside the range of int would be undefined. Fractions are cut off: 2.9
  // becomes 2.
  return index < 0 ? 0 : static_cast<int>(std::clamp<double>(_values[index].number, INT32_MIN, INT32_MAX));
}

void StateMachine::SetInteger(AnimatorName name, int value) {
  if (const int index = IndexOf(name); index >= 0) _values[index].number = value;
}

void StateMachine::ResetTriggers() {
  for (size_t i = 0; _controller && i < _values.size(); ++i) {
    if (_controller->parameters[i].type == AnimatorParameterType::Trigger) _values[i] = {};
  }
}

void StateMachine::ResetParameters() {
  _values.clear();
  if (!_controller) return;
  for (const AnimatorController::Parameter& parameter : _controller->parameters) {
    _values.push_back({parameter.defaultValue});
  }
}

// --- layers

int StateMachine::LayerCount() const {
  // Gives 0 without a controller even if _layers still holds players, so that loops and At do not
  // reach players whose controller is gone.
  return _controller ? static_cast<int>(_layers.size()) : 0;
}

LayerPlayer* StateMachine::At(int layer) const {
  return layer >= 0 && layer < LayerCount() ? _layers[layer].get() : nullptr;
}

std::string_view StateMachine::LayerName(int layer) const {
  return At(layer) ? _controller->layers[layer].name : std::string_view();
}

float StateMachine::LayerWeight(int layer) const {
  return At(layer) ? _layers[layer]->weight : 0;
}

void StateMachine::SetLayerWeight(int layer, float weight) {
  // The comparison also turns NaN into 0.
  if (At(layer)) _layers[layer]->weight = weight > 0 ? std::min(weight, 1.0f) : 0;
}

// --- states

std::pair<LayerPlayer*, int> StateMachine::Locate(AnimatorName state, int layer) const {
  for (int i = 0; i < LayerCount(); ++i) {
    const int index = layer < 0 || layer == i ? _controller->layers[i].FindState(state) : -1;
    if (index >= 0) return {_layers[i].get(), index};
  }
  return {};
}

bool StateMachine::Play(AnimatorName state, int layer, std::optional<float> normalizedTime) {
  const auto [player, index] = Locate(state, layer);
  if (!player) return false;
  // A state that is fading out does not count as playing, so Play then begins it again from the
  // start and without a fade. The result is true even if nothing had to change.
  const bool isPlaying = player->Current().IsName(state) && player->Transition().nameHash == 0;
  if (normalizedTime || !isPlaying) player->Begin(index, normalizedTime.value_or(0), 0);
  return true;
}

bool StateMachine::CrossFade(AnimatorName state, float normalizedDuration, int layer, float normalizedOffset) {
  const auto [player, index] = Locate(state, layer);
  // A duration of 0.25 from a state of 2 s fades for 0.5 s.
  if (player) player->Begin(index, normalizedOffset, normalizedDuration * player->Current().length);
  return player;
}

bool StateMachine::CrossFadeInFixedTime(AnimatorName state, float seconds, int layer, float offsetSeconds) {
  const auto [player, index] = Locate(state, layer);
  // The offset is divided by the target's length, not the current state's: 0.5 s into a state of 2
  // s is 0.25.
  if (player) player->Begin(index, offsetSeconds / player->LengthOf(index), seconds);
  return player;
}

bool StateMachine::SetStateTime(AnimatorName state, int layer, float normalizedTime) {
  const auto [player, index] = Locate(state, layer);
  return player && player->SetTime(index, normalizedTime);
}

AnimatorTransitionInfo StateMachine::CurrentTransition(int layer) const {
  return At(layer) ? _layers[layer]->Transition() : AnimatorTransitionInfo();
}
AnimatorStateInfo StateMachine::CurrentState(int layer) const {
  return At(layer) ? _layers[layer]->Current() : AnimatorStateInfo();
}
AnimatorStateInfo StateMachine::NextState(int layer) const {
  return At(layer) ? _layers[layer]->Next() : AnimatorStateInfo();
}
std::span<const AnimatorClipInfo> StateMachine::CurrentClips(int layer) const {
  return At(layer) ? _layers[layer]->CurrentClips() : std::span<const AnimatorClipInfo>();
}
std::span<const AnimatorClipInfo> StateMachine::NextClips(int layer) const {
  return At(layer) ? _layers[layer]->NextClips() : std::span<const AnimatorClipInfo>();
}

std::vector<StateBehaviour*> StateMachine::AllBehaviours() const {
  std::vector<StateBehaviour*> all;
  for (const auto& layer : _layers) layer->CollectBehaviours(all);
  return all;
}

// --- a step

void StateMachine::Advance(float deltaSeconds) {
  if (!_controller) return;
  const float seconds = deltaSeconds * speed;
  // A negative speed makes the layers stand still instead of playing backwards. They are still
  // advanced by 0, so transitions can be checked while time stands still.
  for (const auto& layer : _layers) layer->Advance(seconds > 0 && std::isfinite(seconds) ? seconds : 0);
  // Reset triggers at the end, so that every layer has seen them.
  for (Value& value : _values) {
    // Clears the number and the mark together. A trigger that no transition used stays set for
    // later steps.
    if (value.usedByLayer >= 0) value = {};
  }
}

void StateMachine::Apply(float weight) {
  // Layers are applied in index order, so a later one works on the pose that the earlier ones
  // left.
  for (int layer = 0; layer < LayerCount(); ++layer) _layers[layer]->Apply(Clamp01(weight));
}

}  // namespace engine

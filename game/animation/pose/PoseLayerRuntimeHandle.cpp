/*
 * Plays the states of one layer and turns the result into a pose. An update either advances the
 * current state and tests transitions, or advances both states of a fade. A transition without a
 * duration takes effect at once; otherwise Take starts a fade that FinishTransition completes.
 * `_shown` keeps what the pose is calculated from when it is requested. Times are kept in seconds,
 * and custom durations can replace those of the states, so durations have to be read through
 * DurationOf.
 */
#include "game/animation/pose/PoseLayerRuntimeHandle.h"

#include "game/animation/pose/PoseDataUtil.h"
#include "game/animation/states/machine/StateMachineRuntimeUtils.h"

using namespace engine;

// `parameters` is kept by reference and must outlive the layer. The layer's machine must exist,
// because it is read here without a check. If it has no default state, the layer is empty until a
// state is activated.
PoseLayerRuntimeHandle::PoseLayerRuntimeHandle(StateMachineHandle::IParameterController& parameters,
                                               const PoseMachineLayer& layer)
    : _parameters(parameters),
      _weight(layer.weight),
      _blending(layer.blending),
      _updateMask(layer.updateMask),
      _root(layer.machine.get()),
      _machine(_root) {
  _customs.reserve(_root->States.size());
  if (PoseState* const first = _root->DefaultState()) ChangeState(first);
}

// --- updating the layer

void PoseLayerRuntimeHandle::UpdateLayerStateMachine(float deltaSeconds) {
  // Clear the results before the check for an empty layer, so that such a layer doesn't report old
  // events.
  _passedEvents.clear();
  _hasStateRun = false;
  if (IsEmptyLayer()) return;
  isInTransition() ? UpdateTransition(deltaSeconds) : UpdateState(deltaSeconds);
}

// A state with a duration of 0 counts as ended in every update. A state whose time comes from a
// parameter doesn't end while its duration is above 0, so it can only be left by transitions
// without exit time or from any state.
void PoseLayerRuntimeHandle::UpdateState(float deltaSeconds) {
  const PoseState& state = *_current.state;
  _shown = {_current};
  if (DurationOf(state) > 0 && Advance(_current, deltaSeconds)) {
    TestWithoutExitTime(state.Transitions);
    _hasStateRun = state.TimeParameterName.empty();
  } else {
    UpdateEndedState(deltaSeconds);
  }
  // Tested last, so a transition from any state replaces one that was started above in the same
  // update.
  TestAnyState();
}

// Called when the current state has ended. Takes a transition, or repeats a state that loops. The next state gets the
// time that is left over, so that a chain of states has the same length at any frame rate.
void PoseLayerRuntimeHandle::UpdateEndedState(float deltaSeconds) {
  const PoseState& state = *_current.state;
  // Example: a state of 1 s is at 0.9 s, and updates take 0.25 s. The first update moves it to
  // 1.15 s. The second finds it ended and passes on 1.15 - 1 + 0.25 = 0.4 s.
  const float duration = DurationOf(state), leftOver = _current.seconds - duration + deltaSeconds;
  if (TestAnyState()) return;
  if (!Test(state.Transitions)) {
    if (state.IsLoop) _current.seconds = 0;
  } else if (duration > 0 && !isInTransition()) {
    Advance(_current, leftOver);
  }
}

void PoseLayerRuntimeHandle::UpdateTransition(float deltaSeconds) {
  _transitionSeconds += deltaSeconds;
  // Without a next state, the fade leads to an exit. Then only its time runs, and the layer keeps
  // showing the pose from before.
  if (_next.state) {
    for (Playing* playing : {&_current, &_next}) {
      // A state that doesn't loop stays at its end until the fade is over.
      if (!Advance(*playing, deltaSeconds) && playing->state->IsLoop) playing->seconds = 0;
    }
    // Take only starts fades with a duration above 0, so this can't divide by zero. The share can
    // exceed 1 in the last update, such as 0.25 / 0.2 = 1.25, but the blend clamps it.
    _shown = {_current, _next, _transitionSeconds / _transition->Duration};
  }
  if (_transitionSeconds >= _transition->Duration) FinishTransition();
}

void PoseLayerRuntimeHandle::FinishTransition() {
  // Clear the fade first: the tests below may start a new one, and if none of them succeeds,
  // nothing else would clear it.
  const PoseTransition& link = *std::exchange(_transition, nullptr);
  if (link.DestinationStateMachine) _machine = link.DestinationStateMachine;
  // The next state keeps the time it has reached during the fade.
  if (_next.state) return ChangeState(_next.state.Get(), _next.seconds);
  if (!_machine->parent || _machine->Transitions.empty()) return ChangeState(_machine->DefaultState());
  // The transition has led to the exit of a nested machine, so test the machine's own transitions. If none of them can
  // be taken, the layer stays in its current state.
  if (!TestAnyState()) Test(_machine->Transitions);
}

// Moves the time and collects the events in between. The time may pass the end of the state; the
// next call then returns false.
bool PoseLayerRuntimeHandle::Advance(Playing& playing, float deltaSeconds) {
  const PoseState& state = *playing.state;
  const float duration = DurationOf(state), before = playing.seconds;
  if (!state.TimeParameterName.empty()) {
    playing.seconds = _parameters.GetFloat({state.TimeParameterName, state.timeHash}) * duration;
  } else if (before < duration) {
    playing.seconds += deltaSeconds;
  } else {
    return false;
  }
  for (const PoseStateEvent& event : state.events) {
    const float due = event.eventTime * duration;
    // Example: an event at 0.5 in a state of 2 s is due at 1 s, so an update from 0.9 s to 1.1 s
    // passes it. The start is included, so that an event at 0 is passed when the state begins. If
    // a parameter moves the time backwards, no event is passed.
    if (before <= due && due <= playing.seconds) _passedEvents.push_back(&event);
  }
  return true;
}

// --- transitions

bool PoseLayerRuntimeHandle::Test(const PoseTransitions& links) {
  PoseTransition* const link = StateMachineRuntimeUtils::CheckoutConditions(links, _parameters);
  if (link) Take(*link);
  return link;
}

// The first link that passes wins, in the order of the list.
void PoseLayerRuntimeHandle::TestWithoutExitTime(const PoseTransitions& links) {
  for (const auto& link : links) {
    if (!link->HasExitTime && StateMachineRuntimeUtils::Passes(*link, _parameters)) return Take(*link);
  }
}

// A destination machine takes precedence over a destination state and is entered at its default
// state. With neither, the transition leads to the exit.
void PoseLayerRuntimeHandle::Take(PoseTransition& link) {
  PoseStateMachine* const machine = link.DestinationStateMachine.Get();
  PoseState* const state = machine ? machine->DefaultState() : link.DestinationPoseState.Get();
  if (link.Duration > 0) {
    // `_machine` changes only when the fade ends, so until then state names still refer to the old
    // machine.
    _transition = &link;
    _transitionSeconds = 0;
    _next = {state};
    return;
  }
  if (machine) _machine = machine;
  state ? ChangeState(state) : LeaveMachine();
}

// Called when a transition leads to the exit of the current machine. Takes another transition if possible, or else
// continues with the machine's default state. `_isLeaving` prevents an endless recursion if that transition leads to an
// exit, too.
void PoseLayerRuntimeHandle::LeaveMachine() {
  // Only the outer call resets the flag; a nested call returns here and leaves it set.
  if (std::exchange(_isLeaving, true)) return ChangeState(_machine->DefaultState());
  const bool hasExitTransitions = _machine->parent && !_machine->Transitions.empty();
  if (!hasExitTransitions || !(TestAnyState() || Test(_machine->Transitions))) ChangeState(_machine->DefaultState());
  _isLeaving = false;
}

// Ends any fade. `_shown` is replaced too, so a pose that is read before the next update already
// belongs to the new state.
void PoseLayerRuntimeHandle::ChangeState(PoseState* state, float seconds) {
  _current = {state, seconds};
  _next = {};
  _transition = nullptr;
  _shown = {_current};
}

// --- commands

void PoseLayerRuntimeHandle::ActivateState(Name state, float duration) {
  AddCustomDuration(state, duration);
  if (PoseState* const found = _machine ? _machine->FindState(state.Hash()) : nullptr) ChangeState(found);
}

void PoseLayerRuntimeHandle::AddCustomDuration(Name state, float duration) {
  if (Custom* const custom = duration != 0 ? CustomOf(state) : nullptr) custom->duration = duration;
}

bool PoseLayerRuntimeHandle::SetCustomDuration(Name state, float duration) {
  Custom* const custom = CustomOf(state);
  // Tests whether a value is present, not whether it is zero. A custom duration of 0, which only
  // this method can store, still counts.
  if (!custom || !custom->duration) return false;
  custom->duration = duration;
  return true;
}

bool PoseLayerRuntimeHandle::RemoveCustomDuration(Name state) {
  Custom* const custom = CustomOf(state);
  // Returns whether there was a custom duration. The entry stays, because it may also hold a
  // modifier.
  return custom && std::exchange(custom->duration, std::nullopt);
}

void PoseLayerRuntimeHandle::SetCustomModifier(Name state, PoseModifierData* modifier) {
  // Null brings back the state's own modifier.
  if (Custom* const custom = CustomOf(state)) custom->modifier = modifier;
}

const PoseLayerRuntimeHandle::Custom* PoseLayerRuntimeHandle::FindCustom(int stateID) const {
  for (const Custom& custom : _customs) {
    if (custom.stateID == stateID) return &custom;
  }
  return nullptr;
}

// The pointer is valid only until another entry is added, because the vector may then move its
// elements. An entry without values changes nothing.
PoseLayerRuntimeHandle::Custom* PoseLayerRuntimeHandle::CustomOf(Name state) {
  if (!_machine || !_machine->FindState(state.Hash())) return nullptr;
  const Custom* const known = FindCustom(state.Hash());
  return known ? &_customs[known - _customs.data()] : &_customs.emplace_back(Custom{state.Hash()});
}

// --- queries

float PoseLayerRuntimeHandle::DurationOf(const PoseState& state) const {
  // A new duration also changes the progress of a running state: at 0.5 s, going from 1 s to 2 s
  // lowers it from 0.5 to 0.25.
  const Custom* const custom = FindCustom(state.id);
  return custom ? custom->duration.value_or(state.Duration) : state.Duration;
}

float PoseLayerRuntimeHandle::ProgressOf(const Playing& playing) const {
  const float duration = DurationOf(*playing.state);
  return duration > 0 ? playing.seconds / duration : 0;
}

RuntimePoseData PoseLayerRuntimeHandle::currentRuntimePoseData() const {
  const auto& [from, to, share] = _shown;
  if (!from.state) return {};
  // Weights and masks have already been applied to both poses.
  return to.state ? PoseDataUtil::ProcessRuntimeBlend(PoseOf(from), PoseOf(to), share, nullptr, 1) : PoseOf(from);
}

Vec2 PoseLayerRuntimeHandle::BlendProgressOf(const PoseState& state, const PoseBlendTree& tree) const {
  const bool isTwoDimensional = tree.BlendTreeType != PoseBlendTreeType::OneD;
  return {_parameters.GetFloat({tree.BlendParameterName, state.blendXHash}),
          isTwoDimensional ? _parameters.GetFloat({tree.BlendParamaterY, state.blendYHash}) : 0};
}

RuntimePoseData PoseLayerRuntimeHandle::PoseOf(const Playing& playing) const {
  const PoseState& state = *playing.state;
  if (auto* const tree = dynamic_cast<PoseBlendTree*>(state.Source.Get())) {
    // The tree itself stores the progress, so set it before its data is read below.
    tree->SetBlendProgress(BlendProgressOf(state, *tree));
  }
  static const RuntimePoseData kNeutral;
  const RuntimePoseData pose =
      PoseDataUtil::CreateRuntimeData(state.Source ? state.Source->Data() : kNeutral, _updateMask.Get(), _weight);
  const Custom* const custom = FindCustom(state.id);
  // A custom modifier takes precedence over that of the state. It is added after the weight and
  // the mask, so they don't reduce it.
  const PoseModifierData* const modifier = (custom && custom->modifier ? custom->modifier : state.ModifierData).Get();
  if (!modifier || DurationOf(state) <= 0) return pose;
  const float progress = ProgressOf(playing);
  // Example: 0.5 s into a state of 2 s, the progress is 0.25, or 0.75 if the modification runs
  // backward.
  return PoseDataUtil::AddModification(pose, *modifier, state.modificationBackward ? 1 - progress : progress);
}

PoseStateInfo PoseLayerRuntimeHandle::InfoOf(const Playing& playing) const {
  const PoseState* const state = playing.state.Get();
  if (!state) return {};
  const auto* const tree = dynamic_cast<PoseBlendTree*>(state->Source.Get());
  const Vec2 blend = tree ? BlendProgressOf(*state, *tree) : Vec2();
  return {state->id,
          state->name,
          ProgressOf(playing),
          DurationOf(*state),
          state->IsManualUpdateState,
          tree != nullptr,
          tree ? BlendTreeInfo{tree->BlendTreeType, blend.x, blend.y} : BlendTreeInfo()};
}

PoseTransitionInfo PoseLayerRuntimeHandle::currentTransitionInfo() const {
  if (!_transition) return {};
  // A fade to an exit has no next state, so the ID comes from the transition.
  return {_current.state->id, _next.state ? _next.state->id : _transition->destinationID(), _transition->Duration,
          _transitionSeconds / _transition->Duration, _transition->IsExit};
}

const PoseData* PoseLayerRuntimeHandle::additiveData() const {
  return _current.state && !isInTransition() ? _current.state->Additive.Get() : nullptr;
}

bool PoseLayerRuntimeHandle::isItemUseConstraint() const {
  return _current.state && !isInTransition() && _current.state->IsItemUseConstraint;
}

// Searches the root machine, so the result doesn't depend on the current state or on a nested
// machine.
PositionAndRotationData PoseLayerRuntimeHandle::desiredItemTransform() const {
  for (int i = 0; _root && i < _root->statesCount(); ++i) {
    if (const auto& additive = _root->States[i]->Additive) return additive->pose.rightItemTransform;
  }
  return {};
}

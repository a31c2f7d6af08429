/*
 * Plays one layer of a state machine. Advance moves the playbacks through time and takes
 * transitions, and Apply then mixes their clips into the machine's pose. The newest playback is
 * last in _playbacks. During a fade, _current is the one before it, which is being left, and any
 * earlier ones are remains of interrupted fades; otherwise a single playback is left at index 0.
 * Weigh must run before a state's length, rate or clip weights are used. Callbacks and clip events
 * go to the machine's queue, stamped with _now, the time since the step began.
 */
#include "engine/animation/LayerPlayer.h"

#include <algorithm>

#include "engine/base/Log.h"

namespace engine {

namespace {

constexpr size_t kMaxPlaybacks = 5;
constexpr int kMaxChangesPerStep = 16;
// Keeps the division in RateOf away from 0.
constexpr float kMinStateSeconds = 1e-3f;
constexpr float kMaxStateSpeed = 1e4f;  // cycles a second; limits the speed of states whose length is near 0
constexpr float kTimeEpsilon = 1e-6f;   // tolerance for rounding errors

// Returns null after logging if the class is unknown, is no StateBehaviour or does not accept the
// JSON; the constructor then leaves the behaviour out. The first two cases throw too, so that they
// share the log message.
std::shared_ptr<StateBehaviour> MakeBehaviour(const Json& json) {
  const ClassInfo* const type = ClassInfo::Find(json["class"].Text());
  const std::shared_ptr<Object> made = type ? type->NewObject() : nullptr;
  auto behaviour = std::dynamic_pointer_cast<StateBehaviour>(made);
  try {
    if (!behaviour) throw JsonError("there is no such state behaviour");
    ReadJson(json, *type, type->Instance(*made));
  } catch (const JsonError& error) {
    Log::Error("[AnimatorController] {0}: {1}", json.Write(), error.what());
    return nullptr;
  }
  return behaviour;
}

}  // namespace

// _states runs parallel to the layer's states, and the clips and weights of a state to its list of
// clips, so one index serves both sides. Behaviours are created here, so each player has its own
// instances.
LayerPlayer::LayerPlayer(StateMachine& machine, int index)
    : _machine(machine), _layer(machine._controller->layers[index]), _index(index) {
  for (const AnimatorController::State& state : _layer.states) {
    StateData& stateData = _states.emplace_back();
    for (const Ref<AnimationClip>& clip : state.clips) stateData.clips.emplace_back(*clip, machine._pose, _layer.mask);
    stateData.weights.resize(state.clips.size());
    stateData.infos.reserve(state.clips.size());
    for (const Json& json : state.behaviours) {
      if (auto behaviour = MakeBehaviour(json)) stateData.behaviours.push_back(std::move(behaviour));
    }
  }
  _playbacks.reserve(kMaxPlaybacks);
  Restart();
}

// Returns to state 0 without queueing exit calls; Leave does that. Weigh comes before the
// callback, because the callback's state info contains the length.
void LayerPlayer::Restart() {
  weight = _layer.weight;
  _playbacks.assign(1, {0, 0});
  _current = 0;
  Weigh(0);
  QueueCallback(_playbacks.back(), &StateBehaviour::OnStateEnter);
}

// --- blends

void LayerPlayer::Weigh(int state) {
  // The length is the weighted mean of the clips: 1 second at 0.25 and 2 seconds at 0.75 give
  // 1.75. Clips that no longer exist are left out of the sum and of its divisor. A state without
  // clips lasts 1 second.
  StateData& stateData = _states[state];
  std::ranges::fill(stateData.weights, 0);
  Weigh(_layer.states[state], 1, stateData.weights);
  stateData.heaviest = -1;
  float length = 0, sum = 0;
  for (int i = 0; i < std::ssize(stateData.clips); ++i) {
    const float share = stateData.weights[i];
    AnimationClip* const clip = share > 0 ? stateData.clips[i].Clip() : nullptr;
    if (!clip) continue;
    // Binds the clip to the pose again if the binding is out of date.
    if (!stateData.clips[i].IsFresh()) stateData.clips[i] = BoundClip(*clip, _machine._pose, _layer.mask);
    length += share * clip->length;
    sum += share;
    // On a tie the earlier clip stays the heaviest. It decides whether the state loops and which
    // events fire.
    if (stateData.heaviest >= 0 && share <= stateData.weights[stateData.heaviest]) continue;
    stateData.heaviest = i;
    stateData.isLooping = clip->isLooping;
  }
  stateData.length = sum > 0 ? std::max(length / sum, kMinStateSeconds) : 1;
}

// Adds `share` to the weights of the motion's clips. A blend divides it between the two motions that are nearest to its
// parameters.
void LayerPlayer::Weigh(const Motion& motion, float share, std::vector<float>& weights) const {
  if (motion.motions.empty()) {
    if (motion.clipIndex >= 0) weights[motion.clipIndex] += share;
    return;
  }
  const std::vector<Motion>& all = motion.motions;
  const bool isCircle = motion.z >= 0;
  const float x = ParameterAt(motion.x);
  // With two parameters, the motions lie on a circle, and `at` is the angle in degrees: 0 along z,
  // 90 along x.
  const float at = isCircle ? Repeat(std::atan2(x, ParameterAt(motion.z)) * kRadToDeg, 360) : x;
  const auto above = std::ranges::upper_bound(all, at, {}, &Motion::at);
  // The motions must be sorted by `at`. On a line, a value beyond either end makes `from` and `to`
  // the same motion, which gets the whole share. A circle wraps around: for 315 degrees and
  // motions at 0, 90, 180 and 270, the neighbours are 270 and 0, and `onward` is 45 / 90 = 0.5.
  const Motion& from = above != all.begin() ? above[-1] : isCircle ? all.back() : all.front();
  const Motion& to = above != all.end() ? *above : isCircle ? all.front() : all.back();
  const float onward = isCircle ? InverseLerp(0, Repeat(to.at - from.at, 360), Repeat(at - from.at, 360))
                                : InverseLerp(from.at, to.at, at);
  if (onward < 1) Weigh(from, share * (1 - onward), weights);
  if (onward > 0) Weigh(to, share * onward, weights);
}

float LayerPlayer::LengthOf(int state) {
  // Advance just weighs the states that are playing, so the weights of another state may be out of
  // date.
  Weigh(state);
  return _states[state].length;
}

// Cycles per second: speed 2 and a length of 4 seconds give 0.5. A negative speed plays backwards.
float LayerPlayer::RateOf(int state) const {
  const AnimatorController::State& data = _layer.states[state];
  const float speed = data.speed * (data.speedIndex >= 0 ? ParameterAt(data.speedIndex) : 1);
  return Clamp(speed / _states[state].length, -kMaxStateSpeed, kMaxStateSpeed);
}

// --- transitions

void LayerPlayer::Begin(int state, float normalizedTime, float seconds) {
  if (IsFading()) {
    const float progress = Progress();
    QueueCallback(_playbacks[_current], &StateBehaviour::OnStateExit, _playbacks.back().state);
    // Freezes the mix at this moment. If a fade from A to B is interrupted at 0.4, A keeps 0.6 and
    // B gets 0.4, and both then fade out together while the new state fades in. The progress is
    // read first, since the fade's clock restarts below.
    for (Playback& playback : _playbacks) playback.share *= 1 - progress;
    _playbacks.back().share = progress;
    if (_playbacks.size() == kMaxPlaybacks) {
      // The oldest playback hands its share to the next, so that the shares still add up to 1 and
      // the list stays within its reserved size.
      _playbacks[1].share += _playbacks[0].share;
      _playbacks.erase(_playbacks.begin());
    }
    _current = _playbacks.size() - 1;
  }
  const int left = _playbacks.back().state;
  _playbacks.push_back({state, std::isfinite(normalizedTime) ? normalizedTime : 0});
  Weigh(state);
  _fadeSeconds = seconds;
  _fadeElapsed = 0;
  // Written so that a duration that is not a number also switches at once. In that case the exit
  // call is queued before the enter call; in a real fade, the exit follows when the fade ends or
  // is interrupted.
  if (!(seconds > 0 && std::isfinite(seconds))) EndFade();
  QueueCallback(_playbacks.back(), &StateBehaviour::OnStateEnter, left);
}

bool LayerPlayer::SetTime(int state, float normalizedTime) {
  // If a state fades into itself, the playback that is fading in gets the time.
  Playback& playback = _playbacks.back().state == state ? _playbacks.back() : _playbacks[_current];
  if (playback.state != state) return false;
  if (std::isfinite(normalizedTime)) playback.time = normalizedTime;
  return true;
}

void LayerPlayer::EndFade() {
  // Must come before the erase, which removes the playback. Those before _current had their exit
  // call when their fade was interrupted.
  QueueCallback(_playbacks[_current], &StateBehaviour::OnStateExit, _playbacks.back().state);
  _playbacks.erase(_playbacks.begin(), _playbacks.end() - 1);
  _playbacks.back().share = 1;
  _current = 0;
}

void LayerPlayer::Leave() {
  // Starts at _current, because earlier playbacks have already had their exit call.
  for (const Playback& playback : std::span(_playbacks).subspan(_current))
    QueueCallback(playback, &StateBehaviour::OnStateExit);
}

bool LayerPlayer::Holds(const AnimatorController::Transition& transition) const {
  using Test = AnimatorController::Condition::Test;
  return std::ranges::all_of(transition.conditions, [&](const AnimatorController::Condition& condition) {
    const StateMachine::Value& value = _machine._values[condition.parameter];
    const auto number = static_cast<float>(value.number);
    switch (condition.test) {
      case Test::Set:
        // A trigger that this layer has used no longer counts here, but other layers can still
        // react to it.
        return number != 0 && value.usedByLayer != _index;
      case Test::Clear:
        return number == 0;
      case Test::Greater:
        return number > condition.number;
      case Test::Less:
        return number < condition.number;
      case Test::Equal:
        return number == condition.number;
      case Test::Unequal:
        break;
    }
    return number != condition.number;
  });
}

// Finds the first transition that begins in the next `within` seconds. During a fade, only considers transitions from
// the state that is fading in. They may interrupt the fade. Transitions without an exit time are only considered if
// `mayLeaveAtOnce` is true.
LayerPlayer::Departure LayerPlayer::FindDeparture(float within, bool mayLeaveAtOnce) const {
  const Playback& playback = _playbacks.back();
  Departure first;
  for (const int index : _layer.states[playback.state].transitions) {
    const AnimatorController::Transition& transition = _layer.transitions[index];
    if (!Holds(transition)) continue;
    float wait = 0;
    if (transition.exitTime) {
      double ahead = *transition.exitTime - playback.time;
      // The exit time of a looping state recurs in each cycle. With exit time 0.75 at time 2.9,
      // `ahead` is -2.15 and becomes 0.85, which leads to 3.75. An exit time above 1 is passed
      // once; after that, the wait is 0.
      if (ahead < -kTimeEpsilon && _states[playback.state].isLooping && *transition.exitTime <= 1)
        ahead -= std::floor(ahead);
      const float rate = RateOf(playback.state);
      // A state that stands still or runs backwards does not reach a later exit time.
      if (ahead > kTimeEpsilon && rate <= 0) continue;
      wait = ahead > kTimeEpsilon ? static_cast<float>(ahead / rate) : 0;
    } else if (!mayLeaveAtOnce) {
      continue;
    }
    // On equal waits the transition that is listed first wins.
    if (wait <= within + kTimeEpsilon && (!first.transition || wait < first.wait)) first = {&transition, wait};
  }
  return first;
}

void LayerPlayer::Take(const AnimatorController::Transition& transition) {
  for (const AnimatorController::Condition& condition : transition.conditions) {
    const bool isTrigger = _machine._controller->parameters[condition.parameter].type == AnimatorParameterType::Trigger;
    // Marks the trigger as used so that Holds does not accept it again in this layer.
    if (isTrigger) _machine._values[condition.parameter].usedByLayer = _index;
  }
  Begin(transition.target, transition.offset, transition.seconds);
}

// --- a step

// Advances the layer by `seconds`. If a transition begins or ends within this time, handles the time before and after
// that separately, so that the result does not depend on the frame rate.
void LayerPlayer::Advance(float seconds) {
  // Parameters may have changed since the last step, and with them the blends and lengths.
  for (Playback& playback : _playbacks) Weigh(playback.state);
  // Only allows one transition without an exit time in each step, because such transitions could form an endless loop.
  bool mayLeaveAtOnce = true;
  for (int changes = 0; changes < kMaxChangesPerStep; ++changes) {
    const float left = std::max(seconds - _now, 0.0f), fadeLeft = _fadeSeconds - _fadeElapsed;
    const bool endsFade = IsFading() && fadeLeft <= left + kTimeEpsilon;
    // Looks no further than the end of the fade, because the fade must end before later
    // transitions are considered. If a step of 0.1 seconds has 0.03 left to fade, it moves by
    // 0.03, ends the fade and searches the remaining 0.07 in the next pass.
    const Departure departure = FindDeparture(endsFade ? fadeLeft : left, mayLeaveAtOnce);
    if (departure.transition) {
      Move(departure.wait);
      Take(*departure.transition);
      mayLeaveAtOnce = false;
    } else if (endsFade) {
      Move(fadeLeft);
      EndFade();
    } else {
      break;
    }
  }
  // Uses up the rest of the step, also when the loop has reached its limit of changes.
  Move(seconds - _now);
  for (Playback& playback : std::span(_playbacks).subspan(_current)) {
    // A state gets no update call in the step in which its playback is new.
    if (!std::exchange(playback.isNew, false)) QueueCallback(playback, &StateBehaviour::OnStateUpdate);
  }
  _now = 0;
}

void LayerPlayer::Move(float seconds) {
  seconds = std::max(seconds, 0.0f);
  for (size_t i = 0; i < _playbacks.size(); ++i) {
    Playback& playback = _playbacks[i];
    const int timeIndex = _layer.states[playback.state].timeIndex;
    const double before = playback.time;
    // A time parameter sets the position directly, regardless of speed. Such states fire no
    // events.
    playback.time =
        timeIndex >= 0 ? ParameterAt(timeIndex) : before + static_cast<double>(seconds) * RateOf(playback.state);
    // Only the heaviest clip of a blend fires events, otherwise each footstep would sound twice.
    const StateData& stateData = _states[playback.state];
    if (i < _current || timeIndex >= 0 || stateData.heaviest < 0 || weight <= 0 || !_machine.firesEvents) continue;
    if (AnimationClip* const clip = stateData.clips[stateData.heaviest].Clip()) {
      _machine._eventQueue.AddEvents(*clip, before, playback.time, {_now, _now + seconds});
    }
  }
  // Advanced after the loop, because the events above need the start of the interval.
  _now += seconds;
  _fadeElapsed += seconds;
}

void LayerPlayer::Apply(float machineWeight) {
  const float whole = weight * machineWeight, progress = std::min(Progress(), 1.0f);
  if (whole <= 0) return;
  PoseMixer mixer;
  for (size_t i = 0; i < _playbacks.size(); ++i) {
    const Playback& playback = _playbacks[i];
    const StateData& stateData = _states[playback.state];
    // Continues the example from Begin: with A at 0.6, B at 0.4 and the new state at progress 0.5,
    // the shares are 0.3, 0.2 and 0.5. Outside a fade, this needs a progress of 0.
    const float share = whole * (i > _current ? progress : playback.share * (1 - progress));
    // Looping states wrap into one cycle: 2.25 becomes 0.25, and -0.25 becomes 0.75.
    const auto at = static_cast<float>(stateData.isLooping ? playback.time - std::floor(playback.time) : playback.time);
    for (size_t clip = 0; clip < stateData.clips.size(); ++clip) {
      if (stateData.weights[clip] > 0) mixer.Add(stateData.clips[clip], at, share * stateData.weights[clip]);
    }
  }
  _layer.isAdditive ? mixer.AddTo(_machine._pose) : mixer.BlendInto(_machine._pose);
}

// --- state information

void LayerPlayer::QueueCallback(const Playback& playback, AnimationEventQueue::Call call, int other) {
  for (const auto& behaviour : _states[playback.state].behaviours) {
    // The info is taken now, because the playback may be erased right after this call, as in
    // EndFade.
    AnimatorStateInfo state = InfoOf(playback);
    state.isSelfTransition = other == playback.state;
    _machine._eventQueue.AddCall(_now, behaviour, call, state, _index);
  }
}

AnimatorStateInfo LayerPlayer::InfoOf(const Playback& playback) const {
  const AnimatorController::State& state = _layer.states[playback.state];
  // The length shrinks with the speed: 4 seconds at speed 2 are reported as 2. If the state stands
  // still, its plain length is used.
  const float rate = std::fabs(RateOf(playback.state));
  return {.shortNameHash = state.hash,
          .normalizedTime = static_cast<float>(playback.time),
          .fullPathHash = state.pathHash,
          .tagHash = state.tagHash,
          .length = rate > 0 ? 1 / rate : _states[playback.state].length,
          .speed = state.speed,
          .speedMultiplier = state.speedIndex >= 0 ? ParameterAt(state.speedIndex) : 1,
          .isLooping = _states[playback.state].isLooping};
}

AnimatorTransitionInfo LayerPlayer::Transition() const {
  if (!IsFading()) return {};
  // The hashes form a table with a row for each state that is left: with 3 states, from 1 to 2 is
  // entry 1 * 3 + 2 = 5.
  const size_t pair = _playbacks[_current].state * _states.size() + _playbacks.back().state;
  return {_layer.transitionHashes[pair], std::min(Progress(), 1.0f), _fadeSeconds};
}

std::span<const AnimatorClipInfo> LayerPlayer::NextClips() {
  return IsFading() ? ClipsOf(_playbacks.back().state) : std::span<const AnimatorClipInfo>();
}

// The span points into the state's own list, so the next call for the same state overwrites it.
// The heaviest clip comes first.
std::span<const AnimatorClipInfo> LayerPlayer::ClipsOf(int state) {
  StateData& stateData = _states[state];
  stateData.infos.clear();
  for (size_t i = 0; i < stateData.clips.size(); ++i) {
    if (stateData.weights[i] > 0) stateData.infos.push_back({stateData.clips[i].Clip(), stateData.weights[i]});
  }
  std::ranges::sort(stateData.infos, std::greater(), &AnimatorClipInfo::weight);
  return stateData.infos;
}

// Appends the behaviours of all states, playing or not. The player still owns them.
void LayerPlayer::CollectBehaviours(std::vector<StateBehaviour*>& all) const {
  for (const StateData& state : _states) {
    for (const auto& behaviour : state.behaviours) all.push_back(behaviour.get());
  }
}

}  // namespace engine

#include "engine/animation/LayerPlayer.h"

#include <algorithm>

#include "engine/base/Log.h"

namespace engine {

namespace {

constexpr size_t kMaxPlayings = 5;
constexpr int kMaxChangesPerStep = 16;
constexpr float kMinStateSeconds = 1e-3f;
constexpr float kMaxStateSpeed = 1e4f;  // cycles a second; needed because a speed may be divided by a length near 0
constexpr float kTimeEpsilon = 1e-6f;   // tolerance for rounding errors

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

LayerPlayer::LayerPlayer(StateMachine& machine, int index)
    : _machine(machine), _layer(machine._controller->layers[index]), _index(index) {
  for (const AnimatorController::State& state : _layer.states) {
    Prepared& prepared = _states.emplace_back();
    for (const Ref<AnimationClip>& clip : state.clips) prepared.clips.emplace_back(*clip, machine._pose, _layer.mask);
    prepared.weights.resize(state.clips.size());
    prepared.infos.reserve(state.clips.size());
    for (const Json& json : state.behaviours) {
      if (auto behaviour = MakeBehaviour(json)) prepared.behaviours.push_back(std::move(behaviour));
    }
  }
  _playings.reserve(kMaxPlayings);
  Restart();
}

void LayerPlayer::Restart() {
  weight = _layer.weight;
  _playings.assign(1, {0, 0});
  _current = 0;
  Weigh(0);
  QueueCallback(_playings.back(), &StateBehaviour::OnStateEnter);
}

// --- blends

void LayerPlayer::Weigh(int state) {
  Prepared& prepared = _states[state];
  std::ranges::fill(prepared.weights, 0);
  Weigh(_layer.states[state], 1, prepared.weights);
  prepared.heaviest = -1;
  float length = 0, sum = 0;
  for (int i = 0; i < std::ssize(prepared.clips); ++i) {
    const float share = prepared.weights[i];
    AnimationClip* const clip = share > 0 ? prepared.clips[i].Clip() : nullptr;
    if (!clip) continue;
    if (!prepared.clips[i].IsFresh()) prepared.clips[i] = BoundClip(*clip, _machine._pose, _layer.mask);
    length += share * clip->length;
    sum += share;
    if (prepared.heaviest >= 0 && share <= prepared.weights[prepared.heaviest]) continue;
    prepared.heaviest = i;
    prepared.isLooping = clip->isLooping;
  }
  prepared.length = sum > 0 ? std::max(length / sum, kMinStateSeconds) : 1;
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
  const float at = isCircle ? Repeat(std::atan2(x, ParameterAt(motion.z)) * kRadToDeg, 360) : x;
  const auto above = std::ranges::upper_bound(all, at, {}, &Motion::at);
  const Motion& from = above != all.begin() ? above[-1] : isCircle ? all.back() : all.front();
  const Motion& to = above != all.end() ? *above : isCircle ? all.front() : all.back();
  const float onward = isCircle ? InverseLerp(0, Repeat(to.at - from.at, 360), Repeat(at - from.at, 360))
                                : InverseLerp(from.at, to.at, at);
  if (onward < 1) Weigh(from, share * (1 - onward), weights);
  if (onward > 0) Weigh(to, share * onward, weights);
}

float LayerPlayer::LengthOf(int state) {
  Weigh(state);
  return _states[state].length;
}

float LayerPlayer::RateOf(int state) const {
  const AnimatorController::State& data = _layer.states[state];
  const float speed = data.speed * (data.speedIndex >= 0 ? ParameterAt(data.speedIndex) : 1);
  return Clamp(speed / _states[state].length, -kMaxStateSpeed, kMaxStateSpeed);
}

// --- transitions

void LayerPlayer::Begin(int state, float normalizedTime, float seconds) {
  if (IsFading()) {
    const float progress = Progress();
    QueueCallback(_playings[_current], &StateBehaviour::OnStateExit, _playings.back().state);
    for (Playing& playing : _playings) playing.share *= 1 - progress;
    _playings.back().share = progress;
    if (_playings.size() == kMaxPlayings) {
      _playings[1].share += _playings[0].share;
      _playings.erase(_playings.begin());
    }
    _current = _playings.size() - 1;
  }
  const int left = _playings.back().state;
  _playings.push_back({state, std::isfinite(normalizedTime) ? normalizedTime : 0});
  Weigh(state);
  _fadeSeconds = seconds;
  _fadeElapsed = 0;
  if (!(seconds > 0 && std::isfinite(seconds))) EndFade();
  QueueCallback(_playings.back(), &StateBehaviour::OnStateEnter, left);
}

bool LayerPlayer::SetTime(int state, float normalizedTime) {
  Playing& playing = _playings.back().state == state ? _playings.back() : _playings[_current];
  if (playing.state != state) return false;
  if (std::isfinite(normalizedTime)) playing.time = normalizedTime;
  return true;
}

void LayerPlayer::EndFade() {
  QueueCallback(_playings[_current], &StateBehaviour::OnStateExit, _playings.back().state);
  _playings.erase(_playings.begin(), _playings.end() - 1);
  _playings.back().share = 1;
  _current = 0;
}

void LayerPlayer::Leave() {
  for (const Playing& playing : std::span(_playings).subspan(_current))
    QueueCallback(playing, &StateBehaviour::OnStateExit);
}

bool LayerPlayer::Holds(const AnimatorController::Transition& transition) const {
  using Test = AnimatorController::Condition::Test;
  return std::ranges::all_of(transition.conditions, [&](const AnimatorController::Condition& condition) {
    const StateMachine::Value& value = _machine._values[condition.parameter];
    const auto number = static_cast<float>(value.number);
    switch (condition.test) {
      case Test::Set:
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

// Finds the first transition that begins in the next `within` seconds. It starts from the newest state, so that a fade
// does not delay it. Transitions without an exit time are only considered if `mayLeaveAtOnce` is true.
LayerPlayer::Departure LayerPlayer::FindDeparture(float within, bool mayLeaveAtOnce) const {
  const Playing& playing = _playings.back();
  Departure first;
  for (const int index : _layer.states[playing.state].transitions) {
    const AnimatorController::Transition& transition = _layer.transitions[index];
    if (!Holds(transition)) continue;
    float wait = 0;
    if (transition.exitTime) {
      double ahead = *transition.exitTime - playing.time;
      if (ahead < -kTimeEpsilon && _states[playing.state].isLooping && *transition.exitTime <= 1)
        ahead -= std::floor(ahead);
      const float rate = RateOf(playing.state);
      if (ahead > kTimeEpsilon && rate <= 0) continue;
      wait = ahead > kTimeEpsilon ? static_cast<float>(ahead / rate) : 0;
    } else if (!mayLeaveAtOnce) {
      continue;
    }
    if (wait <= within + kTimeEpsilon && (!first.transition || wait < first.wait)) first = {&transition, wait};
  }
  return first;
}

void LayerPlayer::Take(const AnimatorController::Transition& transition) {
  for (const AnimatorController::Condition& condition : transition.conditions) {
    const bool isTrigger = _machine._controller->parameters[condition.parameter].type == AnimatorParameterType::Trigger;
    if (isTrigger) _machine._values[condition.parameter].usedByLayer = _index;
  }
  Begin(transition.target, transition.offset, transition.seconds);
}

// --- a step

// Divides the step where a transition begins or ends, so that the result does not depend on the frame rate.
void LayerPlayer::Advance(float seconds) {
  for (Playing& playing : _playings) Weigh(playing.state);
  // Allows one transition without an exit time in each step, because such transitions could form an endless loop.
  bool mayLeaveAtOnce = true;
  for (int changes = 0; changes < kMaxChangesPerStep; ++changes) {
    const float left = std::max(seconds - _now, 0.0f), fadeLeft = _fadeSeconds - _fadeElapsed;
    const bool endsFade = IsFading() && fadeLeft <= left + kTimeEpsilon;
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
  Move(seconds - _now);
  for (Playing& playing : std::span(_playings).subspan(_current)) {
    if (!std::exchange(playing.isNew, false)) QueueCallback(playing, &StateBehaviour::OnStateUpdate);
  }
  _now = 0;
}

void LayerPlayer::Move(float seconds) {
  seconds = std::max(seconds, 0.0f);
  for (size_t i = 0; i < _playings.size(); ++i) {
    Playing& playing = _playings[i];
    const int timeIndex = _layer.states[playing.state].timeIndex;
    const double before = playing.time;
    playing.time =
        timeIndex >= 0 ? ParameterAt(timeIndex) : before + static_cast<double>(seconds) * RateOf(playing.state);
    // Only the heaviest clip of a blend fires events, otherwise each footstep would sound twice.
    const Prepared& prepared = _states[playing.state];
    if (i < _current || timeIndex >= 0 || prepared.heaviest < 0 || weight <= 0 || !_machine.firesEvents) continue;
    if (AnimationClip* const clip = prepared.clips[prepared.heaviest].Clip()) {
      _machine._eventQueue.AddEvents(*clip, before, playing.time, {_now, _now + seconds});
    }
  }
  _now += seconds;
  _fadeElapsed += seconds;
}

void LayerPlayer::Apply(float machineWeight) {
  const float whole = weight * machineWeight, progress = std::min(Progress(), 1.0f);
  if (whole <= 0) return;
  PoseMixer mixer;
  for (size_t i = 0; i < _playings.size(); ++i) {
    const Playing& playing = _playings[i];
    const Prepared& prepared = _states[playing.state];
    const float share = whole * (i > _current ? progress : playing.share * (1 - progress));
    const auto at = static_cast<float>(prepared.isLooping ? playing.time - std::floor(playing.time) : playing.time);
    for (size_t clip = 0; clip < prepared.clips.size(); ++clip) {
      if (prepared.weights[clip] > 0) mixer.Add(prepared.clips[clip], at, share * prepared.weights[clip]);
    }
  }
  _layer.isAdditive ? mixer.AddTo(_machine._pose) : mixer.BlendInto(_machine._pose);
}

// --- state information

void LayerPlayer::QueueCallback(const Playing& playing, AnimationEventQueue::Call call, int other) {
  for (const auto& behaviour : _states[playing.state].behaviours) {
    AnimatorStateInfo state = InfoOf(playing);
    state.isSelfTransition = other == playing.state;
    _machine._eventQueue.AddCall(_now, behaviour, call, state, _index);
  }
}

AnimatorStateInfo LayerPlayer::InfoOf(const Playing& playing) const {
  const AnimatorController::State& state = _layer.states[playing.state];
  const float rate = std::fabs(RateOf(playing.state));
  return {.shortNameHash = state.hash,
          .normalizedTime = static_cast<float>(playing.time),
          .fullPathHash = state.pathHash,
          .tagHash = state.tagHash,
          .length = rate > 0 ? 1 / rate : _states[playing.state].length,
          .speed = state.speed,
          .speedMultiplier = state.speedIndex >= 0 ? ParameterAt(state.speedIndex) : 1,
          .isLooping = _states[playing.state].isLooping};
}

AnimatorTransitionInfo LayerPlayer::Transition() const {
  if (!IsFading()) return {};
  const size_t pair = _playings[_current].state * _states.size() + _playings.back().state;
  return {_layer.transitionHashes[pair], std::min(Progress(), 1.0f), _fadeSeconds};
}

std::span<const AnimatorClipInfo> LayerPlayer::NextClips() {
  return IsFading() ? ClipsOf(_playings.back().state) : std::span<const AnimatorClipInfo>();
}

std::span<const AnimatorClipInfo> LayerPlayer::ClipsOf(int state) {
  Prepared& prepared = _states[state];
  prepared.infos.clear();
  for (size_t i = 0; i < prepared.clips.size(); ++i) {
    if (prepared.weights[i] > 0) prepared.infos.push_back({prepared.clips[i].Clip(), prepared.weights[i]});
  }
  std::ranges::sort(prepared.infos, std::greater(), &AnimatorClipInfo::weight);
  return prepared.infos;
}

void LayerPlayer::CollectBehaviours(std::vector<StateBehaviour*>& all) const {
  for (const Prepared& state : _states) {
    for (const auto& behaviour : state.behaviours) all.push_back(behaviour.get());
  }
}

}  // namespace engine

#include "engine/animation/Animation.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/scene/FrameLoop.h"

namespace engine {

namespace {

void Apply(const AnimationTrack& track, float time, float weight, SceneObject& target) {
  const Vec3 value{track.x.Evaluate(time), track.y.Evaluate(time), track.z.Evaluate(time)};
  switch (track.property) {
    case AnimatedProperty::Position:
      return target.SetLocalPosition(Lerp(target.LocalPosition(), value, weight));
    case AnimatedProperty::Rotation:
      return target.SetLocalRotation(Lerp(target.LocalRotation(), Quat::Euler(value), weight));
    case AnimatedProperty::Scale:
      return target.SetLocalScale(Lerp(target.LocalScale(), value, weight));
  }
}

}  // namespace

AnimationClip* Animation::FindClip(std::string_view name) const {
  const auto clip = std::ranges::find_if(clips, [&](const auto& c) { return c && c->Name() == name; });
  return clip == clips.end() ? nullptr : clip->Get();
}

AnimationState* Animation::CrossFadeQueued(std::string_view name, float fadeSeconds, QueueMode mode) {
  AnimationClip* const clip = FindClip(name);
  if (!clip) {
    Log::Error("[Animation] \"{0}\" has no clip \"{1}\"", Owner().Name(), name);
    return nullptr;
  }
  auto state = std::make_unique<AnimationState>(*clip, fadeSeconds);
  AnimationState* const made = state.get();
  if (mode == QueueMode::PlayNow) {
    Begin(std::move(state));
  } else {
    _queued.push_back(std::move(state));
  }
  return made;
}

void Animation::Begin(std::unique_ptr<AnimationState> state) {
  for (const AnimationTrack& track : state->_clip->tracks) {
    state->_targets.push_back(track.path.empty() ? &Owner() : Owner().Find(track.path));
  }
  if (_playing.empty()) state->_weight = 1;
  _playing.push_back(std::move(state));
}

void Animation::Advance() {
  const auto isEnding = [&](const auto& state) {
    const AnimationClip* const clip = state->_clip.Get();
    return !clip || (!clip->isLooping && clip->length - state->_time <= _queued.front()->_fadeSeconds);
  };
  if (!_queued.empty() && std::ranges::all_of(_playing, isEnding)) {
    std::unique_ptr<AnimationState> next = std::move(_queued.front());
    _queued.erase(_queued.begin());
    if (next->_clip) Begin(std::move(next));
  }
  // What an event calls may begin others: they have their turn in the next frame.
  for (size_t i = 0, count = _playing.size(); i < count; ++i) Move(*_playing[i]);
  std::erase_if(_playing, [](const auto& state) { return state->_isOver; });
}

void Animation::Move(AnimationState& state) {
  const AnimationClip* const clip = state._clip.Get();
  if (!clip || clip->length <= 0) {
    state._isOver = true;
    return;
  }
  const float before = state._time;
  float now = before + Time::Delta();
  const bool isAtEnd = now >= clip->length;
  if (isAtEnd) now = clip->isLooping ? Repeat(now, clip->length) : clip->length;
  state._time = now;
  state._isOver = isAtEnd && !clip->isLooping;

  state._weight = state._fadeSeconds > 0 ? std::min(1.0f, state._weight + Time::Delta() / state._fadeSeconds) : 1;
  for (size_t i = 0; i < state._targets.size(); ++i) {
    if (state._targets[i]) Apply(clip->tracks[i], now, state._weight, *state._targets[i]);
  }
  // A clip with all the weight leaves nothing to those below it.
  for (const auto& lower : _playing) {
    if (lower.get() == &state) break;
    if (state._weight == 1) lower->_isOver = true;
  }

  std::vector<AnimationEvent> passed;
  std::ranges::copy_if(clip->events, std::back_inserter(passed), [&](const AnimationEvent& event) {
    const bool isAfter = event.time >= before, isBefore = event.time < now;
    return isAtEnd ? isAfter || (clip->isLooping && isBefore) : isAfter && isBefore;
  });
  // Those of the next round come later.
  std::stable_partition(passed.begin(), passed.end(),
                        [&](const AnimationEvent& event) { return event.time >= before; });
  for (const AnimationEvent& event : passed) Call(event);
}

void Animation::Call(const AnimationEvent& event) {
  std::vector<Ref<Component>> receivers;
  for (Component* component : Owner().GetComponents<Component>()) receivers.push_back(component);
  for (const Ref<Component>& receiver : receivers) {
    const MethodInfo* const method = receiver ? receiver->Class().FindMethod(event.functionName) : nullptr;
    if (!method) continue;
    const TypeInfo* const argument = method->Argument();
    const void* const value = argument == &TypeOf<float>()         ? &event.floatParameter
                              : argument == &TypeOf<std::string>() ? static_cast<const void*>(&event.stringParameter)
                                                                   : nullptr;
    Log::Guard(event.functionName, [&] { method->Call(receiver->Class().Instance(*receiver), value); });
  }
}

void Animation::OnEnable() {
  FrameLoop::OnAnimate.Add(this, &Animation::Advance);
}
void Animation::OnDisable() {
  FrameLoop::OnAnimate.Remove(this, &Animation::Advance);
}

ENGINE_DESCRIBE(Animation) {
  is.Fields<&Animation::clips>();
}

}  // namespace engine

/*
 * Plays clips on an object and its children, with fades and a queue. CrossFadeQueued either starts
 * a state at once through Begin or queues it. While the component is enabled, Advance runs in each
 * animation step: it starts the next queued state when due, lets Move blend the playing states
 * into the shared pose from oldest to newest, writes the pose, and dispatches the events last.
 */
#include "engine/animation/Animation.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/scene/FrameLoop.h"

namespace engine {

AnimationClip* Animation::FindClip(std::string_view name) const {
  // Skips empty entries. If two clips share a name, the first one wins.
  const auto clip = std::ranges::find_if(clips, [&](const auto& c) { return c && c->Name() == name; });
  return clip == clips.end() ? nullptr : clip->Get();
}

// The component owns the returned state, so the pointer is valid only until the state ends or Stop
// is called.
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

void Animation::Stop() {
  _playing.clear();
  _queued.clear();
}

void Animation::Hold(std::string_view name, float seconds) {
  Stop();
  AnimationState* const state = CrossFadeQueued(name, 0, QueueMode::PlayNow);
  if (!state) return;
  _pose.Reset();
  PoseMixer mixer;
  // The position is a fraction of the length: 0.5 seconds into a clip of 2 seconds gives 0.25.
  mixer.Add(*state->_bound, InverseLerp(0, state->_clip->length, seconds), 1);
  mixer.BlendInto(_pose);
  _pose.Write();
  // Otherwise Advance would play the clip on from its start. With nothing playing, it leaves the
  // held pose alone.
  _playing.clear();
}

void Animation::Begin(std::unique_ptr<AnimationState> state) {
  // If no other clip is playing, the new one starts without a fade. The pose is read again, because other code may have
  // moved the objects since the last clip.
  if (_playing.empty()) {
    _pose = {};
    _pose.SetRoot(Owner());
    state->_fadeSeconds = 0;
  }
  // Binds to the pose only after the pose may have been replaced above.
  state->_bound.emplace(*state->_clip, _pose);
  _playing.push_back(std::move(state));
}

void Animation::Advance() {
  const auto isEnding = [&](const auto& state) {
    const AnimationClip* const clip = state->_clip.Get();
    // With a queued fade of 0.3 seconds, a clip of 2 seconds counts as ending from 1.7 on. A
    // looping clip never does, so it holds up the queue. Valid only while the queue has an entry.
    return !clip || (!clip->isLooping && clip->length - state->_time <= _queued.front()->_fadeSeconds);
  };
  // Also true when nothing is playing, so a queued clip then starts at once.
  if (!_queued.empty() && std::ranges::all_of(_playing, isEnding)) {
    std::unique_ptr<AnimationState> next = std::move(_queued.front());
    _queued.erase(_queued.begin());
    if (next->_clip) Begin(std::move(next));
  }
  if (_playing.empty()) return;
  _pose.Reset();
  for (const auto& state : _playing) Move(*state);
  _pose.Write();
  // Finished states are removed only here, because Move walks through the same list.
  std::erase_if(_playing, [](const auto& state) { return state->_isOver; });
  // Comes after all loops over the states, so that a handler may start or stop clips.
  _eventQueue.Dispatch(Owner());
}

void Animation::Move(AnimationState& state) {
  AnimationClip* const clip = state._clip.Get();
  if (!clip || clip->length <= 0) {
    state._isOver = true;
    return;
  }
  // Counts in passes of the clip without wrapping: 2.25 is a quarter into the third pass of a
  // loop, and is sampled at 0.25.
  const double before = state._time / clip->length;
  state._time += Time::Delta();
  const double now = state._time / clip->length;
  _eventQueue.AddEvents(*clip, before, now, {0, Time::Delta()});

  // A fade of 0 gives full weight without a division; 0.1 seconds into a fade of 0.4 gives 0.25.
  const float weight = state._time < state._fadeSeconds ? static_cast<float>(state._time) / state._fadeSeconds : 1;
  PoseMixer mixer;
  mixer.Add(*state._bound, static_cast<float>(clip->isLooping ? now - std::floor(now) : now), weight);
  mixer.BlendInto(_pose);
  state._isOver = now >= 1 && !clip->isLooping;
  // A clip at full weight hides the earlier ones below it, so they end.
  for (const auto& lower : _playing) {
    if (lower.get() == &state || weight < 1) break;
    lower->_isOver = true;
  }
  // Once the clip has ended or has fully replaced the earlier ones, the next clip fades from the current pose.
  if (state._isOver || (weight == 1 && _playing.front().get() != &state)) _pose.MakeRestPose();
}

void Animation::OnEnable() {
  FrameLoop::OnAnimate.Add(this, &Animation::Advance);
}
// The states stay in their lists, so they continue from the same time when the component is
// enabled again.
void Animation::OnDisable() {
  FrameLoop::OnAnimate.Remove(this, &Animation::Advance);
}

ENGINE_DESCRIBE(Animation) {
  is.Fields<&Animation::clips>();
}

}  // namespace engine

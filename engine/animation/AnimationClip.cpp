#include "engine/animation/AnimationClip.h"

#include <algorithm>

namespace engine {

namespace {

constexpr float kFramesPerSecond = 60;
constexpr int kMaxFrames = 36'000;

bool IsStill(const SampledTrack& track) {
  return std::ranges::all_of(track.frames, [&](const Vec4& frame) {
    const Vec4 d = frame - track.frames.front();
    return std::max({std::fabs(d.x), std::fabs(d.y), std::fabs(d.z), std::fabs(d.w)}) < 1e-6f;
  });
}

}  // namespace

// q and -q are the same rotation. Stores the one nearer to the previous frame, so that frames can be interpolated by
// component.
void SampledTrack::AddFrame(const Quat& rotation) {
  const Vec4 last = frames.empty() ? Vec4() : frames.back();
  const float sign = Dot(rotation, Quat{last.x, last.y, last.z, last.w}) < 0 ? -1 : 1;
  frames.push_back(Vec4{rotation.x, rotation.y, rotation.z, rotation.w} * sign);
}

int AnimationClip::FrameCount() const {
  return RoundToInt(Clamp(length * kFramesPerSecond, 1.0f, static_cast<float>(kMaxFrames))) + 1;
}

const PlayedTracks& AnimationClip::Sampled() const {
  if (_played) return *_played;
  std::vector<SampledTrack> all;
  const int count = FrameCount();
  for (const AnimationTrack& track : tracks) {
    SampledTrack& sampled = all.emplace_back(SampledTrack{track.path, track.property});
    sampled.frames.reserve(count);
    for (int frame = 0; frame < count; ++frame) {
      const float time = length * static_cast<float>(frame) / static_cast<float>(count - 1);
      const Vec3 value{track.x.Evaluate(time), track.y.Evaluate(time), track.z.Evaluate(time)};
      track.property == AnimatedProperty::Rotation ? sampled.AddFrame(Quat::Euler(value)) : sampled.AddFrame(value);
    }
  }
  Interleave(all);
  return *_played;
}

void AnimationClip::SetSampled(const std::vector<SampledTrack>& sampled) {
  Interleave(sampled);
  ++_version;
}

void AnimationClip::Interleave(const std::vector<SampledTrack>& sampled) const {
  std::vector<const SampledTrack*> still, moving;
  for (const SampledTrack& track : sampled) (IsStill(track) ? still : moving).push_back(&track);
  const size_t count = moving.empty() ? 0 : moving[0]->frames.size();
  PlayedTracks& played = _played.emplace();
  if (count > 0) played.lastFrame = static_cast<int>(count) - 1;
  played.values.reserve(still.size() + moving.size() * count);
  for (const SampledTrack* track : still) played.values.push_back(track->frames.front());
  for (size_t frame = 0; frame < count; ++frame) {
    for (const SampledTrack* track : moving) played.values.push_back(track->frames[frame]);
  }
  for (const auto* tracks : {&still, &moving}) {
    for (const SampledTrack* track : *tracks) played.tracks.push_back({track->path, track->property});
  }
  played.stillCount = static_cast<int>(still.size());
}

ENGINE_DESCRIBE(AnimationEvent) {
  is.Fields<&AnimationEvent::time, &AnimationEvent::functionName, &AnimationEvent::floatParameter,
            &AnimationEvent::stringParameter, &AnimationEvent::intParameter, &AnimationEvent::assetParameter>();
}

ENGINE_DESCRIBE(AnimationTrack) {
  is.Fields<&AnimationTrack::path, &AnimationTrack::property, &AnimationTrack::x, &AnimationTrack::y,
            &AnimationTrack::z>();
}

ENGINE_DESCRIBE(AnimationClip) {
  is.Fields<&AnimationClip::length, &AnimationClip::isLooping, &AnimationClip::tracks, &AnimationClip::events>();
}

}  // namespace engine

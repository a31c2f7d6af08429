#include "engine/animation/AnimationClip.h"

#include <algorithm>

namespace engine {

namespace {

constexpr float kFramesPerSecond = 60;
constexpr int kMostFrames = 36'000;

void ShortenStillOnes(std::vector<SampledTrack>& tracks) {
  for (SampledTrack& track : tracks) {
    const auto isAsFirst = [&](const Vec4& frame) {
      const Vec4 d = frame - track.frames.front();
      return std::max({std::fabs(d.x), std::fabs(d.y), std::fabs(d.z), std::fabs(d.w)}) < 1e-6f;
    };
    if (std::ranges::all_of(track.frames, isAsFirst)) track.frames = std::vector{track.frames.front()};
  }
}

}  // namespace

// Of a rotation's two quaternions it takes the one nearer to the frame before, so that frames mix like plain numbers.
void SampledTrack::AddFrame(const Quat& rotation) {
  const Vec4 last = frames.empty() ? Vec4() : frames.back();
  const float sign = Dot(rotation, Quat{last.x, last.y, last.z, last.w}) < 0 ? -1 : 1;
  frames.push_back(Vec4{rotation.x, rotation.y, rotation.z, rotation.w} * sign);
}

int AnimationClip::FrameCount() const {
  return RoundToInt(Clamp(length * kFramesPerSecond, 1.0f, static_cast<float>(kMostFrames))) + 1;
}

const std::vector<SampledTrack>& AnimationClip::Sampled() const {
  if (_sampled) return *_sampled;
  _sampled.emplace();
  const int count = FrameCount();
  for (const AnimationTrack& track : tracks) {
    SampledTrack& sampled = _sampled->emplace_back(SampledTrack{track.path, track.property});
    sampled.frames.reserve(count);
    for (int frame = 0; frame < count; ++frame) {
      const float time = length * static_cast<float>(frame) / static_cast<float>(count - 1);
      const Vec3 value{track.x.Evaluate(time), track.y.Evaluate(time), track.z.Evaluate(time)};
      track.property == AnimatedProperty::Rotation ? sampled.AddFrame(Quat::Euler(value)) : sampled.AddFrame(value);
    }
  }
  ShortenStillOnes(*_sampled);
  return *_sampled;
}

void AnimationClip::SetSampled(std::vector<SampledTrack> sampled) {
  ShortenStillOnes(sampled);
  _sampled = std::move(sampled);
  ++_version;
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

#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/animation/Pose.h"
#include "engine/base/Curve.h"
#include "engine/describe/ClassInfo.h"
#include "engine/storage/Asset.h"

namespace engine {

// When a clip passes this time, it calls a method of the animated object's components by name. The method takes
// nothing, or what the event carries: a float, an int, a std::string, or a Ref to the asset's class. Where that does
// not fit, the log says so and the method is not called.
struct AnimationEvent {
  float time = 0;  // seconds from the clip's start
  std::string functionName;
  std::optional<float> floatParameter;  // a whole one also serves as an int, and an int as a float
  std::optional<std::string> stringParameter;
  std::optional<int> intParameter;
  Ref<Asset> assetParameter;
  static void Describe(ClassBuilder<AnimationEvent>& is);
};

// One thing that a clip moves, within its parent.
struct AnimationTrack {
  std::string path;  // "Door/Handle" below the animated object, a bone's or a value's name; empty: the object itself
  AnimatedProperty property = AnimatedProperty::Position;
  Curve x, y, z;  // over the clip's seconds; degrees for a rotation; a value is x
  static void Describe(ClassBuilder<AnimationTrack>& is);
};

// A track in frames at even steps from the clip's start to its end, or in one for all of it.
struct SampledTrack {
  std::string path;
  AnimatedProperty property = AnimatedProperty::Position;
  std::vector<Vec4> frames;

  void AddFrame(const Vec3& vector) { frames.push_back({vector.x, vector.y, vector.z}); }
  void AddFrame(const Quat& rotation);
};

// A clip's tracks as they are played: first those that never change, with one value each, then the others, whose values
// of a frame lie side by side.
struct PlayedTracks {
  struct Track {
    std::string path;
    AnimatedProperty property;
  };
  std::vector<Track> tracks;
  int stillCount = 0;
  int lastFrame = 1;
  std::vector<Vec4> values;
};

class AnimationClip : public Asset {
 public:
  float length = 0;  // seconds
  bool isLooping = false;
  std::vector<AnimationTrack> tracks;  // read when it is first played
  std::vector<AnimationEvent> events;  // in any order

  int FrameCount() const;
  const PlayedTracks& Sampled() const;
  // In place of the tracks; each has FrameCount frames.
  void SetSampled(const std::vector<SampledTrack>& sampled);
  int Version() const { return _version; }  // counts the calls of SetSampled

  static void Describe(ClassBuilder<AnimationClip>& is);

 private:
  void Interleave(const std::vector<SampledTrack>& sampled) const;

  mutable std::optional<PlayedTracks> _played;
  int _version = 0;
};

}  // namespace engine

#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/animation/Pose.h"
#include "engine/base/Curve.h"
#include "engine/describe/ClassInfo.h"
#include "engine/storage/Asset.h"

namespace engine {

// Calls a method of the animated object's components by name when a clip passes this time. The method takes no
// argument, or one that the event contains: a float, an int, a std::string, or a Ref to the asset's class. If the types
// do not match, an error is logged and the method is not called.
struct AnimationEvent {
  float time = 0;  // seconds from the clip's start
  std::string functionName;
  // Also passed to methods that take an int, if it is a whole number. `intParameter` is also passed to methods that
  // take a float.
  std::optional<float> floatParameter;
  std::optional<std::string> stringParameter;
  std::optional<int> intParameter;
  Ref<Asset> assetParameter;
  static void Describe(ClassBuilder<AnimationEvent>& is);
};

// One animated property, relative to the parent.
struct AnimationTrack {
  // "Door/Handle" below the animated object, the name of a bone, or the name of a number (AnimatedProperty::Value).
  // Empty: the object itself.
  std::string path;
  AnimatedProperty property = AnimatedProperty::Position;
  Curve x, y, z;  // functions of the time in seconds; rotations are in degrees; numbers only use x
  static void Describe(ClassBuilder<AnimationTrack>& is);
};

// A track as samples at regular intervals over the whole clip, or a single sample if it is constant.
struct SampledTrack {
  std::string path;
  AnimatedProperty property = AnimatedProperty::Position;
  std::vector<Vec4> frames;

  void AddFrame(const Vec3& vector) { frames.push_back({vector.x, vector.y, vector.z}); }
  void AddFrame(const Quat& rotation);
};

// The tracks in the order in which they are stored for playback: first the constant ones with one value each, then the
// others, with all values of a frame together.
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
  std::vector<AnimationTrack> tracks;  // converted to samples when the clip is first played
  std::vector<AnimationEvent> events;  // in any order

  int FrameCount() const;
  const PlayedTracks& Sampled() const;
  // Replaces the tracks. Each must have FrameCount() frames.
  void SetSampled(const std::vector<SampledTrack>& sampled);
  int Version() const { return _version; }  // counts the calls of SetSampled

  static void Describe(ClassBuilder<AnimationClip>& is);

 private:
  void Interleave(const std::vector<SampledTrack>& sampled) const;

  mutable std::optional<PlayedTracks> _played;
  int _version = 0;
};

}  // namespace engine

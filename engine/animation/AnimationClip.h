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
  // Methods with an int parameter also receive this value if it is a whole number. Methods with a float parameter also
  // receive `intParameter`.
  std::optional<float> floatParameter;
  std::optional<std::string> stringParameter;
  std::optional<int> intParameter;
  Ref<Asset> assetParameter;
  static void Describe(ClassBuilder<AnimationEvent>& is);
};

// The curves of one animated property, such as the position of a bone relative to its parent.
struct AnimationTrack {
  // "Door/Handle" below the animated object, the name of a bone, or the name of a number (AnimatedProperty::Value).
  // Empty: the object itself.
  std::string path;
  AnimatedProperty property = AnimatedProperty::Position;
  Curve x, y, z;  // functions of the time in seconds; rotations are in degrees; numbers only use x
  static void Describe(ClassBuilder<AnimationTrack>& is);
};

// The values of one animated property at regular intervals over the whole clip, or a single value if it is constant.
struct SampledTrack {
  std::string path;
  AnimatedProperty property = AnimatedProperty::Position;
  std::vector<Vec4> frames;

  void AddFrame(const Vec3& vector) { frames.push_back({vector.x, vector.y, vector.z}); }
  void AddFrame(const Quat& rotation);
};

// The tracks of a clip in the memory layout for playback. The constant tracks come first, with one value each. For the
// other tracks, all values of the same frame are stored together.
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

#pragma once

#include <string>
#include <vector>

#include "engine/base/Curve.h"
#include "engine/base/Enum.h"
#include "engine/describe/ClassInfo.h"
#include "engine/storage/Asset.h"

namespace engine {

// When a clip passes this time, it calls a method of the animated object's components by name. A method that takes a
// number or a text gets the event's.
struct AnimationEvent {
  float time = 0;  // seconds from the clip's start
  std::string functionName;
  float floatParameter = 0;
  std::string stringParameter;
  static void Describe(ClassBuilder<AnimationEvent>& is);
};

ENGINE_ENUM(AnimatedProperty, uint8_t, Position, Rotation, Scale);

// One thing that a clip moves, within its parent.
struct AnimationTrack {
  std::string path;  // "Door/Handle" below the animated object; empty: the object itself
  AnimatedProperty property = AnimatedProperty::Position;
  Curve x, y, z;  // over the clip's seconds; degrees for a rotation
  static void Describe(ClassBuilder<AnimationTrack>& is);
};

class AnimationClip : public Asset {
 public:
  float length = 0;  // seconds
  bool isLooping = false;
  std::vector<AnimationTrack> tracks;
  std::vector<AnimationEvent> events;
  static void Describe(ClassBuilder<AnimationClip>& is);
};

}  // namespace engine

#pragma once

#include <string>
#include <vector>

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

class AnimationClip : public Asset {
 public:
  float length = 0;  // seconds
  std::vector<AnimationEvent> events;
  static void Describe(ClassBuilder<AnimationClip>& is);
};

}  // namespace engine

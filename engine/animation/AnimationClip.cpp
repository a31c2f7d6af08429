#include "engine/animation/AnimationClip.h"

namespace engine {

ENGINE_DESCRIBE(AnimationEvent) {
  is.Field("time", &AnimationEvent::time);
  is.Field("functionName", &AnimationEvent::functionName);
  is.Field("floatParameter", &AnimationEvent::floatParameter);
  is.Field("stringParameter", &AnimationEvent::stringParameter);
}

ENGINE_DESCRIBE(AnimationTrack) {
  is.Field("path", &AnimationTrack::path);
  is.Field("property", &AnimationTrack::property);
  is.Field("x", &AnimationTrack::x);
  is.Field("y", &AnimationTrack::y);
  is.Field("z", &AnimationTrack::z);
}

ENGINE_DESCRIBE(AnimationClip) {
  is.Field("length", &AnimationClip::length);
  is.Field("isLooping", &AnimationClip::isLooping);
  is.Field("tracks", &AnimationClip::tracks);
  is.Field("events", &AnimationClip::events);
}

}  // namespace engine

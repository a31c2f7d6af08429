#include "engine/animation/AnimationClip.h"

namespace engine {

ENGINE_DESCRIBE(AnimationEvent) {
  is.Fields<&AnimationEvent::time, &AnimationEvent::functionName, &AnimationEvent::floatParameter,
            &AnimationEvent::stringParameter>();
}

ENGINE_DESCRIBE(AnimationTrack) {
  is.Fields<&AnimationTrack::path, &AnimationTrack::property, &AnimationTrack::x, &AnimationTrack::y,
            &AnimationTrack::z>();
}

ENGINE_DESCRIBE(AnimationClip) {
  is.Fields<&AnimationClip::length, &AnimationClip::isLooping, &AnimationClip::tracks, &AnimationClip::events>();
}

}  // namespace engine

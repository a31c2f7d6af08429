#include "engine/animation/AnimationClip.h"

namespace engine {

ENGINE_DESCRIBE(AnimationEvent)
{
  is.Field("time", &AnimationEvent::time);
  is.Field("functionName", &AnimationEvent::functionName);
  is.Field("floatParameter", &AnimationEvent::floatParameter);
  is.Field("stringParameter", &AnimationEvent::stringParameter);
}

ENGINE_DESCRIBE(AnimationClip)
{
  is.Field("length", &AnimationClip::length);
  is.Field("events", &AnimationClip::events);
}

}  // namespace engine

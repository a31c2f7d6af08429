/*
 * Builds the slash-separated path from a root to an object below it, and registers the fields of
 * event data with the engine.
 */
#include "game/animation/states/AnimationEventData.h"

using namespace engine;

std::string AnimationRecorderHelper::GetTransformPathName(const SceneObject& root, const SceneObject& target) {
  if (&target == &root) return {};
  const SceneObject* const parent = target.Parent();
  // Stops below the root, because going on would add its empty path and so a leading slash.
  return parent && parent != &root ? GetTransformPathName(root, *parent) + "/" + target.Name() : target.Name();
}

ENGINE_DESCRIBE(AnimationEffectData) {
  is.Fields<&AnimationEffectData::EffectType, &AnimationEffectData::EffectName>();
}

ENGINE_DESCRIBE(AnimationEventData) {
  is.Base<BaseEventData>();
  is.Fields<&AnimationEventData::effects>();
}

ENGINE_DESCRIBE(AnimationEventCustomParameter) {
  using Self = AnimationEventCustomParameter;
  is.Fields<&Self::type, &Self::intValue, &Self::boolValue, &Self::floatValue>();
}

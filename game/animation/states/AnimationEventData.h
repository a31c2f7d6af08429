#pragma once

#include <string>
#include <vector>

#include "engine/animation/AnimatorInfo.h"
#include "engine/scene/SceneObject.h"
#include "game/animation/states/BaseEventData.h"

ENGINE_ENUM(WeaponEffectType, int32_t, SoundEffect, MuzzleEffect, BulletEffect);

struct AnimationEffectData {
  WeaponEffectType EffectType = WeaponEffectType::MuzzleEffect;
  std::string EffectName;  // for the log
  static void Describe(engine::ClassBuilder<AnimationEffectData>& is);
};

// What a clip's event hands to its item's view: the effects of that moment.
class AnimationEventData : public BaseEventData {
 public:
  std::vector<AnimationEffectData> effects;
  static void Describe(engine::ClassBuilder<AnimationEventData>& is);
};

// A value that an event carries.
struct AnimationEventCustomParameter {
  engine::AnimatorParameterType type = engine::AnimatorParameterType::Float;  // which of the three counts
  int intValue = 0;
  bool boolValue = false;
  float floatValue = 0;
  static void Describe(engine::ClassBuilder<AnimationEventCustomParameter>& is);
};

namespace AnimationRecorderHelper {

// As a clip's track names it: "Arm/Hand", and empty for the root. One that is not below the root has its whole path.
std::string GetTransformPathName(const engine::SceneObject& root, const engine::SceneObject& target);

}  // namespace AnimationRecorderHelper

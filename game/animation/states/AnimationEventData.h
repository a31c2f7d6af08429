#pragma once

#include <string>
#include <vector>

#include "engine/animation/AnimatorInfo.h"
#include "engine/scene/SceneObject.h"
#include "game/animation/states/BaseEventData.h"

ENGINE_ENUM(WeaponEffectType, int32_t, SoundEffect, MuzzleEffect, BulletEffect);

struct AnimationEffectData {
  WeaponEffectType EffectType = WeaponEffectType::MuzzleEffect;
  std::string EffectName;  // only used in log messages
  static void Describe(engine::ClassBuilder<AnimationEffectData>& is);
};

// The effects that an event of a clip shows on the item's view.
class AnimationEventData : public BaseEventData {
 public:
  std::vector<AnimationEffectData> effects;
  static void Describe(engine::ClassBuilder<AnimationEventData>& is);
};

// A value that is passed with an event.
struct AnimationEventCustomParameter {
  // Selects which of the three values is used.
  engine::AnimatorParameterType type = engine::AnimatorParameterType::Float;
  int intValue = 0;
  bool boolValue = false;
  float floatValue = 0;
  static void Describe(engine::ClassBuilder<AnimationEventCustomParameter>& is);
};

namespace AnimationRecorderHelper {

// Returns the path as written in a clip's track: "Arm/Hand", or empty for the root. Returns the full path if `target`
// is not below `root`.
std::string GetTransformPathName(const engine::SceneObject& root, const engine::SceneObject& target);

}  // namespace AnimationRecorderHelper

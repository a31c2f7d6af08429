#pragma once

#include "engine/storage/Asset.h"
#include "game/animation/rig/TransformSerializationSet.h"
#include "game/core/utils/RangeData.h"

// Whether the player may rotate a displayed item.
ENGINE_ENUM(ContainerRotationStyle, int32_t, Disable, Enabled, Limited);

// How the menu's character viewer shows clothing of one type.
class CharacterWearShopSettingAsset : public engine::Asset {
 public:
  TransformSerializationSet transformInfo;  // how the viewer moves, rotates and scales the displayed character
  ContainerRotationStyle rotationStyle = ContainerRotationStyle::Disable;
  RangeData<float> rotationLimit;  // degrees; only for ContainerRotationStyle::Limited
  bool IsEnableScale = false;
  RangeData<engine::Vec3> scaleRange;
  static void Describe(engine::ClassBuilder<CharacterWearShopSettingAsset>& is);
};

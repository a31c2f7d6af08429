#pragma once

#include "engine/storage/Asset.h"
#include "game/animation/rig/TransformSerializationSet.h"
#include "game/core/utils/RangeData.h"

// How far the player may turn what a viewer shows.
ENGINE_ENUM(ContainerRotationStyle, int32_t, Disable, Enabled, Limited);

// How the menu's character viewer presents the wears of one type.
class CharacterWearShopSettingAsset : public engine::Asset {
 public:
  TransformSerializationSet transformInfo;  // of the viewer's container
  ContainerRotationStyle rotationStyle = ContainerRotationStyle::Disable;
  RangeData<float> rotationLimit;  // degrees, for Limited
  bool IsEnableScale = false;
  RangeData<engine::Vec3> scaleRange;
  static void Describe(engine::ClassBuilder<CharacterWearShopSettingAsset>& is);
};

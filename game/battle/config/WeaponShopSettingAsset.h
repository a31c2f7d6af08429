#pragma once

#include <vector>

#include "game/battle/config/CharacterWearShopSettingAsset.h"
#include "game/core/types/ItemTypes.h"

// How the weapon viewer zooms in on parts of one type.
struct WeaponContainerTransformSerialization {
  bool Disable = false;  // do not zoom in
  WeaponPartType Type = WeaponPartType::NONE;
  // The fraction of the weapon's own rotation that is kept while zoomed in, for each axis: 0 to 1.
  engine::Vec3 defulatContainerRotationUsage;
  TransformSerializationSet transformInfo;  // how the viewer moves, rotates and scales the weapon
  ContainerRotationStyle xRotationStyle = ContainerRotationStyle::Disable, yRotationStyle = xRotationStyle;
  RangeData<float> xRotationLimit, yRotationLimit;  // degrees; only for ContainerRotationStyle::Limited
  bool IsEnableScale = false;
  RangeData<engine::Vec3> scaleRange;
  static void Describe(engine::ClassBuilder<WeaponContainerTransformSerialization>& is);
};

// How the shop's viewer shows a weapon and its parts.
class WeaponShopSettingAsset : public engine::Asset {
 public:
  TransformSerializationSet DefaultContainerTransform;  // applied after the weapon has been aligned and centred
  float MainScaleMultiplier = 1;
  std::vector<WeaponContainerTransformSerialization> PartViews;
  // The weapon's offset in the hand of the menu's character, for models whose origin is not at the grip.
  engine::Vec3 characterGripPositionOffset;
  engine::Quat characterGripRotationOffset;
  static void Describe(engine::ClassBuilder<WeaponShopSettingAsset>& is);
};

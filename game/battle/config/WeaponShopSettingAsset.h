#pragma once

#include <vector>

#include "game/battle/config/CharacterWearShopSettingAsset.h"
#include "game/core/types/ItemTypes.h"

// How the weapon's viewer closes in on the parts of one type.
struct WeaponContainerTransformSerialization {
  bool Disable = false;  // the viewer does not close in
  WeaponPartType Type = WeaponPartType::NONE;
  // How much of the weapon's own turn stays, around each axis: 0..1.
  engine::Vec3 defulatContainerRotationUsage;
  TransformSerializationSet transformInfo;  // of the viewer's container
  ContainerRotationStyle xRotationStyle = ContainerRotationStyle::Disable, yRotationStyle = xRotationStyle;
  RangeData<float> xRotationLimit, yRotationLimit;  // degrees, for Limited
  bool IsEnableScale = false;
  RangeData<engine::Vec3> scaleRange;
  static void Describe(engine::ClassBuilder<WeaponContainerTransformSerialization>& is);
};

// How the shop's viewer presents a weapon and its parts.
class WeaponShopSettingAsset : public engine::Asset {
 public:
  TransformSerializationSet DefaultContainerTransform;  // of the weapon, once it is laid straight and centred
  float MainScaleMultiplier = 1;
  std::vector<WeaponContainerTransformSerialization> PartViews;
  // How it lies in the fist of the menu's fighter, where its origin is not its grip.
  engine::Vec3 characterGripPositionOffset;
  engine::Quat characterGripRotationOffset;
  static void Describe(engine::ClassBuilder<WeaponShopSettingAsset>& is);
};

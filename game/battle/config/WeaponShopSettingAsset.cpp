#include "game/battle/config/WeaponShopSettingAsset.h"

ENGINE_DESCRIBE(WeaponContainerTransformSerialization) {
  using Self = WeaponContainerTransformSerialization;
  is.Fields<&Self::Disable, &Self::Type, &Self::defulatContainerRotationUsage, &Self::transformInfo,
            &Self::xRotationStyle, &Self::xRotationLimit, &Self::yRotationStyle, &Self::yRotationLimit,
            &Self::IsEnableScale, &Self::scaleRange>();
}

ENGINE_DESCRIBE(WeaponShopSettingAsset) {
  using Self = WeaponShopSettingAsset;
  is.Fields<&Self::DefaultContainerTransform, &Self::MainScaleMultiplier, &Self::PartViews>();
  is.Fields<&WeaponShopSettingAsset::characterGripPositionOffset,
            &WeaponShopSettingAsset::characterGripRotationOffset>();
}

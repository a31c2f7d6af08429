#include "game/battle/config/CharacterWearShopSettingAsset.h"

ENGINE_DESCRIBE(CharacterWearShopSettingAsset) {
  is.Fields<&CharacterWearShopSettingAsset::transformInfo, &CharacterWearShopSettingAsset::rotationStyle,
            &CharacterWearShopSettingAsset::rotationLimit, &CharacterWearShopSettingAsset::IsEnableScale,
            &CharacterWearShopSettingAsset::scaleRange>();
}

#include "game/battle/views/CharacterWearShopSettingAsset.h"

ENGINE_DESCRIBE(CharacterWearShopSettingAsset) {
  is.Fields<&CharacterWearShopSettingAsset::transformInfo, &CharacterWearShopSettingAsset::rotationStyle,
            &CharacterWearShopSettingAsset::rotationLimit, &CharacterWearShopSettingAsset::IsEnableScale,
            &CharacterWearShopSettingAsset::scaleRange>();
}

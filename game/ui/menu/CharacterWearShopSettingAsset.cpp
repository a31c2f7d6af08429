#include "game/ui/menu/CharacterWearShopSettingAsset.h"

ENGINE_DESCRIBE(CharacterWearShopSettingAsset) {
  is.Field("transformInfo", &CharacterWearShopSettingAsset::transformInfo);
  is.Field("rotationStyle", &CharacterWearShopSettingAsset::rotationStyle);
  is.Field("rotationLimit", &CharacterWearShopSettingAsset::rotationLimit);
  is.Field("IsEnableScale", &CharacterWearShopSettingAsset::IsEnableScale);
  is.Field("scaleRange", &CharacterWearShopSettingAsset::scaleRange);
}

#include "game/battle/weapons/WeaponShotAssetData.h"

ENGINE_DESCRIBE(WeaponShotAssetData) {
  is.Field("autoShotDelay", &WeaponShotAssetData::autoShotDelay);
  is.Field("aimClampedSpeed", &WeaponShotAssetData::aimClampedSpeed);
}

/*
 * Lists the WeaponShotAssetData fields that the engine's class description covers.
 */
#include "game/battle/weapons/WeaponShotAssetData.h"

ENGINE_DESCRIBE(WeaponShotAssetData) {
  is.Fields<&WeaponShotAssetData::autoShotDelay, &WeaponShotAssetData::aimClampedSpeed>();
}

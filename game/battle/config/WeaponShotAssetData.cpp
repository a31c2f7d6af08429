#include "game/battle/config/WeaponShotAssetData.h"

ENGINE_DESCRIBE(WeaponShotAssetData) {
  is.Fields<&WeaponShotAssetData::autoShotDelay, &WeaponShotAssetData::aimClampedSpeed>();
}

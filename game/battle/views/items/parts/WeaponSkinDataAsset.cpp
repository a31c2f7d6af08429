/*
 * Describes the fields of a weapon skin: its material, pattern textures and tiling.
 */
#include "game/battle/views/items/parts/WeaponSkinDataAsset.h"

ENGINE_DESCRIBE(WeaponSkinDataAsset) {
  is.Fields<&WeaponSkinDataAsset::material, &WeaponSkinDataAsset::tiledTex, &WeaponSkinDataAsset::tiledSpec,
            &WeaponSkinDataAsset::tilling>();
}

/*
 * Describes GameConfigAsset to the engine, with WeaponCameraFOV as its field.
 */
#include "game/battle/control/GameConfigAsset.h"

ENGINE_DESCRIBE(GameConfigAsset) {
  is.Fields<&GameConfigAsset::WeaponCameraFOV>();
}

#include "game/battle/control/GameConfigAsset.h"

ENGINE_DESCRIBE(GameConfigAsset) {
  is.Field("WeaponCameraFOV", &GameConfigAsset::WeaponCameraFOV);
}

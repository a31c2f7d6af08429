#include "game/battle/config/GameConfigAsset.h"

ENGINE_DESCRIBE(GameConfigAsset) {
  is.Fields<&GameConfigAsset::WeaponCameraFOV>();
}

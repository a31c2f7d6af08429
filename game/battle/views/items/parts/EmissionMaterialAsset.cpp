/*
 * Lists the fields of the skin material asset and of its glow settings for the engine's class
 * description, with no other logic.
 */
#include "game/battle/views/items/parts/EmissionMaterialAsset.h"

ENGINE_DESCRIBE(EmissionAnimatorData) {
  is.Fields<&EmissionAnimatorData::_emissionAnimationCurve, &EmissionAnimatorData::_emissionSpeed,
            &EmissionAnimatorData::_maxEmissionValue>();
}

ENGINE_DESCRIBE(EmissionMaterialAsset) {
  is.Fields<&EmissionMaterialAsset::_material, &EmissionMaterialAsset::_emissionEnabled,
            &EmissionMaterialAsset::_emissionAnimatorData>();
}

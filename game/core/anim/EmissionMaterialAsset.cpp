/*
 * Describes the emission material and its animation data to the engine. The fields are registered
 * under names given as text, which do not change when a member is renamed.
 */
#include "game/core/anim/EmissionMaterialAsset.h"

ENGINE_DESCRIBE(EmissionAnimatorData) {
  is.Field("_emissionAnimationCurve", &EmissionAnimatorData::_emissionAnimationCurve);
  is.Field("_emissionSpeed", &EmissionAnimatorData::_emissionSpeed);
  is.Field("_maxEmissionValue", &EmissionAnimatorData::_maxEmissionValue);
}

ENGINE_DESCRIBE(EmissionMaterialAsset) {
  is.Field("_material", &EmissionMaterialAsset::_material);
  is.Field("_emissionEnabled", &EmissionMaterialAsset::_emissionEnabled);
  is.Field("_emissionAnimatorData", &EmissionMaterialAsset::_emissionAnimatorData);
}

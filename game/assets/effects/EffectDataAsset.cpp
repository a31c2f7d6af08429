/*
 * Registers the stored fields of the effect assets with the engine. Each outer asset lists only
 * its vector, and the nested entry type has a description of its own, so a new field of an entry
 * belongs in the entry's block.
 */
#include "game/assets/effects/EffectDataAsset.h"

ENGINE_DESCRIBE(EffectDataAsset) {
  is.Fields<&EffectDataAsset::effects>();
}

ENGINE_DESCRIBE(BattleUnitEffectDataInfoAsset::BattleUnitEffectInfo) {
  is.Fields<&BattleUnitEffectInfo::BattleUnitName, &BattleUnitEffectInfo::Count>();
}
ENGINE_DESCRIBE(BattleUnitEffectDataInfoAsset) {
  is.Fields<&BattleUnitEffectDataInfoAsset::EffectInfos>();
}

ENGINE_DESCRIBE(SparkEffectDataInfoAsset::SparkEffectInfo) {
  is.Fields<&SparkEffectInfo::hitZone, &SparkEffectInfo::Count>();
}
ENGINE_DESCRIBE(SparkEffectDataInfoAsset) {
  is.Fields<&SparkEffectDataInfoAsset::EffectInfos>();
}

ENGINE_DESCRIBE(WeaponEffectDataInfoAsset::WeaponEffectInfo) {
  is.Fields<&WeaponEffectInfo::weaponType, &WeaponEffectInfo::Count>();
}
ENGINE_DESCRIBE(WeaponEffectDataInfoAsset) {
  is.Fields<&WeaponEffectDataInfoAsset::EffectInfos>();
}

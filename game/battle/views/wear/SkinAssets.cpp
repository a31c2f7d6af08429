/*
 * Registers the fields of the wear assets with the engine's class descriptions. Skins and their
 * materials are lists of attachments, and each attachment names the slot that it is for.
 */
#include "game/battle/views/wear/SkinAssets.h"

ENGINE_DESCRIBE(MeshSetAsset) {
  is.Fields<&MeshSetAsset::model>();
}
ENGINE_DESCRIBE(PaintsAsset) {
  is.Fields<&PaintsAsset::paints>();
}
ENGINE_DESCRIBE(WearAttachment) {
  is.Fields<&WearAttachment::WearSlotType, &WearAttachment::meshSet, &WearAttachment::accessory>();
}
ENGINE_DESCRIBE(SkinAsset) {
  is.Fields<&SkinAsset::attachments>();
}
ENGINE_DESCRIBE(SkinMaterialAttachment) {
  is.Fields<&SkinMaterialAttachment::WearSlotType, &SkinMaterialAttachment::material>();
}
ENGINE_DESCRIBE(SkinMaterialAsset) {
  is.Fields<&SkinMaterialAsset::attachments>();
}

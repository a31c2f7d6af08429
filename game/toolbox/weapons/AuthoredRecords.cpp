/*
 * Registers the fields of data that is authored in advance: clip events, the recoil of weapons and
 * the placement of items in a viewer. The descriptions build on each other, since a record may
 * contain others from this list. Whoever adds a member to a record has to extend its list here.
 */
#include "game/toolbox/weapons/AuthoredRecords.h"

// The base comes along, so the common fields of an event are covered as well.
ENGINE_DESCRIBE(GlobalEventData) {
  is.Base<BaseEventData>();
  is.Fields<&GlobalEventData::parameter>();
}
ENGINE_DESCRIBE(SwitcherEventData) {
  is.Base<BaseEventData>();
  is.Fields<&SwitcherEventData::state>();
}
ENGINE_DESCRIBE(DefaultWeaponCameraShotShakeData) {
  using Self = DefaultWeaponCameraShotShakeData;
  is.Fields<&Self::ShakeReturn, &Self::LimitReturn, &Self::Random, &Self::Additive, &Self::ShakeType,
            &Self::WeaponSpreadSpot, &Self::WeaponSpreadRadius>();
}
ENGINE_DESCRIBE(WeaponRecoilData) {
  using Self = WeaponRecoilData;
  is.Fields<&Self::zoomRecoilCurve, &Self::zoomRecoilWithOpticCurve, &Self::defualtShotSpreadData>();
}
ENGINE_DESCRIBE(TransformSerialization) {
  using Self = TransformSerialization;
  is.Fields<&Self::position, &Self::yRotation, &Self::scale>();
}
ENGINE_DESCRIBE(GrenadeSettingSerialization) {
  using Self = GrenadeSettingSerialization;
  is.Fields<&Self::positionOffset, &Self::rotationOffset, &Self::scaleMult>();
}
// TransformSerialization is used twice here, for the default placement and for each value of
// containerMods.
ENGINE_DESCRIBE(WeaponSettingSerialization) {
  using Self = WeaponSettingSerialization;
  is.Fields<&Self::defaultContainerTransformSettings, &Self::mainScaleMultiplier, &Self::mainFov,
            &Self::containerMods>();
}
ENGINE_DESCRIBE(WeaponShopSettings) {
  is.Fields<&WeaponShopSettings::data>();
}

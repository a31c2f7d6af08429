/*
 * Ties a dropped weapon and its fitted parts to their numeric keys.
 */
#include "game/net/battle/state/DroppedWeapon.h"

namespace battle {

ENGINE_DESCRIBE(DroppedWeaponPartDC) {
  is.OptionalKey<&DroppedWeaponPartDC::PartID>(4);
  is.OptionalKey<&DroppedWeaponPartDC::PartType>(1);
  is.OptionalKey<&DroppedWeaponPartDC::SystemName>(2);
}

ENGINE_DESCRIBE(DroppedWeaponDC) {
  using Self = DroppedWeaponDC;
  is.Key<&Self::DropID>(0);
  is.Key<&Self::WpnType>(1);
  is.Key<&Self::WpnSlotIndex>(2);
  is.Key<&Self::WpnID>(3);
  // Each part is a record of its own, so its keys 1, 2 and 4 do not clash with the same numbers
  // here.
  is.OptionalKey<&Self::WpnParts>(4);
  is.OptionalKey<&Self::TimeWhenDropWillDisappear>(5);
  is.Key<&Self::DropTrajectoryData>(6);
  is.OptionalKey<&Self::OldDropIDToRemove>(7);
  is.OptionalKey<&Self::DisableDropAcceleration>(8);
}

}  // namespace battle

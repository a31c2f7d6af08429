/*
 * Ties the weapon and equipment events to their message keys. There is no decoding code here: the
 * descriptions are all that these records define, and item dictionaries are passed on as they are.
 * Key numbers belong to one record only, so the same number can mean different things in two
 * events.
 */
#include "game/net/battle/events/WeaponEvents.h"

using namespace engine;

namespace battle {

ENGINE_DESCRIBE(SwitchWeaponEvent) {
  using Self = SwitchWeaponEvent;
  // The actor is under key 1 here, but under key 0 in the other events of this file that name one.
  is.Key<&Self::ActorID>(1);
  is.Key<&Self::WpnSlotIndexToSelect>(2);
  is.OptionalKey<&Self::WhenSwitchingWillFinish>(3);
  is.OptionalKey<&Self::InterruptedReloadingWpnData>(4);
  is.OptionalKey<&Self::WeaponSlotToRemove>(6);
}

ENGINE_DESCRIBE(ReloadWeaponEvent) {
  is.Key<&ReloadWeaponEvent::ActorID>(0);
  is.Key<&ReloadWeaponEvent::WeaponID>(1);
}

ENGINE_DESCRIBE(LaunchColdWeaponEvent) {
  is.Key<&LaunchColdWeaponEvent::ActorID>(0);
  is.OptionalKey<&LaunchColdWeaponEvent::IsQuickShot>(1);
}

ENGINE_DESCRIBE(PickWeaponEvent) {
  using Self = PickWeaponEvent;
  is.Key<&Self::ActorID>(0);
  is.Key<&Self::WpnData>(1);
  is.OptionalKey<&Self::WhenPickingWillFinish>(2);
  is.OptionalKey<&Self::InterruptedReloadingWpnData>(3);
  // Each ammo count has a key of its own, so one can be present without the other.
  is.OptionalKey<&Self::LoadedAmmo>(4);
  is.OptionalKey<&Self::ReservedAmmo>(5);
}

ENGINE_DESCRIBE(DropWeaponEvent) {
  is.Key<&DropWeaponEvent::ActorID>(0);
  is.Key<&DropWeaponEvent::DropData>(1);
  is.OptionalKey<&DropWeaponEvent::IsDroppedDueToWeaponReplacing>(2);
}

ENGINE_DESCRIBE(PickDroppedWeaponEvent) {
  is.Key<&PickDroppedWeaponEvent::ActorID>(0);
  is.Key<&PickDroppedWeaponEvent::DropID>(1);
  is.Key<&PickDroppedWeaponEvent::WpnData>(2);
}

ENGINE_DESCRIBE(DroppedPickedWeaponsStateEvent) {
  // All three keys are optional, so a message may leave out any group that has nothing to report.
  is.OptionalKey<&DroppedPickedWeaponsStateEvent::DroppedWeaponsData>(0);
  is.OptionalKey<&DroppedPickedWeaponsStateEvent::PickedWeaponsData>(1);
  is.OptionalKey<&DroppedPickedWeaponsStateEvent::PickedGrenadesData>(2);
}

ENGINE_DESCRIBE(PickGrenadeEvent) {
  is.Key<&PickGrenadeEvent::ActorID>(0);
  is.Key<&PickGrenadeEvent::SlotIndex>(1);
  is.Key<&PickGrenadeEvent::GrenadeData>(2);
}

ENGINE_DESCRIBE(PickWearEvent) {
  is.Key<&PickWearEvent::ActorID>(0);
  is.Key<&PickWearEvent::WearData>(1);
}

}  // namespace battle

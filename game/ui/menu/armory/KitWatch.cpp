/*
 * Turns the many events of a kit into one callback and moves its subscriptions along when another
 * kit is selected. One action can raise several events, so the callback must tolerate repeated
 * calls.
 */
#include "game/ui/menu/armory/KitWatch.h"

#include "game/profile/user/LocalUser.h"

using namespace engine;

KitWatch::KitWatch(Callback<> onChange) : _onChange(std::move(onChange)) {
  LocalUser::KitsCtrl().OnSelectedUserKitChangedEvent.Add(this, [this] {
    // Precedes the callback, so that `Kit()` already returns the new kit there.
    Follow(LocalUser::KitsCtrl().SelectedKit());
    _onChange();
  });
  Follow(LocalUser::KitsCtrl().SelectedKit());
}

KitWatch::~KitWatch() {
  Follow(nullptr);
}

// Subscribing and unsubscribing share this list, so they always match. A new kit event belongs
// here.
void KitWatch::ForEachEvent(UserKit& of, const auto& visit) {
  const auto visitSlots = [&](auto& slots) { visit(slots.OnSet), visit(slots.OnUnset); };
  visitSlots(of.WeaponSlot), visitSlots(of.GrenadeSlot), visitSlots(of.BoosterSlot), visitSlots(of.KillStreakSlot);
  visit(of.WeaponSlot.OnSlotFullySet);
  visit(of.View.OnWearDressed), visit(of.View.OnWearsDressed), visit(of.View.OnWearUndressed);
  // Also visit the events for the servers' replies. If the servers refuse a change, the kit reverts it.
  visit(of.WeaponSlot.OnWeaponsChangedResponse), visit(of.GrenadeSlot.OnGrenadeChangedResponse);
  visit(of.BoosterSlot.OnBoosterChangedResponse), visit(of.KillStreakSlot.OnKillStreakChangedResponse);
  visit(of.View.OnWearChangedResponse);
}

void KitWatch::Follow(UserKit* kit) {
  // Keeps the same kit from being subscribed twice.
  if (_kit == kit) return;
  if (_kit) ForEachEvent(*_kit, [this](auto& event) { event.RemoveReceiver(*this); });
  _kit = kit;
  if (_kit) ForEachEvent(*_kit, [this](auto& event) { event.Add(this, [this](auto&&...) { _onChange(); }); });
}

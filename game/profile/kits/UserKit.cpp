/*
 * Groups the five slot containers of one kit and passes whole-kit operations on to each of them. A
 * kit is built either empty or from a loadout, and IsEmpty is fixed from then on, so buying a kit
 * means replacing the object. CopyFrom goes through the containers' setters, while Restore hands
 * each container its part of the loadout.
 */
#include "game/profile/kits/UserKit.h"

#include "game/records/Loadout.h"

using namespace engine;

namespace {

// Returns the items in the first `count` slots, without the empty ones.
template <class T>
std::vector<T*> ItemsOf(const BaseSlot<T>& slots, int count) {
  // Slots are numbered from 1, and the items keep the order of their slots.
  std::vector<T*> items;
  for (int slot = 1; slot <= count; ++slot) {
    if (T* const item = slots.GetSlotItemModel(slot)) items.push_back(item);
  }
  return items;
}

}  // namespace

UserKit::UserKit(int kitSlot)
    : Slot(kitSlot),
      IsEmpty(true),
      WeaponSlot(kitSlot, {}),
      View(kitSlot, {}),
      GrenadeSlot(kitSlot, {}),
      BoosterSlot(kitSlot, {}),
      KillStreakSlot(kitSlot, {}) {}

UserKit::UserKit(int kitSlot, const Loadout& loadout)
    : Slot(kitSlot),
      IsEmpty(false),
      WeaponSlot(kitSlot, loadout.weapons),
      View(kitSlot, loadout.wears),
      GrenadeSlot(kitSlot, loadout.grenades),
      BoosterSlot(kitSlot, loadout.boosters),
      KillStreakSlot(kitSlot, loadout.killStreaks) {}

// Sends only one request per container, even if several of its slots change.
void UserKit::CopyFrom(const UserKit& other) {
  WeaponSlot.Set(ItemsOf(other.WeaponSlot, ::WeaponSlot::Third), false);

  const auto grenades = ItemsOf(other.GrenadeSlot, static_cast<int>(::GrenadeSlot::Slot::Tactical));
  // The second argument is true for the last grenade alone: three grenades pass false, false,
  // true. This keeps the copy to a single request.
  for (Grenade* grenade : grenades) GrenadeSlot.Set(grenade, grenade == grenades.back(), false);
  for (Booster* booster : ItemsOf(other.BoosterSlot, ::BoosterSlot::First)) BoosterSlot.Set(booster, false);

  constexpr int kFirst = ::KillStreakSlot::First, kSecond = ::KillStreakSlot::Second;
  KillStreak* const first = other.KillStreakSlot[kFirst];
  KillStreak* const second = other.KillStreakSlot[kSecond];
  if (first && second) {
    // Two killstreaks go in one call, since setting them one by one would take two requests. A
    // single one keeps the slot number it has in the other kit.
    KillStreakSlot.Set(first, kFirst, second, kSecond, false);
  } else if (first || second) {
    KillStreakSlot.Set(first ? first : second, first ? kFirst : kSecond, false);
  }

  const auto worn = other.View.Wears();
  std::vector<Wear*> wears(worn.begin(), worn.end());
  // Empty slots are left out, so a type that the other kit does not wear stays as it is in this
  // kit.
  std::erase(wears, nullptr);
  View.Dress(wears, false);
}

void UserKit::Restore(const Loadout& loadout) {
  WeaponSlot.Restore(loadout.weapons);
  View.Restore(loadout.wears);
  GrenadeSlot.Restore(loadout.grenades);
  BoosterSlot.Restore(loadout.boosters);
  KillStreakSlot.Restore(loadout.killStreaks);
}

std::string UserKit::ToString() const {
  return Format("[UserKit] WeaponSlot={0}\nView={1}\nGrenadeSlot={2}\nBoosterSlot={3}\nKillStreakSlot={4}\n",
                WeaponSlot, View, GrenadeSlot, BoosterSlot, KillStreakSlot);
}

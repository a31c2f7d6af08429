#include "game/profile/kits/LocalKitSlots.h"

#include "engine/storage/Preferences.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/net/protocol/WebUrls.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/kits/UserKitsController.h"
#include "game/profile/user/Inventory.h"
#include "game/profile/user/LocalUser.h"

using namespace engine;

namespace {

const ServerSlots::Route kWeaponsRoute{UrlType::USER_KIT_CHANGE_WPN_URL,
                                       {"s1", "s2", "s3", "s4", "s5", "s6", "s7"},
                                       &GMNetworkManager::SetWeapon,
                                       "LocalWeaponSlot.OnWeaponsChangesCompleted(...)"};
const ServerSlots::Route kGrenadesRoute{UrlType::USER_KIT_CHANGE_GRENADE_URL,
                                        {"s1", "s2", "s3"},
                                        &GMNetworkManager::SetGrenade,
                                        "LocalGrenadeSlot.OnGrenadeChangesCompleted(...)"};
const ServerSlots::Route kBoostersRoute{UrlType::USER_KIT_CHANGE_BOOSTER_URL,
                                        {"s1", "s2"},
                                        &GMNetworkManager::SetBooster,
                                        "LocalBoosterSlot.OnBoosterChangesCompleted(...)"};
const ServerSlots::Route kKillStreaksRoute{UrlType::USER_KIT_CHANGE_KILLSTREAK_URL,
                                           {"s1", "s2"},
                                           &GMNetworkManager::SetKillstrike,
                                           "LocalKillStreakSlot.OnKillStreakChangesCompleted(...)"};
const ServerSlots::Route kMedalsRoute{UrlType::USER_CHANGE_MEDALS_URL,
                                      {"mid1", "mid2"},
                                      &GMNetworkManager::SetMedals,
                                      "LocalMedalSlot.OnMedalsSetResponse"};

std::string PrevWpnKey(int wpnSlot) {
  return Format("PREV_WPN_ID_PREFS_KEY_{0}", wpnSlot);
}

void RememberPrevWpn(const Weapon& previous, const Weapon& next) {
  if (!next.IsRentActive()) {
    Preferences::Delete(PrevWpnKey(next.Slot));
  } else if (!previous.IsRentActive()) {
    Preferences::SetInt(PrevWpnKey(previous.Slot), previous.ItemID);
  }
}

// Applies `change` to all weapons, and combines the results.
SlotChange<Weapon> ChangeAll(const std::vector<Weapon*>& weapons, const auto& change) {
  SlotChange<Weapon> all;
  for (Weapon* weapon : weapons) {
    const SlotChange<Weapon> one = change(weapon);
    all.isFound |= one.isFound;
    all.isChanged |= one.isChanged;
  }
  return all;
}

bool IsUsedUp(const auto* item) {
  return !item || item->Count <= 0;
}

}  // namespace

// --- weapons

LocalWeaponSlot::LocalWeaponSlot(int userKitSlot, const ItemIds& ids) : LocalSlot(kWeaponsRoute, userKitSlot, ids) {}

void LocalWeaponSlot::Set(Weapon* newWpn, bool sendChanges, bool delayedRequest) {
  if (!newWpn) return Log::Error("[LocalWeaponSlot] Set sender is not valid: ");
  const SlotChange<Weapon> change = SetSlot(newWpn);
  if (change.isChanged) {
    if (sendChanges) SendChanges(delayedRequest);
    if (change.previous) RememberPrevWpn(*change.previous, *newWpn);
  }
  OnSet(newWpn, change.previous, change.isChanged);
}

void LocalWeaponSlot::Unset(Weapon* weapon, bool tryToEquipPrev) {
  if (!weapon) return Log::Error("[LocalWeaponSlot.Unset(...)] weapon is null. tryToEquipPrev={0}", tryToEquipPrev);
  if (tryToEquipPrev && !weapon->IsRentActive() && TryToEquipPrevWpn(weapon->Slot)) return;
  const bool isChanged = ResetSlot(weapon).isChanged;
  if (isChanged) SendChanges(false);
  OnUnset(weapon, isChanged);
}

void LocalWeaponSlot::Set(const std::vector<Weapon*>& weapons, bool delayedRequest) {
  if (weapons.empty()) return;
  const SlotChange<Weapon> change = ChangeAll(weapons, [this](Weapon* weapon) { return SetSlot(weapon); });
  if (change.isFound) SendChanges(delayedRequest);
  OnSlotFullySet(weapons, change.isChanged);
}

void LocalWeaponSlot::Unset(const std::vector<Weapon*>& weapons) {
  if (weapons.empty()) return;
  const SlotChange<Weapon> change = ChangeAll(weapons, [this](Weapon* weapon) { return ResetSlot(weapon); });
  if (change.isFound) SendChanges(false);
  OnSlotFullyUnset(weapons, change.isChanged);
}

bool LocalWeaponSlot::TryToEquipPrevWpn(int wpnSlot) {
  const int id = GetPrevWpnID(wpnSlot);
  if (id == -1) return false;
  const Weapon* const current = GetSlotItemModel(wpnSlot);
  if (current && (current->IsRentActive() || current->ItemID == id)) return false;
  Weapon* const previous = FindItem(ShopManager::Instance().Weapons, id);
  if (!previous || !previous->IsBuyed) return false;
  Set(previous, true, false);
  return true;
}

int LocalWeaponSlot::GetPrevWpnID(int wpnSlot) {
  return Preferences::GetInt(PrevWpnKey(wpnSlot), -1);
}

void LocalWeaponSlot::CleanPrefsData() {
  for (int slot = Main; slot <= MAX_SLOT_COUNT; ++slot) Preferences::Delete(PrevWpnKey(slot));
}

// --- grenades

LocalGrenadeSlot::LocalGrenadeSlot(int userKitSlot, const ItemIds& ids) : LocalSlot(kGrenadesRoute, userKitSlot, ids) {
  TryFixGrenadesInInvalidSlots();
}

void LocalGrenadeSlot::Set(Grenade* grenade, bool sendChanges, bool delayedRequest) {
  if (!grenade) return Log::Error("[LocalGrenadeSlot] Set grenade is null");
  const SlotChange<Grenade> change = SetSlot(grenade);
  if (change.isChanged && sendChanges) SendChanges(delayedRequest);
  OnSet(grenade, change.previous, change.isChanged);
}

void LocalGrenadeSlot::Unset(Grenade* grenade) {
  if (!grenade) return Log::Error("[LocalGrenadeSlot] Unset grenade is null");
  const bool isChanged = ResetSlot(grenade).isChanged;
  if (isChanged) SendChanges(false);
  OnUnset(grenade, isChanged);
}

void LocalGrenadeSlot::Unset(Slot slot) {
  Grenade* const grenade = GetEquippedGrenade(slot);
  if (!grenade) return Log::Error("[LocalGrenadeSlot.Unset(int)] Slot is empty. Slot={0}", static_cast<int>(slot));
  Unset(grenade);
}

void LocalGrenadeSlot::EquipNotEmptyGrenades() {
  UserKit* const kit = LocalUser::KitsCtrl().SelectedKit();
  for (int slot = 1; kit && slot <= kit->GrenadeSlot.SlotsCount(); ++slot) {
    if (!IsUsedUp(kit->GrenadeSlot[slot])) continue;
    Grenade* const other = Inventory::Instance().GetNotEmptyGrenade(static_cast<Slot>(slot));
    if (other) kit->GrenadeSlot.Set(other, true, false);
  }
}

void LocalGrenadeSlot::SyncWithInventory(const std::vector<Grenade*>& inventoryListOfItems) {
  GrenadeSlot::SyncWithInventory(inventoryListOfItems);
  TryFixGrenadesInInvalidSlots();
}

void LocalGrenadeSlot::TryFixGrenadesInInvalidSlots() {
  // Removes all misplaced grenades first, because one may be in the slot of another.
  std::vector<Grenade*> misplaced;
  for (int slot = 1; slot <= SlotsCount(); ++slot) {
    Grenade* const grenade = GetSlotItemModel(slot);
    if (!grenade || static_cast<int>(grenade->Slot) == slot) continue;
    Log::Error("[LocalGrenadeSlot.TryFixGrenadesInInvalidSlots] {0} => {1}", slot, grenade);
    Put(slot, nullptr);
    misplaced.push_back(grenade);
  }
  for (Grenade* grenade : misplaced) Set(grenade, false, false);
  if (!misplaced.empty()) SendChanges(false);
}

// --- boosters

LocalBoosterSlot::LocalBoosterSlot(int userKitSlot, const ItemIds& ids) : LocalSlot(kBoostersRoute, userKitSlot, ids) {}

void LocalBoosterSlot::Set(Booster* booster, bool delayedRequest) {
  if (!booster) return Log::Error("[LocalBoosterSlot] Set booster is null");
  const SlotChange<Booster> change = SetSlot(booster);
  if (change.isChanged) SendChanges(delayedRequest);
  OnSet(booster, change.previous, change.isChanged);
}

void LocalBoosterSlot::Unset(Booster* booster) {
  if (!booster) return Log::Error("[LocalBoosterSlot] Unset booster is null");
  const bool isChanged = ResetSlot(booster).isChanged;
  if (isChanged) SendChanges(false);
  OnUnset(booster, isChanged);
}

void LocalBoosterSlot::EquipNotEmptyBooster() {
  UserKit* const kit = LocalUser::KitsCtrl().SelectedKit();
  for (int slot = 1; kit && slot <= kit->BoosterSlot.SlotsCount(); ++slot) {
    if (!IsUsedUp(kit->BoosterSlot[slot])) continue;
    if (Booster* const other = Inventory::Instance().GetNotEmptyBooster(slot)) kit->BoosterSlot.Set(other, false);
  }
}

// --- killstreaks

LocalKillStreakSlot::LocalKillStreakSlot(int userKitSlot, const ItemIds& ids)
    : LocalSlot(kKillStreaksRoute, userKitSlot, ids) {}

void LocalKillStreakSlot::Set(KillStreak* killStreak, int slot, bool delayedRequest) {
  if (!killStreak) return Log::Error("[LocalKillStreakSlot] Set kill streak is null");
  const SlotChange<KillStreak> change = SetSlot(killStreak, slot);
  if (change.isChanged) SendChanges(delayedRequest);
  OnSet(killStreak, change.previous, slot, change.isChanged);
}

void LocalKillStreakSlot::Set(KillStreak* first, int firstSlot, KillStreak* second, int secondSlot,
                              bool delayedRequest) {
  if (!first) Log::Error("[LocalKillStreakSlot] ks_1 is null");
  if (!second) Log::Error("[LocalKillStreakSlot] ks_2 is null");
  const SlotChange<KillStreak> one = SetSlot(first, firstSlot);
  const SlotChange<KillStreak> two = SetSlot(second, secondSlot);
  const bool isChanged = one.isChanged || two.isChanged;
  if (isChanged) SendChanges(delayedRequest);
  OnSetGroup(first, one.previous, firstSlot, second, two.previous, secondSlot, isChanged);
}

void LocalKillStreakSlot::Unset(KillStreak* killStreak, int slot) {
  if (!killStreak) return Log::Error("[LocalKillStreakSlot] Unset kill streak is null");
  const bool isChanged = ResetSlot(killStreak, slot).isChanged;
  if (isChanged) SendChanges(false);
  OnUnset(killStreak, slot, isChanged);
}

// --- medals

LocalMedalSlot::LocalMedalSlot() : _server(kMedalsRoute, 0, {0, 0}, {.assign = {this, &LocalMedalSlot::Assign}}) {}

void LocalMedalSlot::SetMedals(Medal* first, Medal* second, bool delayedRequest) {
  const auto put = [this](Slot slot, Medal* medal) {
    const bool isShown = medal && medal->IsBuyed && !MedalsList::IsDefault(medal);
    return Put(static_cast<int>(slot), isShown ? medal : nullptr).isChanged;
  };
  const bool isFirstChanged = put(Slot::First, first);
  if (put(Slot::Second, second) || isFirstChanged) _server.Send(GetSlotIDs(), delayedRequest);
}

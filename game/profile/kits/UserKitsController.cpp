/*
 * Owns the kits of the player in a map sorted by number and remembers which one is selected. Init
 * builds the map from the bought loadouts, and Restore later brings it in line with the server's
 * state. Choosing a kit goes through SelectKit, which saves the number on the device and raises
 * the event. The upgrade methods walk through all kits and swap the old item for the new one
 * wherever it is equipped.
 */
#include "game/profile/kits/UserKitsController.h"

#include <algorithm>

#include "engine/storage/Preferences.h"
#include "game/core/AccountKey.h"
#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/profile/user/LocalUser.h"
#include "game/records/Loadout.h"

using namespace engine;

namespace {

// A number without a loadout gives an empty kit, so the map has no gaps for kits that are not
// bought.
std::unique_ptr<UserKit> MakeKit(int slot, const std::map<int, Loadout>& bought) {
  const auto loadout = bought.find(slot);
  return loadout == bought.end() ? std::make_unique<UserKit>(slot) : std::make_unique<UserKit>(slot, loadout->second);
}

// The user id is part of the key, so players who share a device keep separate choices.
std::string SelectedKitKey() {
  return AccountKey::Of(Format("SELECTED_KIT{0}", LocalUser::UserID()));
}

}  // namespace

void UserKitsController::Init(const std::map<int, Loadout>& bought) {
  Dispose();
  // With the ExtraKits permission and seven bought kits there are kits 1 to 7; with three, or
  // without the permission, there are 1 to 5.
  const int extra = LocalUser::Permission().ExtraKits ? static_cast<int>(bought.size()) : 0;
  for (int slot = 1; slot <= std::max(DEFAULT_SLOTS_COUNT, extra); ++slot) SetKit(slot, MakeKit(slot, bought));
  const int chosen = Preferences::GetInt(SelectedKitKey());
  // The saved number may belong to a kit that is no longer bought or was not created, so both are
  // checked. Setting the field directly raises no event, unlike SelectKit.
  _selectedKitSlot = bought.contains(chosen) && _kits.contains(chosen) ? chosen : DEFAULT_KIT_SLOT_ID;
}

void UserKitsController::Restore(const std::map<int, Loadout>& bought) {
  for (auto& [slot, kit] : _kits) {
    // Equal values mean a mismatch: the kit is empty but now bought, or filled but no longer
    // bought. As IsEmpty is const, such a kit is replaced, and pointers to the old one become
    // invalid.
    if (kit->IsEmpty == bought.contains(slot)) {
      kit = MakeKit(slot, bought);
    } else if (!kit->IsEmpty) {
      kit->Restore(bought.at(slot));
    }
  }
  // Raises the event, so that windows with the selected kit are updated.
  SelectKit(bought.contains(_selectedKitSlot) ? _selectedKitSlot : DEFAULT_KIT_SLOT_ID);
}

void UserKitsController::SetKit(int slot, std::unique_ptr<UserKit> kit) {
  _kits[slot] = std::move(kit);
}

void UserKitsController::Dispose() {
  _kits.clear();
}

UserKit* UserKitsController::operator[](int slot) const {
  if (const auto found = _kits.find(slot); found != _kits.end()) return found->second.get();
  // An empty map means that no kits are loaded, as before Init or after Dispose, so this case is
  // not logged.
  if (!_kits.empty()) {
    Log::Error("[UserKitsController.this_get] Unknown kit slot={0}. UserID={1}", slot, LocalUser::UserID());
  }
  return nullptr;
}

std::vector<UserKit*> UserKitsController::Kits() const {
  std::vector<UserKit*> kits;
  for (const auto& [slot, kit] : _kits) kits.push_back(kit.get());
  return kits;
}

std::string UserKitsController::ToString() const {
  std::string text = Format("[UserKitsController] Kits count={0}", KitsCount());
  for (const auto& [slot, kit] : _kits) text += Format("\nKit slot={0}, Kit data={1}", slot, *kit);
  return text;
}

void UserKitsController::SelectKit(int slot) {
  if (!_kits.contains(slot)) {
    ExceptionAnalytic::Instance().AddException("[UserKitsController.SelectKit(...)] Unknown kit slot={0}. UserID={1}",
                                               slot, LocalUser::UserID());
  }
  // Stored before the event is raised, so that handlers calling SelectedKit get the new kit.
  _selectedKitSlot = slot;
  Preferences::SetInt(SelectedKitKey(), slot);
  OnSelectedUserKitChangedEvent();
}

// --- upgrades

void UserKitsController::ProcessWeaponUpgradePurchasing(const Weapon* prevWpn, Weapon* newWpn) {
  for (UserKit* kit : Kits()) {
    if (kit->WeaponSlot.IsSet(prevWpn)) kit->WeaponSlot.Set(newWpn, true, true);
  }
}

void UserKitsController::ProcessWearUpgradePurchasing(const Wear* prevWear, Wear* newWear) {
  for (UserKit* kit : Kits()) {
    // The new wear goes into the slot of its own type, so it takes the old one's place when both
    // have the same type.
    if (kit->View.IsDressed(prevWear)) kit->View.Dress(newWear, true);
  }
}

void UserKitsController::ProcessKillStreakUpgradePurchasing(const KillStreak* prevKS, KillStreak* newKS) {
  for (UserKit* kit : Kits()) {
    // IsSet gives the slot number here, with 0 for a killstreak that is not in the kit, so the new
    // one lands in the same slot.
    if (const int slot = kit->KillStreakSlot.IsSet(prevKS)) kit->KillStreakSlot.Set(newKS, slot, true);
  }
}

int UserKitsController::GetKillStreakUpgradeEquippedSlot(int upgradeID) const {
  for (const UserKit* kit : Kits()) {
    for (int slot = 1; slot <= kit->KillStreakSlot.SlotsCount(); ++slot) {
      const KillStreak* const killStreak = kit->KillStreakSlot[slot];
      if (killStreak && killStreak->UpgradeID == upgradeID) return slot;
    }
  }
  return 0;
}

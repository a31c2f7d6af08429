/*
 * Holds the items of a loadout kit and keeps them in step with the inventory. A slot may start
 * with only an id; the item is added by Assign if the inventory is ready, or otherwise when it
 * loads. Changes go through Put, which reports the previous item, whether the slot exists and
 * whether its id changed. The classes for each kind of item add their own rules for choosing a
 * slot, for ownership and for what counts as set.
 */
#include "game/profile/kits/KitSlots.h"

#include <algorithm>

#include "game/profile/user/Inventory.h"

using namespace engine;

namespace {

template <class T>
SlotChange<T> RefuseNull(const char* operation) {
  Log::Error("[{0}Slot.{1}(...)] {0} cannot be null.", ClassOf<T>().Name(), operation);
  return {};
}

}  // namespace

// --- all types

template <class T>
KitSlot<T>::KitSlot(const ItemIds& ids) {
  // Together these two steps cover both cases: Assign adds the items if the inventory is already
  // loaded, and the handler adds them when it loads later.
  Assign(ids);
  Inventory::OnLoad.Add(this, &KitSlot::OnInventoryLoaded);
}

template <class T>
void KitSlot<T>::Assign(const ItemIds& ids) {
  int slot = 0;
  // Slots are numbered from 1, so the ids 12, 0, 7 put 12 into slot 1, leave slot 2 empty and put
  // 7 into slot 3. The whole entry is replaced, so no old item remains beside a new id.
  for (const int id : ids) this->_slotsData[++slot] = {.ItemID = id};
  const Inventory& inventory = Inventory::Instance();
  // Assign also runs in the constructor, before the derived object exists. The qualified call uses
  // the base version each time, while OnInventoryLoaded makes a virtual call.
  if (inventory.Initialized()) BaseSlot<T>::SyncWithInventory(inventory.Owned<T>());
}

template <class T>
void KitSlot<T>::OnInventoryLoaded() {
  this->SyncWithInventory(Inventory::Instance().Owned<T>());
}

template <class T>
ItemIds KitSlot<T>::GetSlotIDs() const {
  ItemIds ids;
  // The map is sorted, so the ids come in the order of the slots. GetSlotID is virtual and works
  // from the loaded item; use IdAt for the stored id.
  for (const auto& [slot, data] : this->_slotsData) ids.push_back(this->GetSlotID(slot));
  return ids;
}

template <class T>
SlotChange<T> KitSlot<T>::Put(int slot, T* item) {
  // The previous item must be read before Set overwrites the slot.
  SlotChange<T> change{.previous = this->GetSlotItemModel(slot)};
  change.isFound = this->Set(slot, item, change.isChanged);
  return change;
}

template <class T>
int KitSlot<T>::IdAt(int slot) const {
  const auto found = this->_slotsData.find(slot);
  return found == this->_slotsData.end() ? 0 : found->second.ItemID;
}

// --- weapons

bool WeaponSlot::IsSet(const Weapon* weapon) const {
  // Only loaded items count here. A slot that has just an id does not match, unlike in
  // ConsumableSlot::IsSet.
  return weapon && std::ranges::any_of(_slotsData, [&](const auto& slot) {
           return slot.second.ItemModel && slot.second.ItemModel->ItemID == weapon->ItemID;
         });
}

bool WeaponSlot::AreAllWeaponEquipped() const {
  return GetSlotItemModel(Main) && GetSlotItemModel(Sidearm) && GetSlotItemModel(Third);
}

SlotChange<Weapon> WeaponSlot::SetSlot(Weapon* weapon) {
  if (!weapon) return RefuseNull<Weapon>("SetSlot");
  // A weapon that the player does not own clears its slot instead of leaving the previous weapon
  // there.
  SlotChange<Weapon> change = Put(weapon->Slot, weapon->IsBuyed ? weapon : nullptr);
  if (!change.isFound) return change;
  // Compares with the previous loaded item and not with the stored id. If the slot held id 5
  // without its item, setting weapon 5 counts as a change here, although Put saw the same id.
  change.isChanged = !change.previous || change.previous->ItemID != weapon->ItemID;
  if (!weapon->IsBuyed) {
    Log::Error(
        "[WeaponSlot.SetSlot(...)] Error! You cant equip not buyed weapon! The slot will be reseted! WeaponID={0}",
        weapon->ItemID);
  }
  return change;
}

SlotChange<Weapon> WeaponSlot::ResetSlot(const Weapon* weapon) {
  // The weapon only tells which slot to clear. The slot is emptied even if another weapon is in
  // it.
  return weapon ? Put(weapon->Slot, nullptr) : RefuseNull<Weapon>("ResetSlot");
}

// --- grenades and boosters

template <class T>
bool ConsumableSlot<T>::IsSet(const T* item) const {
  // Compares the stored id, so this also works before the inventory has loaded the item.
  return item && this->IdAt(static_cast<int>(item->Slot)) == item->ItemID;
}

template <class T>
SlotChange<T> ConsumableSlot<T>::SetSlot(T* item) {
  // There is no check for ownership here, in contrast to WeaponSlot::SetSlot.
  return item ? this->Put(static_cast<int>(item->Slot), item) : RefuseNull<T>("SetSlot");
}

template <class T>
SlotChange<T> ConsumableSlot<T>::ResetSlot(const T* item) {
  return item ? this->Put(static_cast<int>(item->Slot), nullptr) : RefuseNull<T>("ResetSlot");
}

// --- killstreaks

bool KillStreakSlot::IsSet(const KillStreak* killStreak, int slot) const {
  return killStreak && IsSet(slot) && IdAt(slot) == killStreak->ItemID;
}

int KillStreakSlot::IsSet(const KillStreak* killStreak) const {
  if (!killStreak) return None;
  for (const auto& [slot, data] : _slotsData) {
    // Looks for the loaded item, so a slot that has only the id is not found. The overload with a
    // slot compares ids.
    if (data.ItemModel == killStreak) return slot;
  }
  return None;
}

SlotChange<KillStreak> KillStreakSlot::SetSlot(KillStreak* killStreak, int slot) {
  if (!killStreak) return RefuseNull<KillStreak>("SetSlot");
  // A killstreak can be in one slot at a time. If it is already in a slot, nothing changes; to
  // move it from slot 1 to slot 2, reset slot 1 first.
  return IsSet(killStreak) != None ? SlotChange<KillStreak>() : Put(slot, killStreak);
}

SlotChange<KillStreak> KillStreakSlot::ResetSlot(const KillStreak* killStreak, int slot) {
  return killStreak ? Put(slot, nullptr) : RefuseNull<KillStreak>("ResetSlot");
}

// --- medals

Medal* MedalSlot::operator[](Slot slot) const {
  // An empty slot shows its default medal, so callers get null only if the list of medals lacks
  // that default.
  if (Medal* const medal = GetSlotItemModel(static_cast<int>(slot))) return medal;
  // GetMedal chooses by slot when it gets a default id, so the first default id serves for both
  // slots.
  return MedalsList::Instance().GetMedal(MedalsList::DEFAULT_FIRST_SLOT_MEDAL_ID,
                                         slot == Slot::First ? Slot::First : Slot::Second);
}

bool MedalSlot::IsSetToAnySlot(const Medal* medal) const {
  // Because operator[] supplies defaults, a default medal counts as set while its slot is empty.
  // The lambda reads medal without a check, so the null test below must come first.
  const auto isIn = [&](Slot slot) { return (*this)[slot] && (*this)[slot]->ItemID == medal->ItemID; };
  return medal && (isIn(Slot::First) || isIn(Slot::Second));
}

int MedalSlot::GetSlotID(int slot) const {
  // Uses GetSlotItemModel and not operator[], so an empty slot gives 0 and not the id of its
  // default medal.
  const Medal* const medal = GetSlotItemModel(slot);
  if (!medal) return 0;
  // Default medals are accepted without being owned. The second one has the id -1, so a negative
  // result is valid.
  if (medal->IsBuyed || MedalsList::IsDefault(medal)) return medal->ItemID;
  Log::Error(
      "[MedalSlot.GetSlotID(slot={0})] Error! Item is not buyed, it must not be there! 0 will be returned instead of "
      "item ID! ItemID={1}, ItemType={2}",
      slot, medal->ItemID, medal->ItemType());
  return 0;
}

// The template members are defined in this source file, so other files can link only to the
// instantiations listed here. A new item type needs its own line.
template class KitSlot<Weapon>;
template class KitSlot<Grenade>;
template class KitSlot<Booster>;
template class KitSlot<KillStreak>;
template class KitSlot<Medal>;
template class ConsumableSlot<Grenade>;
template class ConsumableSlot<Booster>;

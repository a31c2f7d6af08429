/*
 * Keeps the local player's items as references to catalogue objects, in one list for all types,
 * with separate lists for blueprints and chests. Items join the list only in Own, which refuses
 * duplicates, marks the item as bought and hands rentals to DurationManager. Purchases, crafted
 * blueprints and ended rentals arrive as events that Subscribe connects; their handlers change the
 * list first and raise the inventory's own events afterwards. Fitting weapon parts changes the
 * weapon's part slot and leaves the lists alone.
 */
#include "game/profile/user/Inventory.h"

#include <algorithm>

#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Blueprint.h"
#include "game/profile/items/Card.h"
#include "game/profile/items/Chests.h"
#include "game/profile/items/DurationManager.h"
#include "game/profile/items/Logo.h"
#include "game/profile/items/Wear.h"
#include "game/profile/kits/LocalWeaponPartSlot.h"
#include "game/profile/kits/UserKitsController.h"
#include "game/profile/user/LocalUser.h"
#include "game/records/InventoryRecords.h"

using namespace engine;

namespace {

// Whether the item can be put into a kit, or fitted to a weapon.
bool IsEquipment(const CCItem& item) {
  using enum CCItemType;
  const CCItemType type = item.ItemType();
  return type == WEAPON || type == WEAPON_PART || type == WEAR || type == GRENADE || type == BOOSTER ||
         type == KILLSTREAK;
}

// Takes the first match in the order of `owned`, so the item that was added earliest wins. The
// vector may be a temporary, because the result points to the item and not into the vector.
template <class T>
T* FindNotEmpty(const std::vector<T*>& owned, auto slot) {
  const auto found = std::ranges::find_if(
      owned, [&](const T* item) { return item->Slot == slot && item->Count > 0 && !item->IsUsedByLocalUser(); });
  return found == owned.end() ? nullptr : *found;
}

void ReportUnknown(const char* format, const auto& id) {
  ExceptionAnalytic::Instance().AddException(format, id, LocalUser::UserID());
}

}  // namespace

// Constructor and destructor are defined here, because the header only declares InventoryChest,
// and destroying the unique_ptrs in _chests needs the complete type.
Inventory::Inventory() = default;
Inventory::~Inventory() = default;

// --- owned items

std::vector<Weapon*> Inventory::Weapons() const {
  // The accessors for the kinds of items are defined here, because the dynamic_cast in Owned needs
  // complete types. Each call builds a new vector, so adding or removing items does not disturb a
  // loop over the result.
  return Owned<Weapon>();
}
std::vector<WeaponPart*> Inventory::WeaponParts() const {
  return Owned<WeaponPart>();
}
std::vector<Wear*> Inventory::Wears() const {
  return Owned<Wear>();
}
std::vector<Grenade*> Inventory::Grenades() const {
  return Owned<Grenade>();
}
std::vector<Booster*> Inventory::Boosters() const {
  return Owned<Booster>();
}
std::vector<KillStreak*> Inventory::Killstreaks() const {
  return Owned<KillStreak>();
}
std::vector<Card*> Inventory::Cards() const {
  return Owned<Card>();
}
std::vector<Medal*> Inventory::Medals() const {
  return Owned<Medal>();
}
std::vector<Logo*> Inventory::Logos() const {
  return Owned<Logo>();
}

std::vector<Blueprint*> Inventory::Blueprint() const {
  // The leading :: is needed, because inside the class the plain name Blueprint means this method.
  std::vector<::Blueprint*> owned;
  for (const Ref<::Blueprint>& blueprint : _blueprints) {
    if (blueprint) owned.push_back(blueprint.Get());
  }
  return owned;
}

// Ids count only within a type: a weapon with id 5 does not make a wear with id 5 owned.
bool Inventory::Contains(const CCItem& item) const {
  return std::ranges::any_of(_items, [&](const Ref<CCItem>& owned) {
    return owned && owned->ItemID == item.ItemID && owned->ItemType() == item.ItemType();
  });
}

bool Inventory::HaveItemWithID(const CCItem* item) const {
  return item && IsEquipment(*item) && Contains(*item);
}

Grenade* Inventory::GetNotEmptyGrenade(GrenadeSlotType slot) const {
  return FindNotEmpty(Grenades(), slot);
}

Booster* Inventory::GetNotEmptyBooster(int slot) const {
  return FindNotEmpty(Boosters(), slot);
}

// --- adding and removing

bool Inventory::Own(CCItem& item, bool markAsNew) {
  // A repeated item ends here, so it gets no second entry, no second timer and no second
  // announcement.
  if (Contains(item)) return false;
  _items.emplace_back(&item);
  item.IsBuyed = true;
  item.SetEnabled();
  // The cast gives null for kinds without a duration. FillWeapons sets the rental's end before it
  // calls Own, so the weapon reaches the manager with its new end.
  if (auto* const rented = dynamic_cast<IItemWithDuration*>(&item)) DurationManager::Instance().Add(rented);
  if (markAsNew && !item.IsUsedByLocalUser()) CCItem::OnNewItemAdded(item);
  return true;
}

bool Inventory::AddItem(CCItem* item, bool markAsNew) {
  if (!item || !IsEquipment(*item)) return false;
  // Refills the kits before Own looks for duplicates, because more copies of a grenade or booster
  // that is already owned must still reach the kits. For other kinds both casts give null. A false
  // result from Own therefore does not mean that nothing happened.
  for (UserKit* const kit : LocalUser::KitsCtrl().Kits()) {
    kit->GrenadeSlot.Refill(dynamic_cast<Grenade*>(item));
    kit->BoosterSlot.Refill(dynamic_cast<Booster*>(item));
  }
  return Own(*item, markAsNew);
}

// Cards, logos and medals go straight to Own, because AddItem rejects what is not equipment.
void Inventory::AddCard(int cardID, bool markAsNew) {
  if (Card* const card = CardList::Instance().GetCard(cardID)) {
    Own(*card, markAsNew);
  } else {
    ReportUnknown("[Inventory.AddCard(int)] There is no card with id={0} in CardList.Instance.Cards UserID={1}",
                  cardID);
  }
}

void Inventory::AddLogo(int logoID, bool markAsNew) {
  if (Logo* const logo = FindItem(LogoList::Instance().Logos, logoID)) {
    Own(*logo, markAsNew);
  } else {
    ReportUnknown("[Inventory.AddLogo(int)] There is no logo with id={0} in LogoList.Instance.Logos UserID={1}",
                  logoID);
  }
}

void Inventory::AddMedal(int medalID, bool markAsNew) {
  if (Medal* const medal = MedalsList::Instance().GetMedal(medalID, MedalSlotType::None)) {
    Own(*medal, markAsNew);
  } else {
    ReportUnknown("[Inventory.AddMedal(int)] There is no medal with id={0} in MedalsList.Instance.Medals UserID={1}",
                  medalID);
  }
}

void Inventory::RemoveBlueprint(const ::Blueprint& blueprint) {
  // Drops only the reference. The blueprint stays in the catalogue, and its count is not changed
  // here.
  std::erase(_blueprints, &blueprint);
}

bool Inventory::AddBlueprint(int bp_id, int count) {
  auto& catalogue = ShopManager::Instance().Blueprint;
  const auto found = catalogue.find(bp_id);
  if (found == catalogue.end()) return false;
  ::Blueprint& blueprint = found->second;
  // The list holds a blueprint once, however many copies there are; the number of copies is kept
  // in the catalogue's object.
  if (std::ranges::find(_blueprints, &blueprint, &Ref<::Blueprint>::Get) == _blueprints.end()) {
    _blueprints.emplace_back(&blueprint);
  }
  // Adds to the copies already held: 3 copies and a count of 2 give 5. This comes before the check
  // below, so that CanBeCrafted sees the new number.
  blueprint.SetCurrentCount(blueprint.CurrentCount() + count);

  // The player can craft the item now, unless the player already owns it or an upgrade of it.
  CCItem* const item = blueprint.ContainedItem.Get();  // null for the blueprint of an ability
  if (item && item->IsEnabled && !blueprint.IsCrafted() && blueprint.CanBeCrafted()) CCItem::OnNewItemAdded(*item);
  OnBlueprintItemAdded(blueprint);
  return true;
}

void Inventory::AddChest(const JSON_InventoryChest& jsonInvData) {
  const auto type = static_cast<ChestType>(jsonInvData.cT);
  const auto isOfType = [type](const auto& chest) { return chest->Type == type; };
  const auto& catalogue = ShopManager::Instance().Chests;
  const auto offer = std::ranges::find_if(catalogue, isOfType);
  if (offer == catalogue.end()) {
    return ReportUnknown(
        "[Inventory.AddChest(JSON_InventoryChest)] There is no chest with id={0} in ShopManager.Instance.Chests "
        "UserID={1}",
        type);
  }
  // A further chest of an owned type raises the count of the existing object, and adds neither an
  // entry nor a timer.
  if (const auto owned = std::ranges::find_if(_chests, isOfType); owned != _chests.end()) {
    return (*owned)->IncreaseCount(**offer);
  }
  _chests.push_back(std::make_unique<InventoryChest>(jsonInvData, **offer));
  // The manager gets the address of the chest itself, which stays the same when the vector grows,
  // because the vector holds only pointers.
  DurationManager::Instance().Add(_chests.back().get());
}

void Inventory::RemoveItem(CCItem& item) {
  item.IsBuyed = false;
  // Compares addresses, unlike Contains. Kits and timers are not touched here, so a caller that
  // needs them updated must do that itself, as OnDurationEnd does for the kits.
  std::erase(_items, &item);
}

// --- purchases and ended rentals

void Inventory::Subscribe() {
  ShopManager& shop = ShopManager::Instance();
  // Load calls Subscribe for each list it reads. Without removing the receiver first, one purchase
  // after two loads would run the handler twice.
  const auto onBought = [this](auto& event) {
    event.RemoveReceiver(*this);
    event.Add(this, [this](CCItem& item, bool result) { OnBoughtSomeItem(item, result); });
  };
  onBought(shop.OnBuyWearRequestDone);
  onBought(shop.OnBuyGrenadeRequestDone);
  onBought(shop.OnBuyWeaponRequestDone);
  onBought(shop.OnBuyBoosterRequestDone);
  onBought(shop.OnBuyKillStreakRequestDone);
  onBought(shop.OnBuyWeaponPartRequestDone);
  shop.OnBlueprintCraftRequestDone.RemoveReceiver(*this);
  shop.OnBlueprintCraftRequestDone.Add(this, &Inventory::OnBlueprintCrafted);
  DurationManager::Instance().OnEnd.RemoveReceiver(*this);
  DurationManager::Instance().OnEnd.Add(this, &Inventory::OnDurationEnd);
}

void Inventory::OnBoughtSomeItem(CCItem& boughtItem, bool result) {
  if (!result) return;
  AddItem(&boughtItem, false);
  OnAddedSomeItem(boughtItem);
}

void Inventory::OnBlueprintCrafted(::Blueprint& blueprint) {
  // The contained item is null for the blueprint of an ability. AddItem then returns false, and
  // the event below is still raised.
  AddItem(blueprint.ContainedItem.Get(), false);
  OnBlueprintItemAdded(blueprint);
}

void Inventory::OnDurationEnd(IItemWithDuration& expiredItem) {
  auto* const weapon = dynamic_cast<Weapon*>(&expiredItem);
  // DurationManager also holds chests and the premium time, so anything that is not a weapon is
  // skipped.
  if (!weapon) return;
  // The weapon leaves the kits and the list before OnItemTimerEnd is raised, so that handlers no
  // longer find it in either.
  for (UserKit* const kit : LocalUser::KitsCtrl().Kits()) {
    if (kit->WeaponSlot.IsSet(weapon)) kit->WeaponSlot.Unset(weapon, true);
  }
  weapon->RentIsOver();
  RemoveItem(*weapon);
  OnItemTimerEnd(*weapon);
}

// --- parts

void Inventory::SetWeaponPart(Weapon* wpn, WeaponPart* part) {
  if (!wpn || !wpn->IsWeaponPartSuitable(part)) return;
  // Read before Set replaces it, so that the event can name the part that was fitted until now.
  WeaponPart* const previous = wpn->PartSlot()[part->PartType];
  if (wpn->PartSlot().Set(*part, true)) OnWeaponPartHasBeenSetEvent(*wpn, previous, part);
}

void Inventory::UnsetWeaponPart(Weapon* wpn, WeaponPart* part) {
  if (!wpn || !part) return;
  // Asked before Unset, because afterwards the answer would be lost. Removing a part that was not
  // fitted raises no event.
  const bool wasSet = wpn->PartSlot().IsSet(*part);
  wpn->PartSlot().Unset(*part);
  if (wasSet) OnWeaponPartHasBeenUnsetEvent(*wpn, *part);
}

void Inventory::SetWeaponParts(Weapon* wpn, const std::vector<WeaponPart*>& parts) {
  // With two nulls the event does not tell which parts changed, so handlers have to read the
  // weapon's parts again.
  if (wpn && wpn->PartSlot().Set(parts, false)) OnWeaponPartHasBeenSetEvent(*wpn, nullptr, nullptr);
}

void Inventory::SetWeaponPartsDelayed(Weapon* wpn, const std::vector<WeaponPart*>& parts) {
  if (wpn && wpn->PartSlot().Set(parts, true)) OnWeaponPartHasBeenSetEvent(*wpn, nullptr, nullptr);
}

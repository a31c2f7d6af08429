#include "game/uikit/slots/KitSlotsViewPanelV2.h"

#include <algorithm>

#include "game/profile/items/Booster.h"
#include "game/profile/items/Grenade.h"
#include "game/profile/items/KillStreak.h"
#include "game/profile/items/Weapon.h"
#include "game/profile/items/WeaponPart.h"
#include "game/profile/items/Wear.h"
#include "game/profile/kits/UserKitsController.h"
#include "game/profile/user/Inventory.h"
#include "game/profile/user/LocalUser.h"
#include "game/uikit/NewlyAddedItemsManager.h"
#include "game/uikit/UpgradesNotificationsManager.h"

using namespace engine;
using KitPanel = KitSlotsViewPanelV2;

namespace {

template <class View, class... What>
void FillSlotIfThere(const Ref<View>& view, What... what) {
  if (view) view->Fill(what...);
}

// Whether the item belongs to this weapon slot. A weapon part belongs to the slot of the weapons that it fits.
bool IsForWeaponSlot(const CCItem& item, int slot) {
  if (const auto* const weapon = dynamic_cast<const Weapon*>(&item)) return weapon->Slot == slot;
  const auto* const part = dynamic_cast<const WeaponPart*>(&item);
  return part && slot != WeaponSlot::Third &&
         std::ranges::any_of(Inventory::Instance().Weapons(), [&](const Weapon* weapon) {
           return weapon->Slot == slot && weapon->IsWeaponPartSuitable(part);
         });
}

}  // namespace

ENGINE_DESCRIBE(KitSlotsViewPanelV2) {
  using P = KitPanel;
  is.Fields<&P::_uiKitsGrid, &P::_mainWpnSlotView, &P::_sidearmWpnSlotView, &P::_thirdWpnSlotView, &P::_maskSlotView,
            &P::_armorSlotView, &P::_bootsSlotView, &P::_headSlotView, &P::_hatSlotView, &P::_explosiveGrenadeSlotView,
            &P::_tacticalGrenadeSlotView, &P::_boosterSlotView, &P::_killStreak_1, &P::_killStreak_2, &P::_skinSlotView,
            &P::_glovesSlotView>();
}

void KitPanel::Fill(UserKit* kit) {
  FillKitsScrollView();
  FillSlots(kit);
  FillNewItemNotificationsPanels();
  FillNewUpgradeItemNotification();
}

// --- The kits

void KitPanel::FillKitsScrollView() {
  _kitViews.clear();
  const std::vector<UserKit*> kits = LocalUser::KitsCtrl().Kits();
  FillList(_uiKitsGrid, std::ssize(kits), [&](int index, UIKitViewItemV2& button) {
    button.InitCallbacks({this, &KitPanel::OnKitItemClicked});
    button.Fill(*kits[index], WeaponSlotOnButtons());
    _kitViews[kits[index]->Slot] = &button;
  });
}

int KitPanel::WeaponSlotOnButtons() const {
  return WeaponSlot::Main;
}

void KitPanel::HideEmptySlots() {
  for (const auto& [slot, button] : _kitViews) button->Owner().SetActive(!button->KitModel()->IsEmpty);
}

void KitPanel::OnKitItemClicked(UIKitViewItemV2& view) {
  if (const UserKit* const kit = view.KitModel(); kit && !kit->IsEmpty) {
    LocalUser::KitsCtrl().SelectKit(kit->Slot);
    FillSlots(kit);
    FillKitsScrollView();
  }
  _onKitSelectedHandler(view);
}

// --- The slots

void KitPanel::FillSlots(const UserKit* kit) {
  if (!kit || kit->IsEmpty) return;
  FillSlotIfThere(_mainWpnSlotView, kit->WeaponSlot[WeaponSlot::Main]);
  FillSlotIfThere(_sidearmWpnSlotView, kit->WeaponSlot[WeaponSlot::Sidearm]);
  FillSlotIfThere(_thirdWpnSlotView, kit->WeaponSlot[WeaponSlot::Third]);
  FillSlotIfThere(_maskSlotView, kit->View[CCWearType::Masks]);
  FillSlotIfThere(_armorSlotView, kit->View[CCWearType::Others]);
  FillSlotIfThere(_bootsSlotView, kit->View[CCWearType::Boots]);
  FillSlotIfThere(_headSlotView, kit->View[CCWearType::Heads]);
  FillSlotIfThere(_hatSlotView, kit->View[CCWearType::Hats]);
  FillConsumableSlots(*kit);
  FillSlotIfThere(_killStreak_1, kit->KillStreakSlot[KillStreakSlot::First]);
  FillSlotIfThere(_killStreak_2, kit->KillStreakSlot[KillStreakSlot::Second]);
}

KitPanel::Consumables KitPanel::ConsumablesOf(const UserKit& kit) {
  return {kit.GrenadeSlot.GetEquippedGrenade(GrenadeSlotType::Explosive),
          kit.GrenadeSlot.GetEquippedGrenade(GrenadeSlotType::Tactical),
          kit.BoosterSlot.GetEquippedBooster(BoosterSlot::First)};
}

void KitPanel::FillConsumableSlots(const UserKit& kit) {
  const Consumables items = ConsumablesOf(kit);
  const Ref<BoostSlotViewV2> views[] = {_explosiveGrenadeSlotView, _tacticalGrenadeSlotView, _boosterSlotView};
  for (size_t i = 0; i < items.size(); ++i) FillSlotIfThere(views[i], items[i], items[i] ? CountOf(*items[i]) : 0);
}

int KitPanel::CountOf(const IConsumableCCItem& item) const {
  return item.Count;
}

// --- The slots' badges

void KitPanel::FillNewItemNotificationsPanels() {
  using enum CCItemType;
  std::vector<const CCItem*> items;
  for (const CCItemType type : {WEAPON, WEAPON_PART, WEAR, GRENADE, BOOSTER, KILLSTREAK}) {
    for (const Ref<CCItem>& item : NewlyAddedItemsManager::ItemsOf(type)) {
      if (item) items.push_back(item.Get());
    }
  }
  CountBySlot(items, &BaseSlotViewV2::SetNewItemNotificationsCount);
}

void KitPanel::FillNewUpgradeItemNotification() {
  CountBySlot(UpgradesNotificationsManager::GetUpgradeItems(), &BaseSlotViewV2::SetNewUpgradeNotificationsCount);
}

void KitPanel::CountBySlot(const std::vector<const CCItem*>& items, void (BaseSlotViewV2::*show)(int)) const {
  const auto count = [&](const auto& view, const auto& belongs) {
    if (view) (*view.*show)(static_cast<int>(std::ranges::count_if(items, belongs)));
  };
  const auto weapons = [](int slot) { return [slot](const CCItem* item) { return IsForWeaponSlot(*item, slot); }; };
  const auto wears = [](auto... types) {
    return [types...](const CCItem* item) {
      return item->ItemType() == CCItemType::WEAR && ((static_cast<const Wear*>(item)->WearType == types) || ...);
    };
  };
  const auto grenades = [](GrenadeSlotType slot) {
    return [slot](const CCItem* item) {
      return item->ItemType() == CCItemType::GRENADE && static_cast<const Grenade*>(item)->Slot == slot;
    };
  };
  const auto all = [](CCItemType type) { return [type](const CCItem* item) { return item->ItemType() == type; }; };

  count(_mainWpnSlotView, weapons(WeaponSlot::Main));
  count(_sidearmWpnSlotView, weapons(WeaponSlot::Sidearm));
  count(_thirdWpnSlotView, weapons(WeaponSlot::Third));
  count(_maskSlotView, wears(CCWearType::Masks));
  count(_armorSlotView, wears(CCWearType::Others));
  count(_bootsSlotView, wears(CCWearType::Boots));
  count(_headSlotView, wears(CCWearType::Heads));
  count(_hatSlotView, wears(CCWearType::Hats));
  count(_skinSlotView, wears(CCWearType::Shirts, CCWearType::Pants));
  count(_glovesSlotView, wears(CCWearType::Gloves));
  count(_explosiveGrenadeSlotView, grenades(GrenadeSlotType::Explosive));
  count(_tacticalGrenadeSlotView, grenades(GrenadeSlotType::Tactical));
  count(_boosterSlotView, all(CCItemType::BOOSTER));
  count(_killStreak_1, all(CCItemType::KILLSTREAK));
  count(_killStreak_2, all(CCItemType::KILLSTREAK));
}

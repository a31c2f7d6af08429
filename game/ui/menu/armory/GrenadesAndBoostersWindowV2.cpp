/*
 * Sells and shows grenades and boosters, which are owned by number and used up. `Open` shows the
 * window and hands it a tab and optionally an item to select; `Fill` then lists the items of that
 * tab. The list card and the information panel both adjust the state found by their base class,
 * because owning such an item depends on its count. While the window is enabled, a `KitWatch`
 * calls `Refresh` when the kit changes.
 */
#include "game/ui/menu/armory/GrenadesAndBoostersWindowV2.h"

#include "engine/ui/Text.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Booster.h"
#include "game/profile/items/Grenade.h"
#include "game/profile/user/LocalUser.h"
#include "game/ui/menu/frame/WindowsManagerV2.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/slots/BuyConsumableCCItemPopupV2.h"

using namespace engine;
using GrenadesAndBoostersWindow = GrenadesAndBoostersWindowV2;

// --- ConsumableItemView

ENGINE_DESCRIBE(ConsumableItemView) {
  is.Base<ShopCCItemViewItemV2>();
  is.Fields<&ConsumableItemView::_countLabel>();
}

void ConsumableItemView::Fill(CCItem& itemData, bool isSelected, Callback<ShopCCItemViewItemV2&> onClickHandler) {
  ShopCCItemViewItemV2::Fill(itemData, isSelected, std::move(onClickHandler));
  // The item must be consumable, since a failed cast to a reference throws. With a count of 3 the
  // label reads "x3", and with 0 it is empty.
  const int count = dynamic_cast<const IConsumableCCItem&>(itemData).Count;
  _countLabel->SetText(count > 0 ? Format("x{0}", count) : "");
}

// An item that is used up counts as not owned, although the inventory still lists it. Its card shows the price again.
ConsumableItemView::ViewState ConsumableItemView::DetermineState(const CCItem& item) const {
  const ViewState state = ShopCCItemViewItemV2::DetermineState(item);
  // Only `Unequipped` is corrected. An equipped item with a count of 0 stays equipped, while an
  // unequipped one becomes `Locked` or `NotBuyed`.
  if (state != ViewState::Unequipped || dynamic_cast<const IConsumableCCItem&>(item).Count > 0) return state;
  return item.IsLocked() ? ViewState::Locked : ViewState::NotBuyed;
}

// --- ConsumableInfoView

ENGINE_DESCRIBE(ConsumableInfoView) {
  using Self = ConsumableInfoView;
  is.Base<EquipmentBaseInfoViewV2>();
  is.Fields<&Self::_lockedAndExistStateView, &Self::_cantEquipStateViewGO>();
}

// Looks in the slot that the item itself would take, so a tactical grenade is compared with the
// tactical grenade in use. Returns null if there is no kit, if the slot is empty or if the item is
// the one in use.
const CCItem* ConsumableInfoView::EquippedInPlaceOf(const CCItem& item) const {
  const UserKit* const kit = LocalUser::KitsCtrl().SelectedKit();
  const CCItem* inUse = nullptr;
  if (const auto* const grenade = dynamic_cast<const Grenade*>(&item); kit && grenade) {
    inUse = kit->GrenadeSlot.GetEquippedGrenade(grenade->Slot);
  } else if (const auto* const booster = dynamic_cast<const Booster*>(&item); kit && booster) {
    inUse = kit->BoosterSlot.GetEquippedBooster(booster->Slot);
  }
  return inUse != &item ? inUse : nullptr;
}

std::vector<ItemCharacteristic> ConsumableInfoView::Characteristics(CCItem& item) const {
  if (const auto* const grenade = dynamic_cast<const Grenade*>(&item)) {
    return {{"Items/txtDamage", static_cast<float>(grenade->Damage)},
            {"Items/txtUsageLimit", static_cast<float>(grenade->Ammo)}};
  }
  // What is not a grenade must be a booster here, or the cast throws.
  const auto& booster = dynamic_cast<const Booster&>(item);
  constexpr float kMSecPerSecond = 1000;
  return {{booster.BoosterType == BoosterType::First_AidKit ? "Items/txtRestoresHealth" : "Items/txtRestoresBoth",
           static_cast<float>(booster.Value)},
          {"Items/txtCooldown", static_cast<float>(booster.CooldownMillisec) / kMSecPerSecond},
          {"Items/txtUsageLimit", static_cast<float>(booster.UsageLimit)}};
}

void ConsumableInfoView::ShowState(CCItem& item) {
  // The base class goes first, because the calls below replace the states that it has chosen.
  EquipmentBaseInfoViewV2::ShowState(item);
  const int count = dynamic_cast<const IConsumableCCItem&>(item).Count;
  const bool isEquipped = IsEquipped(item), isLocked = item.IsLocked();
  // The states can overlap. A locked item with 2 left that is not equipped sets only the fourth
  // flag, and the view for locked but owned items is added below. An unlocked item with none left
  // sets the second flag if it is still sold, and the mark that it cannot be equipped appears as
  // well.
  SetStatesActive(isLocked && !isEquipped && count <= 0, !isLocked && item.State != ItemStateType::Disable, isEquipped,
                  count > 0 && !isEquipped);
  _lockedAndExistStateView->SetState(isLocked && count > 0);
  _lockedAndExistStateView->Fill(item);
  _cantEquipStateViewGO->SetActive(count <= 0 && !isEquipped && !isLocked);
}

// --- GrenadesAndBoostersWindowV2

ENGINE_DESCRIBE(GrenadesAndBoostersWindowV2) {
  is.Base<EquipmentSelectWindowV2>();
  is.Fields<&GrenadesAndBoostersWindow::_tabs>();
}

void GrenadesAndBoostersWindow::Open(TabType tab, IConsumableCCItem* item) {
  WindowsManagerV2* const windows = WindowsManagerV2::Instance();
  // Without a windows manager the cast receives null and gives null, so the call does nothing.
  auto* const window = dynamic_cast<GrenadesAndBoostersWindow*>(
      windows ? windows->Show(WindowType::GrenadesAndBoostersWindow) : nullptr);
  if (window) window->Init(tab, item);
}

GrenadesAndBoostersWindow::TabType GrenadesAndBoostersWindow::TabOf(const CCItem& item) {
  const auto* const grenade = dynamic_cast<const Grenade*>(&item);
  // Anything that is not a grenade counts as a booster.
  if (!grenade) return TabType::Boosters;
  return grenade->Slot == GrenadeSlotType::Tactical ? TabType::TacticalGrenade : TabType::ExplosiveGrenade;
}

void GrenadesAndBoostersWindow::Init(TabType tab, IConsumableCCItem* item) {
  _tab = tab;
  // Null, the default, forgets the item remembered earlier. A change of tab relies on this, since
  // that item belongs to another tab.
  Remember(item);
}

void GrenadesAndBoostersWindow::OnCreate() {
  _tabs->OnFilterHasBeenChanged.Add(this, [this](BaseFilterButtonV2& tab) {
    const auto tabs = _tabs->AllTabs();
    // `TabType` begins with `None`, so the first tab, at index 0, has the value 1. `Fill`
    // subtracts the 1 again.
    Init(static_cast<TabType>(std::ranges::find(tabs, &tab) - tabs.begin() + 1));
    Fill();
  });
}

void GrenadesAndBoostersWindow::OnEnable() {
  // The watch is created before the base class is enabled and destroyed after it is disabled, so
  // it exists as long as the list is in use.
  _kit.emplace(Callback<>{this, &GrenadesAndBoostersWindow::Refresh});
  EquipmentSelectWindowV2::OnEnable();
}

void GrenadesAndBoostersWindow::OnDisable() {
  EquipmentSelectWindowV2::OnDisable();
  _kit.reset();
}

// Returns the items of the current tab. An item that is no longer sold stays in the list while the player has some of
// it.
std::vector<CCItem*> GrenadesAndBoostersWindow::ItemsToShow() const {
  std::vector<CCItem*> listed;
  const auto add = [&](const auto& items) {
    for (const auto& item : items) {
      if (TabOf(*item) == _tab && (item->State != ItemStateType::Disable || item->Count > 0)) {
        listed.push_back(item.get());
      }
    }
  };
  add(ShopManager::Instance().Grenades);
  add(ShopManager::Instance().Boosters);
  return listed;
}

void GrenadesAndBoostersWindow::Fill() {
  const auto tabs = _tabs->AllTabs();
  // `_tab` must not be `None`, which would give the index -1.
  _tabs->SelectTypeTab(tabs.at(static_cast<int>(_tab) - 1));
  FillItemsList(ItemsToShow(), {});
  ScrollToSelectedItem();
}

void GrenadesAndBoostersWindow::OnBuyBtnClicked(CCItem& item) {
  auto* const popup = PopupManagerV2::Instance().Show<BuyConsumableCCItemPopupV2>();
  if (!popup) return;
  popup->Fill(dynamic_cast<IConsumableCCItem&>(item));
  // The purchase waits until the popup is destroyed, and happens only if its buy button was the
  // reason. The listener refers to the item, which therefore has to outlive the popup.
  popup->AddDestroyEventListener(&item, [&item](const std::string& result, const std::any&) {
    if (result != BuyConsumableCCItemPopupV2::ON_BUY_BTN_CLICKED) return;
    if (auto* const grenade = dynamic_cast<Grenade*>(&item)) {
      ShopManager::Instance().BuyGrenade(*grenade, DurationType::DAY);
    } else {
      ShopManager::Instance().BuyBooster(dynamic_cast<Booster&>(item), DurationType::DAY);
    }
  });
}

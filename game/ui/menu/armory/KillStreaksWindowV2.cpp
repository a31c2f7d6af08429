/*
 * Shows the killstreaks for one of the kit's two slots, and buys, equips or upgrades them there.
 * `_killStreakSlot` is the shared state: `Init` or a change of tab sets it, and `Fill` passes it
 * to the tabs and the information panel. A killstreak may occupy one slot at a time, so the panel
 * has an extra state for one that sits in the other slot, and equipping it is refused. A
 * `KitWatch` refreshes the window after changes to the kit.
 */
#include "game/ui/menu/armory/KillStreaksWindowV2.h"

#include "engine/ui/Text.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/KillStreak.h"
#include "game/profile/user/LocalUser.h"
#include "game/ui/menu/frame/WindowsManagerV2.h"
#include "game/ui/menu/items/GearCharacteristics.h"
#include "game/ui/menu/items/UpgradePopupV2.h"
#include "game/uikit/PopupManagerV2.h"

using namespace engine;
using KillStreaksWindow = KillStreaksWindowV2;

ENGINE_DESCRIBE(KillStreaksSlotErrorPopup) {
  is.Base<PopupInfoV2>();
}

// --- KillStreakEquippedInOtherSlotStateViewV2 and KillStreakInfoViewV2

ENGINE_DESCRIBE(KillStreakEquippedInOtherSlotStateViewV2) {
  is.Base<ItemViewStateBaseV2>();
  is.Fields<&KillStreakEquippedInOtherSlotStateViewV2::_usedSlotLocParams>();
  is.Methods<&KillStreakEquippedInOtherSlotStateViewV2::OnEquipBtnClicked>();
}

void KillStreakEquippedInOtherSlotStateViewV2::Fill(int usedSlot) {
  _usedSlotLocParams->SetParameter("value", ToText(usedSlot));
}

ENGINE_DESCRIBE(KillStreakInfoViewV2) {
  is.Base<EquipmentBaseInfoViewV2>();
  is.Fields<&KillStreakInfoViewV2::_equippedInOtherSlotStateView>();
}

// Depends on the slot given to `Init`. Returns null if there is no kit, if that slot is empty or
// if it holds this item.
const CCItem* KillStreakInfoViewV2::EquippedInPlaceOf(const CCItem& item) const {
  const UserKit* const kit = LocalUser::KitsCtrl().SelectedKit();
  const CCItem* const inUse = kit ? kit->KillStreakSlot.GetSlotItemModel(_killStreakSlot) : nullptr;
  return inUse != &item ? inUse : nullptr;
}

std::vector<ItemCharacteristic> KillStreakInfoViewV2::Characteristics(CCItem& item) const {
  // The killstreak in use is passed for comparison, and is null if there is none to compare with.
  return GearCharacteristics::RowsWithCost(dynamic_cast<const KillStreak&>(item),
                                           dynamic_cast<const KillStreak*>(EquippedInPlaceOf(item)));
}

void KillStreakInfoViewV2::ShowState(CCItem& item) {
  EquipmentBaseInfoViewV2::ShowState(item);
  const UserKit* const kit = LocalUser::KitsCtrl().SelectedKit();
  // With one argument `IsSet` returns the number of the slot that holds the killstreak, or 0 for
  // none.
  const int usedSlot = kit ? kit->KillStreakSlot.IsSet(dynamic_cast<const KillStreak*>(&item)) : 0;
  const bool isElsewhere = usedSlot != 0 && usedSlot != _killStreakSlot;
  // Replaces the states that the base class has chosen. For example, with slot 2 on view and the
  // killstreak in slot 1, `usedSlot` is 1 and only the view for the other slot remains. With slot
  // 1 on view the numbers match, and the usual states stay.
  if (isElsewhere) SetStatesActive(false, false, false, false);
  _equippedInOtherSlotStateView->SetState(isElsewhere);
  _equippedInOtherSlotStateView->Fill(item);
  _equippedInOtherSlotStateView->Fill(usedSlot);
}

void KillStreakInfoViewV2::InitCallbacks(ItemCallbacks callbacks) {
  EquipmentBaseInfoViewV2::InitCallbacks(std::move(callbacks));
  // Passes on the stored `_callbacks`, because the parameter has been moved from.
  _equippedInOtherSlotStateView->InitCallbacks(_callbacks);
}

// --- KillStreaksWindowV2

ENGINE_DESCRIBE(KillStreaksWindowV2) {
  is.Base<EquipmentSelectWindowV2>();
  is.Fields<&KillStreaksWindow::_tabs, &KillStreaksWindow::_killstreaksPanel>();
}

void KillStreaksWindow::Open(KillStreakSlot::Slot slot, KillStreak* killStreak) {
  WindowsManagerV2* const windows = WindowsManagerV2::Instance();
  auto* const window = dynamic_cast<KillStreaksWindow*>(windows ? windows->Show(WindowType::KillStreaks) : nullptr);
  // `window` is null if there is no windows manager or it shows no such window, and the request is
  // then dropped.
  if (window) window->Init(slot, killStreak);
}

void KillStreaksWindow::Init(KillStreakSlot::Slot killStreakSlotID, KillStreak* itemToSelectOnShow) {
  _killStreakSlot = killStreakSlotID;
  Remember(itemToSelectOnShow);
}

void KillStreaksWindow::OnCreate() {
  _tabs->OnFilterHasBeenChanged.Add(this, [this](BaseFilterButtonV2& tab) {
    // Forgets the selected killstreak if it is equipped. Otherwise keeps it selected, because the player may want to
    // equip it in the other slot.
    if (LastSelected() && IsItemEquipped(*LastSelected())) Remember(nullptr);
    // The test above has to come before the slot changes, because `IsItemEquipped` looks at the
    // slot of the tab being left.
    const auto tabs = _tabs->AllTabs();
    // Slots are numbered from 1 and tabs from 0, so the tab at index 1 stands for slot 2.
    _killStreakSlot = static_cast<KillStreakSlot::Slot>(std::ranges::find(tabs, &tab) - tabs.begin() + 1);
    Fill();
  });
}

void KillStreaksWindow::OnEnable() {
  // Exists before the base class is enabled and until after it is disabled, because
  // `OnEquipBtnClicked` reaches the kit through it.
  _kit.emplace(Callback<>{this, &KillStreaksWindow::Refresh});
  EquipmentSelectWindowV2::OnEnable();
}

void KillStreaksWindow::OnDisable() {
  EquipmentSelectWindowV2::OnDisable();
  _kit.reset();
}

// Looks only at the slot on view. A killstreak in the other slot does not count as equipped here.
bool KillStreaksWindow::IsItemEquipped(const CCItem& item) const {
  const UserKit* const kit = LocalUser::KitsCtrl().SelectedKit();
  return kit && kit->KillStreakSlot.IsSet(dynamic_cast<const KillStreak*>(&item), _killStreakSlot);
}

void KillStreaksWindow::Fill() {
  const auto tabs = _tabs->AllTabs();
  _tabs->SelectTypeTab(tabs.at(_killStreakSlot - 1));
  // The panel needs the slot before an item is shown in it, since both its comparison and its
  // state depend on the slot.
  dynamic_cast<KillStreakInfoViewV2&>(*_infoView).Init(_killStreakSlot);
  std::vector<CCItem*> listed;
  for (const auto& killStreak : ShopManager::Instance().KillStreaks) listed.push_back(killStreak.get());
  FillItemsList(listed, {});
  ScrollToSelectedItem();
}

bool KillStreaksWindow::SelectTutorialItem() {
  // The second entry has index 1, so the list needs at least two.
  if (ViewItems().size() < 2) return false;
  SelectItem(*ViewItems()[1], false);
  return true;
}

void KillStreaksWindow::OnBuyBtnClicked(CCItem& item) {
  ShopManager::Instance().BuyKillStreak(dynamic_cast<KillStreak&>(item), _killStreakSlot);
}

void KillStreaksWindow::OnEquipBtnClicked(CCItem& item) {
  if (!_kit || !_kit->Kit()) return;
  auto& slots = _kit->Kit()->KillStreakSlot;
  auto* const killStreak = dynamic_cast<KillStreak*>(&item);
  // Tests both slots, not only the one on view, so a killstreak is never set twice. Nothing is
  // refreshed here, because the watch reports the kit's events to `Refresh`.
  if (slots.IsSet(killStreak) == KillStreakSlot::None) return slots.Set(killStreak, _killStreakSlot, false);
  PopupManagerV2::Instance().Show<KillStreaksSlotErrorPopup>();
}

void KillStreaksWindow::OnUpgradeBtnClicked(CCItem& item) {
  auto& killStreak = dynamic_cast<KillStreak&>(item);
  // An upgrade that is not possible now opens no popup.
  if (!killStreak.CanBeUpgradedToNextLevel()) return;
  auto* const popup = PopupManagerV2::Instance().Show<UpgradePopup_KillstreakV2>();
  if (popup) popup->Fill(killStreak.Upgrade.Get(), _killStreakSlot);
}

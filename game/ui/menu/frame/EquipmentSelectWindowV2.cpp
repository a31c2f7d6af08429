/*
 * Keeps a list of item cards and an info panel on the same item. Filling the list wires the
 * panel's buttons, then picks the equipped card, or else the first, and sends it through
 * SelectItem. SelectItem remembers the card and fills the panel. Enabling the window again runs
 * the same path with the remembered card.
 */
#include "game/ui/menu/frame/EquipmentSelectWindowV2.h"

using namespace engine;
using Window = EquipmentSelectWindowV2;

ENGINE_DESCRIBE(EquipmentSelectWindowV2) {
  is.Base<ItemsListWindowBaseV2>();
  is.Fields<&Window::_infoView>();
}

void Window::Init() {
  // The exchange returns the old flag, so the callbacks are registered on the first fill only.
  if (std::exchange(_isInited, true)) return;
  _infoView->InitCallbacks({
      .onBuy = {this, &Window::OnBuyBtnClicked},
      .onCraft = {this, &Window::OnCraftBtnClicked},
      .onUpgrade = {this, &Window::OnUpgradeBtnClicked},
      .onEquip = {this, &Window::OnEquipBtnClicked},
      .onInChests = {this, &Window::OnInChestsClicked},
      .onInBank = {this, &Window::OnInBankClicked},
      .onInSeason = {this, &Window::OnInSeasonBtnClicked},
      .onInEvent = {this, &Window::OnInEventBtnClicked},
      .onInGacha = {this, &Window::OnInGachaBtnClicked},
      .onBuyByRealMoney = {this, &Window::OnBuyByRealMoneyClicked},
      .isItemEquipped = [window = Ref(this)](const CCItem& item) { return window && window->IsItemEquipped(item); },
  });
}

Window::Card* Window::FillItemsList(const std::vector<CCItem*>& items, Callback<Card&> onItemClickedHandler) {
  Init();
  Card* const equipped = ItemsListWindowBaseV2::FillItemsList(items, std::move(onItemClickedHandler));
  if (!ViewItems().empty()) _lastSelectedItem = equipped ? equipped : ViewItems().front().Get();
  if (_lastSelectedItem) SelectItem(*_lastSelectedItem, true);
  return equipped;
}

void Window::SelectItem(Card& itemToSelect, bool firstSelection) {
  ItemsListWindowBaseV2::SelectItem(itemToSelect, firstSelection);
  _lastSelectedItem = &itemToSelect;
  // A card without item data leaves the panel as it was.
  if (CCItem* const item = itemToSelect.ItemData()) _infoView->Fill(*item);
}

void Window::OnEnable() {
  NeedsReposition() ? Reposition(true) : ScrollToViewItem(_lastSelectedItem.Get());
  // Selecting the card again refills the panel, so it shows the item's present state.
  if (_lastSelectedItem) SelectItem(*_lastSelectedItem, false);
}

#include "game/ui/menu/items/EquipmentSelectWindowV2.h"

#include "game/profile/items/ItemFamilies.h"
#include "game/profile/user/Inventory.h"
#include "game/ui/menu/items/ItemDetours.h"
#include "game/ui/menu/viewer/ItemShowcase.h"

using namespace engine;
using Window = EquipmentSelectWindowV2;

ENGINE_DESCRIBE(EquipmentSelectWindowV2) {
  is.Base<ItemsListWindowBaseV2>();
  is.Fields<&Window::_infoView, &Window::_showcase>();
}

void Window::Init() {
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
      .onTakeOff = {this, &Window::OnTakeOffBtnClicked},
      .onBuyByRealMoney = {this, &Window::OnBuyByRealMoneyClicked},
      .isItemEquipped = [window = Ref(this)](const CCItem& item) { return window && window->IsItemEquipped(item); },
  });
}

Window::Card* Window::FillItemsList(const std::vector<CCItem*>& items, Callback<Card&> onItemClickedHandler) {
  Init();
  Card* const equipped = ItemsListWindowBaseV2::FillItemsList(items, std::move(onItemClickedHandler));
  if (ViewItems().empty()) return nullptr;
  Card* const last = FindLastSelected();
  SelectItem(last ? *last : equipped ? *equipped : *ViewItems().front(), true);
  return equipped;
}

// An item that was upgraded meanwhile is found as what it has become.
Window::Card* Window::FindLastSelected() const {
  const auto* const upgradable = dynamic_cast<const IUpgradableCCItem*>(_lastSelectedItem.Get());
  for (const Ref<Card>& card : ViewItems()) {
    if (card->ItemModel() == _lastSelectedItem) return card.Get();
    const auto* const item = upgradable ? dynamic_cast<const IUpgradableCCItem*>(card->ItemModel()) : nullptr;
    if (item && item->UpgradeID != 0 && item->UpgradeID == upgradable->UpgradeID) return card.Get();
  }
  return nullptr;
}

void Window::SelectItem(Card& itemToSelect, bool firstSelection) {
  ItemsListWindowBaseV2::SelectItem(itemToSelect, firstSelection);
  CCItem* const item = itemToSelect.ItemModel();
  _lastSelectedItem = item;
  if (!item) return;
  _infoView->Fill(*item);
  ShowModel(*item);
}

void Window::ShowModel(CCItem& item) {
  if (_showcase) _showcase->Show(item);
}

void Window::Remember(CCItem* item) {
  _lastSelectedItem = item;
}

CCItem* Window::LastSelected() const {
  return _lastSelectedItem.Get();
}

void Window::Refresh() {
  UpdateItems();
  _infoView->Refill();
}

void Window::OnEnable() {
  Inventory::OnLoad.Add(this, &Window::Fill);
  Inventory& inventory = Inventory::Instance();
  inventory.OnAddedSomeItem.Add(this, [this](CCItem&) { Refresh(); });
  inventory.OnItemTimerEnd.Add(this, [this](CCItem&) { Refresh(); });
  inventory.OnBlueprintItemAdded.Add(this, [this](Blueprint&) { Refresh(); });
  Fill();
  ScrollToSelectedItem();
}

void Window::OnDisable() {
  Inventory::OnLoad.RemoveReceiver(*this);
  Inventory& inventory = Inventory::Instance();
  inventory.OnAddedSomeItem.RemoveReceiver(*this);
  inventory.OnItemTimerEnd.RemoveReceiver(*this);
  inventory.OnBlueprintItemAdded.RemoveReceiver(*this);
}

// --- the panel's buttons

void Window::OnEquipBtnClicked(CCItem& item) {
  item.EquipToLocalUser(false);
}

void Window::OnCraftBtnClicked(CCItem& item) {
  ItemDetours::Craft(item);
}

void Window::OnInChestsClicked(CCItem& item) {
  ItemDetours::ShowChests(item);
}

void Window::OnInBankClicked(CCItem& item) {
  ItemDetours::ShowBank(item);
}

void Window::OnInSeasonBtnClicked(CCItem& item) {
  ItemDetours::ShowSeason(item);
}

void Window::OnInEventBtnClicked(CCItem& item) {
  ItemDetours::ShowEvent(item);
}

void Window::OnInGachaBtnClicked(CCItem& item) {
  ItemDetours::ShowGacha(item);
}

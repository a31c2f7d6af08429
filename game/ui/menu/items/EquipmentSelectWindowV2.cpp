#include "game/ui/menu/items/EquipmentSelectWindowV2.h"

#include "engine/ui/Theme.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/KillStreak.h"
#include "game/profile/items/Weapon.h"
#include "game/profile/items/Wear.h"
#include "game/profile/user/Inventory.h"
#include "game/tutorial/TutorialFlow.h"
#include "game/ui/menu/items/ItemInChestPanel.h"
#include "game/ui/menu/items/ItemSources.h"
#include "game/ui/menu/items/StoreCheckout.h"
#include "game/ui/menu/viewer/ItemShowcase.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/UpgradesNotificationsManager.h"
#include "game/uikit/popups/ItemRewardPopups.h"

using namespace engine;
using Window = EquipmentSelectWindowV2;

namespace {

// Calls `visit` with each event that changes the cards or the panel.
void ForEachChange(const auto& visit) {
  Inventory& inventory = Inventory::Instance();
  visit(inventory.OnAddedSomeItem);
  visit(inventory.OnItemTimerEnd);
  visit(inventory.OnBlueprintItemAdded);
  visit(ShopManager::Instance().OnBlueprintCraftRequestDone);
}

void ForEachPurchase(const auto& visit) {
  ShopManager& shop = ShopManager::Instance();
  visit(shop.OnBuyWeaponRequestDone);
  visit(shop.OnBuyWearRequestDone);
  visit(shop.OnBuyKillStreakRequestDone);
  visit(shop.OnBuyWeaponPartRequestDone);
}

void ForEachUpgrade(const auto& visit) {
  ShopUpgradesManager& upgrades = ShopManager::Instance().UpgradesManager;
  visit(upgrades.OnBuyWeaponUpgradeRequestDone);
  visit(upgrades.OnBuyWearUpgradeRequestDone);
  visit(upgrades.OnBuyKillStreakUpgradeRequestDone);
}

}  // namespace

ENGINE_DESCRIBE(EquipmentSelectWindowV2) {
  is.Base<ItemsListWindowBaseV2>();
  is.Fields<&Window::_infoView, &Window::_showcase>();
}

void Window::Init() {
  if (std::exchange(_isInited, true)) return;
  _infoView->InitCallbacks({
      .onBuy = {this, &Window::OnBuyBtnClicked},
      .onCraft = {this, &Window::OnCraftBtnClicked},
      .onUpgrade = {this,
                    [this](CCItem& item) {
                      UpgradesNotificationsManager::RemoveInspectedUpgrade(item);
                      UpdateItems();
                      OnUpgradeBtnClicked(item);
                    }},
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
  if (StartsWithoutItem()) return equipped;
  Card* const last = FindLastSelected();
  SelectItem(last ? *last : equipped ? *equipped : *ViewItems().front(), true);
  return equipped;
}

// Returns the card of the last selected item. If the item was upgraded meanwhile, returns the card of its new level.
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

void Window::Preload() {
  WindowBaseV2::Preload();
  ItemInChestPanel::Preload();
}

void Window::OnEnable() {
  ForEachChange([this](auto& event) { event.Add(this, [this](auto&&...) { Refresh(); }); });
  ForEachUpgrade([this](auto& event) { event.Add(this, &Window::OnUpgraded); });
  ForEachPurchase([this](auto& event) {
    event.Add(this, [](CCItem& item, bool isBought) {
      if (isBought && !ShopManager::Instance().IsHandingOutSet())
        PopupManagerV2::Instance().Show<BuyedItemRewardPopup>()->Fill(item);
    });
  });
  ShopManager::Instance().OnBlueprintCraftRequestDone.Add(this, [this](Blueprint& blueprint) {
    PopupManagerV2::Instance().Show<BuyedItemRewardPopup>()->Fill(*blueprint.ContainedItem);
    Theme::OnSound("craft", *this);  // played instead of the sound of a purchase
  });
  Inventory::OnLoad.Add(this, &Window::Fill);
  Fill();
  ScrollToSelectedItem();
}

void Window::OnDisable() {
  const auto leave = [this](auto& event) { event.RemoveReceiver(*this); };
  ForEachChange(leave);
  ForEachUpgrade(leave);
  ForEachPurchase(leave);
  leave(Inventory::OnLoad);
}

// Fills the list again, because each level of an upgrade is an item of its own.
void Window::OnUpgraded(const BoughtUpgrade& bought) {
  Fill();
  if (!bought.success || bought.level->IsInProgress()) return;
  if (TutorialFlow::IsTutorialActive) return Theme::OnSound("upgrade", *this);  // the tutorial shows its own message
  PopupManagerV2::Instance().Show<CompleteUpgradePopup>()->Fill(*bought.level->RewardShopItem);
}

// --- the panel's buttons

void Window::OnEquipBtnClicked(CCItem& item) {
  item.EquipToLocalUser(false);
}

void Window::OnCraftBtnClicked(CCItem& item) {
  ItemSources::Craft(item);
}

void Window::OnInChestsClicked(CCItem& item) {
  ItemSources::ShowChests(item);
}

void Window::OnInBankClicked(CCItem& item) {
  ItemSources::ShowBank(item);
}

void Window::OnInSeasonBtnClicked(CCItem& item) {
  ItemSources::ShowSeason(item);
}

void Window::OnInEventBtnClicked(CCItem& item) {
  ItemSources::ShowEvent(item);
}

void Window::OnInGachaBtnClicked(CCItem& item) {
  ItemSources::ShowGacha(item);
}

void Window::OnBuyByRealMoneyClicked(const std::string& productId) {
  StoreCheckout::Buy(productId);
}

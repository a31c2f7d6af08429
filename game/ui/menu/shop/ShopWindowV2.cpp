/*
 * Keeps the shop window on a tab that has something to sell and redraws it when the offers may
 * have changed. Events of the store, the inventory and the bank all end in Refresh, which updates
 * the tab buttons, leaves an active tab that has run out of offers, then refills the active one.
 * Opening the window takes the first two steps in the same order. Tab buttons and code both switch
 * tabs through ShowTab, so the sales badge is cleared either way.
 */
#include "game/ui/menu/shop/ShopWindowV2.h"

#include "engine/ui/Toggle.h"
#include "game/profile/user/Inventory.h"
#include "game/shop/BankManager.h"
#include "game/shop/store/InAppPurchasesManager.h"
#include "game/ui/menu/frame/WindowsManagerV2.h"
#include "game/ui/menu/shop/ShopTabs.h"
#include "game/uikit/views/Backgrounds.h"
#include "game/uikit/views/SmallNotificationViewV2.h"

using namespace engine;

ENGINE_DESCRIBE(ShopWindowV2) {
  is.Base<TabsWindowBaseV2>();
  is.Fields<&ShopWindowV2::_salesNotification>();
}

void ShopWindowV2::Show(BankSetPack& pack) {
  const auto open = [&pack](WindowBaseV2& window) {
    auto& shop = dynamic_cast<ShopWindowV2&>(window);
    BankSetsTab* tab = shop.GetTab<PacksTabV2>();
    if (pack.Layout == BankSetPack::LayerType::Banner) tab = shop.GetTab<SalesTab>();
    // The pack has to be handed over before ShowTab, because the tab opens the popup when it is
    // shown next.
    tab->OpenBankSetPackOnShow(&pack);
    shop.ShowTab(tab);
  };
  if (WindowsManagerV2* const windows = WindowsManagerV2::Instance()) windows->Show(WindowType::Shop, {&pack, open});
}

std::vector<BaseShopTabV2*> ShopWindowV2::AllTabs() const {
  return Owner().GetComponentsInChildren<BaseShopTabV2>(true);
}

void ShopWindowV2::Preload() {
  PreloadBackdrop("Dusk");
  BankManager& bank = BankManager::Instance();
  for (BankSetPack* pack : bank.GetAvailableBankSetPack()) pack->ShopIco().Sprite();
  const auto preload = [](const auto&... lists) {
    const auto each = [](const auto& offers) {
      for (const auto& offer : offers) offer->Ico().Sprite();
    };
    (each(lists), ...);
  };
  preload(bank.VCurPacks, bank.RCurPacks, bank.PVPCurrencyPacks, bank.CurExchangePacks, bank.Premiums);
}

void ShopWindowV2::OnCreate() {
  for (BaseShopTabV2* tab : AllTabs()) {
    tab->SetContentState(false);
    tab->Button().OnChanged.Add(this, [this, tab](bool isOn) {
      // Reacts only to a button that is switched on while another tab is active, so a signal for
      // the tab already shown does not show it again.
      if (isOn && ActiveTab() != tab) ShowTab(tab);
    });
  }
  InAppPurchasesManager& store = InAppPurchasesManager::Instance();
  store.OnInitializationCompletedEvent.Add(this, &ShopWindowV2::Refresh);
  store.OnPurchaseCompletedEvent.Add(this, [this](const std::string&) { Refresh(); });
  Inventory::OnLoad.Add(this, &ShopWindowV2::Refresh);
  BankManager& bank = BankManager::Instance();
  bank.OnUniqueSetPacksListChangedEvent.Add(this, &ShopWindowV2::Refresh);
  bank.OnBuyPremiumRequestDone.Add(this, [this](BankPremium&, bool) { Refresh(); });
}

void ShopWindowV2::OnEnable() {
  UpdateTabButtonsView();
  TabsWindowBaseV2::OnEnable();
  ShowTabWithOffers();
}

void ShopWindowV2::ShowTabWithOffers() {
  const auto hasOffers = [](const BaseShopTabV2* tab) { return tab && tab->HaveAnyItemsToSell(); };
  // The cast gives null if no tab is active, and hasOffers counts null as a tab without offers, so
  // the search below runs. If no tab has offers, the active tab stays as it is.
  if (hasOffers(dynamic_cast<BaseShopTabV2*>(ActiveTab()))) return;
  const std::vector<BaseShopTabV2*> tabs = AllTabs();
  const auto found = std::ranges::find_if(tabs, hasOffers);
  if (found != tabs.end()) ShowTab(*found);
}

void ShopWindowV2::UpdateTabButtonsView() {
  for (const BaseShopTabV2* tab : AllTabs()) tab->Button().Owner().SetActive(tab->HaveAnyItemsToSell());
}

void ShopWindowV2::ShowTab(TabViewBaseV2* tab) {
  if (dynamic_cast<SalesTab*>(tab)) _salesNotification->SetCount(0);
  TabsWindowBaseV2::ShowTab(tab);
}

void ShopWindowV2::FillSalesNotification() {
  // The exchange stands first so that the flag is set even if the sales tab is already active. The
  // badge is then not filled by a later window either, since the flag is static.
  if (std::exchange(ShopWndShowed, true) || dynamic_cast<SalesTab*>(ActiveTab())) return;
  const std::vector<BankSetPack*> packs = GetTab<SalesTab>()->Packs();
  _salesNotification->SetCount(static_cast<int>(std::ranges::count_if(packs, &BankSetPack::IsTemp)));
}

void ShopWindowV2::Refresh() {
  // The events can also arrive while the window is inactive. Nothing is lost then, because
  // OnEnable brings the buttons and the choice of tab up to date.
  if (!Owner().IsActive()) return;
  UpdateTabButtonsView();
  ShowTabWithOffers();  // the active tab may have lost its last offer
  if (auto* const tab = dynamic_cast<BaseShopTabV2*>(ActiveTab())) tab->Refresh();
}

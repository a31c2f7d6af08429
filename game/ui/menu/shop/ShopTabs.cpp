/*
 * Fills the tabs of the shop with cards. Selecting a tab runs SetState, which goes through Refresh
 * to the tab's own Fill. Fill reads the offers from BankManager each time, so a refresh shows
 * their current state. The two tabs with set packs share BankSetsTab::Fill and differ in Packs,
 * which divides the available packs by layout so that none appears in both.
 */
#include "game/ui/menu/shop/ShopTabs.h"

#include "engine/ui/Toggle.h"
#include "game/profile/user/LocalUser.h"
#include "game/profile/user/LocalUserPremiumData.h"
#include "game/shop/BankManager.h"
#include "game/ui/menu/shop/BankSetPopups.h"
#include "game/ui/menu/shop/BankSetView.h"
#include "game/ui/menu/shop/OfferViews.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/views/TimerPanelV2.h"

using namespace engine;

namespace {

// Keeps the order of the bank's list. The pointers are borrowed from that list, so use them at
// once and do not store them.
template <class Offer>
std::vector<Offer*> Enabled(const BankManager::List<Offer>& offers) {
  std::vector<Offer*> enabled;
  for (const auto& offer : offers) {
    if (offer->Enabled) enabled.push_back(offer.get());
  }
  return enabled;
}

// The type of the offer selects the Fill overload of the card, so a new kind of offer needs an
// overload there.
template <class Offer>
void FillCards(const ListOf<BaseShopTabItemViewV2>& grid, const std::vector<Offer*>& offers) {
  FillList(grid, static_cast<int>(offers.size()),
           [&](int index, BaseShopTabItemViewV2& card) { card.Fill(*offers[index]); });
}

}  // namespace

// --- BaseShopTabV2 and OffersTabV2

ENGINE_DESCRIBE(BaseShopTabV2) {
  is.Base<TabViewBaseV2>();
  is.Fields<&BaseShopTabV2::_button>();
}
ENGINE_DESCRIBE(OffersTabV2) {
  is.Base<BaseShopTabV2>();
  is.Fields<&OffersTabV2::_grid>();
}

void BaseShopTabV2::SetState(bool active) {
  TabViewBaseV2::SetState(active);
  // This has to be set before Refresh, which does nothing while the tab counts as hidden.
  _isShown = active;
  _button->SetOnQuietly(active);
  Refresh();
}

void BaseShopTabV2::Refresh() {
  // A hidden tab is skipped without loss, because it is filled when it is next selected.
  if (_isShown) Fill();
}

// --- currencies

ENGINE_DESCRIBE(CreditsTabV2) {
  is.Base<OffersTabV2>();
}
ENGINE_DESCRIBE(GoldTabV2) {
  is.Base<OffersTabV2>();
}
ENGINE_DESCRIBE(KeysTab) {
  is.Base<OffersTabV2>();
}

bool CreditsTabV2::HaveAnyItemsToSell() const {
  const BankManager& bank = BankManager::Instance();
  // Counts the packs without looking at `Enabled`, just as Fill below shows them without that
  // filter.
  return !bank.CurExchangePacks.empty() || !bank.VCurPacks.empty();
}

void CreditsTabV2::Fill() {
  const BankManager& bank = BankManager::Instance();
  const auto& forGold = bank.CurExchangePacks;
  const auto& forMoney = bank.VCurPacks;
  FillList(_grid, static_cast<int>(forGold.size() + forMoney.size()), [&](size_t index, BaseShopTabItemViewV2& card) {
    // Packs from the first list come first, and the rest of the index counts into the second. With
    // 3 and 4 packs there are 7 cards, and index 4 is the second pack for money.
    index < forGold.size() ? card.Fill(*forGold[index]) : card.Fill(*forMoney[index - forGold.size()]);
  });
}

bool GoldTabV2::HaveAnyItemsToSell() const {
  // Uses the same filter as Fill, so the tab does not claim to have offers and then show an empty
  // grid.
  return !Enabled(BankManager::Instance().RCurPacks).empty();
}

void GoldTabV2::Fill() {
  FillCards(_grid, Enabled(BankManager::Instance().RCurPacks));
}

bool KeysTab::HaveAnyItemsToSell() const {
  return !Enabled(BankManager::Instance().PVPCurrencyPacks).empty();
}

void KeysTab::Fill() {
  FillCards(_grid, Enabled(BankManager::Instance().PVPCurrencyPacks));
}

// --- PremiumstTabV2

ENGINE_DESCRIBE(PremiumstTabV2) {
  is.Base<OffersTabV2>();
  is.Fields<&PremiumstTabV2::_premTimerPanel, &PremiumstTabV2::_premDisabledLocLabelObj>();
}

bool PremiumstTabV2::HaveAnyItemsToSell() const {
  return !Enabled(BankManager::Instance().Premiums).empty();
}

void PremiumstTabV2::OnEnable() {
  // Once the premium time has run out, Refresh replaces the timer with the notice. Going through
  // Refresh and not Fill leaves a hidden tab alone.
  _premTimerPanel->SetEndHandler({this, &PremiumstTabV2::Refresh});
}

void PremiumstTabV2::Fill() {
  FillCards(_grid, Enabled(BankManager::Instance().Premiums));
  const bool isActive = LocalUser::PremiumData().IsRentActive();
  // Exactly one of the timer and the notice is visible.
  _premTimerPanel->Owner().SetActive(isActive);
  _premDisabledLocLabelObj->SetActive(!isActive);
  _premTimerPanel->Init(&LocalUser::PremiumData());
}

// --- tabs with set packs

ENGINE_DESCRIBE(BankSetsTab) {
  is.Base<BaseShopTabV2>();
  is.Fields<&BankSetsTab::_grid>();
}
ENGINE_DESCRIBE(PacksTabV2) {
  is.Base<BankSetsTab>();
}
ENGINE_DESCRIBE(SalesTab) {
  is.Base<BankSetsTab>();
}

void BankSetsTab::Fill() {
  const auto show = [](BankSetPack& pack) { BankSetPopupV2::Show(PopupType::BankSetsPopup, pack); };
  const std::vector<BankSetPack*> packs = Packs();
  FillList(_grid, static_cast<int>(packs.size()), [&](int index, BankSetView& card) {
    // `show` is captured by copy because the callback outlives this method. The pack is read from
    // the clicked card, so a card that was filled again opens its current pack.
    card.InitCallbacks({this, [show](BankSetView& clicked) { show(*clicked.Pack()); }});
    card.Fill(*packs[index]);
  });
  // Takes the request and clears it in one step, so the popup opens once and not again at each
  // refresh. A pack that is not among this tab's packs is not opened, and the request is dropped.
  const Ref<BankSetPack> wanted = std::exchange(_packToOpen, nullptr);
  if (wanted && std::ranges::find(packs, wanted.Get()) != packs.end()) show(*wanted);
}

std::vector<BankSetPack*> PacksTabV2::Packs() const {
  std::vector<BankSetPack*> packs = BankManager::Instance().GetAvailableBankSetPack();
  std::erase_if(packs, [](const BankSetPack* pack) { return pack->Layout == BankSetPack::LayerType::Banner; });
  // Packs with the same order keep the sequence in which the bank returned them.
  std::ranges::stable_sort(packs, {}, &BankSetPack::Order);
  return packs;
}

std::vector<BankSetPack*> SalesTab::Packs() const {
  std::vector<BankSetPack*> packs = BankManager::Instance().GetAvailableBankSetPack();
  std::erase_if(packs, [](const BankSetPack* pack) { return pack->Layout != BankSetPack::LayerType::Banner; });
  // False sorts before true, so temporary packs come first, and among them the one that ends
  // soonest. Temporary packs with 3,600 and 600 seconds left and a permanent one are shown as 600,
  // 3,600, permanent.
  std::ranges::stable_sort(
      packs, {}, [](const BankSetPack* pack) { return std::pair(!pack->IsTemp(), pack->AvailabilitySecLeft()); });
  return packs;
}

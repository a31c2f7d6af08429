#include "game/ui/menu/chests/BlackMarketWindowV2.h"

#include <algorithm>

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/platform/ADSManager.h"
#include "game/profile/catalogue/ShopCostHelper.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Chests.h"
#include "game/profile/items/DurationManager.h"
#include "game/profile/user/Inventory.h"
#include "game/shop/chests/ShopChestsManager.h"
#include "game/ui/menu/chests/ChestInfoPopupV2.h"
#include "game/ui/menu/chests/ChestOpeningWindowV2.h"
#include "game/ui/menu/shop/OfferViews.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/UIUtils.h"
#include "game/uikit/views/BigPriceViewV2.h"
#include "game/uikit/views/RewardLook.h"
#include "game/uikit/views/TimerPanelV2.h"

using namespace engine;
using ChestCard = BlackMarketChestItemViewV2;
using MarketWindow = BlackMarketWindowV2;

namespace {

bool IsHoliday(ChestType type) {
  return type == ChestType::CHEST_TYPE_HOLLIDAY || type == ChestType::CHEST_TYPE_HOLLIDAY_X3;
}

bool IsUsual(ChestType type) {
  using enum ChestType;
  return type == COMMON || type == RARE || type == LEGENDARY || type == ELITE;
}

}  // namespace

// --- BlackMarketChestItemViewV2

ENGINE_DESCRIBE(BlackMarketChestItemViewV2) {
  is.Fields<&ChestCard::_chestSprite, &ChestCard::_caseBackground, &ChestCard::_nameLocLabel, &ChestCard::_descLocLabel,
            &ChestCard::_contentLocLabel, &ChestCard::_priceView, &ChestCard::_salePanelView,
            &ChestCard::_openByVideoBtnGO, &ChestCard::_eventGo, &ChestCard::_openByVideoTimer>();
  is.Methods<&ChestCard::OnBuyBtnClicked, &ChestCard::OnClickInfo, &ChestCard::OnOpenByVideoBtnClicked>();
}

void ChestCard::Fill(ShopChest& chest) {
  _chest = &chest;
  const RewardLook look = LookOf(chest.Type);
  _nameLocLabel->SetTerm(look.name);
  _descLocLabel->SetTerm(BaseChest::GetDescTerm(chest.Type));
  _contentLocLabel->SetTerm(BaseChest::GetRewardCountTerm(chest.Type));
  _chestSprite->SetSprite(look.picture);
  _caseBackground->SetColor(UIUtils::GetChestTypeColor(chest.Type).WithAlpha(0.5f));
  _priceView->FillWithInGameCurrency(chest.Cost, false, true);
  _salePanelView->Fill(chest.Discount, chest.IsHit ? PopularityType::Hit : PopularityType::Simple);
  _eventGo->SetActive(IsHoliday(chest.Type));
  SetOpenWithVideoChest(nullptr);
}

ShopChest* ChestCard::ChestModel() const {
  return _chest.Get();
}

void ChestCard::SetOpenWithVideoChest(InventoryChest* videoChest) {
  const bool isOffered = videoChest && ADSManager::HaveAds(ADSType::VideoChest);
  const bool isWaiting = isOffered && videoChest->IsUnlockingInProgress();
  _openByVideoBtnGO->SetActive(isOffered && !isWaiting);
  _openByVideoTimer->Owner().SetActive(isWaiting);
  if (!isWaiting) return;
  _openByVideoTimer->Init(videoChest);
  _openByVideoTimer->UpdateTimer();
}

void ChestCard::OnBuyBtnClicked() {
  if (_chest) _callbacks.onBuy(*_chest);
}

void ChestCard::OnClickInfo() {
  if (_chest) _callbacks.onInfo(*_chest);
}

// --- BlackMarketWindowV2

ENGINE_DESCRIBE(BlackMarketWindowV2) {
  is.Base<WindowBaseV2>();
  is.Fields<&MarketWindow::_grid, &MarketWindow::_gridX3>();
}

void MarketWindow::OnEnable() {
  DurationManager::Instance().OnTick.Add(this, &MarketWindow::DurationManager_OnTick);
  DurationManager::Instance().OnEnd.Add(this, &MarketWindow::DurationManager_OnTick);
  ADSManager::OnAdsLoaded.Add(this, &MarketWindow::UpdateFreeChest);
  Fill();
}

void MarketWindow::OnDisable() {
  ADSManager::OnAdsLoaded.RemoveReceiver(*this);
  if (DurationManager::HasInstance()) {
    DurationManager::Instance().OnTick.RemoveReceiver(*this);
    DurationManager::Instance().OnEnd.RemoveReceiver(*this);
  }
}

void MarketWindow::Fill() {
  std::vector<ShopChest*> usual, others;
  for (const ChestType type : ShopManager::ChestsToBuy) {
    const auto& chests = ShopManager::Instance().Chests;
    const auto sold = std::ranges::find_if(
        chests, [type](const auto& chest) { return chest->Type == type && chest->Enabled && chest->IsShop; });
    if (sold != chests.end()) (IsUsual(type) ? usual : others).push_back(sold->get());
  }
  // Sorts by currency first: credits before gold.
  const auto price = [](const ShopChest* chest) {
    return std::pair(ShopCostHelper::SelectedCurrency(chest->Cost), ShopCostHelper::GetSelectedShopPrice(chest->Cost));
  };
  std::ranges::stable_sort(usual, {}, price);
  std::ranges::stable_partition(others, [](const ShopChest* chest) { return IsHoliday(chest->Type); });
  _freeChest = nullptr;
  FillGrid(_grid, usual);
  FillGrid(_gridX3, others);
  UpdateFreeChest();
}

void MarketWindow::FillGrid(const ListOf<ChestCard>& grid, const std::vector<ShopChest*>& chests) {
  FillList(grid, static_cast<int>(chests.size()), [&](int index, ChestCard& card) {
    card.InitCallbacks({.onBuy = {this, [](ShopChest& chest) { ShopChestsManager::Instance().BuyChest(chest); }},
                        .onInfo = {this, &MarketWindow::OnBtnInfoClicked},
                        .onOpenByVideo = {this, &MarketWindow::OnOpenByVideoBtnClicked}});
    card.Fill(*chests[index]);
    if (chests[index]->Type == ChestType::COMMON) _freeChest = &card;
  });
}

void MarketWindow::UpdateFreeChest() {
  const auto& owned = Inventory::Instance().Chests();
  const auto video = std::ranges::find_if(owned, [](const auto& chest) { return chest->Type == ChestType::VIDEO; });
  if (_freeChest) _freeChest->SetOpenWithVideoChest(video == owned.end() ? nullptr : video->get());
}

void MarketWindow::DurationManager_OnTick(IItemWithDuration& sender) {
  const auto* const chest = dynamic_cast<InventoryChest*>(&sender);
  if (chest && chest->Type == ChestType::VIDEO) UpdateFreeChest();
}

void MarketWindow::OnBtnInfoClicked(ShopChest& chest) {
  if (auto* const popup = PopupManagerV2::Instance().Show<ChestInfoPopupV2>()) popup->Fill(chest);
}

void MarketWindow::OnOpenByVideoBtnClicked() {
  ADSManager::Show(
      ADSType::VideoChest,
      {&ShopChestsManager::Instance(), [](ShowResult result, const std::string& zone, const std::string& source) {
         if (result == ShowResult::Finished) {
           ShopChestsManager::Instance().OpenVideoChest(ChestType::VIDEO, zone, source);
         }
       }});
}

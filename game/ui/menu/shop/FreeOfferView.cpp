/*
 * Gives chests for watched adverts, both from a card that refreshes itself and from a popup for
 * players short of credits. Both start at EarnChest, which shows the advert and passes the zone
 * and source it reports to OpenFreeChest. WaitingChest tells both whether the player must still
 * wait for a chest of the same type, in which case the card shows a timer and the popup does not
 * appear.
 */
#include "game/ui/menu/shop/FreeOfferView.h"

#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "game/platform/ADSManager.h"
#include "game/profile/catalogue/ShopCostHelper.h"
#include "game/profile/items/ChestInfoParser.h"
#include "game/profile/items/Chests.h"
#include "game/profile/user/Inventory.h"
#include "game/shop/chests/ShopChestsManager.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/views/TimerPanelV2.h"

using namespace engine;

namespace {

void OpenFreeChest(ChestType type, const std::string& adsZone, const std::string& adsType) {
  ShopChestsManager& chests = ShopChestsManager::Instance();
  switch (type) {
    case ChestType::CHEST_TYPE_ADS_T10:
      chests.OpenFreePvpCurChest(adsZone, adsType);
      return;
    case ChestType::CHEST_TYPE_ADS_T11:
      chests.OpenFreeGCurChest(adsZone, adsType);
      return;
    case ChestType::CHEST_TYPE_ADS_T12:
      chests.OpenFreePCurChest(adsZone, adsType);
      return;
    default:
      // Also handles FREE_GOLD, the default type of the card.
      chests.OpenFreeGoldChest(adsZone, adsType);
  }
}

// Shows an advert. If the player watches it to its end, he gets the chest. Calls `onEnd` in any case.
void EarnChest(ChestType type, ADSType advert, const Callback<>& onEnd) {
  // Captures copies, because the advert ends after EarnChest has returned and its parameters are
  // gone. The receiver is the chest manager and not the view or popup that started the advert.
  const auto onShown = [=](ShowResult result, const std::string& zone, const std::string& source) {
    if (result == ShowResult::Finished) OpenFreeChest(type, zone, source);
    onEnd();
  };
  ADSManager::Show(advert, {&ShopChestsManager::Instance(), onShown});
}

// Returns the chest of this type for which the player must still wait, or null.
InventoryChest* WaitingChest(ChestType type) {
  // The inventory keeps ownership of the returned chest. If several match, the first one counts.
  for (const auto& chest : Inventory::Instance().Chests()) {
    if (chest->Type == type && chest->IsUnlockingInProgress()) return chest.get();
  }
  return nullptr;
}

}  // namespace

ENGINE_DESCRIBE(FreeOfferView) {
  using Self = FreeOfferView;
  is.Fields<&Self::_chest, &Self::_advert, &Self::_panel, &Self::_watchBtn, &Self::_timerPanel, &Self::_rewardCount>();
  is.Methods<&Self::OnWatchBtnClicked>();
}

void FreeOfferView::OnEnable() {
  StopAllRoutines();
  StartRoutine([this]() -> Routine {
    while (true) {
      // Runs at once and then every second, so the card follows changes in the adverts and in the
      // waiting time without any event.
      Fill();
      co_await WaitRealSeconds(1);
    }
  });
}

void FreeOfferView::Fill() {
  InventoryChest* const waiting = WaitingChest(_chest);
  const auto drops = ChestInfoParser::Instance().GetChestItems(_chest);
  // While a chest is waiting, the card stays visible even without an advert, because it then shows
  // the timer. Without known contents it is hidden, which also makes `drops.front()` valid below.
  const bool isOffered = !drops.empty() && (waiting || ADSManager::HaveAds(_advert));
  _panel->SetActive(isOffered);
  GetComponent<LayoutElement>()->SetIgnored(!isOffered);  // otherwise, a gap would remain before the next card
  if (!isOffered) return;
  _rewardCount->SetText(drops.front().CountInfo);
  _watchBtn->SetActive(!waiting);
  _timerPanel->Owner().SetActive(waiting);
  _timerPanel->Init(waiting);
}

void FreeOfferView::OnWatchBtnClicked() {
  EarnChest(_chest, _advert, {});
}

// --- FreeCurPopup

namespace {

// The shop opens for a player who cannot pay. If he lacks credits, this popup appears over it.
[[maybe_unused]] const bool isHooked = [] {
  // Runs during static initialisation, so the handler is registered without any popup having been
  // created.
  ShopCostHelper::OnShowAppropriateShopTab.Add([](const CurrencyInfo& missing) {
    if (missing.currency == ShopCost::Currency::VCur) FreeCurPopup::ShowIfAvailable();
  });
  return true;
}();

}  // namespace

ENGINE_DESCRIBE(FreeCurPopup) {
  is.Base<PopupInfoV2>();
  is.Fields<&FreeCurPopup::_reward>();
  is.Methods<&FreeCurPopup::OnOpenFreeCurChestBtnClicked>();
}

void FreeCurPopup::ShowIfAvailable() {
  constexpr ChestType kChest = ChestType::CHEST_TYPE_ADS_T10;
  if (!ADSManager::HaveAds(ADSType::T10) || WaitingChest(kChest)) return;
  // A popup without a known reward would have no number for COUNT, so it is not shown.
  if (!ChestInfoParser::Instance().GetChestItems(kChest).empty()) PopupManagerV2::Instance().Show<FreeCurPopup>();
}

void FreeCurPopup::OnCreate() {
  const auto drops = ChestInfoParser::Instance().GetChestItems(ChestType::CHEST_TYPE_ADS_T10);
  if (!drops.empty()) _reward->SetParameter("COUNT", drops.front().CountInfo);
}

void FreeCurPopup::OnOpenFreeCurChestBtnClicked() {
  // EarnChest calls this after an advert that was broken off too, so the popup closes even if no
  // chest was earned.
  EarnChest(ChestType::CHEST_TYPE_ADS_T10, ADSType::T10, {this, [this] { Destroy(); }});
}

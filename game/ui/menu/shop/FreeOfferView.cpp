#include "game/ui/menu/shop/FreeOfferView.h"

#include "engine/ui/Layout.h"
#include "engine/ui/Text.h"
#include "game/platform/ADSManager.h"
#include "game/profile/items/ChestInfoParser.h"
#include "game/profile/items/Chests.h"
#include "game/profile/user/Inventory.h"
#include "game/shop/chests/ShopChestsManager.h"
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
      chests.OpenFreeGoldChest(adsZone, adsType);
  }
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
      Fill();
      co_await WaitRealSeconds(1);
    }
  });
}

InventoryChest* FreeOfferView::WaitingChest() const {
  for (const auto& chest : Inventory::Instance().Chests()) {
    if (chest->Type == _chest && chest->IsUnlockingInProgress()) return chest.get();
  }
  return nullptr;
}

void FreeOfferView::Fill() {
  InventoryChest* const waiting = WaitingChest();
  const auto drops = ChestInfoParser::Instance().GetChestItems(_chest);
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
  const auto onShown = [chest = _chest](ShowResult result, const std::string& zone, const std::string& source) {
    if (result == ShowResult::Finished) OpenFreeChest(chest, zone, source);
  };
  ADSManager::Show(_advert, {&ShopChestsManager::Instance(), onShown});
}

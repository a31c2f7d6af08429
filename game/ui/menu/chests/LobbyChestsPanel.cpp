/*
 * Runs the lobby's free offers: the supply chest with its wait, gold for watching an advert, and
 * the button of the money box. The chests panel works out its buttons anew in Fill whenever
 * chests, timers, the inventory or adverts change. It keeps only the type of the supply chest on
 * display, so that a click opens what the player sees. A chest that costs an advert is requested
 * from ShopChestsManager once the advert has finished. Both components subscribe in OnEnable and
 * unsubscribe in OnDisable.
 */
#include "game/ui/menu/chests/LobbyChestsPanel.h"

#include <algorithm>

#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/platform/ADSManager.h"
#include "game/profile/items/ChestInfoParser.h"
#include "game/profile/items/Chests.h"
#include "game/profile/items/DurationManager.h"
#include "game/profile/user/Inventory.h"
#include "game/profile/user/LocalUser.h"
#include "game/shop/BankManager.h"
#include "game/ui/menu/frame/MenuLinks.h"
#include "game/uikit/views/RewardLook.h"
#include "game/uikit/views/TimerPanelV2.h"

using namespace engine;
using Panel = LobbyWindowChestsPanelV2;

namespace {

// Returns null if the player has no chest of this type. The inventory keeps the ownership, so the
// caller must not delete the result.
InventoryChest* OwnedChest(ChestType type) {
  const auto& chests = Inventory::Instance().Chests();
  const auto found = std::ranges::find_if(chests, [type](const auto& chest) { return chest->Type == type; });
  return found == chests.end() ? nullptr : found->get();
}

// A chest that the player does not own is not waiting, so the callers treat it as ready.
bool IsWaiting(ChestType type) {
  const InventoryChest* const chest = OwnedChest(type);
  return chest && chest->IsUnlockingInProgress();
}

}  // namespace

// --- LobbyWindowChestsPanelV2

ENGINE_DESCRIBE(LobbyWindowChestsPanelV2) {
  is.Fields<&Panel::_supplyChest, &Panel::_supplyTakeMark, &Panel::_adsMark, &Panel::_mainFreeGoldPanelWidget,
            &Panel::_iapPromoGO, &Panel::_freeGoldValue, &Panel::_supplyTimer, &Panel::_supplyPicture>();
  is.Methods<&Panel::OnOpenSupplyChestBtnClicked, &Panel::OnOpenFreeGoldChestBtnClicked,
             &Panel::OnOpenIapPromoBtnClicked>();
}

void Panel::OnEnable() {
  ShopChestsManager& chests = ShopChestsManager::Instance();
  // The handlers ignore the arguments, so the panel is refilled even if the event brings no
  // result.
  chests.OnVideoChestOpenedEvent.Add(this, [this](auto&&...) { Fill(); });
  chests.OnFreeGoldChestOpenedEvent.Add(this, [this](auto&&...) { Fill(); });
  chests.OnIapPromoOpenedEvent.Add(this, [this](auto&&...) { Fill(); });
  // Fires for any item with a duration, not only for chests. Without it, the timer would stay on
  // display after the wait is over, until some other event refills the panel.
  DurationManager::Instance().OnEnd.Add(this, [this](IItemWithDuration&) { Fill(); });
  Inventory::OnLoad.Add(this, &Panel::Fill);
  ADSManager::OnAdsLoaded.Add(this, &Panel::Fill);
  // Catches up with changes that happened while the panel was disabled and not subscribed.
  Fill();
}

void Panel::OnDisable() {
  ShopChestsManager& chests = ShopChestsManager::Instance();
  for (ShopChestsManager::Opened* const event :
       {&chests.OnVideoChestOpenedEvent, &chests.OnFreeGoldChestOpenedEvent, &chests.OnIapPromoOpenedEvent}) {
    event->RemoveReceiver(*this);
  }
  // The manager may already be gone when the panel is disabled, so it is asked for only if it
  // exists.
  if (DurationManager::HasInstance()) DurationManager::Instance().OnEnd.RemoveReceiver(*this);
  Inventory::OnLoad.RemoveReceiver(*this);
  ADSManager::OnAdsLoaded.RemoveReceiver(*this);
}

// Needs both the end of the wait and a loaded advert. It reads the current state at each call and
// uses nothing that Fill has stored.
bool Panel::IsFreeChestAtMarket() {
  return !IsWaiting(ChestType::VIDEO) && ADSManager::HaveAds(ADSType::VideoChest);
}

void Panel::Fill() {
  FillSupply();
  // Two adverts lead to the same free gold. Show only one of the buttons.
  const bool isGoldReady = !IsWaiting(ChestType::FREE_GOLD), isForGold = ADSManager::HaveAds(ADSType::FreeGold);
  // The wait of the FREE_GOLD chest hides both buttons. Otherwise the FreeGold advert comes first,
  // and the promo button appears only if that advert is not available.
  _mainFreeGoldPanelWidget->SetActive(isGoldReady && isForGold);
  _iapPromoGO->SetActive(isGoldReady && !isForGold && ADSManager::HaveAds(ADSType::IAPPromo));
  const auto gold = ChestInfoParser::Instance().GetChestItems(ChestType::FREE_GOLD);
  for (const Ref<LocalisedText>& label : _freeGoldValue) {
    // The amount is the count text of the first listed item. If the list is empty, the labels are
    // blanked instead of keeping an old value.
    label->SetParameter("VALUE", gold.empty() ? "" : gold.front().CountInfo);
  }
}

// Shows the next supply chest. While the player waits for it, an advert may give another one.
void Panel::FillSupply() {
  const bool isWaiting = IsWaiting(ChestType::SUPPLY);
  const bool hasAdvert =
      isWaiting && !IsWaiting(ChestType::SUPPLY_VIDEO) && ADSManager::HaveAds(ADSType::VideoSupplyChest);
  // There are three cases. A ready chest shows SUPPLY with the take mark. A waiting one with an
  // advert shows SUPPLY_VIDEO with the advert mark. A waiting one without an advert shows SUPPLY
  // with the timer.
  _currentChestType = hasAdvert ? ChestType::SUPPLY_VIDEO : ChestType::SUPPLY;
  _supplyPicture->SetSprite(LookOf(_currentChestType).picture);
  _supplyTakeMark->SetActive(!isWaiting);
  _adsMark->SetActive(hasAdvert);
  _supplyTimer->Owner().SetActive(isWaiting && !hasAdvert);
  // From here on the chest is waiting, which implies that the player owns it, so OwnedChest below
  // does not return null.
  if (!isWaiting) return;
  _supplyTimer->Init(OwnedChest(ChestType::SUPPLY));
  _supplyTimer->UpdateTimer();
}

void Panel::OnOpenSupplyChestBtnClicked() {
  if (_currentChestType == ChestType::SUPPLY) {
    // The button also works as a target while the timer runs, so a click during the wait must do
    // nothing.
    if (!IsWaiting(ChestType::SUPPLY)) ShopChestsManager::Instance().OpenVideoChest(ChestType::SUPPLY, "", "");
    return;
  }
  // The manager owns the callback, because the chest must also open if this panel is destroyed during the advert.
  ADSManager::Show(
      ADSType::VideoSupplyChest,
      {&ShopChestsManager::Instance(), [](ShowResult result, const std::string& zone, const std::string& source) {
         // An advert that was skipped or failed gives no chest.
         if (result == ShowResult::Finished) {
           ShopChestsManager::Instance().OpenVideoChest(ChestType::SUPPLY_VIDEO, zone, source);
         }
       }});
}

// The callback copies `open` and does not capture the panel, so it still works if the panel is
// destroyed during the advert. The result of `open` is ignored.
void Panel::ShowAdvert(ADSType type, bool (ShopChestsManager::*open)(const std::string&, const std::string&)) {
  ADSManager::Show(type, {&ShopChestsManager::Instance(),
                          [open](ShowResult result, const std::string& zone, const std::string& source) {
                            if (result == ShowResult::Finished) (ShopChestsManager::Instance().*open)(zone, source);
                          }});
}

void Panel::OnOpenFreeGoldChestBtnClicked() {
  ShowAdvert(ADSType::FreeGold, &ShopChestsManager::OpenFreeGoldChest);
}

void Panel::OnOpenIapPromoBtnClicked() {
  ShowAdvert(ADSType::IAPPromo, &ShopChestsManager::OpenIapPromo);
}

// --- LobbyMoneyBoxBtn

ENGINE_DESCRIBE(LobbyMoneyBoxBtn) {
  is.Fields<&LobbyMoneyBoxBtn::_button, &LobbyMoneyBoxBtn::_tex, &LobbyMoneyBoxBtn::_salesTimerPanel>();
  is.Methods<&LobbyMoneyBoxBtn::OnGetClick>();
}

void LobbyMoneyBoxBtn::OnEnable() {
  BankManager::Instance().PigInfo.OnPigPackChangedEvent.Add(this, &LobbyMoneyBoxBtn::Fill);
  LocalUser::OnTCurAmountChangedEvent.Add(this, &LobbyMoneyBoxBtn::Fill);
  LocalUser::OnInfoRefreshChangedEvent.Add(this, &LobbyMoneyBoxBtn::Fill);  // the only event of a reloaded balance
  Fill();
}

void LobbyMoneyBoxBtn::OnDisable() {
  BankManager::Instance().PigInfo.OnPigPackChangedEvent.RemoveReceiver(*this);
  LocalUser::OnTCurAmountChangedEvent.RemoveReceiver(*this);
  LocalUser::OnInfoRefreshChangedEvent.RemoveReceiver(*this);
}

void LobbyMoneyBoxBtn::Fill() {
  const PigInfo::CurrentPigInfo* const info = BankManager::Instance().PigInfo.CurrentInfo();
  const BankPigPack* const pack = info ? info->CurrentPigPack() : nullptr;
  // The button appears once the balance reaches the value of the pack: for a value of 100, it is
  // hidden at 99 and shown at 100. Without a pack it is hidden too, and the picture and timer keep
  // their old contents.
  _button->SetActive(pack && LocalUser::TCur() >= pack->Pig().Value);
  if (!pack) return;
  // The bank hands out const pointers, hence the casts here and for the timer below.
  _tex->SetSprite(const_cast<BankPigPack*>(pack)->Ico().Sprite());
  // A pack with a duration of 0 has no time limit to show.
  _salesTimerPanel->Owner().SetActive(pack->Pig().Duration > 0);
  _salesTimerPanel->Init(const_cast<PigInfo::CurrentPigInfo*>(info));
  _salesTimerPanel->UpdateTimer();
}

void LobbyMoneyBoxBtn::OnGetClick() {
  // Only leads to the shop tab; the click itself buys nothing.
  MenuLinks::ShowShopTab("GoldTabV2");
}

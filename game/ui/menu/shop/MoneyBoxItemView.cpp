/*
 * Shows the current pig pack as a box that fills with the player's TCur, and sells it through the
 * store. Three events lead to Fill, which reads everything anew, so the view keeps no copy of the
 * balance or the pack. The buy button also looks up the pack again at the click.
 */
#include "game/ui/menu/shop/MoneyBoxItemView.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/core/utils/UtilsText.h"
#include "game/profile/user/LocalUser.h"
#include "game/shop/BankManager.h"
#include "game/ui/menu/items/StoreCheckout.h"
#include "game/ui/menu/shop/OfferViews.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/views/TimerPanelV2.h"

using namespace engine;
using Box = MoneyBoxItemView;

namespace {

BankPigPack* CurrentPack() {
  BankManager& bank = BankManager::Instance();
  const PigInfo::CurrentPigInfo* const info = bank.PigInfo.CurrentInfo();
  // Tests `info` first, because there may be no current pig. The result is then null, as it is
  // when the current pack is not in PigPacks.
  const auto isCurrent = [&](const auto& pack) { return info && pack.get() == info->CurrentPigPack(); };
  const auto found = std::ranges::find_if(bank.PigPacks, isCurrent);
  return found != bank.PigPacks.end() ? found->get() : nullptr;
}

}  // namespace

ENGINE_DESCRIBE(MoneyBoxItemView) {
  is.Fields<&Box::_panel, &Box::_doneState, &Box::_title, &Box::_picture, &Box::_progressSlider, &Box::_progressLabel,
            &Box::_rewardLabel, &Box::_price, &Box::_priceGroup, &Box::_salesTimerPanel>();
  is.Methods<&Box::OnBuyBtnClicked, &Box::OnInfoBtnClicked>();
}

void Box::OnEnable() {
  BankManager::Instance().PigInfo.OnPigPackChangedEvent.Add(this, &Box::Fill);
  LocalUser::OnTCurAmountChangedEvent.Add(this, &Box::Fill);
  LocalUser::OnInfoRefreshChangedEvent.Add(this, &Box::Fill);  // the only event of a reloaded balance
  Fill();
}

void Box::OnDisable() {
  BankManager::Instance().PigInfo.OnPigPackChangedEvent.RemoveReceiver(*this);
  LocalUser::OnTCurAmountChangedEvent.RemoveReceiver(*this);
  LocalUser::OnInfoRefreshChangedEvent.RemoveReceiver(*this);
}

void Box::Fill() {
  PigInfo::CurrentPigInfo* const info = BankManager::Instance().PigInfo.CurrentInfo();
  BankPigPack* const pack = CurrentPack();
  // The price is requested only if there is a pack. If either is missing, the panel is hidden and
  // the code below, which uses `pack`, is not reached.
  _panel->SetActive(pack && _price->FillFromStore(pack->SystemName, 0));
  if (!_panel->IsActiveSelf()) return;

  const int filled = LocalUser::TCur(), full = pack->Pig().Value;
  _title->SetTerm(pack->BankPackNameTerm);
  _picture->SetSprite(pack->Ico().Sprite());
  _rewardLabel->SetText(Utils::GetMoneyFormattedStr(static_cast<int>(pack->Pig().PayoutAt(filled).RCost)));
  // The amount shown stops at the limit: 120 of 100 reads "100/100". The reward above is
  // calculated from the full 120.
  _progressLabel->SetText(Format("{0}/{1}", std::min(filled, full), full));
  // The casts keep the fraction: 50 of 200 gives 0.25, where integers would give 0. A limit of 0
  // counts as full and avoids a division by zero.
  _progressSlider->SetFillAmount(full > 0 ? std::min(1.0f, static_cast<float>(filled) / static_cast<float>(full)) : 1);
  _doneState->SetActive(filled >= full);
  _priceGroup->SetAlpha(filled > 0 ? 1 : 0.5f);  // an empty box can't be bought yet
  _salesTimerPanel->Owner().SetActive(pack->Pig().Duration > 0);
  _salesTimerPanel->Init(info);
}

// Stops the timer, because the offer must not expire during the payment.
void Box::OnBuyBtnClicked() {
  const BankPigPack* const pack = CurrentPack();
  if (!pack || LocalUser::TCur() == 0) return OnInfoBtnClicked();
  BankManager::Instance().PigInfo.StopPigTimer();
  StoreCheckout::Buy(pack->SystemName, [](bool isBought) {
    // Only a failed purchase restarts the timer. The handler captures nothing, so it does not need
    // this view to exist.
    if (!isBought) BankManager::Instance().PigInfo.StartPigTimer();
  });
}

void Box::OnInfoBtnClicked() {
  PopupManagerV2::Instance().ShowPopup(PopupType::MoneyBoxInfoPopup);
}

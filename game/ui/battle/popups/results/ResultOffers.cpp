/*
 * Fills the two panels beside the battle's rewards that concern spending and saving: premium time
 * and the money box. The premium panel chooses its offer anew whenever it is enabled and after
 * each answer to a purchase, and remembers the chosen pack for the buy button. The money box view
 * is filled once from outside with the gold of the battle, and hides itself if nothing was gained.
 */
#include "game/ui/battle/popups/results/ResultOffers.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/render/Sprite.h"
#include "engine/render/Texture.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/profile/catalogue/ShopCostHelper.h"
#include "game/profile/user/LocalUser.h"
#include "game/shop/BankManager.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/views/BigPriceViewV2.h"

using namespace engine;

// --- premium time

ENGINE_DESCRIBE(PremiumPanelManagerVosk) {
  using P = PremiumPanelManagerVosk;
  is.Fields<&P::_activePremiumPanelGO, &P::_inactivePremiumPanelGO, &P::_premiumPackNameLocLabel, &P::_price>();
  is.Methods<&P::OnBuyPremiumBtnClicked>();
}

// The panel is prepared again after a failed purchase too, because the choice depends on what the
// player can pay at that moment.
void PremiumPanelManagerVosk::OnCreate() {
  BankManager::Instance().OnBuyPremiumRequestDone.Add(this, [this](BankPremium&, bool isBought) {
    if (isBought)
      _activePremiumPanelGO->GetComponent<LocalisedText>()->SetTerm("Battlescreens/txtPremiumFromNextBattle");
    PrepareActivePanelView();
  });
}

void PremiumPanelManagerVosk::PrepareActivePanelView() {
  const auto& premiums = BankManager::Instance().Premiums;
  // The order of the list decides: the first pack that is enabled and affordable is offered.
  const auto found = std::ranges::find_if(
      premiums, [](const auto& each) { return each->Enabled && ShopCostHelper::IsEnoughMoney(each->Cost); });
  _premiumToBuy = found != premiums.end() ? found->get() : nullptr;
  _activePremiumPanelGO->SetActive(LocalUser::HavePremium());
  // At most one of the two panels is visible. A player who neither has premium nor can afford a
  // pack sees none.
  _inactivePremiumPanelGO->SetActive(_premiumToBuy && !LocalUser::HavePremium());
  // The offer is active only if there is a pack, so _premiumToBuy is not null below.
  if (!_inactivePremiumPanelGO->IsActiveSelf()) return;
  _premiumPackNameLocLabel->SetTerm(_premiumToBuy->ShortNameTerm);
  _price->FillWithInGameCurrency(_premiumToBuy->Cost, false, true);
}

void PremiumPanelManagerVosk::OnBuyPremiumBtnClicked() {
  // The outcome arrives later through OnBuyPremiumRequestDone, which refreshes the panel.
  if (_premiumToBuy) BankManager::Instance().BuyPremium(*_premiumToBuy);
}

// --- the money box

ENGINE_DESCRIBE(MoneyBoxGainView) {
  is.Fields<&MoneyBoxGainView::_picture, &MoneyBoxGainView::_gold>();
  is.Methods<&MoneyBoxGainView::OnMoneyBoxClicked>();
}

void MoneyBoxGainView::Fill(int tcur) {
  const BankManager& bank = BankManager::Instance();
  const PigInfo::CurrentPigInfo* const info = bank.PigInfo.CurrentInfo();
  // Packs are compared by address. Without a current money box nothing matches, and the view is
  // hidden below.
  const auto isCurrent = [&](const auto& pack) { return info && pack.get() == info->CurrentPigPack(); };
  const auto box = std::ranges::find_if(bank.PigPacks, isCurrent);
  // A full money box takes no more gold.
  const bool hasRoom = box != bank.PigPacks.end() && LocalUser::TCur() - tcur < (*box)->Pig().Value;
  // The room is judged by the gold before the battle: with a Value of 100, 105 gold now and 10
  // from the battle, 95 is below 100 and the payout counts. The cast drops fractions, so a payout
  // below 1 hides the view.
  const int gold = hasRoom ? static_cast<int>((*box)->Pig().PayoutAt(tcur).RCost) : 0;
  Owner().SetActive(gold > 0);
  if (gold <= 0) return;
  Sprite* const picture = (*box)->Ico().Sprite();
  _picture->SetSprite(picture);
  // The texture's memory was released for the battle. Load the texture now, while the score table still covers this
  // view.
  if (Texture* const texture = picture ? picture->GetTexture() : nullptr) texture->RequestReload();
  _gold->SetText(Format("+{0}", gold));
}

void MoneyBoxGainView::OnMoneyBoxClicked() {
  PopupManagerV2::Instance().ShowPopup(PopupType::MoneyBoxInfoPopup);
}

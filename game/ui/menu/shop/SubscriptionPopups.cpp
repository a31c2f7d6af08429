/*
 * Fills the two subscription popups from data that the caller passes in: the rewards of a
 * subscription, or its terms with the price. The price is asked from the store checkout at the
 * time of filling. The links to the legal texts open a separate info popup.
 */
#include "game/ui/menu/shop/SubscriptionPopups.h"

#include "engine/ui/Text.h"
#include "game/shop/store/SubscriptionsManager.h"
#include "game/ui/menu/items/StoreCheckout.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/popups/InfoPopup.h"
#include "game/uikit/views/ItemCardView.h"
#include "game/uikit/views/RewardLook.h"

using namespace engine;

namespace {

void ShowLegalText(const char* title, const char* text) {
  if (auto* const popup = PopupManagerV2::Instance().Show<InfoPopup>()) popup->FillWithLocalization(title, text);
}

}  // namespace

ENGINE_DESCRIBE(SubscriptionRewardPopup) {
  is.Base<PopupInfoV2>();
  is.Fields<&SubscriptionRewardPopup::_rewardsGrid>();
}

void SubscriptionRewardPopup::Fill(const SubscriptionData& sd) {
  FillList(_rewardsGrid, static_cast<int>(sd.RewardsData.size()),
           [&](int index, ItemCardView& tile) { ShowReward(tile, sd.RewardsData[index]); });
}

ENGINE_DESCRIBE(SubscriptionInfoPricePopup) {
  using Self = SubscriptionInfoPricePopup;
  is.Base<PopupInfoV2>();
  is.Fields<&Self::_descriptionLabel>();
  is.Methods<&Self::OnSubscribeBtnClicked, &Self::OnPrivatPoicyBtnClick, &Self::OnTermOfUseBtnClick>();
}

void SubscriptionInfoPricePopup::Fill(const std::string& sn) {
  // The subscription's name is part of the term, so each one needs its own text: "abc" gives
  // "Popups/txtSubscriptionInfoPopupPriceDesc_abc".
  _descriptionLabel->SetTerm("Popups/txtSubscriptionInfoPopupPriceDesc_" + sn);
  // If the checkout has no price, the text is shown with an empty PRICE.
  _descriptionLabel->SetParameter("PRICE", StoreCheckout::PriceOf(sn).value_or(""));
}

void SubscriptionInfoPricePopup::OnPrivatPoicyBtnClick() {
  ShowLegalText("Startup/btnPrivacy", "Startup/txtPrivacyPolicy");
}

void SubscriptionInfoPricePopup::OnTermOfUseBtnClick() {
  ShowLegalText("Startup/btnTermsOfUse", "Startup/txtTermsOfUse");
}

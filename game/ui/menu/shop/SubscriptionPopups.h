/*
 * Declares the popups for a subscription's rewards and for its terms. Each has to be filled by the
 * caller once it is shown, and neither buys anything itself: the choice travels back as the
 * closing result.
 */
#pragma once

#include <string>

#include "engine/ui/List.h"
#include "game/uikit/PopupInfoV2.h"

class ItemCardView;
struct SubscriptionData;

namespace engine {
class LocalisedText;
}

// Lists today's rewards of a subscription.
class SubscriptionRewardPopup : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::SubscriptionRewardPopup;

  void Fill(const SubscriptionData& sd);
  void OnCloseBtnClicked() override { Destroy(); }
  static void Describe(engine::ClassBuilder<SubscriptionRewardPopup>& is);

 private:
  engine::ListOf<ItemCardView> _rewardsGrid;
};

// The terms of a subscription. The caller starts the purchase if the popup closes with SUBSCRIBE_CLOSING_RESULT.
class SubscriptionInfoPricePopup : public PopupInfoV2 {
 public:
  static constexpr PopupType kType = PopupType::SubscriptionInfoPricePopup;
  // Listeners compare the closing result with this string, so both sides have to use the constant.
  static constexpr const char* SUBSCRIBE_CLOSING_RESULT = "Subscribe";

  void Fill(const std::string& sn);
  void OnSubscribeBtnClicked() { Destroy(SUBSCRIBE_CLOSING_RESULT); }
  void OnPrivatPoicyBtnClick();
  void OnTermOfUseBtnClick();
  // Closes without the subscribe result, so a listener that checks for it starts no purchase.
  void OnCloseBtnClicked() override { Destroy(); }
  static void Describe(engine::ClassBuilder<SubscriptionInfoPricePopup>& is);

 private:
  engine::Ref<engine::LocalisedText> _descriptionLabel;
};

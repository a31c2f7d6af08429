#pragma once

#include <string>

#include "engine/base/Event.h"
#include "engine/ui/List.h"
#include "game/ui/menu/frame/WindowBaseV2.h"

class ItemCardView;
class OfferPriceView;
struct Reward;
struct UserSubscription;

namespace engine {
class Image;
class LocalisedText;
}  // namespace engine

// Describes one reward of a subscription on offer, with its daily and total amount.
class SubscriptionRewardDescriptionItemView : public engine::Component {
 public:
  void Fill(const Reward& reward, int durationInDays);
  static void Describe(engine::ClassBuilder<SubscriptionRewardDescriptionItemView>& is);

 private:
  engine::Ref<engine::Image> _rewardSprite;
  engine::Ref<engine::LocalisedText> _rewardLocalize;
};

// One subscription: its offer, or the daily rewards if the player has it.
class BaseSubscriptionPanel : public engine::Component {
 public:
  void Fill();
  void OnBuyBtnClicked();
  void OnTakeRewardBtnClicked();
  void OnInfoBtnClicked();

  void OnEnable() override;
  static void Describe(engine::ClassBuilder<BaseSubscriptionPanel>& is);

 private:
  void ShowTime();
  const UserSubscription* Own() const;  // null if the player does not have this subscription

  std::string _productId;
  engine::Ref<engine::SceneObject> _content, _inactiveState, _activeState;
  engine::Ref<engine::LocalisedText> _name;
  engine::ListOf<ItemCardView> _rewardsGrid;
  // Parts that show a subscription on offer.
  engine::ListOf<SubscriptionRewardDescriptionItemView> _rewardsDescGrid;
  engine::Ref<OfferPriceView> _price;
  // Parts that show an active subscription.
  engine::Ref<engine::SceneObject> _takeRewardBtn, _manageBtn;
  engine::Ref<engine::LocalisedText> _nextRewardsWillAvailableTimerLabel;
};

// Shows both subscriptions side by side.
class SubscriptionWindow : public WindowBaseV2 {
 public:
  static inline engine::Event<> OnSeen;  // raised each time the window opens

  void OpenSubscriptionCenter();  // the store's page for cancelling subscriptions
  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<SubscriptionWindow>& is);

 private:
  void Fill();
};

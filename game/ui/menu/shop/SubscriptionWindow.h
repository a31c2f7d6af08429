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

// One reward of a subscription that the player does not have, as a sentence of the offer.
class SubscriptionRewardDescriptionItemView : public engine::Component {
 public:
  void Fill(const Reward& reward, int durationInDays);
  static void Describe(engine::ClassBuilder<SubscriptionRewardDescriptionItemView>& is);

 private:
  engine::Ref<engine::Image> _rewardSprite;
  engine::Ref<engine::LocalisedText> _rewardLocalize;
};

// One of the store's subscriptions: its offer, or what the player takes from his every day.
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
  const UserSubscription* Own() const;  // null: he has none that runs

  std::string _productId;
  engine::Ref<engine::SceneObject> _content, _inactiveState, _activeState;
  engine::Ref<engine::LocalisedText> _name;
  engine::ListOf<ItemCardView> _rewardsGrid;
  // Of the offer.
  engine::ListOf<SubscriptionRewardDescriptionItemView> _rewardsDescGrid;
  engine::Ref<OfferPriceView> _price;
  // Of a running one.
  engine::Ref<engine::SceneObject> _takeRewardBtn;
  engine::Ref<engine::LocalisedText> _nextRewardsWillAvailableTimerLabel;
};

// Both subscriptions side by side.
class SubscriptionWindow : public WindowBaseV2 {
 public:
  static inline engine::Event<> OnSeen;  // whenever the window opens

  void OpenSubscriptionCenter();  // the store's page, where a subscription is ended
  void OnEnable() override;
  void OnDisable() override;
  static void Describe(engine::ClassBuilder<SubscriptionWindow>& is);

 private:
  void Fill();
};

/*
 * Shows each subscription either as an offer or as a running one with rewards to take, and lets
 * the player buy it, take rewards or read the terms. The window refills its panels when it opens
 * and on subscription events. Fill draws the parts that depend on the product, then ShowTime picks
 * the state and the countdown, which a routine repeats every second. Whether the player owns a
 * subscription is asked anew each time through Own, so a panel changes over by itself when the
 * subscription ends.
 */
#include "game/ui/menu/shop/SubscriptionWindow.h"

#include "engine/device/SystemActions.h"
#include "engine/text/Localisation.h"
#include "engine/ui/Image.h"
#include "engine/ui/Text.h"
#include "game/core/config/TimeUtils.h"
#include "game/core/utils/UtilsText.h"
#include "game/net/protocol/Deployment.h"
#include "game/shop/BankManager.h"
#include "game/shop/store/DevelopmentStore.h"
#include "game/shop/store/SubscriptionsManager.h"
#include "game/ui/menu/items/StoreCheckout.h"
#include "game/ui/menu/shop/OfferViews.h"
#include "game/ui/menu/shop/SubscriptionPopups.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/popups/InfoPopup.h"
#include "game/uikit/views/ItemCardView.h"
#include "game/uikit/views/RewardLook.h"

using namespace engine;
using SubPanel = BaseSubscriptionPanel;

namespace {

// Returns null if the bank does not list the product. The list holds pointers, and the one found
// is returned by value, so the result does not refer to the local list.
const SubscriptionIAP* FindSubscriptionProduct(const std::string& productId) {
  const auto products = BankManager::Instance().Subscriptions();
  const auto found = std::ranges::find(products, productId, &SubscriptionIAP::SystemName);
  return found != products.end() ? *found : nullptr;
}

}  // namespace

// --- SubscriptionRewardDescriptionItemView

ENGINE_DESCRIBE(SubscriptionRewardDescriptionItemView) {
  using Self = SubscriptionRewardDescriptionItemView;
  is.Fields<&Self::_rewardSprite, &Self::_rewardLocalize>();
}

void SubscriptionRewardDescriptionItemView::Fill(const Reward& reward, int durationInDays) {
  const RewardLook look = LookOf(reward);
  const bool isCurrency = reward.kind == Reward::Kind::Currency;
  _rewardSprite->SetSprite(look.picture);
  // A currency is described by its sum over the whole term, another reward by what comes each day.
  // Both texts get the same parameters; with 7 days and a count of 50, TOTAL is 350.
  _rewardLocalize->SetTerm(isCurrency ? "Subscription/txtInAll" : "Subscription/txtEachDay");
  _rewardLocalize->SetParameter("NAME", Localisation::Translate(look.name));
  _rewardLocalize->SetParameter("IN_DAY", look.amount);
  _rewardLocalize->SetParameter("TOTAL", Utils::GetMoneyFormattedStr(durationInDays * reward.count));
}

// --- BaseSubscriptionPanel

ENGINE_DESCRIBE(BaseSubscriptionPanel) {
  is.Fields<&SubPanel::_productId, &SubPanel::_content, &SubPanel::_inactiveState, &SubPanel::_activeState,
            &SubPanel::_name, &SubPanel::_rewardsGrid, &SubPanel::_rewardsDescGrid, &SubPanel::_price,
            &SubPanel::_takeRewardBtn, &SubPanel::_nextRewardsWillAvailableTimerLabel, &SubPanel::_manageBtn>();
  is.Methods<&SubPanel::OnBuyBtnClicked, &SubPanel::OnTakeRewardBtnClicked, &SubPanel::OnInfoBtnClicked>();
}

void SubPanel::OnEnable() {
  // Ends a loop left from an earlier enabling, so that two of them never update the panel side by
  // side.
  StopAllRoutines();
  StartRoutine([this]() -> Routine {
    while (true) {
      // The wait comes first, because Fill already draws the current time by itself.
      co_await WaitRealSeconds(1);
      ShowTime();
    }
  });
}

const UserSubscription* SubPanel::Own() const {
  const UserSubscription* const own = SubscriptionsManager::Instance().TryGetActiveSubscriptionData(_productId);
  // A record can still be there after the subscription has ended, so its presence alone is not
  // enough.
  return own && own->IsActive() ? own : nullptr;
}

void SubPanel::Fill() {
  constexpr int kHoursPerDay = 24;
  const SubscriptionIAP* const product = FindSubscriptionProduct(_productId);
  const SubscriptionData* const data = SubscriptionsManager::Instance().TryGetSubscriptionBaseData(_productId);
  // Both are needed: the product gives the duration and the discount, the base data the rewards.
  // If one is missing, the panel is hidden and the return below keeps the null pointer from being
  // used.
  _content->SetActive(product && data);
  if (!_content->IsActiveSelf()) return;

  _name->SetTerm(Format("Bank/iap_{0}", _productId));
  const std::vector<Reward>& rewards = data->RewardsData;
  FillList(_rewardsGrid, static_cast<int>(rewards.size()),
           [&](int index, ItemCardView& tile) { ShowReward(tile, rewards[index]); });
  FillList(_rewardsDescGrid, static_cast<int>(rewards.size()),
           [&](int index, SubscriptionRewardDescriptionItemView& row) {
             // Rounds up to whole days: 168 hours give 191 / 24 = 7, and 25 hours give 48 / 24 =
             // 2.
             row.Fill(rewards[index], (product->DurationHour + kHoursPerDay - 1) / kHoursPerDay);
           });
  _price->FillFromStore(_productId, product->RealDiscount);
  _manageBtn->SetActive(DevelopmentStore::NoticeTerm().empty());  // the development store has no page to manage them
  ShowTime();
}

void SubPanel::ShowTime() {
  const UserSubscription* const own = Own();
  _inactiveState->SetActive(!own);
  _activeState->SetActive(own);
  const int64_t wait = own ? own->SecLeftToNextRewards() : 0;
  // Without a subscription the wait is 0 too, so ownership has to be checked as well. With one, a
  // wait of 0 makes the rewards due, while a wait of 1 still shows the timer.
  const bool isDue = own && wait < 1;
  for (ItemCardView* tile : _rewardsGrid->Owner().GetComponentsInChildren<ItemCardView>()) tile->SetSelected(isDue);
  _takeRewardBtn->SetActive(isDue);
  _nextRewardsWillAvailableTimerLabel->Owner().SetActive(!isDue);
  _nextRewardsWillAvailableTimerLabel->SetParameter("TIMER", TimeUtils::Get_HH_MM_SS_FormattedTime(wait));
}

void SubPanel::OnBuyBtnClicked() {
  StoreCheckout::Buy(_productId);
}

void SubPanel::OnTakeRewardBtnClicked() {
  // The subscription may have ended since the button was last updated, so ownership is checked
  // again at the click.
  if (Own()) {
    return SubscriptionsManager::Instance().TakeSubscriptionRewards(
        _productId,
        {this, [this](bool isTaken) {
           // Redraws the panel whether or not the rewards were taken. The base data is looked up
           // again because the answer comes after the click, and the popup appears only if the
           // request succeeded and the data is there.
           Fill();
           const SubscriptionData* const data = SubscriptionsManager::Instance().TryGetSubscriptionBaseData(_productId);
           auto* const popup = isTaken && data ? PopupManagerV2::Instance().Show<SubscriptionRewardPopup>() : nullptr;
           if (popup) popup->Fill(*data);
         }});
  }
  // The subscription is over: the panel goes back to the offer before the player is told why.
  Fill();
  if (InfoPopup* const popup = PopupManagerV2::Instance().Show<InfoPopup>()) {
    popup->FillWithLocalization("Popups/titleAttention", "Popups/txtSubscriptionIsOver");
    popup->FillButtonsWithLocalization("Gui/btnOk");
  }
}

void SubPanel::OnInfoBtnClicked() {
  if (Own()) return void(PopupManagerV2::Instance().ShowPopup(PopupType::SubscriptionInfoPopup));
  auto* const popup = PopupManagerV2::Instance().Show<SubscriptionInfoPricePopup>();
  if (!popup) return;
  popup->Fill(_productId);
  // The purchase starts only after the terms popup has closed, and only if it closed with the
  // subscribe result.
  popup->AddDestroyEventListener(this, [this](const std::string& result, const std::any&) {
    if (result == SubscriptionInfoPricePopup::SUBSCRIBE_CLOSING_RESULT) OnBuyBtnClicked();
  });
}

// --- SubscriptionWindow

ENGINE_DESCRIBE(SubscriptionWindow) {
  is.Base<WindowBaseV2>();
  is.Methods<&SubscriptionWindow::OpenSubscriptionCenter>();
}

void SubscriptionWindow::OpenSubscriptionCenter() {
  Links::Get().Open(Deployment::Current().subscriptionsPage);
}

void SubscriptionWindow::OnEnable() {
  OnSeen();
  SubscriptionsManager& subscriptions = SubscriptionsManager::Instance();
  // Which subscription changed does not matter, as all panels are filled again.
  const auto refill = [this](const UserSubscription&) { Fill(); };
  subscriptions.OnSubscriptionAddedEvent.Add(this, refill);
  subscriptions.OnSubscriptionUpdatedEvent.Add(this, refill);
  Fill();
}

void SubscriptionWindow::OnDisable() {
  SubscriptionsManager& subscriptions = SubscriptionsManager::Instance();
  // Pairs with OnEnable, which adds the receivers at each opening; without the removal they would
  // pile up. Changes missed while the window is closed are covered by the Fill in OnEnable.
  subscriptions.OnSubscriptionAddedEvent.RemoveReceiver(*this);
  subscriptions.OnSubscriptionUpdatedEvent.RemoveReceiver(*this);
}

void SubscriptionWindow::Fill() {
  for (BaseSubscriptionPanel* panel : Owner().GetComponentsInChildren<BaseSubscriptionPanel>(true)) panel->Fill();
}

/*
 * Joins three sources: the bank's products, the server's list of daily rewards and the player's
 * own records. Init matches them by the numeric id and stores the results under the store's
 * product id, which the lookups use. Later lists and replies from the server update the player's
 * entries and raise events. Taking rewards sends the current step, and the reply brings the next
 * step and time, so the client's copy follows the server.
 */
#include "game/shop/store/SubscriptionsManager.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "game/core/config/UnixTime.h"
#include "game/net/protocol/WebUrls.h"
#include "game/profile/catalogue/Purchase.h"
#include "game/profile/catalogue/Rewards.h"
#include "game/profile/user/ProfileParts.h"
#include "game/shop/BankManager.h"

using namespace engine;

namespace {

const SubscriptionIAP* FindSubscription(int id) {
  const std::vector<const SubscriptionIAP*> products = BankManager::Instance().Subscriptions();
  const auto found = std::ranges::find(products, id, &SubscriptionIAP::SubID);
  if (found != products.end()) return *found;
  Log::Error("[SubscriptionsManager] Can't find sub with id '{0}' in BankManager!", id);
  return nullptr;
}

template <class T>
const T* FindByProduct(const std::map<std::string, T>& known, const std::string& productId) {
  const auto found = known.find(productId);
  return found == known.end() ? nullptr : &found->second;
}

[[maybe_unused]] const Subscription takesSubscriptions =
    ProfileParts::OnSubscriptions.Add(Callback<const std::vector<SubscriptionsManager::UserRecord>&>(
        [](const std::vector<SubscriptionsManager::UserRecord>& subscriptions) {
          SubscriptionsManager::Instance().CacheLocalUserActiveSubscriptionsJSON(subscriptions);
        }));

}  // namespace

bool UserSubscription::IsActive() const {
  // The end itself no longer counts: with an end of 1000, the subscription is active at 999 and
  // inactive at 1000.
  return EndDuration > UnixTime::CurrentPHPTime();
}

int64_t UserSubscription::SecLeftToNextRewards() const {
  constexpr int kSlackSeconds = 2;  // added so that the server does not refuse the request as too early
  // For rewards due at 1000 this gives 2 at 1000, 0 at 1002 and -1 at 1003, the first second in
  // which they count as available.
  return TimeWhenNewRewardsWillAvailable - UnixTime::CurrentPHPTime() + kSlackSeconds;
}

void SubscriptionsManager::Init() {
  _subscriptionsBaseData.clear();
  _activeUserSubs.clear();
  IsSyncingWithInAppFinished = false;
  // Without products no id can be matched. The cached lists are kept, so Init can be called again
  // later.
  if (BankManager::Instance().Subscriptions().empty()) return;
  for (const JSON_SubscriptionData& json : _baseData.d) {
    const SubscriptionIAP* const product = FindSubscription(json.i);
    if (!product) continue;
    SubscriptionData data{.ID = json.i, .SystemName = product->SystemName, .Enabled = json.ena};
    for (const JSON_SubscriptionItem& item : json.il) {
      if (const auto reward = Reward::Read(RewardSource::Subscription, item.vT, item.v, item.vC))
        data.RewardsData.push_back(*reward);
      else
        Log::Error("[SubscriptionsManager] Subscription {0} pays something of the unknown type {1}", json.i, item.vT);
    }
    _subscriptionsBaseData.insert_or_assign(product->SystemName, std::move(data));
  }
  // Comes last, so that listeners to the events already find the rewards of the subscription. The
  // map was cleared above, so the first record of a product raises the added event.
  for (const UserRecord& record : _userRecords) AddOrUpdateUserSubscription(record);
}

// Stores the player's subscriptions. The first list arrives before Init, the later ones while the game is running.
void SubscriptionsManager::CacheLocalUserActiveSubscriptionsJSON(const std::vector<UserRecord>& subscriptions) {
  _userRecords = subscriptions;
  // Empty base data serves as the sign that Init has not filled the maps; the records then wait in
  // _userRecords.
  if (_subscriptionsBaseData.empty()) return;
  for (const UserRecord& record : subscriptions) AddOrUpdateUserSubscription(record);
}

void SubscriptionsManager::AddOrUpdateUserSubscription(const UserRecord& record) {
  const SubscriptionIAP* const product = FindSubscription(record.sid);
  if (!product) return;
  // Replaces the whole entry, and isNew tells which event fits. Listeners get a reference to the
  // stored entry, so it must be in the map first.
  const auto [place, isNew] = _activeUserSubs.insert_or_assign(
      product->SystemName, UserSubscription{.ID = record.sid,
                                            .SystemName = product->SystemName,
                                            .EndDuration = record.eD,
                                            .TimeWhenNewRewardsWillAvailable = record.nT,
                                            .Step = record.st});
  isNew ? OnSubscriptionAddedEvent(place->second) : OnSubscriptionUpdatedEvent(place->second);
}

const SubscriptionData* SubscriptionsManager::TryGetSubscriptionBaseData(const std::string& productId) const {
  return FindByProduct(_subscriptionsBaseData, productId);
}

// The pointer leads into the map, so it must not be kept across Init, which clears the map.
const UserSubscription* SubscriptionsManager::TryGetActiveSubscriptionData(const std::string& productId) const {
  return FindByProduct(_activeUserSubs, productId);
}

bool SubscriptionsManager::IsActive(const std::string& productId) const {
  const UserSubscription* const subscription = TryGetActiveSubscriptionData(productId);
  return subscription && subscription->IsActive();
}

// Does not check whether rewards are due, because the server does.
void SubscriptionsManager::TakeSubscriptionRewards(const std::string& productId, Callback<bool> onDone) {
  const UserSubscription* const subscription = TryGetActiveSubscriptionData(productId);
  if (!subscription || !subscription->IsActive()) return onDone(false);
  const std::string url =
      WebUrls::GetUrl(UrlType::TAKE_SUBSCRIPTION_REWARDS, "&sid={0}&st={1}", subscription->ID, subscription->Step);
  // Captures the id instead of the pointer, because Init may rebuild the map before the reply
  // arrives.
  const auto onReply = [this, productId, onDone](const Purchase::Reply& reply) {
    if (!reply.IsAccepted()) return onDone(false);
    const auto update = reply.As<JSON_SubscriptionTakeRewardUpdate>();
    UserSubscription& taken = _activeUserSubs.at(productId);
    taken.TimeWhenNewRewardsWillAvailable = update.nT;
    taken.Step = update.st;
    if (const SubscriptionData* const data = TryGetSubscriptionBaseData(productId))
      Rewards::Grant(data->RewardsData, RewardSource::Subscription);
    OnSubscriptionUpdatedEvent(taken);
    onDone(true);
  };
  // A false result from Start has to mean that onReply will not run, or onDone would be called
  // twice.
  if (!Purchase{.url = url}.Start({this, onReply})) onDone(false);
}

bool SubscriptionsManager::HasAnyUntakeSubscriptionReward() const {
  // An ended subscription does not count, even if its last rewards were due.
  return std::ranges::any_of(_activeUserSubs, [](const auto& entry) {
    return entry.second.IsActive() && entry.second.SecLeftToNextRewards() < 0;
  });
}

void SubscriptionsManager::OnSyncingWithInAppFinished() {
  // Set before the event, so that a listener who checks the flag finds it true.
  IsSyncingWithInAppFinished = true;
  OnSyncedWithInAppEvent();
}

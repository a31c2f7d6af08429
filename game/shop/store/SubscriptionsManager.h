#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "game/core/singletons/Singleton.h"
#include "game/records/BankRecords.h"
#include "game/records/Reward.h"

// The daily rewards of a subscription.
struct SubscriptionData {
  int ID = 0;
  std::string SystemName;  // the product's id in the store
  bool Enabled = false;
  std::vector<Reward> RewardsData;
};

// One of the player's subscriptions, which may have ended.
struct UserSubscription {
  int ID = 0;
  std::string SystemName;
  // Both times are Unix seconds on the web server's clock.
  int EndDuration = 0;
  int TimeWhenNewRewardsWillAvailable = 0;
  int Step = 0;  // how often the player has taken the rewards

  bool IsActive() const;
  int64_t SecLeftToNextRewards() const;  // negative if the rewards can be taken
};

// The store's subscriptions, and the rewards of the player's own.
class SubscriptionsManager : public Singleton<SubscriptionsManager> {
 public:
  static constexpr const char *kBasic = "sub30", *kPremium = "sub90";

  // The two Cache functions store the data until Init, which also needs the bank's products. After Init, a new list of
  // the player's subscriptions takes effect immediately.
  void CacheSubscriptionsBaseDataJSON(const JSON_SUBSCRIBES& json) { _baseData = json; }
  using UserRecord = JSON_LocalUserTotalInfo::JSON_UserSubscription;
  void CacheLocalUserActiveSubscriptionsJSON(const std::vector<UserRecord>& subscriptions);
  void Init();

  void AddOrUpdateUserSubscription(const UserRecord& record);
  // The TryGet functions return null if there is no such subscription. TryGetActiveSubscriptionData also returns
  // subscriptions that have ended.
  const SubscriptionData* TryGetSubscriptionBaseData(const std::string& productId) const;
  const UserSubscription* TryGetActiveSubscriptionData(const std::string& productId) const;
  bool HasPremium() const { return IsActive(kPremium); }
  bool HasBasic() const { return IsActive(kBasic); }

  // Calls `onDone` once, with whether the player received the rewards.
  void TakeSubscriptionRewards(const std::string& productId, engine::Callback<bool> onDone);
  bool HasAnyUntakeSubscriptionReward() const;

  // Called when all subscriptions in the store's list of purchases have been checked.
  void OnSyncingWithInAppFinished();
  bool IsSyncingWithInAppFinished = false;

  engine::Event<const UserSubscription&> OnSubscriptionAddedEvent, OnSubscriptionUpdatedEvent;
  engine::Event<> OnSyncedWithInAppEvent;

 private:
  bool IsActive(const std::string& productId) const;

  JSON_SUBSCRIBES _baseData;
  std::vector<UserRecord> _userRecords;
  std::map<std::string, SubscriptionData> _subscriptionsBaseData;  // by the product's id
  std::map<std::string, UserSubscription> _activeUserSubs;
};

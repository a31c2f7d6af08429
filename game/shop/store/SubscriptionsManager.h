#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "game/core/singletons/Singleton.h"
#include "game/records/BankRecords.h"
#include "game/records/Reward.h"

// What a subscription pays each time.
struct SubscriptionData {
  int ID = 0;
  std::string SystemName;  // the product's id in the store
  bool Enabled = false;
  std::vector<Reward> RewardsData;
};

// A subscription of the player's, which may have ended.
struct UserSubscription {
  int ID = 0;
  std::string SystemName;
  // On the web server's clock, in seconds since 1970.
  int EndDuration = 0;
  int TimeWhenNewRewardsWillAvailable = 0;
  int Step = 0;  // counts the rewards that were taken

  bool IsActive() const;
  int64_t SecLeftToNextRewards() const;  // below 0: they can be taken
};

// The store's subscriptions, and what the player takes from his.
class SubscriptionsManager : public Singleton<SubscriptionsManager> {
 public:
  static constexpr const char *kBasic = "sub30", *kPremium = "sub90";

  // Both are kept until Init, which needs the bank's products.
  void CacheSubscriptionsBaseDataJSON(const JSON_SUBSCRIBES& json) { _baseData = json; }
  using UserRecord = JSON_LocalUserTotalInfo::JSON_UserSubscription;
  void CacheLocalUserActiveSubscriptionsJSON(const std::vector<UserRecord>& subscriptions);
  void Init();

  void AddOrUpdateUserSubscription(const UserRecord& record);
  // Null without one. The second also finds one that has ended.
  const SubscriptionData* TryGetSubscriptionBaseData(const std::string& productId) const;
  const UserSubscription* TryGetActiveSubscriptionData(const std::string& productId) const;
  bool HasPremium() const { return IsActive(kPremium); }
  bool HasBasic() const { return IsActive(kBasic); }

  // `onDone` hears once whether the player got them.
  void TakeSubscriptionRewards(const std::string& productId, engine::Callback<bool> onDone);
  bool HasAnyUntakeSubscriptionReward() const;

  // The store's list of purchases has been gone through.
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

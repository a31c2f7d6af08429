#pragma once

#include <deque>
#include <map>
#include <set>
#include <vector>

#include "engine/base/Event.h"
#include "game/core/singletons/Singleton.h"
#include "game/profile/user/SignedChange.h"
#include "game/records/JsonLocalUser.h"
#include "game/records/Reward.h"

class CCItem;
struct JSON_NLVLREWARD;

// A new level that the player has reached. It takes effect when the player has confirmed it.
struct NewLvlSEvent {
  int EventID = 0;
  int Level = 0;
  bool ShowedAds = false;  // the player has watched the advert offered with this level
  std::string ToString() const;
};

// The new levels that the player has to confirm. Each confirmation grants the rewards of that level.
class SEventsManager : public Singleton<SEventsManager> {
 public:
  SEventsManager();

  // --- the rewards of all levels
  void Init(const JSON_NLVLREWARD& nlvlr);
  const std::map<int, std::vector<Reward>>& NewLevelRewards() const { return _rewards; }
  bool IsLastLevel(int level) const { return !_rewards.empty() && level >= _rewards.rbegin()->first; }
  // The level whose rewards contain this item. -1: none.
  int GetLvlWithReward(const CCItem& item) const;

  // --- the new levels that the player has not confirmed yet, the lowest first
  const std::vector<NewLvlSEvent>& NewLevels() const { return _newLevels; }
  void AddToList(const JSON_LocalUserTotalInfo::JSON_SEvent& record);  // adds a new level from the profile
  // Queues the confirmation. Confirmations are sent one at a time, and only between StartProcessQueue and
  // StopProcessQueue.
  void Confirm(const NewLvlSEvent& event);
  void StartProcessQueue();
  void StopProcessQueue() { _isProcessing = false; }
  // Raised after each reply, with whether the server accepted. The level is no longer in NewLevels() then.
  engine::Event<bool, const NewLvlSEvent&> OnSEventProcessingDoneEvent;

 private:
  void Clear();
  void ConfirmNext();
  void OnReply(const SignedChange::Reply& reply);

  std::map<int, std::vector<Reward>> _rewards;
  std::vector<NewLvlSEvent> _newLevels;
  std::deque<NewLvlSEvent> _queue;  // levels to confirm; the request for the first one may be pending
  std::set<int> _confirmedIds;      // ids to ignore, because a profile requested earlier may still contain them
  bool _isProcessing = false, _isRequestPending = false;
};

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

// A new level, which counts on this device once the player has seen it.
struct NewLvlSEvent {
  int EventID = 0;
  int Level = 0;
  bool ShowedAds = false;  // the player has watched an advert about it
  std::string ToString() const;
};

// What the servers tell the player to confirm: his new levels. Each confirmation brings that level's rewards.
class SEventsManager : public Singleton<SEventsManager> {
 public:
  SEventsManager();

  // --- the rewards of all levels
  void Init(const JSON_NLVLREWARD& nlvlr);
  const std::map<int, std::vector<Reward>>& NewLevelRewards() const { return _rewards; }
  // The level that brings this item; -1 when none does.
  int GetLvlWithReward(const CCItem& item) const;

  // --- the levels that wait, the lowest first
  const std::vector<NewLvlSEvent>& NewLevels() const { return _newLevels; }
  void AddToList(const JSON_LocalUserTotalInfo::JSON_SEvent& record);  // as a profile brings it
  // Levels are confirmed one after the other, while the menu is there.
  void Confirm(const NewLvlSEvent& event);
  void StartProcessQueue();
  void StopProcessQueue() { _isProcessing = false; }
  // The level waits no longer, whether the server agreed or not.
  engine::Event<bool, const NewLvlSEvent&> OnSEventProcessingDoneEvent;

 private:
  void Clear();
  void ConfirmNext();
  void OnReply(const SignedChange::Reply& reply);

  std::map<int, std::vector<Reward>> _rewards;
  std::vector<NewLvlSEvent> _newLevels;
  std::deque<NewLvlSEvent> _queue;  // the first one may be with the server
  std::set<int> _answered;          // a profile that was asked for earlier may name them once more
  bool _isProcessing = false, _isOnItsWay = false;
};

#pragma once

#include <vector>

#include "engine/base/Event.h"
#include "game/core/singletons/Singleton.h"
#include "game/net/protocol/UserSaveData.h"
#include "game/net/protocol/WebUrls.h"
#include "game/profile/user/SignedChange.h"
#include "game/progression/events/GameEvents.h"

class CCItem;

// How the player takes part in groups of events: he begins one, the servers count what he does, and he claims its steps
// in their order. Timed and circular groups each have a manager.
//
// Every `done` hears once, unless nothing was sent.
class BaseGameEventsManager : public engine::Object {
 public:
  void InitEventsList(const JSON_GAME_EVENTS& events);
  const GameEventData* GetGameEvent(int id) const;  // or null, with an error

  // --- The player's records, once they have been read.
  bool IsInited() const { return _isInited; }
  void Doubt() { _isInited = false; }  // the user's groups may be out of date
  void InitUserGameEvent(engine::Callback<bool> done = {});
  const std::vector<UserGameEventGroup>& UserGroups() const { return _userGroups; }
  const UserGameEventGroup* GetUserGameEventGroup(int groupId) const;  // or null
  void TakeUserGroups(std::vector<UserGameEventGroup> groups);         // all that he has, as the servers know it
  void UpdateUserEvents(const std::vector<gamelogic::GameEvent>& saved);
  void Clean();
  engine::Event<> OnUserEventsChanged;

  virtual bool IsGroupAlreadyActive(const UserGameEventGroup& user) const = 0;
  // The step that he is at; null after the last.
  const GameEventReward* CurrentReward(const UserGameEventGroup& user) const;
  bool HasUntakeRewards(const UserGameEventGroup& user) const;
  int GetUntakeRewardGroupId() const;  // -1: none waits
  // False for another step than the current one.
  bool TakeGameEventStepReward(int groupId, int stepIndex, engine::Callback<bool> done);

 protected:
  struct Addresses {
    UrlType read, activate, complete;
    SignedChange::Operation onActivated, onCompleted;
  };
  explicit BaseGameEventsManager(const Addresses& addresses);

  virtual const BaseEventGroupData* FindGroup(int id) const = 0;
  virtual void AfterStep(UserGameEventGroup& /*user*/) {}
  // Once the servers agree, `begun` takes the place of the group's record.
  void Activate(const std::string& query, const UserGameEventGroup& begun, engine::Callback<bool> done);

 private:
  void Replace(const UserGameEventGroup& user);

  const Addresses _addresses;
  std::vector<GameEventData> _events;
  std::vector<UserGameEventGroup> _userGroups;
  bool _isInited = false;
};

// The events of these days.
class GameEventsManager : public BaseGameEventsManager {
 public:
  static GameEventsManager& Instance();

  void InitEventGroupsList(const JSON_GAME_EVENTS_GROUP& groups);
  const std::vector<GameEventGroupData>& GameEventGroupList() const { return _groups; }
  const GameEventGroupData* GetGameEventGroup(int groupId) const;  // or null
  bool IsGroupAlreadyActive(const UserGameEventGroup& user) const override;
  // The group's tasks are chests that are to be bought.
  bool IsBlackMarketEvents(const GameEventGroupData& group) const;
  // Whether the servers count what the player does for this group now: it is running, and he has joined this run.
  bool IsCounting(const GameEventGroupData& group) const;
  int GetGroupIdWithReward(const CCItem& reward) const;  // of an open one; -1: none

  void CheckAndActivateGroupsIfNeeded();  // all that are open
  void ActivateGameEventGroup(int groupId, engine::Callback<bool> done = {});

  // Whether the player has not looked at it yet, since it began.
  static bool IsNewGroup(const GameEventGroupData& group);
  static void SaveActiveGroupToPrefs(const GameEventGroupData& group);
  int NewEventGroupId() const;  // -1: none

 private:
  GameEventsManager();
  const BaseEventGroupData* FindGroup(int id) const override { return GetGameEventGroup(id); }
  void AfterStep(UserGameEventGroup& user) override;

  std::vector<GameEventGroupData> _groups;
};

// The events that come round again, each for a day or so.
class GameEventsCircularManager : public BaseGameEventsManager {
 public:
  using GroupType = GameEventCircularGroupData::GroupType;
  static GameEventsCircularManager& Instance();

  void InitEventGroupsList(const JSON_GAME_EVENTS_CIRCULAR_GROUP& groups);
  const GameEventCircularGroupData* GetGroupData(int id) const;  // or null
  bool IsGroupAlreadyActive(const UserGameEventGroup& user) const override;
  // The one of this type that runs or has a reward waiting; null: another may begin.
  const UserGameEventGroup* CurrentUserGroup(GroupType type) const;
  // One of those that the player's level opens, by chance. False when there is none.
  bool RandomActivateGroup(GroupType type, engine::Callback<bool> done);
  void ActivateGameEventGroup(int id, int subId, engine::Callback<bool> done);

 private:
  GameEventsCircularManager();
  const BaseEventGroupData* FindGroup(int id) const override { return GetGroupData(id); }
  void AfterStep(UserGameEventGroup& user) override;

  std::vector<GameEventCircularGroupData> _groups;
};

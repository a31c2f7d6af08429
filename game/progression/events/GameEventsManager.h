#pragma once

#include <vector>

#include "engine/base/Event.h"
#include "game/core/singletons/Singleton.h"
#include "game/net/protocol/UserSaveData.h"
#include "game/net/protocol/WebUrls.h"
#include "game/profile/user/SignedChange.h"
#include "game/progression/events/GameEvents.h"

class CCItem;

// The player's progress in groups of events. The player joins a group, the servers count the player's actions, and the
// player claims the rewards of the steps in their order. Timed and circular groups each have a manager.
//
// Every `done` is called once. TakeGameEventStepReward does not call it when it returns false.
class BaseGameEventsManager : public engine::Object {
 public:
  void InitEventsList(const JSON_GAME_EVENTS& events);
  const GameEventData* GetGameEvent(int id) const;  // null if unknown, which is logged

  // --- The player's records, which InitUserGameEvent loads from the server
  bool IsInited() const { return _isInited; }
  void MarkOutdated() { _isInited = false; }  // the records are loaded again before their next use
  void InitUserGameEvent(engine::Callback<bool> done = {});
  // Calls `act` at once or, if the records must be loaded first, after that. Does not call it if they cannot be loaded.
  void WhenInited(engine::Callback<> act);
  const std::vector<UserGameEventGroup>& UserGroups() const { return _userGroups; }
  const UserGameEventGroup* GetUserGameEventGroup(int groupId) const;  // null if there is none
  void TakeUserGroups(std::vector<UserGameEventGroup> groups);         // replaces all records by the server's
  void UpdateUserEvents(const std::vector<gamelogic::GameEvent>& saved);
  void Clean();
  engine::Event<> OnUserEventsChanged;

  virtual bool IsGroupAlreadyActive(const UserGameEventGroup& user) const = 0;
  // The step that the player claims next. Null after the last one.
  const GameEventReward* CurrentReward(const UserGameEventGroup& user) const;
  bool HasUntakeRewards(const UserGameEventGroup& user) const;
  virtual int GetUntakeRewardGroupId() const;  // id of a group with an unclaimed reward, or -1
  // Claims the current step. Returns false for any other step, and while the same claim is pending.
  bool TakeGameEventStepReward(int groupId, int stepIndex, engine::Callback<bool> done);

 protected:
  struct Addresses {
    UrlType read, activate, complete;
    SignedChange::Operation onActivated, onCompleted;
  };
  explicit BaseGameEventsManager(const Addresses& addresses);

  virtual const BaseEventGroupData* FindGroup(int id) const = 0;
  virtual void AfterStep(UserGameEventGroup& /*user*/) {}
  // Asks the servers to join a group. If they accept, `newRecord` replaces the group's record.
  void Activate(const std::string& query, const UserGameEventGroup& newRecord, engine::Callback<bool> done);

 private:
  void Replace(const UserGameEventGroup& user);

  const Addresses _addresses;
  std::vector<GameEventData> _events;
  std::vector<UserGameEventGroup> _userGroups;
  bool _isInited = false;
};

// Events that run between two dates.
class GameEventsManager : public BaseGameEventsManager {
 public:
  static GameEventsManager& Instance();

  void InitEventGroupsList(const JSON_GAME_EVENTS_GROUP& groups);
  const std::vector<GameEventGroupData>& GameEventGroupList() const { return _groups; }
  const GameEventGroupData* GetGameEventGroup(int groupId) const;  // null if there is none
  bool IsGroupAlreadyActive(const UserGameEventGroup& user) const override;
  // Whether all tasks of the group are to buy chests.
  bool IsBlackMarketEvents(const GameEventGroupData& group) const;
  // Whether the player's actions count for this group now: it is running, and the player has joined this run.
  bool IsCounting(const GameEventGroupData& group) const;
  int GetUntakeRewardGroupId() const override;
  int GetGroupIdWithReward(const CCItem& reward) const;  // id of an open group with this reward, or -1

  void CheckAndActivateGroupsIfNeeded();  // joins all open groups
  void ActivateGameEventGroup(int groupId, engine::Callback<bool> done = {});

  // Whether the player has not opened the group since its current run began.
  static bool IsNewGroup(const GameEventGroupData& group);
  static void SaveActiveGroupToPrefs(const GameEventGroupData& group);
  int NewEventGroupId() const;  // id of a group for which IsNewGroup() is true, or -1

 private:
  GameEventsManager();
  const BaseEventGroupData* FindGroup(int id) const override { return GetGameEventGroup(id); }
  void AfterStep(UserGameEventGroup& user) override;

  std::vector<GameEventGroupData> _groups;
};

// Circular events. One group runs for about a day, then another one can start.
class GameEventsCircularManager : public BaseGameEventsManager {
 public:
  using GroupType = GameEventCircularGroupData::GroupType;
  static GameEventsCircularManager& Instance();

  void InitEventGroupsList(const JSON_GAME_EVENTS_CIRCULAR_GROUP& groups);
  const GameEventCircularGroupData* GetGroupData(int id) const;  // null if there is none
  bool IsGroupAlreadyActive(const UserGameEventGroup& user) const override;
  // The group of this type that is running or has an unclaimed reward. Null: another one can start.
  const UserGameEventGroup* CurrentUserGroup(GroupType type) const;
  // Joins a random group among those open at the player's level. Returns false without calling `done` if there is none.
  bool RandomActivateGroup(GroupType type, engine::Callback<bool> done);
  void ActivateGameEventGroup(int id, int subId, engine::Callback<bool> done);

 private:
  GameEventsCircularManager();
  const BaseEventGroupData* FindGroup(int id) const override { return GetGroupData(id); }
  void AfterStep(UserGameEventGroup& user) override;

  std::vector<GameEventCircularGroupData> _groups;
};

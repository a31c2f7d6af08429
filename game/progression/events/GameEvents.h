#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "game/core/types/ItemTypes.h"
#include "game/records/EventRecords.h"
#include "game/records/Reward.h"

// This folder has the game events: groups of tasks that bring points, and rewards for reaching a number of points.

// A task of an event group.
struct GameEventData {
  explicit GameEventData(const JSON_GameEventItem& record);

  int ID = 0;
  int Value = 0;   // how often the task has to be done
  int Reward = 0;  // points that the completed task adds to its group
  int Order = 0;
  std::string Term;                           // localisation term of the text, with Value as its parameter "{[VALUE]}"
  ChestType FakeChestType = ChestType::NONE;  // the chest to buy in a shopping task; NONE: a task in battles
  std::string ToString() const;
};

// A step of a group with its reward.
struct GameEventReward {
  GameEventReward(const JSON_GameEventReward& record);
  GameEventReward(const JSON_GameEventCircularReward& record);

  int Index = 0;                   // starts at 1
  int ConditionValue = 0;          // points needed
  std::optional<::Reward> Reward;  // empty if this client does not know the reward's type
  std::vector<int> EventIDs;       // the tasks of this step; only in circular groups
};

// Base class of timed and circular groups.
struct BaseEventGroupData {
  bool IsAccessibleByLevel() const;
  int TotalNeededValues() const { return RewardItems.empty() ? 0 : RewardItems.back().ConditionValue; }

  int ID = 0;
  bool IsEnabled = false;
  int Level = 0, LevelMax = 0;               // range of player levels, inclusive
  std::vector<GameEventReward> RewardItems;  // by ascending ConditionValue
};

// A group that runs between two dates.
struct GameEventGroupData : BaseEventGroupData {
  explicit GameEventGroupData(const JSON_GameEventGroupItem& record);

  int64_t TimeToEnd() const;
  bool IsAccesibleByTime() const;
  bool IsOpen() const { return IsEnabled && IsAccessibleByLevel() && IsAccesibleByTime(); }

  // Unix seconds on the web server's clock. The group runs between these times, both exclusive.
  int64_t StartDate = 0, EndDate = 0;
  std::vector<int> EventIDs;
};

// A group that runs for `Duration` after the player has joined it. Only one group per SubID can run at a time.
struct GameEventCircularGroupData : BaseEventGroupData {
  ENGINE_NESTED_ENUM(GroupType, int32_t, KillerChest, ChainsQuest);
  explicit GameEventCircularGroupData(const JSON_GameEventCircularGroupItem& record);

  int SubID = 0;
  int Duration = 0;  // seconds
  GroupType Type = GroupType::KillerChest;
};

// The player's progress in a group.
struct UserGameEventGroup {
  int GroupID = 0;
  int Step = 1;   // the next step to claim; the first one is 1
  int Value = 0;  // points
  std::map<int, int> EventValues = {};
  int64_t ActivatedTime = 0, EndTime = 0;  // EndTime is used by circular groups only

  int ValueOf(int eventID) const;
  std::string ToString() const;
};

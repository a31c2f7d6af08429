#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "game/core/types/ItemTypes.h"
#include "game/records/EventRecords.h"
#include "game/records/Reward.h"

// This folder is the game's events: groups of tasks that bring points, and rewards for so many points.

// One task.
struct GameEventData {
  explicit GameEventData(const JSON_GameEventItem& record);

  int ID = 0;
  int Value = 0;   // so often it is to be done
  int Reward = 0;  // points for the group
  int Order = 0;
  std::string Term;                           // "{[VALUE]}" is the Value
  ChestType FakeChestType = ChestType::NONE;  // that is to be bought; NONE for what is done in battles
  std::string ToString() const;
};

// One step of a group.
struct GameEventReward {
  GameEventReward(const JSON_GameEventReward& record);
  GameEventReward(const JSON_GameEventCircularReward& record);

  int Index = 0;                   // from 1
  int ConditionValue = 0;          // points that it takes
  std::optional<::Reward> Reward;  // none, where the game does not know it
  std::vector<int> EventIDs;       // of a circular group: each step has its own tasks
};

// What the groups have in common.
struct BaseEventGroupData {
  bool IsAccessibleByLevel() const;
  int TotalNeededValues() const { return RewardItems.empty() ? 0 : RewardItems.back().ConditionValue; }

  int ID = 0;
  bool IsEnabled = false;
  int Level = 0, LevelMax = 0;               // of the players whom it is for
  std::vector<GameEventReward> RewardItems;  // the cheapest first
};

// Between two dates.
struct GameEventGroupData : BaseEventGroupData {
  explicit GameEventGroupData(const JSON_GameEventGroupItem& record);

  int64_t TimeToEnd() const;
  bool IsAccesibleByTime() const;
  bool IsOpen() const { return IsEnabled && IsAccessibleByLevel() && IsAccesibleByTime(); }

  int64_t StartDate = 0, EndDate = 0;  // of the web server, exclusive
  std::vector<int> EventIDs;
};

// For some hours from when it is begun. Of those with the same SubID one runs at a time.
struct GameEventCircularGroupData : BaseEventGroupData {
  ENGINE_NESTED_ENUM(GroupType, int32_t, KillerChest, ChainsQuest);
  explicit GameEventCircularGroupData(const JSON_GameEventCircularGroupItem& record);

  int SubID = 0;
  int Duration = 0;  // seconds
  GroupType Type = GroupType::KillerChest;
};

// How far the player has come in a group.
struct UserGameEventGroup {
  int GroupID = 0;
  int Step = 1;   // the next one to claim
  int Value = 0;  // points
  std::map<int, int> EventValues = {};
  int64_t ActivatedTime = 0, EndTime = 0;  // the second of a circular group only

  int ValueOf(int eventID) const;
  std::string ToString() const;
};

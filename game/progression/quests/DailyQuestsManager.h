#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "game/core/singletons/Singleton.h"
#include "game/records/PlayerAction.h"
#include "game/records/Reward.h"

struct JSON_CONTRACTS;
struct JSON_QuestBase;
struct JSON_Quests;

// This folder has the daily quests.

// A daily quest of the catalogue: its conditions and its reward.
struct Quest : QuestConditions {
  explicit Quest(const JSON_QuestBase& record);

  int ID = 0;
  int TargetValue = 0;
  std::optional<::Reward> Reward;  // empty if this client does not know the reward's type
  std::string Title, Description;  // localisation terms; the parameter "{[VALUE]}" is TargetValue
  std::string ToString() const;
};

struct ActiveQuest : Quest {
  ENGINE_NESTED_ENUM(QuestState, int32_t, None = -1, InProgress = 0, Rewarded = 1);

  int Index = 0;  // the slot, from 0
  int CurrentValue = 0;
  QuestState State = QuestState::None;

  bool IsCompleted() const { return CurrentValue >= TargetValue; }
  ChestType RewardChest() const;  // NONE if the reward is not a chest
};

// The state of a quest as the menu shows it.
ENGINE_ENUM(QuestViewState, int32_t, None, InProgress, Done, Rewarded, Delayed, Locked);

// The player's three daily quests, to be done one after another. Only the first unclaimed quest counts the player's
// actions, and only after a pause since the previous claim. The server chooses the quests; their progress is stored on
// this device.
class DailyQuestsManager : public Singleton<DailyQuestsManager> {
 public:
  void InitBaseList(const JSON_CONTRACTS& quests);
  void InitTodayQuests(const JSON_Quests& quests);  // replaces the quests with those of a newly loaded profile

  // Sorted by slot; slots may be missing. Every profile replaces the list, so do not keep pointers to its quests.
  const std::vector<ActiveQuest>& TodayQuests() const { return _todayQuests; }
  const ActiveQuest* GetCurrentQuest() const;  // null if all are claimed
  const ActiveQuest* GetQuestByIndex(int index) const;
  bool CanDoCurrentQuest() const;
  QuestViewState StateOf(int index) const;
  int64_t SecLeftToNextQuest() const;
  int64_t SecLeftToAllQuestsUpdating() const;
  // Loads the new quests when SecLeftToAllQuestsUpdating() has run out. Screens that show this time call the function
  // every second.
  void UpdateIfOver();

  // Adds `valueToAdd` to the current quest if the action meets its conditions.
  void Process(const PlayerAction& action, int valueToAdd = 1);
  // Counts a finished battle for the current quest. Before that, resets the quest's progress to 0 in two cases: if the
  // quest must be completed within one battle, or if it requires a series of battles with the same result, such as
  // victories, and this battle had another result.
  void OnBattleEnd(const PlayerAction& result);
  void OnUserLeftBattle();

  // --- Requests to the servers. A request is ignored while the same one is pending. An event below reports the result.
  void CompleteAndTakeReward(const ActiveQuest& quest);
  // Show an advert, then replace the current quest or add 1 to its progress. Do nothing if no advert is available.
  void ChangeQuest();
  void SendAddQuestProgress();

  engine::Event<const ActiveQuest&> OnQuestProgressChangedEvent;
  engine::Event<> OnTodayQuestDataUpdatedEvent;
  engine::Event<const ActiveQuest&, bool> OnQuestCompleted, OnQuestChanged;

 private:
  ActiveQuest* Current();
  const Quest* FindQuestTemplateByID(int questID) const;
  void SetValue(ActiveQuest& quest, int value);
  void RequestAnother(const std::string& zone, const std::string& source);

  std::vector<Quest> _allQuests;
  std::vector<ActiveQuest> _todayQuests;
  int64_t _timeWhenNewQuestWillBeAvailable = 0,
          _timeWhenAllQuestsWillBeUpdated = 0;  // Unix seconds on the web server's clock
  int64_t _requestedUpdateTime = 0;             // the end time for which UpdateIfOver() has requested new quests
};

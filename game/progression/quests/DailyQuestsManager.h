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

// This folder is the quests of the day.

// What a quest asks for, and what it pays.
struct Quest : QuestConditions {
  explicit Quest(const JSON_QuestBase& record);

  int ID = 0;
  int TargetValue = 0;
  std::optional<::Reward> Reward;  // none, where the game does not know it
  std::string Title, Description;  // terms; "{[VALUE]}" is the target
  std::string ToString() const;
};

struct ActiveQuest : Quest {
  ENGINE_NESTED_ENUM(QuestState, int32_t, None = -1, InProgress = 0, Rewarded = 1);

  int Index = 0;  // the slot, from 0
  int CurrentValue = 0;
  QuestState State = QuestState::None;

  bool IsCompleted() const { return CurrentValue >= TargetValue; }
  ChestType RewardChest() const;  // NONE, when it pays something else
};

// How a quest is shown, wherever it is.
ENGINE_ENUM(QuestViewState, int32_t, None, InProgress, Done, Rewarded, Delayed, Locked);

// The player's three quests of the day. They are done in their order: only the first that is open counts what he does,
// and only some seconds after the one before was paid. The server says which they are; this device keeps how far he has
// come.
class DailyQuestsManager : public Singleton<DailyQuestsManager> {
 public:
  void InitBaseList(const JSON_CONTRACTS& quests);
  void InitTodayQuests(const JSON_Quests& quests);  // with every profile

  // By their slots, of which any may be empty. A new profile makes them anew.
  const std::vector<ActiveQuest>& TodayQuests() const { return _todayQuests; }
  const ActiveQuest* GetCurrentQuest() const;  // null: all are paid
  const ActiveQuest* GetQuestByIndex(int index) const;
  bool CanDoCurrentQuest() const;
  QuestViewState StateOf(int index) const;
  int64_t SecLeftToNextQuest() const;
  int64_t SecLeftToAllQuestsUpdating() const;
  // To be called by whoever shows that time: when it is over, the new quests are fetched.
  void UpdateIfOver();

  // Counts what the player has done, if it is what the current quest asks for.
  void Process(const PlayerAction& action, int valueToAdd = 1);
  // The ends of a battle break what had to be done within one, or in a row.
  void OnBattleEnd(const PlayerAction& result);
  void OnUserLeftBattle();

  // --- Each asks the servers, and does nothing while it is under way. Its event tells how it has ended.
  void CompleteAndTakeReward(const ActiveQuest& quest);
  // Another quest in place of the current one, or a step towards it, for an advert. Without one nothing happens.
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
  int64_t _timeWhenNewQuestWillBeAvailable = 0, _timeWhenAllQuestsWillBeUpdated = 0;  // of the web server
  int64_t _updateAskedFor = 0;                                                        // of which day's end
};

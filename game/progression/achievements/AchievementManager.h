#pragma once

#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "game/core/singletons/Singleton.h"
#include "game/net/protocol/UserSaveData.h"
#include "game/records/JsonAccount.h"
#include "game/records/Reward.h"

struct JSON_ACHIEVEMENTS;

// An achievement with the player's progress.
struct Achievement {
  int ID = 0;
  int64_t CodeID = 0;     // part of the names of its localisation terms
  int64_t CodeSubID = 0;  // shared by all grades of a medal
  int Grade = 0;
  int UserLvl = 0;  // minimum player level
  int Value = 0, MaxValue = 0;
  ::Reward Reward;
  bool Enabled = false, IsCompleted = false, HasTakenReward = false;
  std::string SystemName;

  std::string Name() const;  // localisation term, like Description()
  std::string Description() const;
  std::string IconName() const;  // name of a vector icon, see Signs
  bool IsMedal() const { return Reward.kind == Reward::Kind::Item && Reward.itemType == CCItemType::MEDAL; }
  bool CanTakeReward() const { return Enabled && IsCompleted && !HasTakenReward; }
  bool IsLocked() const;  // whether the player's level is too low
  float Progress() const;
};

// All achievements with the player's progress.
class AchievementManager : public Singleton<AchievementManager> {
 public:
  // Throws std::runtime_error if the document is empty.
  void InitBaseList(const JSON_ACHIEVEMENTS& json);
  void MergeUsersAchievementProgressesIntoBaseList(const std::vector<JSON_BaseDataAchievement>& progress);
  void Update(const std::vector<gamelogic::Achievement>& progress);  // applies the progress made in a battle

  const std::vector<Achievement>& Achievements() const { return _achievements; }
  const Achievement* Find(int id) const;

  // --- achievements without a medal, in the document's order
  std::vector<const Achievement*> SimpleActiveAchievements() const;    // not claimed yet, including locked ones
  std::vector<const Achievement*> CompleteSimpleAchievements() const;  // claimed
  int RewardsCount() const;  // the number of rewards that can be claimed, excluding medals
  // The number of achievements that the current level has unlocked. Reset once the player has seen them on this device.
  int GetNewSimpleAchievementsCount() const;
  static void SetInspectedNewSimpleAchievments();

  // --- medals
  std::vector<const Achievement*> MedalsToTake() const;
  // For each medal, the grades that the player has and the next one.
  std::vector<const Achievement*> MedalsByGroups() const;
  // Loads the medals of any player. `done` receives null if that fails.
  void GetUserMedals(int userID, engine::Callback<const std::vector<const Achievement*>*> done);

  // Returns false without calling `done` if there is nothing to claim, or the same claim is pending.
  bool GetAchievementReward(int id, engine::Callback<bool> done);
  engine::Event<const Achievement&> OnAchievementRewardTaken;

 private:
  std::vector<const Achievement*> Select(bool (*isWanted)(const Achievement&)) const;

  std::vector<Achievement> _achievements;
};

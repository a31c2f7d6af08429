#pragma once

#include <string>
#include <vector>

#include "engine/base/Event.h"
#include "game/core/singletons/Singleton.h"
#include "game/net/protocol/UserSaveData.h"
#include "game/records/JsonAccount.h"
#include "game/records/Reward.h"

struct JSON_ACHIEVEMENTS;

// Something to be reached once, and its reward.
struct Achievement {
  int ID = 0;
  int64_t CodeID = 0;     // names the texts
  int64_t CodeSubID = 0;  // the grades of one medal share it
  int Grade = 0;
  int UserLvl = 0;  // from which on it counts
  int Value = 0, MaxValue = 0;
  ::Reward Reward;
  bool Enabled = false, IsCompleted = false, HasTakenReward = false;
  std::string SystemName;

  std::string Name() const;  // terms
  std::string Description() const;
  std::string IconName() const;  // of its sign
  bool IsMedal() const { return Reward.kind == Reward::Kind::Item && Reward.itemType == CCItemType::MEDAL; }
  bool CanTakeReward() const { return Enabled && IsCompleted && !HasTakenReward; }
  bool IsLocked() const;  // until the player has a higher level
  float Progress() const;
};

// All achievements, and how far the player is with each.
class AchievementManager : public Singleton<AchievementManager> {
 public:
  // std::runtime_error for a document without any.
  void InitBaseList(const JSON_ACHIEVEMENTS& json);
  void MergeUsersAchievementProgressesIntoBaseList(const std::vector<JSON_BaseDataAchievement>& progress);
  void Update(const std::vector<gamelogic::Achievement>& progress);  // after a battle

  const std::vector<Achievement>& Achievements() const { return _achievements; }
  const Achievement* Find(int id) const;

  // --- those without a medal, in the document's order
  std::vector<const Achievement*> SimpleActiveAchievements() const;    // not paid yet, also what a later level opens
  std::vector<const Achievement*> CompleteSimpleAchievements() const;  // paid
  int RewardsCount() const;                                            // that can be taken
  // What the player's level has opened, until he has looked at it on this device.
  int GetNewSimpleAchievementsCount() const;
  static void SetInspectedNewSimpleAchievments();

  // --- medals
  std::vector<const Achievement*> MedalsToTake() const;
  // Of each medal the grades that he has, and the one that he works towards.
  std::vector<const Achievement*> MedalsByGroups() const;
  // What somebody else has earned. Null when the servers do not tell.
  void GetUserMedals(int userID, engine::Callback<const std::vector<const Achievement*>*> done);

  // False, and nobody hears, where there is nothing to take or the same is on its way.
  bool GetAchievementReward(int id, engine::Callback<bool> done);
  engine::Event<const Achievement&> OnAchievementRewardTaken;

 private:
  std::vector<const Achievement*> Select(bool (*isWanted)(const Achievement&)) const;

  std::vector<Achievement> _achievements;
};

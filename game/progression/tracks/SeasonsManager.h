#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/base/Callback.h"
#include "engine/base/Event.h"
#include "game/core/singletons/Singleton.h"
#include "game/core/types/ShopCost.h"
#include "game/records/JsonLocalUser.h"
#include "game/records/Reward.h"

class CCItem;
struct JSON_SEASONS;

// A track of rewards: the daily bonus, or the free or paid line of a season pass.
struct SeasonData {
  struct RewardItem {
    int StepIndex = 0;  // starts at 1
    int NeededSeasonPointsCount = 0;
    Reward reward;
  };

  int ID = 0;
  int GroupID = 0;                     // the same for the free and the paid line of a pass; 0: not a season pass
  int64_t StartDate = 0, EndDate = 0;  // Unix seconds on the web server's clock
  bool IsEnabled = false;
  std::optional<ShopCost> Cost;
  std::vector<RewardItem> RewardItems;  // by ascending StepIndex

  bool IsAccesibleByTime() const;
  int GetLostRewardIndex() const;  // index of the first step that is missing in RewardItems; -1: none
};

class GroupedSeasonPass;

// All seasons, and the player's progress in them.
class SeasonsManager : public Singleton<SeasonsManager> {
 public:
  using UserSeason = JSON_LocalUserTotalInfo::JSON_UserSeason;
  static constexpr int DAILY_REWARD_SEASON_ID = 1;
  static constexpr int NEEDED_SCUR_PER_LVL = 1500;

  void Init(const JSON_SEASONS& json);
  const SeasonData* Get(int seasonID) const;
  static const UserSeason* GetUserSeason(int seasonID);  // null if the player has not opened it
  // The passes of all running seasons.
  std::vector<GroupedSeasonPass> GroupedPasses() const;
  std::optional<GroupedSeasonPass> CurrentPass() const;  // the first of GroupedPasses()

  // --- Claims and purchases. They return false without calling `done` if the reward or pass is not available now, or
  // if the same request is pending. When `done` receives true, the player already has the reward.
  const SeasonData::RewardItem* DailyBonus() const;  // today's reward, or null if it cannot be claimed now
  bool TakeDailyBonusStepReward(engine::Callback<bool> done);
  // Opens the free or the paid line of a pass. The paid one costs its price.
  bool ActivateSeasonPass(const SeasonData& season, engine::Callback<bool> done = {});
  // Claims the current step. `done` receives what the player has received; nothing after a refusal.
  bool TakeSeasonPassStepReward(const SeasonData& season, engine::Callback<std::optional<Reward>> done);
  // Opens the free line of the current season, unless the player has it or the player's level is too low. Call it
  // repeatedly: a season may begin at any time, and the server may refuse the first request.
  void JoinSeason();

  int GetDailyStepWithReward(const CCItem& item) const;  // the day whose daily bonus is `item`. -1: none
  bool IsRewardExistInUserSeasonPass(const CCItem& item) const;

 private:
  std::vector<SeasonData> _seasons;
  // JoinSeason sends no request before `_nextJoinTime`. After each request, it waits twice as long as before.
  float _nextJoinTime = 0, _joinPauseSeconds = 1;
};

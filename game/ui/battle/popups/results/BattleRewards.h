#pragma once

#include <span>
#include <string>
#include <vector>

#include "game/net/battle/config/RewardData.h"

class GameScore;

// The sum of the player's rewards, without premium.
struct TotalRewardsValues {
  bool IsEmpty() const;
  TotalRewardsValues Times(float factor) const;
  // Returns the amounts for a player with premium. Each amount is multiplied by its factor in `premiumKoefs`, as on the
  // server. Amounts without a factor are unchanged.
  TotalRewardsValues WithPremium(const RewardData& premiumKoefs) const;
  std::string ToString() const;

  float TotalVCur = 0, TotalRCur = 0, TotalPCur = 0, TotalExp = 0, TotalSCur = 0, TotalTCur = 0, TotalACur = 0;
};

// One type of reward, how often the player earned it, and the total amounts.
struct MedalRewardData : TotalRewardsValues {
  MedalRewardData(RewardType type, const RewardData& each, int count);

  bool IsTakenPlaceReward() const;
  // Rewards for the final place come first, by descending type; then the others by descending credits.
  bool operator<(const MedalRewardData& other) const;

  RewardType Type;
  int Count;
};

// The player's rewards in one battle, in the order in which he first earned each.
struct BattleRewards {
  // Combines the rewards received during the battle with those of the server's results. Ignores types that the server's
  // table lacks or has disabled.
  BattleRewards(std::span<const RewardType> allReceivedRewards, const GameScore& gameScore);

  std::vector<MedalRewardData> Medals;
  TotalRewardsValues Total;
};

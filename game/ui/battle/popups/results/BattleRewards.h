#pragma once

#include <span>
#include <string>
#include <vector>

#include "game/net/battle/config/RewardData.h"

class GameScore;

// What the player's actions come to, before any premium.
struct TotalRewardsValues {
  bool IsEmpty() const;
  TotalRewardsValues Times(float factor) const;
  // An amount grows by its own factor, as on the server: one without a factor stays.
  TotalRewardsValues WithPremium(const RewardData& premiumKoefs) const;
  std::string ToString() const;

  float TotalVCur = 0, TotalRCur = 0, TotalPCur = 0, TotalExp = 0, TotalSCur = 0, TotalTCur = 0, TotalACur = 0;
};

// One kind of action, how often he has done it, and what that comes to.
struct MedalRewardData : TotalRewardsValues {
  MedalRewardData(RewardType type, const RewardData& each, int count);

  bool IsTakenPlaceReward() const;
  // Places come first, the higher number before the lower; then what has brought more credits.
  bool operator<(const MedalRewardData& other) const;

  RewardType Type;
  int Count;
};

// The player's rewards of one battle, in the order in which he first had each.
struct BattleRewards {
  // What the player received as he fought, and what the server's results add for him. What the server's table lacks, or
  // gives nothing for, is left out.
  BattleRewards(std::span<const RewardType> allReceivedRewards, const GameScore& gameScore);

  std::vector<MedalRewardData> Medals;
  TotalRewardsValues Total;
};

#pragma once

#include <string>

#include "game/net/battle/config/RewardData.h"

// The rewards for actions in the running battle, and how they are shown.
class BattleRewardsConfig {
 public:
  void Initialize(RewardTables tables);
  // Selects the reward table for a mode and a league. Returns false and uses an empty table if the mode has none.
  bool SwitchLeague(GameModeType gameMode, int userLeague);
  // Returns null and logs an error if the table has no such reward.
  const RewardData* GetReward(RewardType type) const;

  // The reward's sprite, from Config/rewards. Empty if the reward is no medal.
  static const std::string& GetSpriteName(RewardType type);

 private:
  RewardTables _allRewards;
  std::optional<RewardTable> _currentConfig;
};

struct RewardHelper {
  static std::string GetNameLocalizationTerm(RewardType type);
  static std::string GetDescLocalizationTerm(RewardType type);
};

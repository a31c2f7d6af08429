#pragma once

#include <string>

#include "game/net/battle/config/RewardData.h"

// What the actions of the running battle are worth to the local player, and how they are shown.
class BattleRewardsConfig {
 public:
  void Initialize(RewardTables tables);
  // Chooses the table, once a battle. False, and an empty table, for a mode that has none.
  bool SwitchLeague(GameModeType gameMode, int userLeague);
  // Null, with a line in the log, for what the table lacks.
  const RewardData* GetReward(RewardType type) const;

  // The reward's sign, from Config/rewards; empty for one that is no medal.
  static const std::string& GetSpriteName(RewardType type);

 private:
  RewardTables _allRewards;
  std::optional<RewardTable> _currentConfig;
};

struct RewardHelper {
  static std::string GetNameLocalizationTerm(RewardType type);
  static std::string GetDescLocalizationTerm(RewardType type);
};

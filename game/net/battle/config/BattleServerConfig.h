#pragma once

#include "game/net/battle/config/GameModeConfigs.h"
#include "game/net/battle/config/RewardData.h"
#include "game/net/battle/config/SimulationConfig.h"
#include "game/net/battle/config/ThrowTrajectories.h"

// This folder is how a battle server has tuned its battles. A client asks each server for it once.

// How many of one killstreak a team may have active at once.
struct KillstreaksLimitForTeamConfig {
  // By mode, and by the hash of the killstreak's system name. Nothing is launched before a server has sent them.
  std::optional<std::map<GameModeType, std::map<int, uint8_t>>> Limits;

  bool IsInited() const { return Limits.has_value(); }
  uint8_t Get(GameModeType gameMode, int systemNameHash) const;  // 0: no limit
};

int SystemNameHash(std::string_view systemName);

struct BattleServerConfig {
  ::GameModeConfigs GameModeConfigs;
  RewardTables Rewards;
  ::BattleUnitThrowTrajectoryDataConfig BattleUnitThrowTrajectoryDataConfig;
  ::KillstreaksLimitForTeamConfig KillstreaksLimitForTeamConfig;
  int16_t WpnSpreadRandomArrayLength = 0;
  uint8_t ShotIndexToCheckWpnSpread = 0;   // every so many shots tell where they came from; 0: only the first
  std::vector<uint8_t> AISpawnWpnWeights;  // how likely a bot takes each slot's weapon; empty: he keeps the first
  std::optional<::SimulationConfig> SimulationConfig;

  // Takes the parameters of a server's answer. What they lack, or is damaged in them, costs a line in the log and stays
  // as it was.
  void Update(const engine::Dictionary& parameters, const std::string& serverID,
              ::BattleUnitThrowTrajectoryDataConfig::TypeOfGrenade typeOfGrenade);
  engine::Dictionary Serialize() const;
};

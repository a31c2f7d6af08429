#pragma once

#include "game/net/battle/config/GameModeConfigs.h"
#include "game/net/battle/config/RewardData.h"
#include "game/net/battle/config/SimulationConfig.h"
#include "game/net/battle/config/ThrowTrajectories.h"

// This folder has the configuration of a battle server. A client requests it once from each server.

// How many killstreaks of the same kind a team may have active at once.
struct KillstreaksLimitForTeamConfig {
  // The limits by mode, then by the hash of the killstreak's system name. Empty until a server has sent them; until
  // then, no killstreak can be launched.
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
  uint8_t ShotIndexToCheckWpnSpread = 0;  // n: the client sends data to check the spread with every n-th shot; 0: never
  std::vector<uint8_t> AISpawnWpnWeights;  // probability weights of a bot's weapon slots; empty: always the first
  std::optional<::SimulationConfig> SimulationConfig;

  // `parameters` are those of a server's response. Parts that are missing or damaged are logged and keep their previous
  // values.
  void Update(const engine::Dictionary& parameters, const std::string& serverID,
              ::BattleUnitThrowTrajectoryDataConfig::TypeOfGrenade typeOfGrenade);
  engine::Dictionary Serialize() const;
};

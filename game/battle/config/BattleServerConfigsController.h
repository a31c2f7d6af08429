#pragma once

#include <string>

#include "game/battle/config/BattleRewardsConfig.h"
#include "game/net/battle/config/BattleServerConfig.h"

// This folder has the settings of a battle: those sent by its server, and those in the game's own data files.

// The configurations of the battle servers. The game asks each server once and stores the reply under the server's IPv4
// address. The current configuration is that of the server in use. Before the first reply, everything is empty or 0.
class BattleServerConfigsController {
 public:
  // Stores a server's reply. Values that the reply leaves out stay unchanged. `switchOnThis` also makes this server's
  // configuration the current one.
  static void AddConfig(const std::string& serverID, const engine::Dictionary& serverConfigData, bool switchOnThis);
  // Returns false and changes nothing if the server's configuration has not been received yet.
  static bool Switch(const std::string& serverID);

  static const ::GameModeConfigs& GameModeConfigs() { return Current().GameModeConfigs; }
  static BattleRewardsConfig& RewardsConfig() { return Current().RewardsConfig; }
  static const ::BattleUnitThrowTrajectoryDataConfig& BattleUnitThrowTrajectoryDataConfig() {
    return Current().BattleUnitThrowTrajectoryDataConfig;
  }
  static const ::KillstreaksLimitForTeamConfig& KillstreaksLimitForTeamConfig() {
    return Current().KillstreaksLimitForTeamConfig;
  }
  static int WpnSpreadRandomArrayLength() { return Current().WpnSpreadRandomArrayLength; }
  static int ShotIndexToCheckWpnSpread() { return Current().ShotIndexToCheckWpnSpread; }
  static std::span<const uint8_t> AISpawnWpnWeights() { return Current().AISpawnWpnWeights; }
  // Null until a server has sent one.
  static const ::SimulationConfig* SimulationConfig() {
    return Current().SimulationConfig ? &*Current().SimulationConfig : nullptr;
  }

 private:
  struct Data : BattleServerConfig {
    std::string ServerID;
    BattleRewardsConfig RewardsConfig;
  };
  static Data& Current() { return *_currentData; }

  static std::map<std::string, Data> _data;
  static Data _initial;
  static Data* _currentData;
};

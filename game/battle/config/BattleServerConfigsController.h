#pragma once

#include <string>

#include "game/battle/config/BattleRewardsConfig.h"
#include "game/net/battle/config/BattleServerConfig.h"

// This folder has the numbers of a battle: those that its server sends, and those of the game's own data files.

// What the battle servers have set for their battles. Each is asked once in a run, and kept under its IPv4 address; the
// one that the player is on is the current one. Before the first, all is empty or 0.
class BattleServerConfigsController {
 public:
  // Takes a server's answer. What it leaves out stays as it was.
  static void AddConfig(const std::string& serverID, const engine::Dictionary& serverConfigData, bool switchOnThis);
  // False, and no change, for a server that has not been asked yet.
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
  // Null before any server has sent one.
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

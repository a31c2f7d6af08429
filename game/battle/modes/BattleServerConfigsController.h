#pragma once

#include <optional>
#include <string>

#include "game/battle/modes/GameModeConfigs.h"
#include "game/battle/protocol/state/SimulationConfig.h"

// What the battle servers have set for their battles. Each is asked once in a run, and kept under its IPv4 address; the
// one that the player is on is the current one.
class BattleServerConfigsController {
 public:
  // Takes a server's answer. What it leaves out stays as it was. WireError, and no change, for damaged data.
  static void AddConfig(const std::string& serverID, const engine::Dictionary& serverConfigData, bool switchOnThis);
  // False, and no change, for a server that has not been asked yet.
  static bool Switch(const std::string& serverID);

  static const ::GameModeConfigs& GameModeConfigs() { return Current().GameModeConfigs; }
  // Null before any server was asked.
  static const ::SimulationConfig* SimulationConfig() {
    return Current().SimulationConfig ? &*Current().SimulationConfig : nullptr;
  }

 private:
  struct Data {
    ::GameModeConfigs GameModeConfigs;
    std::optional<::SimulationConfig> SimulationConfig;
  };
  static const Data& Current() { return _data[_currentID]; }

  static inline std::map<std::string, Data> _data;
  static inline std::string _currentID;
};

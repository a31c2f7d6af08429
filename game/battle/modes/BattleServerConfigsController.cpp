/*
 * Merges a server's answer into the settings kept for that server, and selects whose settings the
 * static getters read. AddConfig works on a copy and stores it only after all parsing is done, so
 * an exception on the way leaves the table as it was.
 */
#include "game/battle/modes/BattleServerConfigsController.h"

#include "engine/base/Log.h"
#include "game/battle/protocol/BattleProtocol.h"

using namespace engine;
using battle::ParameterKey;

void BattleServerConfigsController::AddConfig(const std::string& serverID, const Dictionary& serverConfigData,
                                              bool switchOnThis) {
  const auto found = _data.find(serverID);
  Data data = found != _data.end() ? found->second : Data();
  if (const auto modes = serverConfigData.GetOptional<Dictionary>(ParameterKey::GameModeConfigs)) {
    // The received table replaces the old one whole: a mode that it does not list loses its
    // earlier config.
    data.GameModeConfigs = {};
    for (const auto& [mode, config] : *modes) {
      data.GameModeConfigs.Initialize(mode.As<GameModeType>(), config.As<Dictionary>());
    }
  } else {
    Log::Error("[BattleServerConfigsController.AddConfig] There is no any GameModeConfigs for server '{0}'!", serverID);
  }
  if (const auto simulation = serverConfigData.GetOptional<Dictionary>(ParameterKey::SimulationConfig)) {
    data.SimulationConfig = ReadRecord<::SimulationConfig>(*simulation);
  } else {
    Log::Error("[BattleServerConfigsController.AddConfig] There is no SimulationConfig for server '{0}'!", serverID);
  }
  _data[serverID] = std::move(data);
  // Has to come after the store, since Switch refuses an ID that is not in the table.
  if (switchOnThis) Switch(serverID);
}

bool BattleServerConfigsController::Switch(const std::string& serverID) {
  if (!_data.contains(serverID)) return false;
  Log::Info("[BattleServerConfigsController.Switch] {0} => {1}", _currentID, serverID);
  _currentID = serverID;
  return true;
}

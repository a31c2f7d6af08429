#include "game/battle/modes/BattleServerConfigsController.h"

#include "engine/base/Log.h"
#include "game/battle/protocol/BattleProtocol.h"

using namespace engine;
using battle::ParameterKey;

ENGINE_DESCRIBE(SimulationConfig) {
  is.Key<&SimulationConfig::TickIntervalMSec>(0);
  is.Key<&SimulationConfig::PosQuantScale>(1);
  is.Key<&SimulationConfig::InterpolatorRenderTimeOffsetMSec>(2);
  is.Key<&SimulationConfig::InterpolatorSmoothPower>(3);
  is.Key<&SimulationConfig::SendPosIntervalMSec>(4);
  is.Key<&SimulationConfig::DispatchIncomingCommandsIntervalMSec>(5);
  is.Key<&SimulationConfig::SendOutgoingCommandsIntervalMSec>(6);
  is.Key<&SimulationConfig::PacketLossCalcIntervalMSec>(7);
  is.Key<&SimulationConfig::DelayedPacketCalcIntervalMSec>(8);
  is.Key<&SimulationConfig::DelayedPacketDelayLimit>(9);
  is.Key<&SimulationConfig::DelayedPacketMaxRTT>(10);
  is.Key<&SimulationConfig::DelayedPacketMinPacketsCountPerInterval>(11);
}

void BattleServerConfigsController::AddConfig(const std::string& serverID, const Dictionary& serverConfigData,
                                              bool switchOnThis) {
  const auto found = _data.find(serverID);
  Data data = found != _data.end() ? found->second : Data();
  if (const auto modes = serverConfigData.GetOptional<Dictionary>(ParameterKey::GameModeConfigs)) {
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
  if (switchOnThis) Switch(serverID);
}

bool BattleServerConfigsController::Switch(const std::string& serverID) {
  if (!_data.contains(serverID)) return false;
  Log::Info("[BattleServerConfigsController.Switch] {0} => {1}", _currentID, serverID);
  _currentID = serverID;
  return true;
}

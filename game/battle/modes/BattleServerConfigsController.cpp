#include "game/battle/modes/BattleServerConfigsController.h"

#include "engine/base/Log.h"
#include "game/battle/protocol/BattleProtocol.h"

using namespace engine;
using battle::ParameterKey;

ENGINE_DESCRIBE(SimulationConfig) {
  is.Key(0, "TickIntervalMSec", &SimulationConfig::TickIntervalMSec);
  is.Key(1, "PosQuantScale", &SimulationConfig::PosQuantScale);
  is.Key(2, "InterpolatorRenderTimeOffsetMSec", &SimulationConfig::InterpolatorRenderTimeOffsetMSec);
  is.Key(3, "InterpolatorSmoothPower", &SimulationConfig::InterpolatorSmoothPower);
  is.Key(4, "SendPosIntervalMSec", &SimulationConfig::SendPosIntervalMSec);
  is.Key(5, "DispatchIncomingCommandsIntervalMSec", &SimulationConfig::DispatchIncomingCommandsIntervalMSec);
  is.Key(6, "SendOutgoingCommandsIntervalMSec", &SimulationConfig::SendOutgoingCommandsIntervalMSec);
  is.Key(7, "PacketLossCalcIntervalMSec", &SimulationConfig::PacketLossCalcIntervalMSec);
  is.Key(8, "DelayedPacketCalcIntervalMSec", &SimulationConfig::DelayedPacketCalcIntervalMSec);
  is.Key(9, "DelayedPacketDelayLimit", &SimulationConfig::DelayedPacketDelayLimit);
  is.Key(10, "DelayedPacketMaxRTT", &SimulationConfig::DelayedPacketMaxRTT);
  is.Key(11, "DelayedPacketMinPacketsCountPerInterval", &SimulationConfig::DelayedPacketMinPacketsCountPerInterval);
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

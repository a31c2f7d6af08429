#include "game/battle/protocol/state/SimulationConfig.h"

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

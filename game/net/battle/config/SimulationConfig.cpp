/*
 * Reads and writes the simulation settings, whose table has int keys, while the record reader and
 * writer work with byte keys. Read and Serialize therefore copy the table and convert its keys.
 */
#include "game/net/battle/config/SimulationConfig.h"

using namespace engine;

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

SimulationConfig SimulationConfig::Read(const Dictionary& table) {
  Dictionary withByteKeys;
  for (const auto& [key, value] : table) {
    // Keys outside 0 to 255 are skipped. Narrowed to a byte, 256 would become 0 and pass for the
    // tick interval.
    if (const int number = key.As<int>(); std::in_range<uint8_t>(number)) withByteKeys.Set(number, value);
  }
  const auto config = ReadRecord<SimulationConfig>(withByteKeys);
  // The negated comparison also rejects NaN, which `<= 0` would let through. PosQuantReverseScale
  // divides by the scale, so it must not be 0.
  if (config.TickIntervalMSec <= 0 || !(config.PosQuantScale > 0))
    throw WireError("the tick or the scale is not positive");
  return config;
}

Dictionary SimulationConfig::Serialize() const {
  Dictionary table(ValueType::Int32, ValueType::Any);
  for (const auto& [key, value] : WriteRecord(*this)) table.Set(key.Number<int>(), value);
  return table;
}

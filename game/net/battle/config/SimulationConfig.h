#pragma once

#include <cstdint>

#include "engine/wire/Record.h"

// The intervals and scales of a battle server's simulation.
struct SimulationConfig {
  int16_t TickIntervalMSec = 0;
  float PosQuantScale = 0;  // scale of positions that are sent as shorts, see BitUtils::FloatPosToShort
  float PosQuantReverseScale() const { return 1 / PosQuantScale; }
  int16_t InterpolatorRenderTimeOffsetMSec = 0;
  float InterpolatorSmoothPower = 0;
  int16_t SendPosIntervalMSec = 0;
  // How often a client dispatches and sends messages if ENABLE_SIM_TICK is on.
  uint8_t DispatchIncomingCommandsIntervalMSec = 0, SendOutgoingCommandsIntervalMSec = 0;
  int16_t PacketLossCalcIntervalMSec = 0;
  int16_t DelayedPacketCalcIntervalMSec = 0;
  int16_t DelayedPacketDelayLimit = 0;  // ms; a longer gap between two packets counts as a delay
  int16_t DelayedPacketMaxRTT = 0;      // ms; while the ping is this high, packets are not checked for delays
  int16_t DelayedPacketMinPacketsCountPerInterval = 0;

  // Reads the record from its table. Its keys are sent as ints, unlike those of other records. Throws WireError if a
  // key is missing.
  static SimulationConfig Read(const engine::Dictionary& table);
  engine::Dictionary Serialize() const;
  static void Describe(engine::ClassBuilder<SimulationConfig>& is);
};

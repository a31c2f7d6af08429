#include "game/battle/config/MoveSendTimer.h"

#include "engine/base/Time.h"
#include "game/battle/config/BattleServerConfigsController.h"
#include "game/core/config/NetworkDev.h"

using namespace engine;

bool MoveSendTimer::IsDue() {
  static int frame = -1;
  static double last = -1e9;  // milliseconds
  static bool isNow = false;
  if (std::exchange(frame, Time::FrameCount()) == Time::FrameCount()) return isNow;
  const double now = Time::RealSinceStart() * 1000;
  const SimulationConfig* const simulation = BattleServerConfigsController::SimulationConfig();
  isNow = now - last > (simulation ? simulation->SendPosIntervalMSec : NetworkDev::TPS);
  if (isNow) last = now;
  return isNow;
}

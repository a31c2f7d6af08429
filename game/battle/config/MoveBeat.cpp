#include "game/battle/config/MoveBeat.h"

#include "engine/base/Time.h"
#include "game/battle/config/BattleServerConfigsController.h"
#include "game/core/config/NetworkDev.h"

using namespace engine;

namespace {

double lastSnapshot = 0;  // milliseconds, as all times here
bool mayBeRare = false;

}  // namespace

void MoveBeat::OnSnapshot() {
  constexpr double kRare = 1000, kOfLastBattle = 2000;
  const double now = Time::RealSinceStart() * 1000, gap = now - std::exchange(lastSnapshot, now);
  mayBeRare = gap > kRare && gap < kOfLastBattle;
}

bool MoveBeat::IsNow() {
  static int frame = -1;
  static double last = -1e9;
  static bool isNow = false;
  if (std::exchange(frame, Time::FrameCount()) == Time::FrameCount()) return isNow;
  const double now = Time::RealSinceStart() * 1000;
  const SimulationConfig* const simulation = BattleServerConfigsController::SimulationConfig();
  const int interval = simulation ? simulation->SendPosIntervalMSec : NetworkDev::TPS;
  isNow = now - last > (mayBeRare ? 2 * interval : interval);
  if (isNow) last = now;
  return isNow;
}

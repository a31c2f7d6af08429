/*
 * Keeps a running estimate of the server's clock. A snapshot goes through UpdateServerTickID,
 * which unwraps its 16-bit tick number, smooths the round trip time and moves the estimate towards
 * the measured time; between snapshots OnFrame advances it by real time. OnFrame also closes the
 * intervals in which loss and lateness are counted. All of this shares `_state`, which StartWork
 * clears, and the clock stands still until a first full tick number has arrived.
 */
#include "game/battle/world/ServerNetworkSyncMonitor.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Time.h"
#include "engine/debug/Overlay.h"
#include "game/battle/config/BattleServerConfigsController.h"
#include "game/core/utils/MathUtils.h"
#include "game/net/battle/events/MoveEvents.h"

using namespace engine;

namespace {

// Returns by how much the estimated server time is corrected in one step. `error` is its error. Times are in
// milliseconds.
double SyncCorrection(double error) {
  // A larger error is corrected by a larger share, but never by more than the row's limit. An
  // error of 300 gives 150, limited to 50; 80 gives 16; -30 gives -3.
  struct CorrectionStep {
    double minError, share, maxCorrection;
  };
  // The first row that the error exceeds applies, so the rows must stay in descending order.
  constexpr CorrectionStep kCorrectionSteps[] = {{1000, 1, 100}, {100, 0.5, 50}, {50, 0.2, 20}, {0, 0.1, 10}};
  for (const CorrectionStep& step : kCorrectionSteps) {
    if (std::abs(error) > step.minError) return std::clamp(error * step.share, -step.maxCorrection, step.maxCorrection);
  }
  return 0;
}

}  // namespace

void ServerNetworkSyncMonitor::OnCreate() {
  Overlay::OnDraw.Add(this, &ServerNetworkSyncMonitor::DrawStats);
}

void ServerNetworkSyncMonitor::StartWork() {
  StopWork();
  _state.isWorking = BattleServerConfigsController::SimulationConfig() != nullptr;
  if (!_state.isWorking) Log::Error("[ServerNetworkSyncMonitor.StartWork] SimulationConfig is null!");
}

int ServerNetworkSyncMonitor::LastServerSimTime() const {
  const SimulationConfig* const config = BattleServerConfigsController::SimulationConfig();
  return config ? _state.lastServerTick * config->TickIntervalMSec : 0;
}

bool ServerNetworkSyncMonitor::UpdateServerTickID(const battle::SnapshotEvent& snapshotEv, int rtt) {
  const SimulationConfig* const config = BattleServerConfigsController::SimulationConfig();
  // CountLateness and CorrectEstimate use the config without a check of their own, and the latter
  // divides by the interval.
  if (!config || config->TickIntervalMSec <= 0) return false;
  // Counted before the tick number is examined, so a snapshot that arrives out of order is not
  // taken for a lost one.
  ++_state.receivedPacketCount;
  if (_state.hasAnyServerTickIDData) CountLateness(rtt);
  if (!TakeTickID(snapshotEv)) return false;

  constexpr float kSmoothingWeight = 0.1f;
  const auto measured = static_cast<float>(rtt);
  // Jitter is measured against the average of the earlier snapshots, so it must be updated before
  // `smoothedRTT`.
  _state.jitter = MathUtils::CalculateEWMA(_state.jitter, std::abs(measured - _state.smoothedRTT), kSmoothingWeight);
  _state.smoothedRTT = MathUtils::CalculateEWMA(_state.smoothedRTT, measured, kSmoothingWeight);
  CorrectEstimate();
  return true;
}

void ServerNetworkSyncMonitor::CountLateness(int rtt) {
  const SimulationConfig& config = *BattleServerConfigsController::SimulationConfig();
  const double now = Time::UnscaledNow();
  // The arrival time is stored even if the ping is too high to count, so the next gap is measured
  // from this snapshot and not from an older one.
  const double gap = now - std::exchange(_state.lastTimePacketReceived, now);
  if (rtt >= config.DelayedPacketMaxRTT) return;
  if (gap * 1000 > config.DelayedPacketDelayLimit) ++_state.delayedPacketCount;
  ++_state.normalPacketCount;
}

bool ServerNetworkSyncMonitor::TakeTickID(const battle::SnapshotEvent& snapshotEv) {
  if (!snapshotEv.TickID && !snapshotEv.TickIDDelta) {
    Log::Error(
        "[ServerNetworkSyncMonitor.UpdateServerTickID] Error! Server has not sent TickIDDelta or TickID but at least "
        "one of them must be!");
    return false;
  }
  if (!_state.hasAnyServerTickIDData) {
    // The first snapshot needs a full tick number, because there is nothing to add a delta to.
    if (!snapshotEv.TickID) return false;
    _state.lastServerTick = _state.lastServerFullTickID = *snapshotEv.TickID;
    return true;
  }
  // A delta counts from the last full tick number, not from the last tick. The sum is cut to 16
  // bits so that it wraps: 65530 with a delta of 10 gives 4.
  const auto id =
      static_cast<uint16_t>(snapshotEv.TickID ? *snapshotEv.TickID : LastServerFullTickID() + *snapshotEv.TickIDDelta);
  if (MathUtils::IsOlderThan(id, LastServerTickID())) return false;
  if (snapshotEv.TickID) _state.lastServerFullTickID = id;
  // The 16-bit difference stays right across a wrap: from 65530 to 4 it is 10, so the total goes
  // on to 65540.
  _state.lastServerTick += static_cast<uint16_t>(id - LastServerTickID());
  return true;
}

void ServerNetworkSyncMonitor::CorrectEstimate() {
  const SimulationConfig& config = *BattleServerConfigsController::SimulationConfig();
  // The snapshot took about half a round trip to arrive. With tick 100, an interval of 50 and a
  // smoothed round trip of 80, the server is now at about 5000 + 40 = 5040.
  const double target = LastServerSimTime() + _state.smoothedRTT * 0.5;
  if (std::exchange(_state.hasAnyServerTickIDData, true)) {
    _state.syncError = static_cast<float>(target - _state.estServerSimTime);
    _state.estServerSimTime += SyncCorrection(_state.syncError);
  } else {
    _state.estServerSimTime = target;
    _state.packetLossTimeLeft = config.PacketLossCalcIntervalMSec;
    _state.delayedPacketTimeLeft = config.DelayedPacketCalcIntervalMSec;
  }
  _state.estimatedServerTickID = static_cast<uint16_t>(EstimatedServerSimTime() / config.TickIntervalMSec);
}

void ServerNetworkSyncMonitor::OnFrame() {
  const SimulationConfig* const config = BattleServerConfigsController::SimulationConfig();
  if (!_state.isWorking || !_state.hasAnyServerTickIDData || !config) return;
  const float passed = Time::UnscaledDelta() * 1000;
  _state.estServerSimTime += passed;

  if ((_state.packetLossTimeLeft -= passed) < 0) {
    const float expected = static_cast<float>(config->PacketLossCalcIntervalMSec) / config->TickIntervalMSec;
    // With an interval of 5000 and ticks of 50, 100 snapshots are expected, so 90 give a loss of
    // 10%. The clamp covers intervals in which more arrive than expected.
    _state.packetLossPercent = std::clamp((1 - _state.receivedPacketCount / expected) * 100, 0.0f, 100.0f);
    _state.receivedPacketCount = 0;
    _state.packetLossTimeLeft = config->PacketLossCalcIntervalMSec;
  }
  if ((_state.delayedPacketTimeLeft -= passed) < 0) {
    const bool areEnough = _state.normalPacketCount > config->DelayedPacketMinPacketsCountPerInterval;
    _state.delayedPacketPercent = areEnough ? _state.delayedPacketCount / _state.normalPacketCount * 100 : -1;
    _state.delayedPacketCount = _state.normalPacketCount = 0;
    _state.delayedPacketTimeLeft = config->DelayedPacketCalcIntervalMSec;
  }
}

void ServerNetworkSyncMonitor::DrawStats() {
  if (!ShowStats) return;
  Overlay::Begin({.color = {0, 1, 0}});
  Overlay::Box(Format("EstimatedServerTickID: {0}", EstimatedServerTickID()));
  Overlay::Box(Format("EstimatedServerSimTime: {0}ms", EstimatedServerSimTime()));
  Overlay::Box(Format("LastServerFullTickID: {0}", LastServerFullTickID()));
  Overlay::Box(Format("LastServerTickID: {0}", LastServerTickID()));
  Overlay::Box(Format("LastServerSimTime: {0}ms", LastServerSimTime()));
  Overlay::Box(Format("SmoothedRTT: {0:F1}ms", SmoothedRTT()));
  Overlay::Box(Format("Jitter: {0:F1}ms", Jitter()));
  Overlay::Box(Format("SyncError: {0:F1}ms", SyncError()));
  Overlay::Box(Format("PacketLoss: {0:F1}%", PacketLossPercent()));
  Overlay::Box(Format("DelayedPacket: {0:F1}%", DelayedPacketPercent()));
}

/*
 * Supplies battle code with server time from the bridge attached between StartWork and StopWork.
 * ServerTimestamp asks the bridge on each call, while NetworkTime caches one answer per frame.
 */
#include "game/battle/contracts/BattleServerTimeManager.h"

#include "engine/base/Time.h"
#include "game/battle/contracts/IBattleRequests.h"

using namespace engine;

void BattleServerTimeManager::StartWork(IBattleRequests& bridge) {
  _battleNetworkManager = &bridge;
  // Forces the next NetworkTime() to ask the new bridge, even within a frame that already has a
  // cached time.
  _serverTimeFrame = -1;
}

void BattleServerTimeManager::StopWork() {
  _battleNetworkManager = nullptr;
}

int BattleServerTimeManager::ServerTimestamp() const {
  return _battleNetworkManager ? _battleNetworkManager->GetServerTimestamp() : 0;
}

int BattleServerTimeManager::NetworkTime() {
  // Clearing the top bit keeps the tick count from being negative.
  if (!_battleNetworkManager) return Time::TickCount() & 0x7FFFFFFF;
  if (std::exchange(_serverTimeFrame, Time::FrameCount()) != Time::FrameCount()) _serverTime = ServerTimestamp();
  return _serverTime;
}

int BattleTimeMSec() {
  return BattleServerTimeManager::Instance().ServerTimestamp();
}

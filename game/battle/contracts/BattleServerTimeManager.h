#pragma once

#include "game/core/singletons/SceneSingleton.h"

class IBattleRequests;

// The clock of all battle logic: the battle server's time in milliseconds.
class BattleServerTimeManager : public SceneSingleton<BattleServerTimeManager> {
 public:
  void StartWork(IBattleRequests& bridge);
  void StopWork();

  // 0 outside of battles. May advance within a frame.
  int ServerTimestamp() const;
  // Constant within a frame. Outside of battles it is the device's clock.
  int NetworkTime();

 private:
  engine::Ref<IBattleRequests> _battleNetworkManager;
  int _serverTime = 0, _serverTimeFrame = -1;
};

// Returns the clock's ServerTimestamp().
int BattleTimeMSec();

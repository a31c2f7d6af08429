#pragma once

#include "game/core/singletons/SceneSingleton.h"

class IBattleRequests;

// The clock of all battle logic: the battle server's time in milliseconds.
class BattleServerTimeManager : public SceneSingleton<BattleServerTimeManager> {
 public:
  void StartWork(IBattleRequests& bridge);
  void StopWork();

  // The server's time now, which may advance within a frame. 0 outside of battles.
  int ServerTimestamp() const;
  // The server's time for this frame, constant within it. Outside of battles it is the device's clock.
  int NetworkTime();

 private:
  engine::Ref<IBattleRequests> _battleNetworkManager;
  int _serverTime = 0, _serverTimeFrame = -1;
};

// Returns the clock's ServerTimestamp().
int BattleTimeMSec();

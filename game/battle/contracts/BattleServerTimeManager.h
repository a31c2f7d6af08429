#pragma once

#include "game/core/singletons/SceneSingleton.h"

class IBattleRequests;

// The clock of all battle logic: the battle server's, in milliseconds.
class BattleServerTimeManager : public SceneSingleton<BattleServerTimeManager> {
 public:
  void StartWork(IBattleRequests& bridge);
  void StopWork();

  // 0 outside of battles. Two readings in one frame may differ.
  int ServerTimestamp() const;
  // The same all through a frame. Outside of battles it is the device's.
  int NetworkTime();

 private:
  engine::Ref<IBattleRequests> _battleNetworkManager;
  int _serverTime = 0, _serverTimeFrame = -1;
};

// Short for the clock's ServerTimestamp.
int BattleTimeMSec();

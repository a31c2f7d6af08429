#pragma once

#include "game/battle/session/BattleNetworkManager.h"
#include "game/core/singletons/SceneSingleton.h"

// The clock of all battle logic: the battle server's.
class BattleServerTimeManager : public SceneSingleton<BattleServerTimeManager> {
 public:
  void StartWork(BattleNetworkManager& bridge) { _battleNetworkManager = &bridge; }
  void StopWork() { _battleNetworkManager = nullptr; }

  // Milliseconds; 0 outside of battles.
  int ServerTimestamp() const { return _battleNetworkManager ? _battleNetworkManager->GetServerTimestamp() : 0; }

 private:
  engine::Ref<BattleNetworkManager> _battleNetworkManager;
};

#pragma once

#include "game/core/singletons/Singleton.h"
#include "game/startup/steps/NetworkTypeCheckerLoadManager.h"

// Probes the network again while the game runs, when no server of a kind answers any more.
class NetworkTypeCheckerHelper : public Singleton<NetworkTypeCheckerHelper> {
 public:
  void Refresh();

 private:
  NetworkTypeCheckerLoadManager _checker;
};

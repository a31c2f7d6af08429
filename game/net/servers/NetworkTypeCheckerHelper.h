#pragma once

#include "game/core/singletons/Singleton.h"
#include "game/net/servers/NetworkTypeChecker.h"

// Probes the network again while the game runs, when no server of a kind answers any more.
class NetworkTypeCheckerHelper : public Singleton<NetworkTypeCheckerHelper> {
 public:
  void Refresh();

 private:
  NetworkTypeChecker _checker;
};

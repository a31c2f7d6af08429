#pragma once

#include "game/core/singletons/Singleton.h"
#include "game/net/servers/NetworkTypeChecker.h"

// Probes the network again during the game, when no server of a type can be reached any more.
class NetworkTypeCheckerHelper : public Singleton<NetworkTypeCheckerHelper> {
 public:
  void Refresh();

 private:
  NetworkTypeChecker _checker;
};

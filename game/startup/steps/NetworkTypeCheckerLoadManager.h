#pragma once

#include "game/net/servers/NetworkTypeChecker.h"
#include "game/startup/steps/BaseLoadManager.h"

// Waits until it is known how the listed servers can be reached.
class NetworkTypeCheckerLoadManager : public BaseLoadManager {
 public:
  NetworkTypeCheckerLoadManager() : BaseLoadManager(LoadManagerType::NetworkTypeChecker) {
    _checker.OnComplete.Add(this, [this] { Complete(); });
  }

  bool IsChecking() const { return _checker.IsChecking(); }

 private:
  void Run() override { _checker.Run(); }

  NetworkTypeChecker _checker;
};

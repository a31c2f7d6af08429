#pragma once

#include "game/core/singletons/SceneSingleton.h"

class GMNetworkManager;

// Holds the connections to the realtime servers.
class ConnectionManager : public SceneSingleton<ConnectionManager> {
 public:
  static ::GMNetworkManager& GMNetworkManager() { return *Instance()._gmNetworkManager; }

  void InitializeSingleton() override;

 private:
  engine::Ref<::GMNetworkManager> _gmNetworkManager;
};

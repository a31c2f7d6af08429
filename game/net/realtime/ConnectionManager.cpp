#include "game/net/realtime/ConnectionManager.h"

#include "game/net/gamelogic/GMNetworkManager.h"

void ConnectionManager::InitializeSingleton() {
  SceneSingleton::InitializeSingleton();
  _gmNetworkManager = &Owner().AddComponent<::GMNetworkManager>();
  _gmNetworkManager->Init();
}

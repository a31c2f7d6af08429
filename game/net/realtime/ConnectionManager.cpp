#include "game/net/realtime/ConnectionManager.h"

#include "game/net/clan/ClanNetworkManager.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/net/social/SocialNetworkManager.h"
#include "game/social/SquadInvitationManager.h"

void ConnectionManager::InitializeSingleton() {
  SceneSingleton::InitializeSingleton();
  _gmNetworkManager = &Owner().AddComponent<::GMNetworkManager>();
  _clanNetworkManager = &Owner().AddComponent<::ClanNetworkManager>();
  _socialNetworkManager = &Owner().AddComponent<::SocialNetworkManager>();
  _squadInvitationManager = &Owner().AddComponent<::SquadInvitationManager>();
  _gmNetworkManager->Init();
  _clanNetworkManager->Init();
  _socialNetworkManager->Init();
}

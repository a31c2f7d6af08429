#include "game/net/realtime/ConnectionManager.h"

#include "game/net/battle/BattleServerConnectionController.h"
#include "game/net/battle/ServersErrorsHandler.h"
#include "game/net/clan/ClanNetworkManager.h"
#include "game/net/discovery/BattleServersManager.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/net/social/SocialNetworkManager.h"
#include "game/social/SquadInvitationManager.h"

ConnectionManager::ConnectionManager() = default;
ConnectionManager::~ConnectionManager() = default;

void ConnectionManager::InitializeSingleton() {
  SceneSingleton::InitializeSingleton();
  _gmNetworkManager = &Owner().AddComponent<::GMNetworkManager>();
  _clanNetworkManager = &Owner().AddComponent<::ClanNetworkManager>();
  _battleServersManager = &Owner().AddComponent<::BattleServersManager>();
  _battleServerConnectionController = &Owner().AddComponent<::BattleServerConnectionController>();
  _socialNetworkManager = &Owner().AddComponent<::SocialNetworkManager>();
  _squadInvitationManager = &Owner().AddComponent<::SquadInvitationManager>();
  _errorsHandler = std::make_unique<ServersErrorsHandler>(*_battleServerConnectionController, *_gmNetworkManager);
  _gmNetworkManager->Init();
  _battleServerConnectionController->Init();
  _clanNetworkManager->Init();
  _socialNetworkManager->Init();
}

void ConnectionManager::ProcessBattleNotificationEvent(battle::NotificationType notificationType) {
  ErrorsHandler().BattleNetworkManager_OnBattleNotificationEvent(notificationType);
}

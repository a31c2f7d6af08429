#pragma once

#include <memory>

#include "game/battle/protocol/BattleProtocol.h"
#include "game/core/singletons/SceneSingleton.h"

class BattleServerConnectionController;
class BattleServersManager;
class ClanNetworkManager;
class GMNetworkManager;
class ServersErrorsHandler;
class SocialNetworkManager;
class SquadInvitationManager;

// Holds the connections to the realtime servers.
class ConnectionManager : public SceneSingleton<ConnectionManager> {
 public:
  static ::GMNetworkManager& GMNetworkManager() { return *Instance()._gmNetworkManager; }
  static ::ClanNetworkManager& ClanNetworkManager() { return *Instance()._clanNetworkManager; }
  static ::BattleServersManager& BattleServersManager() { return *Instance()._battleServersManager; }
  static ::BattleServerConnectionController& BattleServerConnectionController() {
    return *Instance()._battleServerConnectionController;
  }
  static ::SocialNetworkManager& SocialNetworkManager() { return *Instance()._socialNetworkManager; }
  static ::SquadInvitationManager& SquadInvitationManager() { return *Instance()._squadInvitationManager; }

  static ServersErrorsHandler& ErrorsHandler() { return *Instance()._errorsHandler; }

  // The battle server warns or removes the player.
  static void ProcessBattleNotificationEvent(battle::NotificationType notificationType);

  ConnectionManager();
  ~ConnectionManager() override;
  void InitializeSingleton() override;

 private:
  engine::Ref<::GMNetworkManager> _gmNetworkManager;
  engine::Ref<::ClanNetworkManager> _clanNetworkManager;
  engine::Ref<::BattleServersManager> _battleServersManager;
  engine::Ref<::BattleServerConnectionController> _battleServerConnectionController;
  engine::Ref<::SocialNetworkManager> _socialNetworkManager;
  engine::Ref<::SquadInvitationManager> _squadInvitationManager;
  std::unique_ptr<ServersErrorsHandler> _errorsHandler;
};

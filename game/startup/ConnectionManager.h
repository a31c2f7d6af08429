#pragma once

#include <memory>

#include "game/battle/protocol/BattleProtocol.h"
#include "game/core/singletons/SceneSingleton.h"

// This folder has what the realtime connections share: their owner, the bases of listeners and connections, and signing
// in to a server.

class BattleServerConnectionController;
class BattleServersManager;
class ClanNetworkManager;
class GMNetworkManager;
class ServersErrorsHandler;
class SocialNetworkManager;
class SquadInvitationManager;

// Owns the managers of all realtime connections: they are components of its object. Each of them comes back by itself
// after a disconnection; the battle server's connection is made when a battle is.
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

  // Whether every long-lived connection that the player's level allows stands.
  static bool IsOnline();

  // Connects all that is not connected yet: once after the start, and once after each SetRestart. The menu may call it
  // whenever it opens.
  void Restart();
  void SetRestart() { _needRestart = true; }
  // Closes everything; a later Restart opens it again.
  void Disponse();

  // The battle server warns or removes the player.
  static void ProcessBattleNotificationEvent(battle::NotificationType notificationType);

  ConnectionManager();
  ~ConnectionManager() override;
  void InitializeSingleton() override;
  void OnPause(bool isPaused) override;
  void OnLateFrame() override;
  void OnQuit() override;

 private:
  void Connect();

  engine::Ref<::GMNetworkManager> _gmNetworkManager;
  engine::Ref<::ClanNetworkManager> _clanNetworkManager;
  engine::Ref<::BattleServersManager> _battleServersManager;
  engine::Ref<::BattleServerConnectionController> _battleServerConnectionController;
  engine::Ref<::SocialNetworkManager> _socialNetworkManager;
  engine::Ref<::SquadInvitationManager> _squadInvitationManager;
  std::unique_ptr<ServersErrorsHandler> _errorsHandler;
  bool _needRestart = true;
};

#pragma once

#include "game/core/singletons/SceneSingleton.h"
#include "game/net/battle/BattleProtocol.h"

class BattleServerConnectionController;
class BattleServersManager;
class ClanNetworkManager;
class GMNetworkManager;
class SocialNetworkManager;
class SquadInvitationManager;

// Creates, connects and closes the managers of all realtime connections. Each manager reconnects by itself. The
// connection to a battle server is made only for a battle. Code that must not depend on this folder uses the managers'
// own Instance().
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

  // Whether all permanent connections that the player's level allows are established.
  static bool IsOnline();

  // Opens all connections that are not established yet. Further calls do nothing until SetRestart is called, so the
  // menu can call this whenever it opens.
  void Restart();
  void SetRestart() { _needRestart = true; }
  // Closes all connections. Restart opens them again.
  void Disponse();

  // Handles a warning or a removal by the battle server.
  static void ProcessBattleNotificationEvent(battle::NotificationType notificationType);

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
  bool _needRestart = true;
};

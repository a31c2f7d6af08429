#pragma once

#include "game/core/singletons/SceneSingleton.h"
#include "game/net/battle/BattleProtocol.h"

class BattleServerConnectionController;
class BattleServersManager;
class ClanNetworkManager;
class GMNetworkManager;
class SocialNetworkManager;
class SquadInvitationManager;

// Starts and ends the managers of all realtime connections together; the folders below ask each for its Instance. Each
// of them comes back by itself after a disconnection; the battle server's connection is made when a battle is.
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

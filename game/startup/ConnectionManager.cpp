/*
 * Holds the network managers together, so that they are opened and closed as a group.
 * InitializeSingleton collects them, Restart prepares and connects them, and Disponse shuts them
 * down. The flag _needRestart guards Restart: after Disponse, SetRestart has to be called, or the
 * next Restart returns without doing anything. Pausing and quitting also store the friends' data.
 */
#include "game/startup/ConnectionManager.h"

#include "engine/base/Log.h"
#include "game/battle/connection/BattleServerConnectionController.h"
#include "game/battle/connection/ServersErrorsHandler.h"
#include "game/battle/session/bridge/BattleNetworkManager.h"
#include "game/core/config/Configuration.h"
#include "game/core/diagnostics/FPSDisplay.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/profile/user/LocalUser.h"
#include "game/rooms/discovery/BattleServersManager.h"
#include "game/social/FriendsTempDateManager.h"
#include "game/social/SquadInvitationManager.h"
#include "game/social/net/SocialNetworkManager.h"
#include "game/social/net/clan/ClanNetworkManager.h"

void ConnectionManager::InitializeSingleton() {
  SceneSingleton::InitializeSingleton();
  _gmNetworkManager = &::GMNetworkManager::Instance();
  _clanNetworkManager = &::ClanNetworkManager::Instance();
  _battleServersManager = &::BattleServersManager::Instance();
  _battleServerConnectionController = &::BattleServerConnectionController::Instance();
  _socialNetworkManager = &::SocialNetworkManager::Instance();
  _squadInvitationManager = &::SquadInvitationManager::Instance();
  BattleNetworkManager::OnBattleNotificationEvent.Add(
      this, [](battle::NotificationType type) { ProcessBattleNotificationEvent(type); });
}

bool ConnectionManager::IsOnline() {
  if (!HasInstance()) return false;
  // Below this level a missing clan connection does not count as offline. With a minimum of 5, a
  // player at level 4 needs only the other two connections.
  const bool mayJoinClans = LocalUser::Level() >= Configuration::MinLevelToEnterClan;
  return GMNetworkManager().Connected() && SocialNetworkManager().Connected() &&
         (!mayJoinClans || ClanNetworkManager().Connected());
}

void ConnectionManager::Restart() {
  if (!_needRestart) return;
  // Disponse undoes this subscription, so the two calls have to stay paired.
  ServersErrorsHandler::Instance().Subscribe();
  _gmNetworkManager->Restart();
  _battleServerConnectionController->Restart();
  _clanNetworkManager->Restart();
  _socialNetworkManager->Restart();
  _squadInvitationManager->Restart();
  Connect();
  // Cleared last, so that an exception on the way leaves the flag set and the next call tries
  // again.
  _needRestart = false;
}

void ConnectionManager::Connect() {
  const auto connect = [](auto& manager, const char* name) {
    // A manager that is already connected is left alone, so its running connection is not opened
    // twice.
    if (manager.Connected()) {
      engine::Log::Error("[ConnectionManager] StartWork. {0} is already Connected", name);
    } else {
      manager.Connect();
    }
  };
  connect(*_gmNetworkManager, "GMNetworkManager");
  connect(*_clanNetworkManager, "ClanNetworkManager");
  connect(*_socialNetworkManager, "SocialNetworkManager");
}

void ConnectionManager::Disponse() {
  _gmNetworkManager->Dispose();
  _battleServerConnectionController->Dispose();
  _battleServersManager->Dispose();
  _clanNetworkManager->Dispose();
  _socialNetworkManager->Dispose();
  _squadInvitationManager->Dispose();
  ServersErrorsHandler::Instance().Unsubscribe();
}

void ConnectionManager::OnPause(bool isPaused) {
  // Store the data now, because a phone may end the app without notice.
  if (isPaused) FriendsTempDateManager::Instance().Store();
  // Runs both when the pause begins and when it ends.
  _battleServerConnectionController->FetchServerTime();
}

// A Ping of 80 is passed to the display as 40.
void ConnectionManager::OnLateFrame() {
  // The display shows the one-way delay.
  FPSDisplay::Instance().AddPing(_battleServerConnectionController->Ping() / 2);
}

void ConnectionManager::OnQuit() {
  SceneSingleton::OnQuit();
  FriendsTempDateManager::Instance().Store();  // stored now, because the player may quit during a battle
  // Comes after the data is stored, so closing the managers cannot affect what is saved.
  Disponse();
}

void ConnectionManager::ProcessBattleNotificationEvent(battle::NotificationType notificationType) {
  ServersErrorsHandler::Instance().BattleNetworkManager_OnBattleNotificationEvent(notificationType);
}

/*
 * Lets the player watch a battle, given a room, a user on a certain server, or only a user. In the
 * last case the servers wait in a queue: a helper that fails leads to the next server, and an
 * empty queue leads to a pause and a new search. While servers are being asked,
 * ServersErrorsHandler is unsubscribed from the connection's events; success subscribes it again.
 */
#include "game/rooms/connectors/SpectatorConnectors.h"

#include "engine/base/Log.h"
#include "game/battle/connection/ServersErrorsHandler.h"
#include "game/battle/control/spectator/MoveControllerForSpectator.h"
#include "game/net/servers/ServerConfigManager.h"

using namespace engine;

JoinRoomAsSpectatorConnector::JoinRoomAsSpectatorConnector(ServerConfigPtr server, int roomID)
    : HelpedRoomConnector("JoinRoomAsSpectatorConnector"), _server(std::move(server)), _roomID(roomID) {}

bool JoinRoomAsSpectatorConnector::Start() {
  OpenLoadingWindow(RoomConnectionMode::JoinAsSpectator);
  return true;
}

FindUsersRoomAndJoinAsSpectatorConnector::FindUsersRoomAndJoinAsSpectatorConnector(ServerConfigPtr server, int userID)
    : HelpedRoomConnector("FindUsersRoomAndJoinAsSpectatorConnector"), _server(std::move(server)), _userID(userID) {}

bool FindUsersRoomAndJoinAsSpectatorConnector::Start() {
  // A static member, so the value outlives this connector. It is set before the window opens.
  MoveControllerForSpectator::UsersIDToFollowFromStart = _userID;
  OpenLoadingWindow(RoomConnectionMode::JoinAsSpectator);
  return true;
}

// --- FindUsersRoomOnAnyServerAndJoinAsSpectatorConnector

using AnyServerConnector = FindUsersRoomOnAnyServerAndJoinAsSpectatorConnector;

AnyServerConnector::FindUsersRoomOnAnyServerAndJoinAsSpectatorConnector(int userID)
    : HelpedRoomConnector("FindUsersRoomOnAnyServerAndJoinAsSpectatorConnector"), _userID(userID) {}

bool AnyServerConnector::Start() {
  MoveControllerForSpectator::UsersIDToFollowFromStart = _userID;
  OpenLoadingWindow(RoomConnectionMode::JoinAsSpectator);
  return true;
}

void AnyServerConnector::Search() {
  const BaseServersConfig::List servers = ServerConfigManager::Instance().GetAllBattleServers();
  if (servers.empty()) {
    Log::Error("[{0}] There is no battle server to ask", _name);
    return ShowErrorPopup("Battle servers is temporary unavailable");
  }
  // Each round replaces the whole queue, so a repeated search asks every listed server again.
  _serversLeft.assign(servers.begin(), servers.end());
  AskNextServer();
}

void AnyServerConnector::AskNextServer() {
  // The queue must not be empty, because front() would then be undefined. Both callers check this
  // first.
  const ServerConfigPtr server = std::move(_serversLeft.front());
  _serversLeft.pop_front();
  Connect<RoomConnectingToUsersRoomHelper>(server, _userID);
  // If this server cannot be reached, the search continues with the next one, without an error popup.
  ServersErrorsHandler::Instance().UnsubscribeFromBattleServerConnectionCtrlEvents();
}

void AnyServerConnector::OnHelperSucceeded() {
  // Reverts the unsubscription made in AskNextServer, before the room is followed.
  ServersErrorsHandler::Instance().SubscribeToBattleServerConnectionCtrlEvents();
  FollowRoom();
}

void AnyServerConnector::OnHelperFailed(const RoomConnectingHelper& helper, const std::string& error) {
  // A refusal to let the player watch ends the search at once, without asking the remaining
  // servers.
  if (helper.IsForbidden()) return HelpedRoomConnector::OnHelperFailed(helper, error);
  // With servers A and B, a failure of A leaves B in the queue, so B is asked next. If B fails
  // too, the queue is empty, and Search runs again after 2 seconds.
  if (_serversLeft.empty()) {
    Log::Error("[{0}.OnRoomConnectingHelperWorkDone] Error! Can't find userID={1} on any battle server!", _name,
               _userID);
    constexpr float kPauseSeconds = 2;
    return Wait(kPauseSeconds, {this, &AnyServerConnector::Search});
  }
  // One is subtracted because AskNextServer takes a server out right after this. The queue is not
  // empty here, so the unsigned size cannot wrap around.
  Log::Error("[{0}.OnRoomConnectingHelperWorkDone] Error! Server={1}, error={2}, ServersLeftInQueue={3}", _name,
             *helper.Server, error, _serversLeft.size() - 1);
  AskNextServer();
}

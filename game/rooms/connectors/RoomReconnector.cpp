/*
 * Brings the player back into a battle room whose server and room ids are known. Start checks the
 * weapons, looks the server up by its id and opens the loading window; Search then runs a
 * RoomsReconnectingHelper on the server that was found. A failure of the helper ends in the
 * disconnect message.
 */
#include "game/rooms/connectors/RoomReconnector.h"

#include "engine/base/Log.h"
#include "game/core/diagnostics/GameError.h"
#include "game/net/servers/ServerConfigManager.h"

using namespace engine;

RoomReconnector::RoomReconnector(int battleServerID, int roomID)
    : HelpedRoomConnector("RoomReconnector"), _battleServerID(battleServerID), _roomID(roomID) {}

bool RoomReconnector::Start() {
  Log::Info("[RoomConnector.Reconnect] battleServerID={0}, roomID={1}", _battleServerID, _roomID);
  if (!CheckEquippedWeapons()) return false;
  const BaseServersConfig::List servers = ServerConfigManager::Instance().GetAllBattleServers();
  const auto found = std::ranges::find(servers, _battleServerID, &ServerConfig::ID);
  if (found == servers.end()) {
    Log::Error("[RoomReconnector.Reconnect] Can't find battle server with id '{0}'!", _battleServerID);
    ShowGameError({.title = "Errors/defaultTitle", .text = "Battle servers is temporary unavailable"});
    return false;
  }
  // Search passes this config to the helper, so it is stored before the loading window opens.
  _battleServerConfig = *found;
  OpenLoadingWindow(RoomConnectionMode::Join);
  return true;
}

void RoomReconnector::Search() {
  WaitConnectionToGameLogicServer({this, [this] { Connect<RoomsReconnectingHelper>(_battleServerConfig, _roomID); }});
}

void RoomReconnector::OnHelperFailed(const RoomConnectingHelper&, const std::string&) {
  ShowDisconnected("Unknown reason!", true);
}

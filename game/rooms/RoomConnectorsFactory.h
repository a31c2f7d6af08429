#pragma once

#include <memory>
#include <string_view>

#include "game/core/types/GameModeType.h"
#include "game/core/types/RoomConnectionMode.h"

// This folder leads from the battle button to a joined room. connectors/ has one class for each way into a room,
// discovery/ finds the battle servers, loading/ is the screen in between.

class MyRoomSettings;
class ResponseRoom;
class ServerConfig;
class Squad;
struct RoomSettingsRequest;

// Takes the player from the menu into a battle room. There is only one attempt at a time: each function ends the
// previous attempt, and returns whether the new one has started. A started attempt always ends in a room or back in the
// menu.
namespace RoomConnectorsFactory {

// Searches for a battle, for the battle button. `map` is a system name. If it is empty or lacks the mode, the server
// chooses the map.
bool FastJoinRoom(GameModeType gameMode, std::string_view map = {});
bool MatchMakerJoinRoom(GameModeType gameMode, std::string_view map = {});
bool MatchMakerDevCreateRoom(const RoomSettingsRequest& rs);
bool JoinRoom(const ResponseRoom& r);  // enters a room from the room list

bool JoinRoomAsSpectator(const std::shared_ptr<ServerConfig>& server, int roomID);
bool FindUsersRoomAndJoinItAsSpectator(const std::shared_ptr<ServerConfig>& server, int userID);
bool FindUsersRoomOnAnyServerAndJoinAsSpectator(int userID);

// FindSquadRoom is for the squad's leader, JoinSquadRoom for the members who follow.
bool FindSquadRoom(Squad* s);
bool JoinSquadRoom(const std::shared_ptr<ServerConfig>& battleServer, int battleSquadID);

// Returns to a battle after a lost connection.
bool ReconnectToRoom(int battleServerID, int roomID);

MyRoomSettings CreateDefaultMyRoomSettings(RoomConnectionMode roomConnectingMode, GameModeType gm);

}  // namespace RoomConnectorsFactory

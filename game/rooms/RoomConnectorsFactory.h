#pragma once

#include <memory>
#include <string_view>

#include "game/core/types/GameModeType.h"
#include "game/core/types/RoomConnectionMode.h"

// This folder leads from the battle button to a joined room: the maps, who may play what, and a room's settings.
// connectors/ has the ways in.

class MyRoomSettings;
class ResponseRoom;
class ServerConfig;
class Squad;
struct RoomSettingsRequest;

// The ways from the menu into a battle. There is one attempt at a time: each call ends the one before, and answers
// whether its own has started. From then on the attempt leads the player, into a room or back to the menu.
namespace RoomConnectorsFactory {

// The battle button. The map is a system name; without one, or where it lacks the mode, chance decides.
bool FastJoinRoom(GameModeType gameMode, std::string_view map = {});
bool MatchMakerJoinRoom(GameModeType gameMode, std::string_view map = {});
bool MatchMakerDevCreateRoom(const RoomSettingsRequest& rs);
bool JoinRoom(const ResponseRoom& r);  // from the room list

bool JoinRoomAsSpectator(const std::shared_ptr<ServerConfig>& server, int roomID);
bool FindUsersRoomAndJoinItAsSpectator(const std::shared_ptr<ServerConfig>& server, int userID);
bool FindUsersRoomOnAnyServerAndJoinAsSpectator(int userID);

// The first is the leader's, the second that of the members who follow him.
bool FindSquadRoom(Squad* s);
bool JoinSquadRoom(const std::shared_ptr<ServerConfig>& battleServer, int battleSquadID);

// Back into a battle that broke off.
bool ReconnectToRoom(int battleServerID, int roomID);

MyRoomSettings CreateDefaultMyRoomSettings(RoomConnectionMode roomConnectingMode, GameModeType gm);

}  // namespace RoomConnectorsFactory

#pragma once

#include <string_view>
#include <vector>

#include "engine/base/Event.h"
#include "game/core/config/Configuration.h"
#include "game/core/singletons/Singleton.h"
#include "game/maps/settings/ResponseRoom.h"

// The rooms that the battle servers have told of, for players who choose one themselves.
class RoomListManager : public Singleton<RoomListManager> {
 public:
  struct ServerRooms {
    ServerConfigPtr Server;
    std::vector<ResponseRoomPtr> Rooms;  // the fullest first
  };
  using RoomTable = std::vector<ServerRooms>;  // the fastest server first

  const RoomTable& Rooms() const { return _roomsList; }
  engine::Event<> OnRoomsListChanged;

  void Clear();
  // A server's rows by room id, as they travel; see ResponseRoom. A row that cannot be read is reported and left out.
  // A room without a row is gone.
  void UpdateRoomInfo(const ServerConfigPtr& server, const engine::Dictionary& data, int serverTime);

  bool ContainsThisRoomID(const ServerConfigPtr& server, int roomID) const;
  int GetRoomsCountForServer(const ServerConfigPtr& server) const;  // -1 for one that is not listed
  int GetTotalRoomsCount() const;

  // Why the player may not enter a room, or Accessible. NONE stands for any mode but those that one must choose on
  // purpose, "Default" and "" for any map.
  ENGINE_NESTED_ENUM(RoomAccessibilityType, uint8_t, None, InaccessibleByJoiningTime, MapIsNotMatched,
                     GameModeIsNotMatched, RoomIsFull, InaccessibleByRoomLevel, InaccessibleByGameModeLevel,
                     MapIsDisabled, InaccessibleByMapLevel, MapIsNotFound, Accessible = 100);
  static RoomAccessibilityType IsRoomAccessible(const ResponseRoom& room, GameModeType mode,
                                                std::string_view mapSystemName);
  // The accessible rooms of each server that has any rooms and answers faster than this.
  RoomTable GetAvailToJoinRooms(GameModeType mode, std::string_view mapSystemName,
                                int maxPing = Configuration::GAME_SRV_MAX_PING) const;

 private:
  std::vector<ResponseRoomPtr>& RoomsOf(const ServerConfigPtr& server);  // listed from now on
  void Sort();

  RoomTable _roomsList;
};

#pragma once

#include <string_view>
#include <vector>

#include "engine/base/Event.h"
#include "game/core/config/Configuration.h"
#include "game/core/singletons/Singleton.h"
#include "game/maps/settings/ResponseRoom.h"

// The rooms listed by the battle servers, for players who choose one themselves.
class RoomListManager : public Singleton<RoomListManager> {
 public:
  struct ServerRooms {
    ServerConfigPtr Server;
    std::vector<ResponseRoomPtr> Rooms;  // the fullest first
  };
  using RoomTable = std::vector<ServerRooms>;  // sorted by ping

  const RoomTable& Rooms() const { return _roomsList; }
  engine::Event<> OnRoomsListChanged;

  void Clear();
  // `data` has the server's rows by room id; see ResponseRoom. Rows that cannot be read are reported and skipped. A
  // null row removes its room.
  void UpdateRoomInfo(const ServerConfigPtr& server, const engine::Dictionary& data, int serverTime);

  bool ContainsThisRoomID(const ServerConfigPtr& server, int roomID) const;
  int GetRoomsCountForServer(const ServerConfigPtr& server) const;  // -1 if the server is not listed
  int GetTotalRoomsCount() const;

  // Why the player may not enter a room, or Accessible.
  ENGINE_NESTED_ENUM(RoomAccessibilityType, uint8_t, None, InaccessibleByJoiningTime, MapIsNotMatched,
                     GameModeIsNotMatched, RoomIsFull, InaccessibleByRoomLevel, InaccessibleByGameModeLevel,
                     MapIsDisabled, InaccessibleByMapLevel, MapIsNotFound, Accessible = 100);
  // The mode NONE matches every mode except those with GameModeFacts::isExcludedFromAnyModeSearch. "Default" and ""
  // match every map.
  static RoomAccessibilityType IsRoomAccessible(const ResponseRoom& room, GameModeType mode,
                                                std::string_view mapSystemName);
  // The accessible rooms of each server that has rooms and a ping below `maxPing`.
  RoomTable GetAvailToJoinRooms(GameModeType mode, std::string_view mapSystemName,
                                int maxPing = Configuration::GAME_SRV_MAX_PING) const;

 private:
  std::vector<ResponseRoomPtr>& RoomsOf(const ServerConfigPtr& server);  // adds the server if it is not listed
  void Sort();

  RoomTable _roomsList;
};

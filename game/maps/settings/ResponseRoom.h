#pragma once

#include "engine/wire/Value.h"
#include "game/core/types/GameModeType.h"
#include "game/net/battle/BattleProtocol.h"
#include "game/net/servers/ServerConfig.h"

// A room's id, map and level range.
struct RoomInfo {
  int RoomID = 0;
  int16_t UserLvlMin = 0, UserLvlMax = 0;
  std::string MapSystemName;

  std::string MapName() const;  // a localisation term; empty if the map is not in the catalogue
  std::string ToString() const;
};

// A room in a battle server's room list.
class ResponseRoom : public RoomInfo {
 public:
  // The columns of a row in the server's list. Older servers do not send AIMode.
  ENGINE_NESTED_ENUM(GameListProperties, uint8_t, MapSystemName, UserLevelMin, UserLevelMax, GameMode, TimeLimit,
                     FragLimit, UserOnline, UserMax, FriendlyFire, IsPassword, StartTime, State, AIMode);

  // `serverTime` is the server's time in milliseconds when it sent the list, or 0 if unknown. Throws WireError for an
  // invalid row.
  ResponseRoom(ServerConfigPtr server, int roomId, const engine::Array& row, int serverTime);
  void UpdateRoomData(const engine::Array& row, int serverTime);

  ServerConfigPtr Server;
  GameModeType GameMode = GameModeType::NONE;
  int16_t TimeLimit = 0, FragLimit = 0;
  int16_t UserOnline = 0, UserMax = 0;
  bool FriendlyFire = false, IsPassword = false;
  int StartTime = 0;  // when the battle started, in milliseconds of server time; 0: not started
  ::RoomState RoomState = ::RoomState::None;
  BattleAIMode AIMode = BattleAIMode::None;
  // The server's time in milliseconds when it sent the room's data; 0: unknown.
  int LastRoomUpdatingServerTimeInTicks = 0;
  float LastCalculatedRoomDurationSec = 0;
  double MaxTimeToJoinInLocalUnscaledTime = 0;  // when joining ends, in Time::RealSinceStart

  float CapacityPercent() const;  // 0..1
  bool IsRoomFull() const { return UserOnline == UserMax; }
  bool IsRoomAvailByLevel() const;
  bool IsRoomMapAvailByLevel() const;
  // False if the battle started too long ago.
  bool IsRoomAvailToJoinByTime() const;

  bool operator<(const ResponseRoom& other) const;  // sorts the fullest rooms first
  std::string ToString() const;
};

// Shared, so that a room keeps its identity when the list is updated.
using ResponseRoomPtr = std::shared_ptr<ResponseRoom>;

#pragma once

#include "engine/wire/Value.h"
#include "game/core/types/GameModeType.h"
#include "game/net/battle/BattleProtocol.h"
#include "game/net/servers/ServerConfig.h"

// Which room it is, and for whom.
struct RoomInfo {
  int RoomID = 0;
  int16_t UserLvlMin = 0, UserLvlMax = 0;
  std::string MapSystemName;

  std::string MapName() const;  // a term; empty for a map that the catalogue does not know
  std::string ToString() const;
};

// A room as its battle server lists it to those who look for one.
class ResponseRoom : public RoomInfo {
 public:
  // The columns of a row in the server's list. Older servers leave AIMode out.
  ENGINE_NESTED_ENUM(GameListProperties, uint8_t, MapSystemName, UserLevelMin, UserLevelMax, GameMode, TimeLimit,
                     FragLimit, UserOnline, UserMax, FriendlyFire, IsPassword, StartTime, State, AIMode);

  // The server's time goes with the list, in milliseconds; 0 when it is not known. WireError for what is no such row.
  ResponseRoom(ServerConfigPtr server, int roomId, const engine::Array& row, int serverTime);
  void UpdateRoomData(const engine::Array& row, int serverTime);

  ServerConfigPtr Server;
  GameModeType GameMode = GameModeType::NONE;
  int16_t TimeLimit = 0, FragLimit = 0;
  int16_t UserOnline = 0, UserMax = 0;
  bool FriendlyFire = false, IsPassword = false;
  int StartTime = 0;  // of the battle on the server's clock; 0: not yet
  ::RoomState RoomState = ::RoomState::None;
  BattleAIMode AIMode = BattleAIMode::None;
  // As of the last list that came with the server's time.
  int LastRoomUpdatingServerTimeInTicks = 0;
  float LastCalculatedRoomDurationSec = 0;
  double MaxTimeToJoinInLocalUnscaledTime = 0;  // seconds on the real clock

  float CapacityPercent() const;  // 0..1
  bool IsRoomFull() const { return UserOnline == UserMax; }
  bool IsRoomAvailByLevel() const;
  bool IsRoomMapAvailByLevel() const;
  // Nobody joins a battle that began too long ago.
  bool IsRoomAvailToJoinByTime() const;

  bool operator<(const ResponseRoom& other) const;  // the fuller room comes first
  std::string ToString() const;
};

// A listed room stays the same object while the list changes around it.
using ResponseRoomPtr = std::shared_ptr<ResponseRoom>;

#pragma once

#include "game/battle/protocol/RoomRecords.h"
#include "game/rooms/Map.h"

ENGINE_ENUM(RoomConnectionMode, int32_t, None, Join, Fast, Create, Friend, JoinAsSpectator,
            FindUsersRoomAndJoinAsSpectator);

// The room that the player asks a battle server for.
struct RoomSettingsRequest {
  ::RoomConnectionMode RoomConnectionMode = ::RoomConnectionMode::None;
  MapPtr Map;
  GameModeType GameMode = GameModeType::NONE;
  int16_t MaxPlayers = 16;
  int16_t FragLimit = 0;
  bool FriendlyFire = false;
  BattleAIMode AIMode = BattleAIMode::None;

  // What the operations of squads carry. There must be a map.
  engine::Dictionary Serialize() const;
  std::string ToString() const;
};

// The room that the battle server has let the player into.
struct RoomSettingsResponse : battle::RoomProperties {
  // Reads the room and makes its rules the client's; see Configuration. WireError for what is no room.
  RoomSettingsResponse(const engine::Dictionary& data, int64_t analyticRoomId, int serverId, bool isSpectator);

  int64_t AnalyticRoomID = 0;  // unique over all servers
  bool IsSpectator = false;
  MapPtr Map;  // null when the catalogue does not know it
  ::RoomState RoomState = ::RoomState::None;

  void UpdateRoomState(::RoomState rs) { RoomState = rs; }
  std::string ToString() const;

 private:
  void ApplyGameParameters() const;
};

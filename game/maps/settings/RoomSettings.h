#pragma once

#include "game/core/types/RoomConnectionMode.h"
#include "game/maps/settings/Map.h"
#include "game/net/battle/RoomRecords.h"

class MyRoomSettings;

// The room that the player asks a battle server for.
struct RoomSettingsRequest {
  static RoomSettingsRequest Of(const MyRoomSettings& data);

  ::RoomConnectionMode RoomConnectionMode = ::RoomConnectionMode::None;
  MapPtr Map;
  GameModeType GameMode = GameModeType::NONE;
  int16_t MaxPlayers = 16;
  int16_t FragLimit = 0;
  bool FriendlyFire = false;
  BattleAIMode AIMode = BattleAIMode::None;
  // See MyRoomSettings.
  std::optional<uint8_t> DBG_WorldType;
  std::optional<bool> DBG_HiddenRoom;
  std::optional<int16_t> DBG_TimeLimit;

  // What the operations of squads carry. There must be a map.
  engine::Dictionary Serialize() const;
  std::string ToString() const;
};

// The room that the battle server has let the player into.
struct RoomSettingsResponse : battle::RoomProperties {
  // The tutorial's battle has no server. Its rules become the client's, too.
  static RoomSettingsResponse CreateRoomSettingsForTutorial();
  // Makes the room's rules the client's; see Configuration.
  RoomSettingsResponse(const battle::RoomProperties& room, int64_t analyticRoomId, int serverId, bool isSpectator);

  int64_t AnalyticRoomID = 0;  // unique over all servers
  bool IsSpectator = false;
  MapPtr Map;  // null when the catalogue does not know it
  ::RoomState RoomState = ::RoomState::None;

  void UpdateRoomState(::RoomState rs) { RoomState = rs; }
  std::string ToString() const;

 private:
  RoomSettingsResponse() = default;
  void ApplyGameParameters() const;
};

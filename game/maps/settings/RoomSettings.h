#pragma once

#include "game/core/types/RoomConnectionMode.h"
#include "game/maps/settings/Map.h"
#include "game/net/battle/RoomRecords.h"

class MyRoomSettings;

// The settings of the room that the client requests from a battle server.
struct RoomSettingsRequest {
  static RoomSettingsRequest Of(const MyRoomSettings& data);

  ::RoomConnectionMode RoomConnectionMode = ::RoomConnectionMode::None;
  MapPtr Map;
  GameModeType GameMode = GameModeType::NONE;
  int16_t MaxPlayers = 16;
  int16_t FragLimit = 0;
  bool FriendlyFire = false;
  BattleAIMode AIMode = BattleAIMode::None;
  // Only for rooms created by developers, see MyRoomSettings.
  std::optional<uint8_t> DBG_WorldType;
  std::optional<bool> DBG_HiddenRoom;
  std::optional<int16_t> DBG_TimeLimit;

  // Returns the settings as parameters for the requests that create a squad's room. `Map` must not be null.
  engine::Dictionary Serialize() const;
  std::string ToString() const;
};

// The room that the player has entered.
struct RoomSettingsResponse : battle::RoomProperties {
  // Returns the settings of the tutorial's battle, which has no server. Also applies its rules to Configuration.
  static RoomSettingsResponse CreateRoomSettingsForTutorial();
  // Copies the room's properties, and applies its rules to Configuration and NetworkDev.
  RoomSettingsResponse(const battle::RoomProperties& room, int64_t analyticRoomId, int serverId, bool isSpectator);

  int64_t AnalyticRoomID = 0;  // unique over all servers
  bool IsSpectator = false;
  MapPtr Map;  // null if the map is not in the catalogue
  ::RoomState RoomState = ::RoomState::None;

  void UpdateRoomState(::RoomState rs) { RoomState = rs; }
  std::string ToString() const;

 private:
  RoomSettingsResponse() = default;
  void ApplyGameParameters() const;
};

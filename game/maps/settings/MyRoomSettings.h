#pragma once

#include <optional>
#include <span>

#include "game/core/types/RoomConnectionMode.h"
#include "game/maps/settings/Map.h"

// The settings of a room that a player creates, alone or for a squad. They are always consistent: choosing a mode that
// the map lacks resets the map, and choosing a map resets the room's size to the default.
class MyRoomSettings {
 public:
  explicit MyRoomSettings(::RoomConnectionMode roomConnectingMode);

  GameModeType GameMode() const { return _gameMode; }
  void SetGameMode(GameModeType gameMode);

  const MapPtr& Map() const { return _map; }  // never null
  void SetMap(MapPtr map);                    // null selects Map::GetDefaultMap()
  const std::string& MapSystemName() const { return _map->SystemName; }
  std::string MapName() const;  // a localisation term

  int16_t MaxPlayers() const { return ::Map::AvailPlayers[_selectPlayerIndex]; }
  int SelectPlayerIndex() const { return _selectPlayerIndex; }
  void SetSelectPlayerIndex(int index);  // index into Map::AvailPlayers; ignored if out of range

  std::span<const int16_t> AvailFragLimit() const;
  int16_t FragLimit() const { return AvailFragLimit().front(); }

  std::span<const int16_t> PossibleRoundDurations() const;  // minutes
  int TimeLimitIndex() const { return _timeLimitIndex; }
  void SetTimeLimitIndex(int index);  // also sets DBG_TimeLimit; ignored if out of range

  ::RoomConnectionMode RoomConnectionMode;
  bool FriendlyFire = false;
  BattleAIMode AIMode = BattleAIMode::None;

  // Only for rooms created by developers.
  std::optional<uint8_t> DBG_WorldType;  // 0 no bots, 1 one player's bots, 2 all players' bots, 3 PvE, 4 debugging
  std::optional<bool> DBG_HiddenRoom;    // left out of the room lists
  std::optional<int16_t> DBG_TimeLimit;

  std::string ToString() const;

 private:
  GameModeType _gameMode = GameModeType::NONE;
  MapPtr _map = ::Map::GetDefaultMap();
  int _selectPlayerIndex = ::Map::DefaultPlayerIndex;
  int _timeLimitIndex = 0;
};

#pragma once

#include <optional>
#include <span>

#include "game/core/types/RoomConnectionMode.h"
#include "game/maps/settings/Map.h"

// The room that a player puts together, alone or for his squad. Its choices always fit each other: a mode that the map
// does not have leaves the map open again, and a new map brings its usual size.
class MyRoomSettings {
 public:
  explicit MyRoomSettings(::RoomConnectionMode roomConnectingMode);

  GameModeType GameMode() const { return _gameMode; }
  void SetGameMode(GameModeType gameMode);

  const MapPtr& Map() const { return _map; }  // never null
  void SetMap(MapPtr map);                    // null: the one that is still to be chosen
  const std::string& MapSystemName() const { return _map->SystemName; }
  std::string MapName() const;  // a term

  int16_t MaxPlayers() const { return ::Map::AvailPlayers[_selectPlayerIndex]; }
  int SelectPlayerIndex() const { return _selectPlayerIndex; }
  void SetSelectPlayerIndex(int index);  // into Map::AvailPlayers; one outside of it is ignored

  std::span<const int16_t> AvailFragLimit() const;
  int16_t FragLimit() const { return AvailFragLimit().front(); }

  std::span<const int16_t> PossibleRoundDurations() const;  // minutes
  int TimeLimitIndex() const { return _timeLimitIndex; }
  void SetTimeLimitIndex(int index);  // sets DBG_TimeLimit; one outside of the durations is ignored

  ::RoomConnectionMode RoomConnectionMode;
  bool FriendlyFire = false;
  BattleAIMode AIMode = BattleAIMode::None;

  // For developers' rooms.
  std::optional<uint8_t> DBG_WorldType;  // 0 no bots, 1 one player's bots, 2 all players' bots, 3 PvE, 4 debugging
  std::optional<bool> DBG_HiddenRoom;    // from the room lists
  std::optional<int16_t> DBG_TimeLimit;

  std::string ToString() const;

 private:
  GameModeType _gameMode = GameModeType::NONE;
  MapPtr _map = ::Map::GetDefaultMap();
  int _selectPlayerIndex = ::Map::DefaultPlayerIndex;
  int _timeLimitIndex = 0;
};

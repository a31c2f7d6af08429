/*
 * Keeps the choices for a new room consistent as they are made. SetGameMode drops a map that lacks
 * the mode, and SetMap resets the room's size. The possible frag limits and round durations are
 * looked up for the current mode, so the mode has to be chosen before the time limit.
 */
#include "game/maps/settings/MyRoomSettings.h"

#include "engine/base/Format.h"
#include "game/core/types/GameModes.h"
#include "game/maps/settings/MapList.h"

MyRoomSettings::MyRoomSettings(::RoomConnectionMode roomConnectingMode) : RoomConnectionMode(roomConnectingMode) {}

void MyRoomSettings::SetGameMode(GameModeType gameMode) {
  _gameMode = gameMode;
  // The placeholder fits any mode and is kept. Replacing a real map goes through SetMap, so it
  // resets the size too.
  if (!_map->IsDefault() && !_map->HaveMode(gameMode)) SetMap(nullptr);
}

void MyRoomSettings::SetMap(MapPtr map) {
  _map = map ? std::move(map) : ::Map::GetDefaultMap();
  // Index 3 means 8 players. This happens even if the same map is set again, so choose the size
  // after the map.
  _selectPlayerIndex = ::Map::DefaultPlayerIndex;
}

std::string MyRoomSettings::MapName() const {
  return MapList::GetMapName(MapSystemName());
}

void MyRoomSettings::SetSelectPlayerIndex(int index) {
  if (index >= 0 && index < std::ssize(::Map::AvailPlayers)) _selectPlayerIndex = index;
}

std::span<const int16_t> MyRoomSettings::AvailFragLimit() const {
  return GameModeFacts::Of(_gameMode).fragLimits;
}

std::span<const int16_t> MyRoomSettings::PossibleRoundDurations() const {
  return GameModeFacts::Of(_gameMode).roundDurations;
}

void MyRoomSettings::SetTimeLimitIndex(int index) {
  if (index < 0 || index >= std::ssize(PossibleRoundDurations())) return;
  _timeLimitIndex = index;
  // RoomSettingsRequest takes the duration from here and does not read the index.
  DBG_TimeLimit = PossibleRoundDurations()[index];
}

std::string MyRoomSettings::ToString() const {
  return engine::Format(
      "[MyRoomSettings]\nFriendlyFire={0}\nAIMode={1}\nMapSystemName={2}\nFragLimit={3}\nMaxPlayers={4}\nGameMode={5}\n"
      "DBG_WorldType={6}\nDBG_HiddenRoom={7}\nDBG_TimeLimit={8}\nRoomConnectionMode={9}",
      FriendlyFire, AIMode, MapSystemName(), FragLimit(), MaxPlayers(), _gameMode, DBG_WorldType.value_or(0),
      DBG_HiddenRoom.value_or(false), DBG_TimeLimit.value_or(0), RoomConnectionMode);
}

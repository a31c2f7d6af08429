/*
 * Turns a row of a server's room list into a room and tells whether the local user can join it.
 * The constructor and later updates both go through UpdateRoomData, which reads the columns by
 * position and converts the server's times into a deadline on the local clock. The checks for
 * level, map and time are independent of each other, and none of them looks at the password or the
 * number of players, so callers have to combine what they need.
 */
#include "game/maps/settings/ResponseRoom.h"

#include "engine/base/Format.h"
#include "engine/base/Time.h"
#include "game/core/config/Configuration.h"
#include "game/core/types/GameModes.h"
#include "game/maps/settings/AccessLimiter.h"
#include "game/maps/settings/MapList.h"
#include "game/profile/user/LocalUser.h"

using namespace engine;

std::string RoomInfo::MapName() const {
  return MapList::GetMapName(MapSystemName);
}

std::string RoomInfo::ToString() const {
  return Format("[RoomInfo] RoomID={0}, UserLvlMin={1}, UserLvlMax={2}, MapSystemName={3}, MapName={4}", RoomID,
                UserLvlMin, UserLvlMax, MapSystemName, MapName());
}

// RoomID is set before the row is read, because the error for a missing column names it.
ResponseRoom::ResponseRoom(ServerConfigPtr server, int roomId, const Array& row, int serverTime)
    : RoomInfo{.RoomID = roomId}, Server(std::move(server)) {
  UpdateRoomData(row, serverTime);
}

void ResponseRoom::UpdateRoomData(const Array& row, int serverTime) {
  using Column = GameListProperties;
  const auto value = [&](Column column) {
    // The enum's order is the wire order, so inserting or moving a column shifts the ones after
    // it.
    const size_t index = static_cast<size_t>(column);
    if (index >= row.Size()) throw WireError(Format("room {0} has no {1}", RoomID, column));
    return row[index];
  };
  const auto read = [&](Column column, auto& field) {
    // The number is requested in the field's own type; `field` is a reference, which has to be
    // stripped to name that type.
    field = value(column).template Number<std::remove_reference_t<decltype(field)>>();
  };
  const auto isSet = [&](Column column) {
    // Flags may arrive as a bool or as a number, where anything but 0 counts as true.
    const Value flag = value(column);
    return flag.Is<bool>() ? flag.As<bool>() : flag.Number<int>() != 0;
  };
  MapSystemName = value(Column::MapSystemName).As<std::string>();
  read(Column::UserLevelMin, UserLvlMin);
  read(Column::UserLevelMax, UserLvlMax);
  read(Column::GameMode, GameMode);
  read(Column::TimeLimit, TimeLimit);
  read(Column::FragLimit, FragLimit);
  read(Column::UserOnline, UserOnline);
  read(Column::UserMax, UserMax);
  FriendlyFire = isSet(Column::FriendlyFire);
  IsPassword = isSet(Column::IsPassword);
  read(Column::StartTime, StartTime);
  read(Column::State, RoomState);
  // A row without this column keeps the present AIMode, None for a new room, instead of throwing.
  if (row.Size() > static_cast<size_t>(Column::AIMode)) read(Column::AIMode, AIMode);
  // Without the server's time the battle's age is unknown, so the earlier deadline stays, which is
  // 0 for a new room.
  if (serverTime < 1) return;

  const bool isBombMode = GameModeFacts::Of(GameMode).hasBomb;
  LastRoomUpdatingServerTimeInTicks = serverTime;
  // With a server time of 90000 and a start at 30000, the battle is 60 seconds old. Subtracting as
  // double avoids integer overflow.
  LastCalculatedRoomDurationSec = static_cast<float>((static_cast<double>(serverTime) - StartTime) / 1000);
  // Now minus the age is the battle's start on the local clock. At local time 500, with an age of
  // 60 and a timeout of 100, joining ends at 540. The deadline can thus be checked later without
  // asking the server.
  MaxTimeToJoinInLocalUnscaledTime =
      Time::RealSinceStart() - LastCalculatedRoomDurationSec +
      (isBombMode ? Configuration::JoinToPlayRoomTimeoutSecBombMode : Configuration::JoinToPlayRoomTimeoutSec);
}

float ResponseRoom::CapacityPercent() const {
  // A room without a size counts as empty, which avoids dividing by zero.
  return UserMax < 1 ? 0 : static_cast<float>(UserOnline) / UserMax;
}

bool ResponseRoom::IsRoomAvailByLevel() const {
  return UserLvlMin <= LocalUser::Level() && LocalUser::Level() <= UserLvlMax;
}

bool ResponseRoom::IsRoomMapAvailByLevel() const {
  const MapPtr map = MapList::GetMap(MapSystemName);
  // A map that is missing from the catalogue or disabled closes the room even to players with
  // CreateMap.
  return map && map->IsEnabled &&
         AccessLimiter::IsMapAccessible(*map, LocalUser::Level(), LocalUser::Permission().CreateMap);
}

bool ResponseRoom::IsRoomAvailToJoinByTime() const {
  // A room still waiting for players has no deadline. Otherwise StartTime must be set, since a
  // deadline calculated from 0 would mean nothing.
  if (RoomState == ::RoomState::WaitingPlayer) return true;
  return StartTime != 0 && Time::RealSinceStart() < MaxTimeToJoinInLocalUnscaledTime;
}

bool ResponseRoom::operator<(const ResponseRoom& other) const {
  return CapacityPercent() > other.CapacityPercent();
}

std::string ResponseRoom::ToString() const {
  return Format(
      "[ResponseRoom] [base RoomInfo={0}] Host={1}, GameMode={2}, TimeLimit={3}, FragLimit={4}, UserOnline={5}, "
      "UserMax={6}, MaxTimeToJoinInLocalUnscaledTime={7}, LastRoomUpdatingServerTimeInTicks={8}, "
      "LastCalculatedRoomDurationSec={9}, AIMode={10}",
      RoomInfo::ToString(), Server ? Server->Host() : "null", GameMode, TimeLimit, FragLimit, UserOnline, UserMax,
      MaxTimeToJoinInLocalUnscaledTime, LastRoomUpdatingServerTimeInTicks, LastCalculatedRoomDurationSec, AIMode);
}

/*
 * Keeps one list of rooms for each battle server and answers which of them the player can enter.
 * UpdateRoomInfo merges a message of rows into that server's list, then sorts the table and raises
 * OnRoomsListChanged. The queries read the same table through FindRooms, so they give the state
 * after the last message. GetAvailToJoinRooms filters the table with IsRoomAccessible and returns
 * a new table, leaving its own unchanged.
 */
#include "game/rooms/discovery/RoomListManager.h"

#include <algorithm>

#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/core/types/GameModes.h"
#include "game/maps/settings/AccessLimiter.h"
#include "game/maps/settings/MapList.h"
#include "game/profile/user/LocalUser.h"

using namespace engine;

namespace {

// Calls `take` with each room id and its row. The row of a removed room is null.
void ForEachRow(const ServerConfigPtr& server, const Dictionary& data,
                const std::function<void(int, const Value&)>& take) {
  for (const auto& [roomId, row] : data) {
    try {
      // A WireError is caught for each row, so one unreadable row does not stop the rows after it.
      take(roomId.As<int>(), row);
    } catch (const WireError& error) {
      ExceptionAnalytic::Instance().AddException(
          "[RoomListManager.UpdateRoomInfo(...)] Exception={0}, Stacktrace={1}, host={2}, data={3}", error.what(), "",
          *server, Format("{0}={1}", roomId, row));
    }
  }
}

// Returns null if the server is not listed.
template <class Table>
auto* FindRooms(Table& table, const ServerConfigPtr& server) {
  // Servers are compared by value, so another pointer to an equal configuration finds the same
  // entry. A null server matches nothing.
  const auto found = std::ranges::find_if(table, [&](const auto& entry) { return server && *entry.Server == *server; });
  return found != table.end() ? &found->Rooms : nullptr;
}

}  // namespace

void RoomListManager::Clear() {
  // This does not raise OnRoomsListChanged; the event comes with the next UpdateRoomInfo.
  _roomsList.clear();
}

void RoomListManager::UpdateRoomInfo(const ServerConfigPtr& server, const Dictionary& data, int serverTime) {
  std::vector<ResponseRoomPtr>& rooms = RoomsOf(server);
  ForEachRow(server, data, [&](int roomId, const Value& row) {
    const auto room = std::ranges::find(rooms, roomId, &ResponseRoom::RoomID);
    if (row.IsNull()) {
      if (room != rooms.end()) rooms.erase(room);
    } else if (room != rooms.end()) {
      // The row is read into a copy, so an error halfway through leaves the listed room as it was.
      // Assigning through the pointer keeps the same object, so whoever already holds the pointer
      // sees the new data.
      ResponseRoom updated = **room;
      updated.UpdateRoomData(row.As<Array>(), serverTime);
      **room = std::move(updated);
    } else {
      rooms.push_back(std::make_shared<ResponseRoom>(server, roomId, row.As<Array>(), serverTime));
    }
  });
  // Sorting waits until all rows are applied, because `rooms` refers into the table that Sort
  // reorders. The event follows, so its handlers see the sorted table. It is raised once for each
  // message, even if nothing changed.
  Sort();
  OnRoomsListChanged();
}

std::vector<ResponseRoomPtr>& RoomListManager::RoomsOf(const ServerConfigPtr& server) {
  if (auto* rooms = FindRooms(_roomsList, server)) return *rooms;
  // Adding a server can move the table's entries, so a reference returned earlier must not be used
  // after this.
  return _roomsList.emplace_back(ServerRooms{server, {}}).Rooms;
}

void RoomListManager::Sort() {
  // The order uses the pings at this moment. A ping that changes later moves its server at the
  // next UpdateRoomInfo. Servers with equal pings keep their order.
  std::ranges::stable_sort(_roomsList, {}, [](const ServerRooms& entry) { return entry.Server->TavroPing; });
  for (ServerRooms& entry : _roomsList) {
    std::ranges::stable_sort(entry.Rooms, [](const auto& a, const auto& b) { return *a < *b; });
  }
}

bool RoomListManager::ContainsThisRoomID(const ServerConfigPtr& server, int roomID) const {
  const auto* rooms = FindRooms(_roomsList, server);
  return rooms && std::ranges::find(*rooms, roomID, &ResponseRoom::RoomID) != rooms->end();
}

int RoomListManager::GetRoomsCountForServer(const ServerConfigPtr& server) const {
  const auto* rooms = FindRooms(_roomsList, server);
  // A listed server whose rooms have all been removed gives 0, not -1.
  return rooms ? static_cast<int>(rooms->size()) : -1;
}

int RoomListManager::GetTotalRoomsCount() const {
  size_t count = 0;
  for (const ServerRooms& entry : _roomsList) count += entry.Rooms.size();
  return static_cast<int>(count);
}

RoomListManager::RoomAccessibilityType RoomListManager::IsRoomAccessible(const ResponseRoom& room, GameModeType mode,
                                                                         std::string_view mapSystemName) {
  const int level = LocalUser::Level();
  const bool isAnyMap = mapSystemName.empty() || mapSystemName == "Default";
  // The first test that fails decides the result. For example, a full room on another map gives
  // MapIsNotMatched, not RoomIsFull.
  if (!room.IsRoomAvailToJoinByTime()) return RoomAccessibilityType::InaccessibleByJoiningTime;
  if (!isAnyMap && mapSystemName != room.MapSystemName) return RoomAccessibilityType::MapIsNotMatched;
  // With NONE, the room's own mode decides whether it is excluded. Otherwise the modes must be
  // equal, and the exclusion is not looked at.
  if (mode == GameModeType::NONE ? GameModeFacts::Of(room.GameMode).isExcludedFromAnyModeSearch
                                 : mode != room.GameMode) {
    return RoomAccessibilityType::GameModeIsNotMatched;
  }
  if (room.CapacityPercent() >= 1) return RoomAccessibilityType::RoomIsFull;
  if (!room.IsRoomAvailByLevel()) return RoomAccessibilityType::InaccessibleByRoomLevel;
  if (!AccessLimiter::IsGameModeAccessible(room.GameMode, level)) {
    return RoomAccessibilityType::InaccessibleByGameModeLevel;
  }
  const MapPtr map = MapList::GetMap(room.MapSystemName);
  if (!map) return RoomAccessibilityType::MapIsNotFound;
  if (!map->IsEnabled) return RoomAccessibilityType::MapIsDisabled;
  if (!AccessLimiter::IsMapAccessible(*map, level, LocalUser::Permission().CreateMap)) {
    return RoomAccessibilityType::InaccessibleByMapLevel;
  }
  return RoomAccessibilityType::Accessible;
}

RoomListManager::RoomTable RoomListManager::GetAvailToJoinRooms(GameModeType mode, std::string_view mapSystemName,
                                                                int maxPing) const {
  RoomTable available;
  for (const ServerRooms& entry : _roomsList) {
    // The limit itself is excluded: with a `maxPing` of 100, a ping of 99 passes and 100 does not.
    if (entry.Server->TavroPing >= maxPing || entry.Rooms.empty()) continue;
    // The server is added before its rooms are tested, so it appears with an empty list if none is
    // accessible. A caller must not take a non-empty table to mean that there is a room to join.
    std::vector<ResponseRoomPtr>& rooms = available.emplace_back(ServerRooms{entry.Server, {}}).Rooms;
    // This copies the pointers, so the result shares its rooms with the manager and shows their
    // later updates. The sorted order is kept.
    std::ranges::copy_if(entry.Rooms, std::back_inserter(rooms), [&](const ResponseRoomPtr& room) {
      return IsRoomAccessible(*room, mode, mapSystemName) == RoomAccessibilityType::Accessible;
    });
  }
  return available;
}

#include "backend/battle/RoomList.h"

using namespace engine;
using namespace battle;

namespace backend {

namespace {

bool IsListed(const Room* room) {
  return room && room->GetAccess() != Room::Access::Hidden && room->GetState() <= Room::State::Playing;
}

// Returns the room's entry in the list of rooms. Its format is that of ResponseRoom::GameListProperties.
Array RowOf(const Room& room) {
  const RoomProperties& is = room.Properties();
  constexpr bool kHasPassword = false;
  return {is.MapSystemName,
          is.UserLvlMin,
          is.UserLvlMax,
          is.GameMode,
          is.TimeLimit,
          is.FragLimit,
          static_cast<int16_t>(room.CountPlayers()),
          is.MaxPlayers,
          is.FriendlyFire,
          kHasPassword,
          room.StartTime(),
          room.ClientsState(),
          static_cast<uint8_t>(is.AIMode)};
}

}  // namespace

void RoomList::AddReader(ServerClient& client) {
  std::erase_if(_readers, [&](const Ref<ServerClient>& reader) { return !reader || reader == &client; });
  _readers.push_back(&client);
  std::vector<int> listed;
  for (const auto& [id, room] : _rooms.All()) {
    if (IsListed(room.get())) listed.push_back(id);
  }
  client.Send(MessageAbout(EventCode::RoomList, listed));
}

void RoomList::SendChanges(const std::vector<int>& roomIds) {
  std::erase(_readers, nullptr);
  if (roomIds.empty() || _readers.empty()) return;
  const EncodedEvent message(MessageAbout(EventCode::RoomListUpdate, roomIds));
  for (const Ref<ServerClient>& reader : _readers) reader->Send(message);
}

// Returns a message for the clients that show the list of rooms, with the entries of these rooms. If a room is no
// longer listed, its entry is empty, and clients remove it.
EventData RoomList::MessageAbout(EventCode code, const std::vector<int>& roomIds) const {
  Table rows;
  for (const int id : roomIds) {
    const Room* const room = _rooms.Find(id);
    rows.Set(Value(id), IsListed(room) ? Value(RowOf(*room)) : Value());
  }
  return {.code = static_cast<uint8_t>(code), .parameters = {{ParameterKey::Data, rows}}};
}

}  // namespace backend

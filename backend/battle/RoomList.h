#pragma once

#include <vector>

#include "backend/battle/Rooms.h"

namespace backend {

// Sends the list of rooms to clients that choose a room themselves: first all rooms, then the changes.
class RoomList {
 public:
  explicit RoomList(const Rooms& rooms) : _rooms(rooms) {}

  void AddReader(engine::ServerClient& client);
  void SendChanges(const std::vector<int>& roomIds);

 private:
  engine::EventData MessageAbout(battle::EventCode code, const std::vector<int>& roomIds) const;

  const Rooms& _rooms;
  std::vector<engine::Ref<engine::ServerClient>> _readers;
};

}  // namespace backend

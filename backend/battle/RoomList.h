#pragma once

#include <vector>

#include "backend/battle/Rooms.h"

namespace backend {

// Tells those who choose a room themselves which rooms there are: all of them first, and then what changes.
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

#pragma once

#include <deque>
#include <map>

#include "engine/net/Server.h"

namespace backend {

// Limits the connections of each account, so that none uses up the file handles of a server. The oldest is closed for a
// new one: it may have broken off without the server knowing.
class ConnectionLimit {
 public:
  explicit ConnectionLimit(size_t most) : _most(most) {}

  void Add(int user, engine::ServerClient& client) {
    for (auto& [id, open] : _connections) std::erase(open, nullptr);
    std::erase_if(_connections, [](const auto& entry) { return entry.second.empty(); });
    std::deque<engine::Ref<engine::ServerClient>>& open = _connections[user];
    open.push_back(&client);
    if (open.size() <= _most) return;
    open.front()->Disconnect(engine::StatusCode::DisconnectByServerLogic);
    open.pop_front();
  }

 private:
  const size_t _most;
  std::map<int, std::deque<engine::Ref<engine::ServerClient>>> _connections;  // by account, the oldest first
};

}  // namespace backend

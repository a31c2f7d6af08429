#pragma once

#include <deque>
#include <map>

#include "engine/net/Server.h"

namespace backend {

// Limits the connections of each account, so that none uses up the file handles of a server. At the limit, a new
// connection closes the account's oldest one, which may be a lost connection that the server has not noticed.
class ConnectionLimit {
 public:
  explicit ConnectionLimit(size_t maxConnections) : _maxConnections(maxConnections) {}

  void Add(int user, engine::ServerClient& client) {
    for (auto& [id, open] : _connections) std::erase(open, nullptr);
    std::erase_if(_connections, [](const auto& entry) { return entry.second.empty(); });
    std::deque<engine::Ref<engine::ServerClient>>& open = _connections[user];
    open.push_back(&client);
    if (open.size() <= _maxConnections) return;
    open.front()->Disconnect(engine::StatusCode::DisconnectByServerLogic);
    open.pop_front();
  }

 private:
  const size_t _maxConnections;
  // By account id; the oldest connection first.
  std::map<int, std::deque<engine::Ref<engine::ServerClient>>> _connections;
};

}  // namespace backend

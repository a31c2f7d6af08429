/*
 * Keeps the server lists of the last login reply and picks servers and UDP ports from them. Update
 * fills the lists, and the getters read them in the order of the reply, where the first server is
 * the default. The network probe takes its sample from GetServersByProtocol and hands back the
 * ports that replied, which then steer GetFavoriteUdpPorts for all servers alike.
 */
#include "game/net/servers/ServerConfigManager.h"

#include <algorithm>

#include "engine/base/Format.h"

void BaseServersConfig::Update(std::span<const JSON_SrvItem> data, const std::string& region) {
  // The new lists are built aside and moved in at the end, so an exception in the loop leaves the
  // old ones untouched.
  std::array<List, 6> servers;
  for (const JSON_SrvItem& item : data) {
    // The kind becomes an index into the array. Kinds 1 to 5 are accepted; 0 is refused as well.
    if (item.t < 1 || item.t >= static_cast<int>(servers.size())) {
      throw std::runtime_error(engine::Format("server {0} is of the unknown kind {1}", item.i, item.t));
    }
    servers[item.t].push_back(std::make_shared<ServerConfig>(item, region));
  }
  _servers = std::move(servers);
  GameLogicServerForTest = nullptr;
}

const BaseServersConfig::List& BaseServersConfig::GetServers(ServerNetworkType type) const {
  // at() throws std::out_of_range for a type beyond the array.
  return _servers.at(static_cast<size_t>(type));
}

ServerConfigPtr BaseServersConfig::GetServer(ServerNetworkType type) const {
  const List& servers = GetServers(type);
  return servers.empty() ? nullptr : servers.front();
}

ServerConfigPtr BaseServersConfig::GetAnyServer() const {
  for (const auto type :
       {ServerNetworkType::GameLogic, ServerNetworkType::Battle, ServerNetworkType::Social, ServerNetworkType::Clan}) {
    if (ServerConfigPtr server = GetServer(type)) return server;
  }
  return nullptr;
}

ServerConfigPtr BaseServersConfig::FindServer(ServerNetworkType type, int id) const {
  const List& servers = GetServers(type);
  const auto found = std::ranges::find(servers, id, [](const ServerConfigPtr& server) { return server->ID; });
  return found != servers.end() ? *found : nullptr;
}

BaseServersConfig::List BaseServersConfig::GetAllGameLogicServers() const {
  return GameLogicServerForTest ? List{GameLogicServerForTest} : GetServers(ServerNetworkType::GameLogic);
}

BaseServersConfig::List BaseServersConfig::GetAllBattleServers() const {
  return BattleServerForTest ? List{BattleServerForTest} : GetServers(ServerNetworkType::Battle);
}

BaseServersConfig::List BaseServersConfig::GetServersByProtocol(IPType type) const {
  constexpr int kMaxServersPerType = 3;
  List sample;
  if (type == IPType::None) return sample;
  for (const auto kind :
       {ServerNetworkType::Battle, ServerNetworkType::Clan, ServerNetworkType::GameLogic, ServerNetworkType::Social}) {
    int count = 0;
    for (const ServerConfigPtr& server : GetServers(kind)) {
      const std::string& address = type == IPType::IPV6 ? server->HostV6 : server->HostV4();
      // Servers without an address of this family do not use up the limit, because the counter is
      // not reached for them. If the second of five has none, the first, third and fourth are
      // taken.
      if (!address.empty() && count++ < kMaxServersPerType) sample.push_back(server);
    }
  }
  return sample;
}

void BaseServersConfig::AddFavoriteUdpPort(int udpPort) {
  if (std::ranges::find(_favoriteUdpPorts, udpPort) == _favoriteUdpPorts.end()) _favoriteUdpPorts.push_back(udpPort);
}

int BaseServersConfig::GetFavoriteUdpPorts(const std::vector<int>& serverPorts) const {
  const auto isFavorite = [this](int port) {
    return std::ranges::find(_favoriteUdpPorts, port) != _favoriteUdpPorts.end();
  };
  // Searches from the back, so the last favourite in the server's own order wins. For the ports
  // 7001, 7002 and 7003 with the favourites 7001 and 7002, the result is 7002; without favourites
  // it is 7001.
  const auto last = std::find_if(serverPorts.rbegin(), serverPorts.rend(), isFavorite);
  if (last != serverPorts.rend()) return *last;
  return serverPorts.empty() ? 0 : serverPorts.front();
}

ServerConfigManager& ServerConfigManager::Instance() {
  static ServerConfigManager instance;
  return instance;
}

#pragma once

#include <array>
#include <span>

#include "game/net/servers/ServerConfig.h"

// This folder has the realtime servers that the login reply lists, and finds out which type of address can reach them.

// The type of internet address that the game uses to reach the servers. A probe at start-up chooses it.
ENGINE_ENUM(IPType, int32_t, None, IPV4, IPV6);

// The realtime servers of the login reply, by type.
class BaseServersConfig {
 public:
  using List = std::vector<ServerConfigPtr>;

  // Replaces all lists, and unpins the game-logic server. Throws and keeps the old lists if any server has an unknown
  // type.
  void Update(std::span<const JSON_SrvItem> data, const std::string& region);

  const List& GetServers(ServerNetworkType type) const;  // in the order of the login reply
  int GetServerCount(ServerNetworkType type) const { return static_cast<int>(GetServers(type).size()); }
  ServerConfigPtr GetServer(ServerNetworkType type) const;
  // Returns any server, preferring game-logic, then battle, social and clan servers.
  ServerConfigPtr GetAnyServer() const;
  // Returns the server with this type and id, or null.
  ServerConfigPtr FindServer(ServerNetworkType type, int id) const;

  // Returns all servers, or only GameLogicServerForTest if it is set.
  List GetAllGameLogicServers() const;
  List GetAllBattleServers() const;
  // Returns a sample of the servers that have an address of this family, for probing the network. It contains up to
  // three servers of each type: battle, clan, game-logic and social.
  List GetServersByProtocol(IPType type) const;

  // Favourite ports are the UDP ports over which a probe reached a server. GetFavoriteUdpPorts returns one of
  // `serverPorts`, preferably a favourite, or 0 if the list is empty.
  void AddFavoriteUdpPort(int udpPort);
  int GetFavoriteUdpPorts(const std::vector<int>& serverPorts) const;
  void ClearFavoriteUdpPorts() { _favoriteUdpPorts.clear(); }

  ServerConfigPtr GameLogicServerForTest, BattleServerForTest;
  IPType AvailableIPType = IPType::None;

 private:
  std::array<List, 6> _servers;  // by ServerNetworkType
  std::vector<int> _favoriteUdpPorts;
};

// The server lists of the running game.
class ServerConfigManager : public BaseServersConfig {
 public:
  static ServerConfigManager& Instance();
};

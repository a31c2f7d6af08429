#pragma once

#include <array>
#include <span>

#include "game/net/servers/ServerConfig.h"

// This folder knows the realtime servers that the login has named, and by which kind of address they are reached.

// The address families that the start-up's probe tells apart.
ENGINE_ENUM(IPType, int32_t, None, IPV4, IPV6);

// The realtime servers of the login reply, by kind.
class BaseServersConfig {
 public:
  using List = std::vector<ServerConfigPtr>;

  // Replaces all lists, and frees the game-logic server from its pin. An item of an unknown kind fails the whole
  // update, and the old lists stay.
  void Update(std::span<const JSON_SrvItem> data, const std::string& region);

  const List& GetServers(ServerNetworkType type) const;  // in the reply's order
  int GetServerCount(ServerNetworkType type) const { return static_cast<int>(GetServers(type).size()); }
  ServerConfigPtr GetServer(ServerNetworkType type) const;
  // Any server to talk to: a game-logic one before a battle, a social and a clan one.
  ServerConfigPtr GetAnyServer() const;
  // The server of this kind and id, or null.
  ServerConfigPtr FindServer(ServerNetworkType type, int id) const;

  // The one forced server where one is set, else all.
  List GetAllGameLogicServers() const;
  List GetAllBattleServers() const;
  // A sample to probe: up to three battle, clan, game-logic and social servers with an address of this family.
  List GetServersByProtocol(IPType type) const;

  // Ports on which a probe reached a server.
  void AddFavoriteUdpPort(int udpPort);
  int GetFavoriteUdpPorts(const std::vector<int>& serverPorts) const;
  void ClearFavoriteUdpPorts() { _favoriteUdpPorts.clear(); }

  ServerConfigPtr GameLogicServerForTest, BattleServerForTest;
  IPType AvailableIPType = IPType::None;

 private:
  std::array<List, 6> _servers;  // by ServerNetworkType
  std::vector<int> _favoriteUdpPorts;
};

// The program's server lists.
class ServerConfigManager : public BaseServersConfig {
 public:
  static ServerConfigManager& Instance();
};

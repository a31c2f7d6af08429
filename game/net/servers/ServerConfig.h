#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "game/net/protocol/ServerRecords.h"

namespace engine {
enum class PeerProtocol : uint8_t;
}

// A realtime server with its addresses and ports. The lists are replaced at every login, but records are shared, so
// code that uses a server can keep its record.
class ServerConfig {
 public:
  ServerConfig(const JSON_SrvItem& item, std::string region);

  int ID = 0;
  ServerNetworkType Type = ServerNetworkType::None;
  std::string HostV6;
  std::string Region;
  std::vector<int> UdpPorts, TcpPorts;
  int TavroPing = 0;  // the last measured round-trip time in milliseconds; 0: not measured yet

  const std::string& HostV4() const { return _hostV4; }
  void SetHostV4(std::string host);
  int HostIPV4Integer() const { return _hostIPV4Integer; }

  // The address for the selected address family.
  const std::string& Host() const;
  int GetTcpPort() const { return TcpPorts.empty() ? 0 : TcpPorts.front(); }
  // Returns a port that has replied to a probe, or else the first one. 0 if there are none.
  int GetUdpPort() const;
  // Protocol and address for battles and probes: UDP, unless the server has no UDP port or is reached over IPv6.
  struct Route {
    engine::PeerProtocol protocol;
    std::string address;
  };
  Route FastRoute() const;
  engine::PeerProtocol FastProtocol(std::string_view host) const;  // `host` is one of the server's two addresses
  void UpdateTavroPing(int ping) { TavroPing = ping; }

  std::string Name() const;
  std::string ToString() const;
  std::string GetServerDescriptionJson() const;
  // Returns nullopt if the text does not describe a server.
  static std::optional<JSON_SrvItem> TryParseServerInfo(std::string_view json);

  // Converts an IPv4 address to a number. The first part becomes the highest byte, so addresses from 128.0.0.0 on
  // are negative. Returns 0 for a malformed address.
  static int ServerIPToInt(std::string_view serverIP);
  static std::string ServerIPToString(int serverIP);  // returns an empty string for 0

  bool operator==(const ServerConfig& other) const { return ID == other.ID; }
  // Sorts slower servers first.
  bool operator<(const ServerConfig& other) const { return TavroPing > other.TavroPing; }

 private:
  std::string _hostV4;
  int _hostIPV4Integer = 0;
};

using ServerConfigPtr = std::shared_ptr<ServerConfig>;

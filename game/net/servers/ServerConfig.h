#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "game/net/protocol/ServerRecords.h"

namespace engine {
enum class PeerProtocol : uint8_t;
}

// One realtime server with its addresses and ports. The lists are replaced at every login, but whoever uses a server
// may keep its record: records are shared.
class ServerConfig {
 public:
  ServerConfig(const JSON_SrvItem& item, std::string region);

  int ID = 0;
  ServerNetworkType Type = ServerNetworkType::None;
  std::string HostV6;
  std::string Region;
  std::vector<int> UdpPorts, TcpPorts;
  int TavroPing = 0;  // the last measured round trip in milliseconds, 0 until measured

  const std::string& HostV4() const { return _hostV4; }
  void SetHostV4(std::string host);
  int HostIPV4Integer() const { return _hostIPV4Integer; }

  // The address of the family that the device reaches the servers by.
  const std::string& Host() const;
  int GetTcpPort() const { return TcpPorts.empty() ? 0 : TcpPorts.front(); }
  // A port that a probe got an answer from where there is one, else the first; 0 without any.
  int GetUdpPort() const;
  // The way for battles and probes: UDP, unless the server has no port for it or is reached over IPv6.
  struct Route {
    engine::PeerProtocol protocol;
    std::string address;
  };
  Route FastRoute() const;
  engine::PeerProtocol FastProtocol(std::string_view host) const;  // towards either of the two addresses
  void UpdateTavroPing(int ping) { TavroPing = ping; }

  std::string Name() const;
  std::string ToString() const;
  std::string GetServerDescriptionJson() const;
  // Nothing for a text that describes no server.
  static std::optional<JSON_SrvItem> TryParseServerInfo(std::string_view json);

  // The first part lands in the highest byte, so that addresses from 128.0.0.0 up are negative; 0 for a bad address.
  static int ServerIPToInt(std::string_view serverIP);
  static std::string ServerIPToString(int serverIP);  // empty for 0

  bool operator==(const ServerConfig& other) const { return ID == other.ID; }
  // The slower server comes first.
  bool operator<(const ServerConfig& other) const { return TavroPing > other.TavroPing; }

 private:
  std::string _hostV4;
  int _hostIPV4Integer = 0;
};

using ServerConfigPtr = std::shared_ptr<ServerConfig>;

/*
 * Builds a server record from an item of the login reply and answers how to reach that server. The
 * record keeps its addresses and ports, but the choice between them depends on
 * ServerConfigManager, which knows the selected address family and the UDP ports that have
 * replied. Host, GetUdpPort and the functions built on them can therefore return something else
 * after a new probe. The static functions convert IPv4 addresses and parse server descriptions.
 */
#include "game/net/servers/ServerConfig.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/Parse.h"
#include "engine/json/Json.h"
#include "engine/net/Peer.h"
#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/net/servers/ServerConfigManager.h"

using namespace engine;

namespace {

// The single port counts only if the list is empty, and is then kept even if it is 0. Otherwise
// unreadable and repeated texts are dropped and the order is kept, as the first port is the
// default: "7001", "x", "7001", "7002" gives 7001 and 7002. If no text is readable, the result is
// empty.
std::vector<int> PortsOf(const std::vector<std::string>& texts, int single) {
  if (texts.empty()) return {single};
  std::vector<int> ports;
  for (const std::string& text : texts) {
    const std::optional<int> port = ParseNumber<int>(text);
    if (port && std::ranges::find(ports, *port) == ports.end()) ports.push_back(*port);
  }
  return ports;
}

std::vector<std::string> TextsOf(const std::vector<int>& ports) {
  std::vector<std::string> texts;
  for (const int port : ports) texts.push_back(std::to_string(port));
  return texts;
}

}  // namespace

ServerConfig::ServerConfig(const JSON_SrvItem& item, std::string region)
    : ID(item.i),
      Type(static_cast<ServerNetworkType>(item.t)),
      HostV6(item.h6),
      Region(std::move(region)),
      UdpPorts(PortsOf(item.uP, item.udp)),
      TcpPorts(PortsOf(item.tP, item.tcp)) {
  // Goes through the setter, so that the text and the number of the address agree from the start.
  SetHostV4(item.h);
}

void ServerConfig::SetHostV4(std::string host) {
  // The number is computed first, because the next line moves the text away.
  _hostIPV4Integer = ServerIPToInt(host);
  _hostV4 = std::move(host);
}

const std::string& ServerConfig::Host() const {
  // Before a family has been selected, this is the IPv4 address.
  return ServerConfigManager::Instance().AvailableIPType == IPType::IPV6 ? HostV6 : _hostV4;
}

int ServerConfig::GetUdpPort() const {
  return ServerConfigManager::Instance().GetFavoriteUdpPorts(UdpPorts);
}

PeerProtocol ServerConfig::FastProtocol(std::string_view host) const {
  // A colon marks an IPv6 address, as the hosts are stored without a port.
  const bool isUdpPossible = GetUdpPort() != 0 && host.find(':') == std::string_view::npos;
  // UDP is also the answer when there is no TCP port to fall back on, even for an IPv6 address.
  return isUdpPossible || GetTcpPort() == 0 ? PeerProtocol::Udp : PeerProtocol::Tcp;
}

ServerConfig::Route ServerConfig::FastRoute() const {
  const PeerProtocol protocol = FastProtocol(Host());
  return {protocol, Format("{0}:{1}", Host(), protocol == PeerProtocol::Udp ? GetUdpPort() : GetTcpPort())};
}

std::string ServerConfig::Name() const {
  return Format("Srv {0} {1} {2}:[{3}/{4}]", ID, Type, Host(), GetTcpPort(), GetUdpPort());
}

std::string ServerConfig::ToString() const {
  return Format("[ServerConfig] ID={0}, Type={1}, Host={2}, TcpPort={3}, UdpPort={4}, Region={5}, TavroPing={6}", ID,
                Type, Host(), GetTcpPort(), GetUdpPort(), Region, TavroPing);
}

std::string ServerConfig::GetServerDescriptionJson() const {
  // The single ports are the ones currently chosen, so .udp may differ from the first entry of
  // .uP. The region is not written.
  return ToJson(JSON_SrvItem{.i = ID,
                             .t = static_cast<int>(Type),
                             .h = _hostV4,
                             .h6 = HostV6,
                             .tcp = GetTcpPort(),
                             .udp = GetUdpPort(),
                             .uP = TextsOf(UdpPorts),
                             .tP = TextsOf(TcpPorts)});
}

std::optional<JSON_SrvItem> ServerConfig::TryParseServerInfo(std::string_view json) {
  if (json.empty()) {
    Log::Error("SrverConfig [TryParseServerInf] Can`t parse server info, json string is null or empty! json={0}", json);
    return std::nullopt;
  }
  try {
    return FromJson<JSON_SrvItem>(json);
  } catch (const std::exception& error) {
    Log::Error(
        "SrverConfig [TryParseServerInfo] Can`t parse server info. Exception! json={0}, e.Msg={1}, e.Stacktrace={2}",
        json, error.what(), "");
    return std::nullopt;
  }
}

int ServerConfig::ServerIPToInt(std::string_view serverIP) {
  if (serverIP.empty()) {
    Log::Error("[ServerConfig.ServerIPToInt(string)] serverIP is null or empty.");
    return 0;
  }
  // An IPv4 address has no colon of its own, so what follows one is taken for a port.
  if (const size_t colon = serverIP.find(':'); colon != std::string_view::npos) {
    serverIP = serverIP.substr(0, colon);
    Log::Error("[ServerConfig.ServerIPToInt(string)] serverIP {0} contains the port which will be deleted and ignored.",
               serverIP);
  }
  if (serverIP.find('.') == std::string_view::npos) {
    Log::Error("[ServerConfig.ServerIPToInt(string)] serverIP {0} is invalid.", serverIP);
    return 0;
  }
  // Unsigned, because the highest byte may reach the sign bit. The parts 1, 2, 3 and 4 make 1,
  // 258, 66051 and finally 16909060.
  uint32_t address = 0;
  std::string_view rest = serverIP;
  for (int part = 0; part < 4; ++part) {
    const size_t dot = std::min(rest.find('.'), rest.size());
    const std::optional<int> number = ParseNumber<int>(rest.substr(0, dot));
    if (!number) {
      ExceptionAnalytic::Instance().AddException(
          "[ServerConfig.ServerIPToInt(string)] Exception! serverIP={0}. msg={1}, stackTrace={2}", serverIP,
          Format("part {0} is no number", part + 1), "");
      return 0;
    }
    address = address << 8 | static_cast<uint32_t>(*number);
    // The last part has no dot after it. The limit keeps remove_prefix within the text.
    rest.remove_prefix(std::min(dot + 1, rest.size()));
  }
  return static_cast<int>(address);
}

std::string ServerConfig::ServerIPToString(int serverIP) {
  // 0 is what ServerIPToInt returns on failure, so it stands for no address.
  if (serverIP == 0) return {};
  // Shifting an unsigned value fills with zeros, so the first part of a negative number is right
  // too: -1 gives 255 four times.
  const uint32_t address = static_cast<uint32_t>(serverIP);
  return Format("{0}.{1}.{2}.{3}", address >> 24, (address >> 16) & 255, (address >> 8) & 255, address & 255);
}

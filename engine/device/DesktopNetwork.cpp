#include "engine/device/DesktopNetwork.h"

#include <arpa/inet.h>
#include <ifaddrs.h>
#include <netinet/in.h>

#include <chrono>

#include "engine/net/Socket.h"

namespace engine {

namespace {

sockaddr_in AddressOf(const std::string& ipv4, uint16_t port) {
  sockaddr_in address{};
  address.sin_family = AF_INET;
  address.sin_port = htons(port);
  if (inet_pton(AF_INET, ipv4.c_str(), &address.sin_addr) != 1) address.sin_family = AF_UNSPEC;
  return address;
}

// The address that the machine uses for outgoing connections, or 0 without a network. Nothing is sent.
in_addr_t OutwardAddress() {
  const Socket socket(AF_INET, SOCK_DGRAM);
  // This address is reserved for documentation, so it belongs to no real machine.
  if (!socket.Connect(AddressOf("192.0.2.1", 9))) return 0;
  sockaddr_in own{};
  socklen_t size = sizeof own;
  getsockname(socket.Handle(), reinterpret_cast<sockaddr*>(&own), &size);
  return own.sin_addr.s_addr;
}

bool HasIpv6Route() {
  const Socket socket(AF_INET6, SOCK_DGRAM);
  sockaddr_in6 address{};
  address.sin6_family = AF_INET6;
  address.sin6_port = htons(9);
  inet_pton(AF_INET6, "2001:db8::1", &address.sin6_addr);
  return socket.Connect(address);
}

// Measures the time of a connection attempt to a port that most hosts either serve or refuse; both are a reply. A real
// ping would need a privilege that desktop programs rarely have.
class HandshakePing : public PingRequest {
 public:
  explicit HandshakePing(const sockaddr_in& address) : _socket(AF_INET, SOCK_STREAM) {
    if (_socket.Connect(address) || errno == ECONNREFUSED) {
      Finish();
    } else {
      _isWaiting = errno == EINPROGRESS;
    }
  }

  bool IsDone() override {
    const std::optional<int> result = _isWaiting ? _socket.ConnectResult() : std::nullopt;
    if (result) _isWaiting = false;
    if (result == 0 || result == ECONNREFUSED) Finish();
    return _pingMSec >= 0;
  }
  int Milliseconds() const override { return _pingMSec; }

 private:
  using Clock = std::chrono::steady_clock;
  void Finish() {
    _pingMSec = static_cast<int>(std::chrono::round<std::chrono::milliseconds>(Clock::now() - _start).count());
  }

  const Clock::time_point _start = Clock::now();
  Socket _socket;
  bool _isWaiting = false;
  int _pingMSec = -1;
};

}  // namespace

NetworkKind DesktopNetwork::Reachability() const {
  const in_addr_t own = OutwardAddress();
  if (own == 0) return HasIpv6Route() ? NetworkKind::Local : NetworkKind::None;
  NetworkKind kind = NetworkKind::Local;
  ifaddrs* all = nullptr;
  if (getifaddrs(&all) != 0) return kind;
  for (const ifaddrs* each = all; each; each = each->ifa_next) {
    if (!each->ifa_addr || each->ifa_addr->sa_family != AF_INET) continue;
    const bool isOutward = reinterpret_cast<const sockaddr_in*>(each->ifa_addr)->sin_addr.s_addr == own;
    // The names of a mobile modem's interfaces begin with "ww", for "wireless wide-area network".
    if (isOutward && std::string_view(each->ifa_name).starts_with("ww")) kind = NetworkKind::Carrier;
  }
  freeifaddrs(all);
  return kind;
}

bool DesktopNetwork::HasIpv6() const {
  return Socket(AF_INET6, SOCK_DGRAM).Handle() >= 0;
}

std::string DesktopNetwork::OwnAddress() const {
  const in_addr own{OutwardAddress()};
  char text[INET_ADDRSTRLEN];
  return own.s_addr ? inet_ntop(AF_INET, &own, text, sizeof text) : "";
}

std::unique_ptr<PingRequest> DesktopNetwork::StartPing(const std::string& ipv4) const {
  const sockaddr_in address = AddressOf(ipv4, 443);
  if (address.sin_family != AF_INET) return Network::StartPing(ipv4);
  return std::make_unique<HandshakePing>(address);
}

}  // namespace engine

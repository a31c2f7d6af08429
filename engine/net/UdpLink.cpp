#include <enet/enet.h>
#include <sys/socket.h>

#include "engine/net/AddressLookup.h"
#include "engine/net/Link.h"

namespace engine {

namespace {

class UdpLink;

// Whether the library can read the next datagram. First drops those that are empty or too large, because it would stop
// reading at each of them, and a flood of them would delay all others. The rest of a flood that arrives faster than it
// can be dropped has to wait for the next call.
bool HasArrived(const ENetHost& host) {
  constexpr int kMaxDropped = 10'000;  // more than fit into the socket's buffer; takes some milliseconds
  for (int dropped = 0; dropped < kMaxDropped; ++dropped) {
    const ssize_t size = recv(host.socket, nullptr, 0, MSG_PEEK | MSG_TRUNC | MSG_DONTWAIT);
    if (size != 0 && size <= ENET_PROTOCOL_MAXIMUM_MTU) return size > 0;
    recv(host.socket, nullptr, 0, MSG_DONTWAIT);
  }
  return false;
}

size_t BytesIn(ENetList& commands) {
  size_t bytes = 0;
  for (auto at = enet_list_begin(&commands); at != enet_list_end(&commands); at = enet_list_next(at)) {
    bytes += reinterpret_cast<const ENetOutgoingCommand*>(at)->fragmentLength;
  }
  return bytes;
}

// The library sends acknowledgements before it returns, unless it has an event to report. This callback reports an
// empty event after the last datagram that has arrived. The acknowledgements are then sent later, together with
// replies.
int ENET_CALLBACK ReturnBeforeAcknowledging(ENetHost* host, ENetEvent* event) {
  if (event && !HasArrived(*host)) event->type = ENET_EVENT_TYPE_RECEIVE;
  return 0;
}

// A UDP socket: that of a client with its only link, or that of a server with all of its links.
class UdpHost {
 public:
  UdpHost(const ENetAddress* address, size_t links)
      : _host(enet_host_create(address, links, kLinkChannels, 0, 0)), _maxLinks(links) {
    if (!_host) return;
    _host->checksum = enet_crc32;
    _host->maximumPacketSize = kMaxMessageSize;
    _host->intercept = &ReturnBeforeAcknowledging;
  }
  ~UdpHost() {
    if (!_host) return;
    _host->peerCount = _maxLinks;
    enet_host_destroy(_host);
  }

  ENetHost* Get() const { return _host; }
  void Poll(const std::function<void(ENetPeer*)>& onNewPeer);
  void DropHalfOpen();
  void TrimSlots();
  bool HasLinks() const { return _usedSlots > 0; }
  bool IsIdle() const { return _usedSlots == 0 && !HasArrived(*_host); }
  bool HasPendingClient() const {
    return std::ranges::any_of(std::span(_host->peers, _usedSlots), [](const ENetPeer& peer) {
      return peer.state == ENET_PEER_STATE_ACKNOWLEDGING_CONNECT;
    });
  }

 private:
  ENetHost* _host;
  const size_t _maxLinks;
  size_t _usedSlots = 0;  // number of slots up to the last one in use
};

class UdpLink : public Link {
 public:
  UdpLink(const std::string& host, uint16_t port)
      : _host(std::make_shared<UdpHost>(nullptr, 1)),
        _isClient(true),
        _lookup(std::make_unique<AddressLookup>(host, port)) {
    if (!_host->Get()) Close();
  }
  UdpLink(std::shared_ptr<UdpHost> host, ENetPeer* peer) : _host(std::move(host)) {
    Take(peer);
    OnOpen();
  }
  ~UdpLink() override {
    if (!_peer) return;
    _peer->data = nullptr;
    enet_host_flush(_host->Get());
    enet_peer_disconnect_now(_peer, 0);
  }

  void Poll() override {
    if (_lookup && _lookup->IsDone()) Connect();
    // On a server, the listener polls the host for all links.
    if (_isClient && _peer) _host->Poll(nullptr);
  }
  State GetState() const override { return _state; }
  bool Receive(std::string& message) override {
    if (_received.empty()) return false;
    message = std::move(_received.front());
    _received.pop_front();
    return true;
  }
  void Send(std::string_view message, bool isReliable, uint8_t channel) override {
    const bool isOrdered = channel != kUnorderedChannel;
    ENetPacket* const packet = enet_packet_create(message.data(), message.size(),
                                                  isReliable  ? ENET_PACKET_FLAG_RELIABLE
                                                  : isOrdered ? ENET_PACKET_FLAG_UNRELIABLE_FRAGMENT
                                                              : ENET_PACKET_FLAG_UNSEQUENCED);
    if (enet_peer_send(_peer, isOrdered ? channel : 1, packet) != 0) enet_packet_destroy(packet);
  }
  void Flush() override {
    if (_isClient && _host->Get()) enet_host_flush(_host->Get());
  }
  size_t Backlog() const override {
    if (!_peer) return 0;
    // Data that was sent but not yet acknowledged, and data that is still queued.
    size_t bytes = _peer->reliableDataInTransit + BytesIn(_peer->outgoingCommands);
#if ENET_VERSION >= ENET_VERSION_CREATE(1, 3, 18)
    bytes += BytesIn(_peer->outgoingSendReliableCommands);
#endif
    return bytes;
  }
  void Close() override {
    _lookup = nullptr;
    if (_peer) enet_peer_disconnect_later(_peer, 0);
    // If no connection exists yet, the link is closed immediately.
    if (!_peer || _peer->state == ENET_PEER_STATE_DISCONNECTED) OnClosed();
  }
  bool IsPrivate() const override {
    return _peer && (_peer->address.host & 0xff) == 127;
  }

  void OnOpen() {
    _state = State::Open;
    // Turns throttling off. When a connection gets slower, the library would drop nearly all unreliable messages:
    // moves, and the pings that keep the connection alive. This would not help, because the game sends too little data
    // to overload a connection.
    _peer->packetThrottleDeceleration = 0;
  }
  void OnClosed() {
    if (_peer) _peer->data = nullptr;
    _peer = nullptr;
    _state = State::Closed;
  }
  void OnMessage(const ENetPacket& packet) {
    _received.emplace_back(reinterpret_cast<const char*>(packet.data), packet.dataLength);
  }

 private:
  void Connect() {
    const std::unique_ptr<AddressLookup> lookup = std::move(_lookup);
    if (const sockaddr_in* found = lookup->Address()) {
      const ENetAddress address{found->sin_addr.s_addr, ntohs(found->sin_port)};
      Take(enet_host_connect(_host->Get(), &address, kLinkChannels, 0));
    }
    if (!_peer) _state = State::Closed;
  }
  void Take(ENetPeer* peer) {
    _peer = peer;
    if (!peer) return;
    peer->data = this;
    // The connection counts as lost after 60 seconds without a reply, because a game that is loading a map may be
    // silent for long.
    enet_peer_timeout(peer, 0, 60'000, 60'000);
  }

  std::shared_ptr<UdpHost> _host;
  bool _isClient = false;
  std::unique_ptr<AddressLookup> _lookup;  // null after the address was found
  ENetPeer* _peer = nullptr;
  State _state = State::Opening;
  std::deque<std::string> _received;
};

void UdpHost::Poll(const std::function<void(ENetPeer*)>& onNewPeer) {
  // The library has a single size limit for sending and receiving. A server only lowers it while it receives, because
  // its own messages may be larger.
  if (onNewPeer) _host->maximumPacketSize = kMaxClientMessageSize;
  HasArrived(*_host);  // drops what the library cannot read
  ENetEvent event{};
  // enet_host_service reads everything that has arrived. For the next messages, enet_host_check_events is enough. After
  // a connect or disconnect, the socket must be read again.
  const auto next = [&] {
    return event.type == ENET_EVENT_TYPE_RECEIVE ? enet_host_check_events(_host, &event)
                                                 : enet_host_service(_host, &event, 0);
  };
  while (next() > 0) {
    UdpLink* const link = event.peer ? static_cast<UdpLink*>(event.peer->data) : nullptr;
    switch (event.type) {
      case ENET_EVENT_TYPE_CONNECT:
        if (link) {
          link->OnOpen();
        } else if (onNewPeer) {
          onNewPeer(event.peer);
        }
        break;
      case ENET_EVENT_TYPE_DISCONNECT:
        if (link) link->OnClosed();
        break;
      case ENET_EVENT_TYPE_RECEIVE:
        if (!event.packet) break;
        if (link) link->OnMessage(*event.packet);
        enet_packet_destroy(event.packet);
        break;
      default:
        break;
    }
  }
  _host->maximumPacketSize = kMaxMessageSize;
}

// Drops connection requests above a limit. Each takes a slot before its sender has proved that it receives the reply. A
// real client has one pending request, and completes it within a few round trips.
void UdpHost::DropHalfOpen() {
  constexpr enet_uint32 kTimeoutMSec = 4000;
  constexpr int kMaxPerSocket = 2;
  std::map<std::pair<enet_uint32, enet_uint16>, int> counts;
  for (ENetPeer& peer : std::span(_host->peers, _host->peerCount)) {
    if (peer.state != ENET_PEER_STATE_ACKNOWLEDGING_CONNECT) continue;
    enet_peer_timeout(&peer, 0, kTimeoutMSec, kTimeoutMSec);
    if (++counts[{peer.address.host, peer.address.port}] > kMaxPerSocket) enet_peer_reset(&peer);
  }
}

// Saves time by limiting how many connection slots the library checks in each call: all slots up to the last one in
// use, and a few free ones for new clients.
void UdpHost::TrimSlots() {
  constexpr size_t kSpareSlots = 16;
  _usedSlots = _host->peerCount;
  while (_usedSlots > 0 && _host->peers[_usedSlots - 1].state == ENET_PEER_STATE_DISCONNECTED) --_usedSlots;
  _host->peerCount = std::min(_usedSlots + kSpareSlots, _maxLinks);
}

class UdpLinkListener : public LinkListener {
 public:
  explicit UdpLinkListener(std::shared_ptr<UdpHost> host) : _host(std::move(host)) {}
  std::unique_ptr<Link> Accept() override {
    if (_waiting.empty() && _host->IsIdle()) return nullptr;
    const enet_uint32 received = _host->Get()->totalReceivedPackets;
    _host->Poll([this](ENetPeer* peer) { _waiting.push_back(std::make_unique<UdpLink>(_host, peer)); });
    if (_host->Get()->totalReceivedPackets != received) _host->DropHalfOpen();
    _host->TrimSlots();
    if (_waiting.empty()) return nullptr;
    std::unique_ptr<Link> link = std::move(_waiting.front());
    _waiting.pop_front();
    return link;
  }
  void Flush() override {
    if (_host->HasLinks()) enet_host_flush(_host->Get());
  }
  int Handle() const override { return _host->Get()->socket; }
  bool HasPendingClient() const override { return _host->HasPendingClient(); }

 private:
  std::shared_ptr<UdpHost> _host;
  std::deque<std::unique_ptr<Link>> _waiting;
};

}  // namespace

std::unique_ptr<Link> OpenUdpLink(const std::string& host, uint16_t port) {
  return std::make_unique<UdpLink>(host, port);
}

std::unique_ptr<LinkListener> OpenUdpListener(const std::string& at, uint16_t& port, size_t mostClients) {
  ENetAddress address{.port = port};
  if (enet_address_set_host_ip(&address, at.c_str()) != 0) return nullptr;
  auto host = std::make_shared<UdpHost>(&address, mostClients);
  if (!host->Get()) return nullptr;
  port = host->Get()->address.port;
  // The limit is per client. It covers fragments, and messages that arrived out of order.
  host->Get()->maximumWaitingData = 16 * kMaxClientMessageSize;
  // One address may have several connections, because players in one household or club share theirs. The limit does not
  // apply to the loopback address, which all clients have in common.
  constexpr size_t kMaxPerAddress = 64;
  if (at != "127.0.0.1") host->Get()->duplicatePeers = kMaxPerAddress;
  // The size of the socket's buffer for each client. All clients may send between two polls. If the buffer were too
  // small, the messages of some clients would always be lost.
  constexpr size_t kBytesAClient = 2048;
  for (const ENetSocketOption buffer : {ENET_SOCKOPT_RCVBUF, ENET_SOCKOPT_SNDBUF}) {
    enet_socket_set_option(host->Get()->socket, buffer, static_cast<int>(mostClients * kBytesAClient));
  }
  return std::make_unique<UdpLinkListener>(std::move(host));
}

}  // namespace engine

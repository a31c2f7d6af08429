#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace engine {

struct NetworkFaults;

// The transport below a connection: carries whole messages between two ends. No call blocks.
class Link {
 public:
  enum class State : uint8_t { Opening, Open, Closed };

  virtual ~Link() = default;

  // Sends and receives whatever is possible without waiting.
  virtual void Poll() = 0;
  virtual State GetState() const = 0;
  // Takes the next message. Returns false if there is none. Messages that arrived before the link closed can still be
  // received afterwards.
  virtual bool Receive(std::string& message) = 0;
  // Sends a message. Call it only while the link is open. Unreliable messages may be lost. The order is only kept
  // within a channel.
  virtual void Send(std::string_view message, bool isReliable, uint8_t channel) = 0;
  // Sends queued messages now. On a server, links that share a socket ignore this. Use Flush of their listener instead.
  virtual void Flush() = 0;
  // Bytes that were sent but not yet received by the other end.
  virtual size_t Backlog() const = 0;
  // Closes the link after everything that was sent before has left.
  virtual void Close() = 0;
  // Whether the connection stays on this machine, where nobody else can listen in.
  virtual bool IsPrivate() const = 0;
  // The socket to wait on for this link's data, see WaitForAny. -1: none, or a socket that several links share.
  virtual int Handle() const { return -1; }
};

// Accepts a server's incoming links. Destroying it stops listening; accepted links stay open.
class LinkListener {
 public:
  virtual ~LinkListener() = default;
  virtual std::unique_ptr<Link> Accept() = 0;              // null if no client is waiting
  virtual void Flush() {}                                  // sends queued messages of links that share one socket
  virtual int Handle() const { return -1; }                // the socket to wait on, as in Link::Handle
  virtual bool HasPendingClient() const { return false; }  // whether a client has begun to connect
};

constexpr uint8_t kLinkChannels = 2;
// For unreliable messages that do not depend on each other. The channels above drop a message that arrives after a
// later one, this one delivers it.
constexpr uint8_t kUnorderedChannel = kLinkChannels;
constexpr size_t kMaxMessageSize = 1 << 20;
// Maximum size of messages from clients. It is smaller than kMaxMessageSize, because anybody can send to a server, and
// a decoded message needs many times its size.
constexpr size_t kMaxClientMessageSize = 16 << 10;

// Connects to a server. `host` is an address, or a name that is resolved in the background. IPv6 only works over TCP.
std::unique_ptr<Link> OpenUdpLink(const std::string& host, uint16_t port);
std::unique_ptr<Link> OpenTcpLink(const std::string& host, uint16_t port);
// Connects to a server of this process. The link is closed from the start if none listens at `address`.
std::unique_ptr<Link> OpenLocalLink(const std::string& address);

// Listens at an IPv4 address of this machine. With port 0, the system chooses a free port and stores it in `port`.
// Returns null if the port is taken.
std::unique_ptr<LinkListener> OpenUdpListener(const std::string& host, uint16_t& port, size_t mostClients);
std::unique_ptr<LinkListener> OpenTcpListener(const std::string& host, uint16_t& port);
// Listens for clients in this process. `serve` runs the server. It is called whenever a client polls its link.
std::unique_ptr<LinkListener> OpenLocalListener(const std::string& address, std::shared_ptr<NetworkFaults> faults,
                                                std::function<void()> serve);

}  // namespace engine

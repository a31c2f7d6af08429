#pragma once

#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace engine {

struct NetworkFaults;

// What a connection is made of, whatever carries it: a way for whole messages between two ends. Nothing here waits.
class Link {
 public:
  enum class State : uint8_t { Opening, Open, Closed };

  virtual ~Link() = default;

  // Sends and receives what the way allows at this moment.
  virtual void Poll() = 0;
  virtual State GetState() const = 0;
  // The next message; false when there is none. Those that came before the end are still given out after it.
  virtual bool Receive(std::string& message) = 0;
  // Only while open. An unreliable message may be lost, or come in another order than those of another channel.
  virtual void Send(std::string_view message, bool isReliable, uint8_t channel) = 0;
  // What was sent leaves now, or with the Flush of the listener that the link came through.
  virtual void Flush() = 0;
  // Bytes that were sent and that the other end has not taken yet.
  virtual size_t Backlog() const = 0;
  // Closes when everything sent has left.
  virtual void Close() = 0;
  // Whether nobody outside this machine can listen.
  virtual bool IsPrivate() const = 0;
  // The socket on which something for it alone arrives, for whoever waits for that; -1: none.
  virtual int Handle() const { return -1; }
};

// Where a server takes links from its clients. It closes with the listener's end; the links go on.
class LinkListener {
 public:
  virtual ~LinkListener() = default;
  virtual std::unique_ptr<Link> Accept() = 0;       // null: nobody waits
  virtual void Flush() {}                           // for links that share one socket
  virtual int Handle() const { return -1; }         // as for a link
  virtual bool IsOpening() const { return false; }  // somebody is on his way in
};

constexpr uint8_t kLinkChannels = 2;
constexpr size_t kMaxMessageSize = 1 << 20;
// Anybody may send to a server, and what he sends takes many times its size once it is decoded.
constexpr size_t kMaxClientMessageSize = 16 << 10;

// `host` is a name or an address. Names are looked up in the background. IPv6 is reached over TCP alone.
std::unique_ptr<Link> OpenUdpLink(const std::string& host, uint16_t port);
std::unique_ptr<Link> OpenTcpLink(const std::string& host, uint16_t port);
// To a server of this process; closed from the start where none listens.
std::unique_ptr<Link> OpenLocalLink(const std::string& address);

// Listen at an IPv4 address of this machine. With port 0 the system chooses one and `port` says which. Null when the
// port is taken.
std::unique_ptr<LinkListener> OpenUdpListener(const std::string& host, uint16_t& port, size_t mostClients);
std::unique_ptr<LinkListener> OpenTcpListener(const std::string& host, uint16_t& port);
// `serve` lets the server work; the clients' ends call it while they are polled.
std::unique_ptr<LinkListener> OpenLocalListener(const std::string& address, std::shared_ptr<NetworkFaults> faults,
                                                std::function<void()> serve);

}  // namespace engine

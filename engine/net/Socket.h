#pragma once

#include <arpa/inet.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <chrono>
#include <optional>
#include <string>
#include <thread>
#include <utility>
#include <vector>

namespace engine {

// A non-blocking socket of the system. Its destructor closes it.
class Socket {
 public:
  Socket(int family, int type) : Socket(socket(family, type | SOCK_CLOEXEC | SOCK_NONBLOCK, 0)) {}
  explicit Socket(int handle) : _handle(handle) {}
  Socket(Socket&& other) noexcept : _handle(std::exchange(other._handle, -1)) {}
  Socket& operator=(Socket other) noexcept {
    std::swap(_handle, other._handle);
    return *this;
  }
  ~Socket() {
    if (_handle >= 0) close(_handle);
  }
  int Handle() const { return _handle; }  // -1: the system could not create the socket

  template <class Address>
  bool Connect(const Address& address) const {
    return connect(_handle, reinterpret_cast<const sockaddr*>(&address), sizeof address) == 0;
  }
  // The result of a connection attempt in the background: 0, or the system's error code. Nothing while it is in
  // progress.
  std::optional<int> ConnectResult() const {
    pollfd state{_handle, POLLOUT, 0};
    if (poll(&state, 1, 0) <= 0) return std::nullopt;
    int error = 0;
    socklen_t size = sizeof error;
    getsockopt(_handle, SOL_SOCKET, SO_ERROR, &error, &size);
    return error;
  }

  // Listens for TCP connections at an IPv4 address of this machine. With port 0, the system chooses a free port and
  // stores it in `port`. Returns nothing if the port is taken.
  static std::optional<Socket> Listen(const std::string& host, uint16_t& port) {
    Socket socket(AF_INET, SOCK_STREAM);
    const int yes = 1;
    setsockopt(socket._handle, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    sockaddr_in address{.sin_family = AF_INET, .sin_port = htons(port)};
    auto* const any = reinterpret_cast<sockaddr*>(&address);
    socklen_t size = sizeof address;
    if (inet_pton(AF_INET, host.c_str(), &address.sin_addr) != 1 || bind(socket._handle, any, size) != 0 ||
        listen(socket._handle, SOMAXCONN) != 0) {
      return std::nullopt;
    }
    getsockname(socket._handle, any, &size);
    port = ntohs(address.sin_port);
    return socket;
  }
  std::string PeerAddress() const {  // IPv4; empty if not connected
    sockaddr_in address{};
    socklen_t size = sizeof address;
    char text[INET_ADDRSTRLEN] = "";
    if (getpeername(_handle, reinterpret_cast<sockaddr*>(&address), &size) != 0) return text;
    inet_ntop(AF_INET, &address.sin_addr, text, sizeof text);
    return text;
  }
  // Returns nothing if no client is waiting.
  std::optional<Socket> Accept() const {
    pollfd state{_handle, POLLIN, 0};  // checked first, because accept4 allocates a socket even if no client is waiting
    if (poll(&state, 1, 0) <= 0) return std::nullopt;
    const int caller = accept4(_handle, nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC);
    return caller < 0 ? std::nullopt : std::optional(Socket(caller));
  }

 private:
  int _handle;
};

// Waits until data arrives on one of these sockets, at most `milliseconds`. Returns the sockets that have data.
// Negative handles are ignored.
inline std::vector<int> WaitForAny(const std::vector<int>& handles, int milliseconds) {
  std::vector<pollfd> sockets;
  for (const int handle : handles) sockets.push_back({handle, POLLIN, 0});
  if (poll(sockets.data(), sockets.size(), milliseconds) <= 0) return {};
  // Limits the calls to one each millisecond. Messages in quick succession are then processed together, and a socket in
  // an error state does not keep a core busy.
  static std::chrono::steady_clock::time_point next;
  std::this_thread::sleep_until(next);
  next = std::chrono::steady_clock::now() + std::chrono::milliseconds(1);
  std::vector<int> ready;
  for (const pollfd& socket : sockets) {
    if (socket.revents != 0) ready.push_back(socket.fd);
  }
  return ready;
}

}  // namespace engine

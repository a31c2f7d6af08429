#pragma once

#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <optional>
#include <utility>

namespace engine {

// One of the system's sockets, which never makes the game wait. Closed at the end.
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
  int Handle() const { return _handle; }  // -1: the system gave none

  template <class Address>
  bool Connect(const Address& address) const {
    return connect(_handle, reinterpret_cast<const sockaddr*>(&address), sizeof address) == 0;
  }
  // How a connection that goes on in the background has ended: 0, or the system's error. Nothing while it does.
  std::optional<int> ConnectResult() const {
    pollfd state{_handle, POLLOUT, 0};
    if (poll(&state, 1, 0) <= 0) return std::nullopt;
    int error = 0;
    socklen_t size = sizeof error;
    getsockopt(_handle, SOL_SOCKET, SO_ERROR, &error, &size);
    return error;
  }

 private:
  int _handle;
};

}  // namespace engine

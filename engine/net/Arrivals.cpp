#include "engine/net/Arrivals.h"

#include <sys/epoll.h>

#include <algorithm>
#include <array>
#include <chrono>

namespace engine {

// The system takes a socket out when it is closed.
static int Watched() {
  static const int sockets = epoll_create1(EPOLL_CLOEXEC);
  return sockets;
}

Arrivals::Arrivals(int socket) {
  epoll_event event{.events = EPOLLIN, .data = {.fd = socket}};
  if (epoll_ctl(Watched(), EPOLL_CTL_ADD, socket, &event) == 0) _socket = socket;
}

bool Arrivals::Any() const {
  if (_socket < 0) return true;
  // All lines are asked for in the same moment of a frame: one answer does for them.
  using Clock = std::chrono::steady_clock;
  static std::array<epoll_event, 16> ready;
  static int count = 0;
  static Clock::time_point answered;
  if (const Clock::time_point now = Clock::now(); now - answered > std::chrono::milliseconds(1)) {
    count = epoll_wait(Watched(), ready.data(), ready.size(), 0);
    answered = now;
  }
  // More may be ready than one answer holds.
  return count < 0 || count == std::ssize(ready) ||
         std::any_of(ready.begin(), ready.begin() + count,
                     [this](const auto& event) { return event.data.fd == _socket; });
}

}  // namespace engine

#pragma once

#include <netinet/in.h>

#include <atomic>
#include <memory>
#include <string>

namespace engine {

// Resolves a host name without blocking the game.
class AddressLookup {
 public:
  AddressLookup(const std::string& host, uint16_t port);

  bool IsDone() const { return _found->isDone.load(std::memory_order_acquire); }
  // The IPv4 and the IPv6 address. Null if the host has none of this kind.
  const sockaddr_in* Address() const { return _found->v4.sin_family == AF_INET ? &_found->v4 : nullptr; }
  const sockaddr_in6* AddressV6() const { return _found->v6.sin6_family == AF_INET6 ? &_found->v6 : nullptr; }

 private:
  struct Found {
    std::atomic<bool> isDone = false;
    sockaddr_in v4{};
    sockaddr_in6 v6{};
    bool Fill(const std::string& host, uint16_t port, int flags);
  };
  std::shared_ptr<Found> _found;
};

}  // namespace engine

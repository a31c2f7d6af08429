#pragma once

#include <netinet/in.h>

#include <atomic>
#include <memory>
#include <string>

namespace engine {

// Finds the IPv4 address behind a host's name without making the game wait.
class AddressLookup {
 public:
  AddressLookup(const std::string& host, uint16_t port);

  bool IsDone() const { return _found->isDone.load(std::memory_order_acquire); }
  // Null when there is no such host.
  const sockaddr_in* Address() const { return _found->address.sin_family == AF_INET ? &_found->address : nullptr; }

 private:
  struct Found {
    std::atomic<bool> isDone = false;
    sockaddr_in address{};
  };
  std::shared_ptr<Found> _found;
};

}  // namespace engine

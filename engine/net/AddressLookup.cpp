#include "engine/net/AddressLookup.h"

#include <netdb.h>

#include <thread>

namespace engine {

bool AddressLookup::Found::Fill(const std::string& host, uint16_t port, int flags) {
  addrinfo hints{};
  hints.ai_flags = flags;
  hints.ai_socktype = SOCK_STREAM;
  addrinfo* list = nullptr;
  if (getaddrinfo(host.c_str(), std::to_string(port).c_str(), &hints, &list) != 0) return false;
  for (const addrinfo* each = list; each; each = each->ai_next) {
    if (each->ai_family == AF_INET && !v4.sin_family) std::memcpy(&v4, each->ai_addr, sizeof v4);
    if (each->ai_family == AF_INET6 && !v6.sin6_family) std::memcpy(&v6, each->ai_addr, sizeof v6);
  }
  freeaddrinfo(list);
  return true;
}

AddressLookup::AddressLookup(const std::string& host, uint16_t port) : _found(std::make_shared<Found>()) {
  _found->isDone = _found->Fill(host, port, AI_NUMERICHOST);
  if (_found->isDone) return;
  // A search for the address may take half a minute. The thread is detached, so that nobody has to wait for it if the
  // game quits or gives up.
  std::thread([host, port, found = _found] {
    found->Fill(host, port, 0);
    found->isDone.store(true, std::memory_order_release);
  }).detach();
}

}  // namespace engine

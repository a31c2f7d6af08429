#include "engine/net/AddressLookup.h"

#include <arpa/inet.h>
#include <netdb.h>

#include <thread>

namespace engine {

AddressLookup::AddressLookup(const std::string& host, uint16_t port) : _found(std::make_shared<Found>()) {
  _found->address.sin_port = htons(port);
  if (inet_pton(AF_INET, host.c_str(), &_found->address.sin_addr) == 1) {
    _found->address.sin_family = AF_INET;
    _found->isDone = true;
    return;
  }
  // The system may take half a minute; nobody waits for the thread, and what it finds may come too late for anyone.
  std::thread([host, found = _found] {
    addrinfo hints{};
    hints.ai_family = AF_INET;
    hints.ai_socktype = SOCK_STREAM;
    addrinfo* list = nullptr;
    if (getaddrinfo(host.c_str(), nullptr, &hints, &list) == 0 && list) {
      found->address.sin_addr = reinterpret_cast<const sockaddr_in*>(list->ai_addr)->sin_addr;
      found->address.sin_family = AF_INET;
    }
    if (list) freeaddrinfo(list);
    found->isDone.store(true, std::memory_order_release);
  }).detach();
}

}  // namespace engine

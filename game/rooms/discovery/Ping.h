#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/device/Network.h"

// Pings several IPv4 addresses at once, to find out whether the internet can be reached. Destroying it cancels.
class Ping {
 public:
  explicit Ping(const std::vector<std::string>& addresses);

  // True as soon as one address has replied, or if there are no addresses.
  bool IsDone();
  // The shortest measured round trip in milliseconds, or -1 before the first reply.
  int Time();

 private:
  struct PendingPing {
    std::string address;
    std::unique_ptr<engine::PingRequest> ping;
  };
  std::vector<PendingPing> _list;
};

#pragma once

#include <map>

#include "engine/base/Time.h"

namespace backend {

// Holds a player to what one can write by hand: five at once, and then one a second.
class ChatRateLimit {
 public:
  bool Allows(int user) {
    constexpr int64_t kEachMSec = 1000, kMaxMSec = 5 * kEachMSec;
    const int64_t now = Now();
    int64_t& busyUntil = _busyUntil[user];
    if (busyUntil > now + kMaxMSec - kEachMSec) return false;
    busyUntil = std::max(busyUntil, now) + kEachMSec;
    return true;
  }
  void Forget(int user) {
    if (const auto found = _busyUntil.find(user); found != _busyUntil.end() && found->second <= Now()) {
      _busyUntil.erase(found);
    }
  }

 private:
  // Not the calendar's: whoever sets that back would silence everybody.
  static int64_t Now() { return static_cast<int64_t>(engine::Time::RealSinceStart() * 1000); }

  std::map<int, int64_t> _busyUntil;
};

}  // namespace backend

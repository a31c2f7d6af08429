#pragma once

#include <map>

#include "engine/base/Time.h"

namespace backend {

// Holds a player to what one can write by hand: five at once, and then one a second.
class Pace {
 public:
  bool Allows(int user) {
    constexpr int64_t kEach = 1000, kMost = 5 * kEach;
    const int64_t now = engine::Time::UtcMilliseconds();
    int64_t& busyUntil = _busyUntil[user];
    if (busyUntil > now + kMost - kEach) return false;
    busyUntil = std::max(busyUntil, now) + kEach;
    return true;
  }
  void Forget(int user) {
    if (const auto found = _busyUntil.find(user);
        found != _busyUntil.end() && found->second <= engine::Time::UtcMilliseconds()) {
      _busyUntil.erase(found);
    }
  }

 private:
  std::map<int, int64_t> _busyUntil;
};

}  // namespace backend

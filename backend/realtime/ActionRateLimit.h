#pragma once

#include <map>

#include "engine/base/Time.h"

namespace backend {

// Limits how often each player does something that others are told of. The default is what one can write by hand: five
// lines at once, and then one a second.
class ActionRateLimit {
 public:
  explicit ActionRateLimit(int intervalMSec = 1000, int mostAtOnce = 5)
      : _intervalMSec(intervalMSec), _mostAtOnce(mostAtOnce) {}

  bool Allows(int user) {
    const int64_t now = Now();
    int64_t& busyUntil = _busyUntil[user];
    if (busyUntil > now + int64_t{_intervalMSec} * (_mostAtOnce - 1)) return false;
    busyUntil = std::max(busyUntil, now) + _intervalMSec;
    return true;
  }
  // Frees the memory of a player who has left. What he has done lately still counts when he returns.
  void Forget(int user) {
    if (const auto found = _busyUntil.find(user); found != _busyUntil.end() && found->second <= Now()) {
      _busyUntil.erase(found);
    }
  }

 private:
  // The time since the start: a clock that is set back would silence everybody.
  static int64_t Now() { return static_cast<int64_t>(engine::Time::RealSinceStart() * 1000); }

  const int _intervalMSec, _mostAtOnce;
  std::map<int, int64_t> _busyUntil;  // by user id
};

}  // namespace backend

#pragma once

#include <map>

#include "engine/base/Time.h"

// Limits how often each player does something that others are notified of. The default is for chat lines: five at once,
// then one a second. Clients apply a stricter limit to their own lines (`kClientMaxBurst`), so that a line stays in
// the input field instead of being refused by the server.
class ActionRateLimit {
 public:
  static constexpr int kIntervalMSec = 1000, kMaxBurst = 5, kClientMaxBurst = 3;

  explicit ActionRateLimit(int intervalMSec = kIntervalMSec, int maxBurst = kMaxBurst)
      : _intervalMSec(intervalMSec), _maxBurst(maxBurst) {}

  bool Allows(int user) {
    const int64_t now = Now();
    int64_t& busyUntil = _busyUntil[user];
    if (busyUntil > now + int64_t{_intervalMSec} * (_maxBurst - 1)) return false;
    busyUntil = std::max(busyUntil, now) + _intervalMSec;
    return true;
  }
  // Frees the memory for a player who has left. Recent actions are kept, because they still count if the player
  // returns.
  void Forget(int user) {
    if (const auto found = _busyUntil.find(user); found != _busyUntil.end() && found->second <= Now()) {
      _busyUntil.erase(found);
    }
  }

 private:
  // Returns the milliseconds since the start of the process. The system clock is not used, because no player could act
  // for a long time after it was set back.
  static int64_t Now() { return static_cast<int64_t>(engine::Time::RealSinceStart() * 1000); }

  const int _intervalMSec, _maxBurst;
  std::map<int, int64_t> _busyUntil;  // by user id: when the user's recent actions expire, on the clock of Now
};

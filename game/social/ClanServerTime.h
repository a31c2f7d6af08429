#pragma once

#include <cstdint>

#include "game/core/config/UnixTime.h"

// When something in the clan last changed, in seconds on the clan server's clock, for comparing with its news.
class ClanServerTime {
 public:
  ClanServerTime(int64_t clanServerTime = 0) : _seconds(clanServerTime) {}
  // The server's clock may be learnt only later: until the moment is read, it stays on the device's.
  static ClanServerTime Now() {
    ClanServerTime now(UnixTime::GetLocalUnixSeconds());
    now._isOnDevice = true;
    return now;
  }

  int64_t Seconds() const { return _seconds + (_isOnDevice ? UnixTime::TimeDifferenceWithClanServer : 0); }

 private:
  int64_t _seconds;
  bool _isOnDevice = false;
};

#pragma once

#include <cstdint>

#include "game/core/config/UnixTime.h"

// The time of a change in the clan, in Unix seconds on the clan server's clock, to compare with the time of events.
class ClanServerTime {
 public:
  ClanServerTime(int64_t clanServerTime = 0) : _seconds(clanServerTime) {}
  // Stores the device's time and converts it when it is read, because the offset of the server's clock may not be known
  // yet.
  static ClanServerTime Now() {
    ClanServerTime now(UnixTime::GetLocalUnixSeconds());
    now._isOnDevice = true;
    return now;
  }

  int64_t Seconds() const { return _seconds + (_isOnDevice ? UnixTime::TimeDifferenceWithClanServer : 0); }

 private:
  int64_t _seconds;
  bool _isOnDevice = false;  // whether `_seconds` is a time on the device's clock
};

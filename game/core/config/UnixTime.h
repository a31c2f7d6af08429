#pragma once

#include <cstdint>

#include "engine/base/Time.h"

// The clocks of the servers, in whole seconds since 1970. The game's timers use them, because players can change the
// clock of their device.
class UnixTime {
 public:
  static int64_t CurrentPHPTime() { return GetLocalUnixSeconds() + TimeDifferenceWithPHP; }  // clock of the web server
  static int64_t CurrentClanServerTime() { return GetLocalUnixSeconds() + TimeDifferenceWithClanServer; }
  static int64_t GetLocalUnixSeconds();  // clock of the device

  // Set the difference between the clock of a server and that of the device, and return it. The argument is the time
  // from a reply.
  static int64_t SetTimeDifferenceWithPHP(int64_t phpCurrentUnixTime);
  static int64_t SetTimeDifferenceWithClanServer(int64_t clanServerCurrentUnixTime);
  static inline int64_t TimeDifferenceWithPHP = 0;
  static inline int64_t TimeDifferenceWithClanServer = 0;

  static engine::DateTime UnixTimestampToDateTime(int64_t unixTimestampSec);
  static int64_t DateTimeToUnix(const engine::DateTime& dateTime);  // rounds to whole seconds (half to even)
};

#pragma once

#include <cstdint>

namespace backend {

// A battle server's clock as its clients see it: milliseconds in 31 bits, which wrap.
struct BattleTime {
  static constexpr int kTickMSec = 50;  // rooms advance in steps of this duration
  // On a bad connection, a client may receive an event up to this late.
  static constexpr int kMaxEventDelayMSec = 2000;
  // The server treats an action with an older timestamp as if it had this age.
  static constexpr int kMaxActionAgeMSec = 1000;

  static BattleTime Of(int milliseconds) { return {milliseconds & 0x7fffffff}; }
  int MSecSince(BattleTime then) const { return (msec - then.msec) & 0x7fffffff; }
  // The milliseconds since `other`. Negative if `other` is later.
  int SignedMSecSince(BattleTime other) const {
    return static_cast<int>(static_cast<uint32_t>(MSecSince(other)) << 1) >> 1;
  }
  BattleTime After(int milliseconds) const { return Of(static_cast<int>(static_cast<uint32_t>(msec) + milliseconds)); }

  int msec = 0;
};

}  // namespace backend

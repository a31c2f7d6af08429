#pragma once

#include <cstdint>

namespace backend {

// A battle server's clock as its clients see it: milliseconds in 31 bits, which wrap.
struct BattleTime {
  static constexpr int kTickMSec = 50;  // rooms advance in steps of this
  // For so long a client on a line that loses some may not have heard of something.
  static constexpr int kMaxNewsDelayMSec = 2000;
  // What it says that it has done before then counts as done then.
  static constexpr int kMaxActAgeMSec = 1000;

  static BattleTime Of(int milliseconds) { return {milliseconds & 0x7fffffff}; }
  int MSecSince(BattleTime then) const { return (msec - then.msec) & 0x7fffffff; }
  // Below 0 when the other one is later.
  int SignedMSecSince(BattleTime other) const {
    return static_cast<int>(static_cast<uint32_t>(MSecSince(other)) << 1) >> 1;
  }
  BattleTime After(int milliseconds) const { return Of(static_cast<int>(static_cast<uint32_t>(msec) + milliseconds)); }

  int msec = 0;
};

}  // namespace backend

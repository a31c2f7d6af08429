#pragma once

#include <cstdint>

namespace backend {

// A time on the clock of a battle server and its clients, in milliseconds. The clock has 31 bits, and wraps.
struct BattleTime {
  static constexpr int kTickMSec = 50;  // rooms advance in steps of this duration
  // On a bad connection, an event may reach a client with this delay.
  static constexpr int kMaxEventDelayMSec = 2000;
  // Maximum age of a client's action. If its timestamp is older, the server assumes this age.
  static constexpr int kMaxActionAgeMSec = 1000;
  // How much too early an action may be. This allows for network jitter. A cheat gains this time only once, not with
  // every shot.
  static constexpr int kEarlyToleranceMSec = 100;
  // How late a client may report an explosion.
  static constexpr int kMaxBlowReportDelayMSec = 3000;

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

#pragma once

// How often the moves of other players come late, while they travel one by one. The server is told now and then.
class Lagometer {
 public:
  static constexpr int UPDATE_INTERVAL = 5000;  // milliseconds
  static constexpr int DELAY_LIMIT = 200;       // a longer gap between two moves of one player makes the second late
  static constexpr int NORMAL_PING = 150;       // who has this or more is not counted: the lag is his own
  static constexpr int MIN_PACKAGE_COUNT_PER_INTERVAL = 100;

  static void Restart();  // forgets the value, too
  static void Reset();    // begins an interval
  // `delta`: milliseconds since the same player's move before.
  static void Report(int delta, int ping);

  // Percent of late moves in the last interval; -1 where there were too few.
  static inline int LagValue = -1;

 private:
  static inline int _delayedPackagesCount = 1, _normalPackagesCount = 1;  // the second holds the first
  static inline int _resetTime = 0;
};

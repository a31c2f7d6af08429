#pragma once

// Measures how often movement messages of other players arrive late, in rooms without snapshots. The client sends the
// result to the server from time to time.
class Lagometer {
 public:
  static constexpr int UPDATE_INTERVAL = 5000;  // milliseconds
  // Milliseconds. After a longer gap between two movements of a player, the second counts as late.
  static constexpr int DELAY_LIMIT = 200;
  // Milliseconds. Players with this ping or more are ignored, because the lag is on their side.
  static constexpr int NORMAL_PING = 150;
  static constexpr int MIN_PACKAGE_COUNT_PER_INTERVAL = 100;

  static void Restart();  // also resets `LagValue`
  static void Reset();    // starts a new interval
  // Counts a movement. `delta`: milliseconds since the previous movement of the same player.
  static void Report(int delta, int ping);

  // Percentage of late movements in the last interval; -1 if there were too few to tell.
  static inline int LagValue = -1;

 private:
  // `_packagesCount` counts all movements, including the late ones.
  static inline int _delayedPackagesCount = 1, _packagesCount = 1;
  static inline int _resetTime = 0;
};

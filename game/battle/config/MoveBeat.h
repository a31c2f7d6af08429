#pragma once

// When this client tells its server where its fighters are, the player and his bots.
class MoveBeat {
 public:
  // Whether it is time in this frame: more than the server's interval after the last time. It is for all of them
  // together, so that one datagram takes their moves and the server wakes once.
  static bool IsNow();
};

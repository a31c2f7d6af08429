#pragma once

// When this client tells its server where its fighters are, the player and his bots. What need not be done in each
// frame is done in these: all of it together, since a frame that touches many things is cheaper than many that touch a
// few.
class MoveSendTimer {
 public:
  // Whether it is time in this frame: more than the server's interval after the last time. It is for all of them
  // together, so that one datagram takes their moves and the server wakes once.
  static bool IsDue();
};

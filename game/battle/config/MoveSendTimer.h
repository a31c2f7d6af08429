#pragma once

// Decides when this client sends the poses of its fighters: the player and the bots. Other work that need not run in
// every frame is done in the same frames, because one frame that does all of it is cheaper than spreading it out.
class MoveSendTimer {
 public:
  // Returns whether the moves are sent in this frame. They are sent when more than the server's interval has passed
  // since the last ones. All fighters share the timer, so that one datagram carries all moves and the server wakes up
  // once.
  static bool IsDue();
};

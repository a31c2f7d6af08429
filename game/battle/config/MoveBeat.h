#pragma once

#include "engine/base/SinceLast.h"

namespace engine {
class SceneObject;
}

// When this client tells its server where its fighters are, the player and his bots. What need not be done in each
// frame is done in these: all of it together, since a frame that touches many things is cheaper than many that touch a
// few.
class MoveBeat {
 public:
  // Whether it is time in this frame: more than the server's interval after the last time. It is for all of them
  // together, so that one datagram takes their moves and the server wakes once.
  static bool IsNow();
};

// How far one fighter moves at once: each frame has a step of its own while a camera may see him, else each beat.
class Stride {
 public:
  // Metres around him. He is smaller, but a quick turn of the camera may find him in the same frame.
  static constexpr float kReach = 15;

  // The seconds of the step that he takes in this frame, or 0 if he waits.
  float Take(const engine::SceneObject& body);
  void Reset() { _sinceLast.Reset(); }

 private:
  engine::SinceLast _sinceLast;
};

#pragma once

#include "engine/base/Math.h"

namespace samples {

// What the tester's hands ask of the walker in this frame.
struct Wishes {
  engine::Vec2 move;  // right and forward, at most of length 1
  engine::Vec2 turn;  // degrees right and up
  bool jumps = false, crouches = false, fires = false, aims = false, reloads = false;
};

Wishes ReadWishes();

}  // namespace samples

#pragma once

#include "engine/base/Event.h"

// What the modes that are played in rounds around a bomb have beyond the others.
class IBombGameMode {
 public:
  virtual ~IBombGameMode() = default;

  virtual engine::Event<int>& NewRounds() = 0;  // raised with the round's number
};

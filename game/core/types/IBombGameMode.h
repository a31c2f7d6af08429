#pragma once

#include "engine/base/Event.h"

// Additional interface of the modes with a bomb, which are played in rounds.
class IBombGameMode {
 public:
  virtual ~IBombGameMode() = default;

  virtual engine::Event<int>& NewRounds() = 0;  // the argument is the round's number
};

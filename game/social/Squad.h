#pragma once

#include "engine/base/Enum.h"

// A small lobby of players who go into one battle together.
class Squad {
 public:
  // Open: the members enter a rating battle. Private: the owner puts them into teams for a battle of their own.
  ENGINE_NESTED_ENUM(LobbyType, int32_t, NotInited = -1, Open, Private);
};

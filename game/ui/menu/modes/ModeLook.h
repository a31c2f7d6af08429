#pragma once

#include <string>

#include "engine/base/Math.h"
#include "game/core/types/GameModeType.h"

namespace engine {
class Sprite;
}

// The colours, the number of players and the duration that the menu shows for a game mode.
struct ModeLook {
  static const ModeLook& Of(GameModeType mode);
  static engine::Sprite* Icon(GameModeType mode);
  static std::string DescriptionTerm(GameModeType mode);

  GameModeType mode;
  engine::Color color, textColor;
  const char* players;
  const char* minutes = "~5";
};

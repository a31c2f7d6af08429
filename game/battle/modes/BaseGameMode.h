#pragma once

#include "engine/base/Object.h"
#include "game/battle/modes/GameScore.h"

// The rules of one battle.
class BaseGameMode : public engine::Object {
 public:
  explicit BaseGameMode(GameModeType gameMode) : GameMode(gameMode), GameScore(gameMode) {}

  const GameModeType GameMode;
  ::GameScore GameScore;
};

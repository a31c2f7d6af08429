#pragma once

#include "engine/base/Object.h"
#include "game/battle/modes/GameScore.h"

// This folder has what the modes of a battle share: the score, who is whose enemy, and the settings that a battle
// server gives them.

// The rules of one battle.
class BaseGameMode : public engine::Object {
 public:
  explicit BaseGameMode(GameModeType gameMode) : GameMode(gameMode), GameScore(gameMode) {}

  const GameModeType GameMode;
  ::GameScore GameScore;
};

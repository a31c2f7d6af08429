#pragma once

#include "engine/base/Object.h"
#include "game/battle/contracts/Ids.h"
#include "game/core/types/BattleTeam.h"

class GameScore;

// Rates how well a player does in this battle. Bots play better against good players.
class AIPlayersIndexation {
 public:
  // Bots play slightly worse against `winnerTeam`.
  AIPlayersIndexation(const GameScore& gameScore, BattleTeam winnerTeam);

  // Returns the player's rating: 0.5 for an equal number of kills and deaths, more for a better player. May be outside
  // of 0..1.
  float GetPlayerProgressRation(UserId userID, float koefByTeam) const;

 private:
  engine::Ref<const GameScore> _gameScore;
  BattleTeam _winnerTeam;
};

#pragma once

#include "engine/base/Object.h"
#include "game/battle/contracts/Ids.h"
#include "game/core/types/BattleTeam.h"

class GameScore;

// How well a fighter does in this battle. Bots play their best against him who does well.
class AIPlayersIndexation {
 public:
  // Bots go a little easier on the winner team.
  AIPlayersIndexation(const GameScore& gameScore, BattleTeam winnerTeam);

  // 0.5 for an even score; it may leave 0..1.
  float GetPlayerProgressRation(UserId userID, float koefByTeam) const;

 private:
  engine::Ref<const GameScore> _gameScore;
  BattleTeam _winnerTeam;
};

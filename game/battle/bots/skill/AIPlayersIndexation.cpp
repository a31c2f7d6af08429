/*
 * Rates a player by kills and deaths, then shifts the rating by a handicap that depends on the
 * team.
 */
#include "game/battle/bots/skill/AIPlayersIndexation.h"

#include <algorithm>

#include "game/battle/modes/score/GameScore.h"
#include "game/core/config/Configuration.h"

AIPlayersIndexation::AIPlayersIndexation(const GameScore& gameScore, BattleTeam winnerTeam)
    : _gameScore(&gameScore), _winnerTeam(winnerTeam) {}

float AIPlayersIndexation::GetPlayerProgressRation(UserId userID, float koefByTeam) const {
  constexpr float kNeutralRating = 0.5f, kManyKills = Configuration::AI_RATIO_INDEXATION_KOEF;
  // A player without a score entry gets the neutral rating, without the team shift.
  const ScorePlayer* const player = _gameScore->GetPlayer(userID);
  if (!player) return kNeutralRating;
  // Both formulas give 0.5 for equal counts. By the ratio, 20 kills and 10 deaths give 2 - 0.5 =
  // 1.5. Raising the counts to at least 1 avoids a division by zero.
  const auto kills = static_cast<float>(player->Kills), deaths = static_cast<float>(player->Deaths);
  // In a long battle, the ratio of kills to deaths is more meaningful than their difference.
  const float base = std::max(kills, deaths) > kManyKills
                         ? std::max(kills, 1.f) / std::max(deaths, 1.f) - kNeutralRating
                         : (kills - deaths) / kManyKills + kNeutralRating;
  return player->Team == _winnerTeam ? base - koefByTeam : base + koefByTeam;
}

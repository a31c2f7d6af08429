/*
 * Keeps the scoreboard: one list of players when all fight each other, otherwise Swat's list and
 * then Terror's. AddPlayer also goes through UpdatePlayerGameScore, which keeps a list sorted by
 * points and its positions counted from 1.
 */
#include "game/battle/modes/GameScore.h"

#include <algorithm>

#include "game/core/utils/GameModeTypeUtils.h"

GameScore::GameScore(GameModeType gameMode) {
  if (GameModeTypeUtils::IsAllAgainstAllMode(gameMode)) {
    _teams = {{BattleTeam::None}};
  } else {
    _teams = {{BattleTeam::Swat}, {BattleTeam::Terror}};
  }
}

GameScore::ScoreTeam& GameScore::TeamOf(BattleTeam team) {
  // With two teams, whatever is not Terror lands in Swat's list, None included.
  return _teams.size() == 2 && team == BattleTeam::Terror ? _teams[1] : _teams[0];
}

void GameScore::AddPlayer(int userID, BattleTeam team) {
  if (GetPlayer(userID)) return;
  std::vector<ScorePlayer>& players = TeamOf(team).Players;
  players.push_back({.UserID = userID, .Team = team});
  UpdatePlayerGameScore(userID, 0, 0, 0);
}

void GameScore::UpdatePlayerGameScore(int userID, int kills, int deaths, int points) {
  for (ScoreTeam& team : _teams) {
    const auto player = std::ranges::find(team.Players, userID, &ScorePlayer::UserID);
    if (player == team.Players.end()) continue;
    player->Kills = kills;
    player->Deaths = deaths;
    player->Points = points;
    // Equal points keep their order: with A 5, B 3, C 3, raising C to 5 gives A, C, B. The sort
    // moves elements, so earlier pointers from GetPlayer may then show another player.
    std::ranges::stable_sort(team.Players, std::greater<>(), &ScorePlayer::Points);
    int position = 0;
    for (ScorePlayer& each : team.Players) each.Position = ++position;
  }
}

const ScorePlayer* GameScore::GetPlayer(int userID) const {
  for (const ScoreTeam& team : _teams) {
    const auto player = std::ranges::find(team.Players, userID, &ScorePlayer::UserID);
    if (player != team.Players.end()) return &*player;
  }
  return nullptr;
}

BattleTeam GameScore::GetTeamModeWinnerTeam() const {
  // With a single team, front and back are the same element, so the result is None, as in a draw.
  const int difference = _teams.front().Point - _teams.back().Point;
  return difference > 0 ? BattleTeam::Swat : difference < 0 ? BattleTeam::Terror : BattleTeam::None;
}

#pragma once

#include <vector>

#include "game/core/types/BattleTeam.h"
#include "game/core/types/GameModeType.h"

// One player on the scoreboard.
struct ScorePlayer {
  int UserID = 0;
  BattleTeam Team = BattleTeam::None;
  int Kills = 0, Deaths = 0;
  int Points = 0;
  int Position = -1;  // in the team, from 1
};

// The scoreboard of a battle. Where all fight against all there is one team.
class GameScore {
 public:
  explicit GameScore(GameModeType gameMode);

  void AddPlayer(int userID, BattleTeam team);
  // Nothing happens for a player who is not on the scoreboard.
  void UpdatePlayerGameScore(int userID, int kills, int deaths, int points);
  void SetTeamPoints(BattleTeam team, int points) { TeamOf(team).Point = points; }

  const ScorePlayer* GetPlayer(int userID) const;  // null when there is none
  // The winner by the teams' points, None for a draw. For team modes only.
  BattleTeam GetTeamModeWinnerTeam() const;

 private:
  struct ScoreTeam {
    BattleTeam Team;
    int Point = 0;
    std::vector<ScorePlayer> Players;  // the best first
  };
  ScoreTeam& TeamOf(BattleTeam team);

  std::vector<ScoreTeam> _teams;
};

#pragma once

#include <list>

#include "engine/base/Event.h"
#include "game/battle/modes/score/FragKill.h"
#include "game/battle/modes/score/ScoreTeam.h"
#include "game/core/types/GameModeType.h"

// This folder has the scoreboard of a battle: the teams, the players' scores, and the kill table.

// The local user's level and experience before the battle. The results screen counts up from here.
struct PlayerBattleStartData {
  int Level = 0, CurrentExp = 0, MinExp = 0, MaxExp = 0;
};

// The scoreboard of a battle. Players are identified by their user ids; calls for players who are not on it have no
// effect. Modes without teams have a single ScoreTeam, which is used for every `team` argument.
class GameScore : public engine::Object {
 public:
  static constexpr size_t MAX_KILLTABLE_ITEMS_COUNT = 4;  // a full table removes its oldest entries for new ones

  GameScore(GameModeType gameMode, BattleTeam localPlayerTeam);
  ~GameScore() override;

  // --- Reading
  // Swat and Terror, or the single team of a mode without teams.
  std::span<const ScoreTeam> Teams() const { return _teams; }
  ScorePlayer* GetPlayer(UserId userID) const;  // null if the player is not on the scoreboard
  bool ContainsPlayer(UserId userID) const { return GetPlayer(userID) != nullptr; }
  const ScoreTeam* GetTeam(BattleTeam team) const;  // null if `team` is neither Swat nor Terror
  BattleTeam GetPlayerTeam(UserId userID) const;    // 0 if the player is not on the scoreboard
  int GetTeamPoints(BattleTeam team) const;
  int GetTeamPlayersCount(BattleTeam team, bool onlyNotDead) const;
  int GetLocalPlayerPlaceInTeam(BattleTeam localPlayerTeam) const;  // -1 if the player is not in this team
  BattleTeam GetTeamModeWinnerTeam() const;                         // None: a draw, or a mode without teams
  PlayerBattleStartData LocalPlayerStartData;

  // --- Players. AddPlayer returns null if the player is on the scoreboard already.
  ScorePlayer* AddPlayer(const PlayerProfile& profile, BattleTeam team);
  void OnPlayerSpawned(const PlayerProfile& profile, BattleTeam team);  // adds the player, or moves him to `team`
  void ChangePlayerTeam(UserId userID, BattleTeam team);
  void OnPlayerKilled(UserId userID);
  void OnPlayerHasLeftTheBattle(UserId userID);
  engine::Event<const ScorePlayer&> OnAddPlayerEvent, OnPlayerLeftTheBattleEvent, OnPlayerDeathStateUpdatedEvent;
  engine::Event<const ScorePlayer&> OnRemovePlayerEvent;  // raised when a player leaves his team for the other one

  // --- Scores
  void UpdatePlayerGameScore(UserId userID, const battle::ScoreStats& stats);
  void UpdatePlayerPing(UserId userID, int ping);
  void SetTeamPoints(BattleTeam team, int points);
  void ResetPlayersScores();
  void ResetTeamsScores();
  engine::Event<const ScorePlayer&> OnPlayerGameScoreUpdatedEvent;
  engine::Event<BattleTeam, int> OnUpdateTeamScoreEvent;
  engine::Event<> OnPlayersScoresHasBeenResetedEvent, OnTeamsScoresHasBeenResetedEvent;

  // --- The kill table, the oldest entry first. Entries keep their address until they are deleted.
  void AddFrag(const FragKill& frag);
  const std::list<FragKill>& Frags();  // deletes expired entries first
  const PersonalScoreManager& PersonalScores() const { return _personalScores; }
  // A kill with an assistant is two entries: the plain kill, then the assist.
  engine::Event<std::span<const FragKill* const>> OnAddFragEvent;
  engine::Event<const FragKill&> OnDeleteFragEvent, OnLocalPlayerDeathFragAddedEvent, OnLocalPlayerKillFragAddedEvent;

  // --- The results at the end of the battle. These raise no events.
  void AddPlayerBattleResultsData(const battle::PlayerBattleResultsData& data);
  void ReplaceTeamPoints(BattleTeam team, int points);
  // Removes players without a result from Players(), and updates the scores of the others from their results.
  void ApplyServerBattleResultsData();
  bool HaveBattleResultsData(UserId userID) const { return FindResults(userID) != nullptr; }
  // Logs an error and returns null if the player has no results.
  const battle::PlayerBattleResultsData* GetBattleResultsData(UserId userID) const;

 private:
  ScoreTeam* TeamOf(BattleTeam team) { return const_cast<ScoreTeam*>(GetTeam(team)); }
  void SetDead(ScorePlayer* player, bool isDead);
  void DeleteFrag(std::list<FragKill>::const_iterator frag);
  const battle::PlayerBattleResultsData* FindResults(UserId userID) const;

  std::vector<ScoreTeam> _teams;
  std::list<FragKill> _frags;
  PersonalScoreManager _personalScores;
  std::vector<battle::PlayerBattleResultsData> _playersBattleResultsData;
};

#pragma once

#include <list>

#include "engine/base/Event.h"
#include "game/battle/modes/score/FragKill.h"
#include "game/battle/modes/score/ScoreTeam.h"
#include "game/core/types/GameModeType.h"

// This folder is how a battle stands: teams, players' numbers, and the latest kills.

// The signed-in user before the battle: the results count on from here.
struct PlayerBattleStartData {
  int Level = 0, CurrentExp = 0, MinExp = 0, MaxExp = 0;
};

// The scoreboard of a battle. Players are known by their user ids; what is said of one who is not on it does nothing.
// Where all fight against all there is one team, and every team that is named means that one.
class GameScore : public engine::Object {
 public:
  static constexpr size_t MAX_KILLTABLE_ITEMS_COUNT = 4;  // with so many, new entries push old ones out

  GameScore(GameModeType gameMode, BattleTeam localPlayerTeam);
  ~GameScore() override;

  // --- Reading
  std::span<const ScoreTeam> Teams() const { return _teams; }  // Swat, then Terror
  ScorePlayer* GetPlayer(UserId userID) const;                 // or null
  bool ContainsPlayer(UserId userID) const { return GetPlayer(userID) != nullptr; }
  const ScoreTeam* GetTeam(BattleTeam team) const;  // null for what is no team
  BattleTeam GetPlayerTeam(UserId userID) const;    // 0 for somebody unknown
  int GetTeamPoints(BattleTeam team) const;
  int GetTeamPlayersCount(BattleTeam team, bool onlyNotDead) const;
  int GetLocalPlayerPlaceInTeam(BattleTeam localPlayerTeam) const;  // or -1
  BattleTeam GetTeamModeWinnerTeam() const;                         // None: a draw, or there are no teams
  PlayerBattleStartData LocalPlayerStartData;

  // --- Players. AddPlayer answers null for one who is there already.
  ScorePlayer* AddPlayer(const PlayerProfile& profile, BattleTeam team);
  void OnPlayerSpawned(const PlayerProfile& profile, BattleTeam team);  // adds him, or moves him to that team
  void ChangePlayerTeam(UserId userID, BattleTeam team);
  void OnPlayerKilled(UserId userID);
  void OnPlayerHasLeftTheBattle(UserId userID);
  engine::Event<const ScorePlayer&> OnAddPlayerEvent, OnPlayerLeftTheBattleEvent, OnPlayerDeathStateUpdatedEvent;
  engine::Event<const ScorePlayer&> OnRemovePlayerEvent;  // from his team, on his way to the other

  // --- Numbers
  void UpdatePlayerGameScore(UserId userID, const battle::ScoreStats& stats);
  void UpdatePlayerPing(UserId userID, int ping);
  void SetTeamPoints(BattleTeam team, int points);
  void ResetPlayersScores();
  void ResetTeamsScores();
  engine::Event<const ScorePlayer&> OnPlayerGameScoreUpdatedEvent;
  engine::Event<BattleTeam, int> OnUpdateTeamScoreEvent;
  engine::Event<> OnPlayersScoresHasBeenResetedEvent, OnTeamsScoresHasBeenResetedEvent;

  // --- The kill table, the oldest first. An entry keeps its address until it is deleted.
  void AddFrag(const FragKill& frag);
  const std::list<FragKill>& Frags();  // deletes those whose time is up
  const PersonalScoreManager& PersonalScores() const { return _personalScores; }
  // A kill with an assistant is two entries: the plain kill, then the assist.
  engine::Event<std::span<const FragKill* const>> OnAddFragEvent;
  engine::Event<const FragKill&> OnDeleteFragEvent, OnLocalPlayerDeathFragAddedEvent, OnLocalPlayerKillFragAddedEvent;

  // --- The end. Nothing is raised.
  void AddPlayerBattleResultsData(const battle::PlayerBattleResultsData& data);
  void ReplaceTeamPoints(BattleTeam team, int points);
  // Only those who have a result stay among the Players, and with its numbers.
  void ApplyServerBattleResultsData();
  bool HaveBattleResultsData(UserId userID) const { return FindResults(userID) != nullptr; }
  const battle::PlayerBattleResultsData* GetBattleResultsData(UserId userID) const;  // or null, with an error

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

#pragma once

#include <map>
#include <optional>
#include <set>

#include "tools/bots/HeadlessGame.h"

class BombRoundsGameMode;
class RoundsGameMode;

// Observes the objectives of a mode: rounds, bomb, control points, coins, weapon ladder or money. Prints statistics
// only for those that the mode has.
class GoalWatch : public engine::Object {
 public:
  GoalWatch(HeadlessGame& game, bool isPlayerIdle) : _game(game), _isPlayerIdle(isPlayerIdle) {}

  void Begin();  // call it at the start of a battle
  void Look();   // call it in each frame
  void End();
  void Print(bool hasEvenTeams) const;
  int RoundsCount() const { return _rounds; }  // 0 in modes without rounds

 private:
  void WatchRounds(RoundsGameMode& mode);
  void WatchBomb(BombRoundsGameMode& mode);
  void RemoveIdlers();
  void CountRound(BattleTeam winner);
  void CompareMoney();
  void LookAtPoints();
  void LookAtCoins();

  HeadlessGame& _game;
  const bool _isPlayerIdle;
  engine::Subscriptions _watching;
  int _battles = 0;
  float _began = 0;

  // --- Rounds
  int _rounds = 0, _terrorWins = 0, _swatWins = 0, _byTime = 0;
  Samples _firstKills;  // seconds after the start of the round
  std::optional<float> _roundBegan;
  int _secondsLeft = 0;        // seconds that were left of the round in the last frame
  std::set<int> _haveSpawned;  // actors that have spawned in this round
  int _livesMissed = 0;        // how often a bot did not spawn in a round

  // --- The bomb
  int _carried = 0, _planted = 0, _defused = 0;
  // Whether a bot carries the bomb in this round, and whether the bomb has exploded or was defused.
  bool _isCarried = false, _isSettled = false;
  std::map<int, int> _sites;

  // --- Points
  Samples _firstTaken, _changesOfHands;
  int _allTaken = 0;
  std::map<int, int> _owners;  // the last owner of each point in this battle
  int _changes = 0;

  // --- Coins
  std::map<int, float> _coinsAppearedAt;  // when each coin appeared, by coin id
  int _picked = 0, _pickedInTime = 0, _countdowns = 0;
  bool _hasCountedDown = false;

  int _finishedLadders = 0, _ladders = 0;
  // How often CompareMoney has found a difference, and how many purses it has compared.
  int _wrongPurses = 0, _purses = 0;
};

#pragma once

#include <map>
#include <optional>
#include <set>

#include "tools/bots/HeadlessGame.h"

class BombRoundsGameMode;
class RoundsGameMode;

// Watches what a mode is about: its rounds, bomb, points, coins, ladder or money. A mode has the figures of each thing
// that it has.
class GoalWatch : public engine::Object {
 public:
  GoalWatch(HeadlessGame& game, bool isPlayerIdle) : _game(game), _isPlayerIdle(isPlayerIdle) {}

  void Begin();  // of a battle
  void Look();   // in each frame
  void End();
  void Print(bool hasEvenTeams) const;
  int RoundsCount() const { return _rounds; }  // 0: the dead come back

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
  int _rounds = 0, _ofTerror = 0, _ofSwat = 0, _byTime = 0;
  Samples _firstKills;  // seconds after a round's begin
  std::optional<float> _roundBegan;
  int _secondsLeft = 0;      // of the round, when it was last looked at
  std::set<int> _haveLived;  // in this round
  int _livesMissed = 0;      // by bots

  // --- The bomb
  int _carried = 0, _planted = 0, _defused = 0;
  bool _isCarried = false, _isSettled = false;  // this round: by a bot, and by the bomb
  std::map<int, int> _sites;

  // --- Points
  Samples _firstTaken, _changesOfHands;
  int _allTaken = 0;
  std::map<int, int> _owners;  // in this battle: whose each was last
  int _changes = 0;

  // --- Coins
  std::map<int, float> _lying;  // since when
  int _picked = 0, _pickedInTime = 0, _countdowns = 0;
  bool _hasCountedDown = false;

  int _finishedLadders = 0, _ladders = 0;
  int _wrongPurses = 0, _purses = 0;
};

#pragma once

#include <array>
#include <map>
#include <optional>

#include "tools/bots/GoalWatch.h"

// Watches whole battles frame by frame, from outside the bots, and sums up what it has seen.
class BattleWatch : public engine::Object {
 public:
  BattleWatch(HeadlessGame& game, bool isPlayerIdle) : _game(game), _goals(game, isPlayerIdle) {}

  void WatchToItsEnd();  // the one that the game has just entered
  void Print(GameModeType mode, bool hasEvenTeams) const;

 private:
  struct Walk {
    engine::Vec3 end;
    float began, idealSeconds;
    bool isToObjective;
    float arrivedWithin;
    float nearest, nearerAt;  // the way that was left, and when
  };
  struct Watched {
    float diedAt = 0;
    bool wasAlive = false, wasInAir = false;
    engine::Vec3 anchor;  // where he was when he last moved, or had no goal
    float anchoredAt = 0;
    std::optional<Walk> walk;
  };

  void RunBots();
  void WatchLife(BattlePlayerAIController& bot, Watched& watched);
  void WatchLegs(BattlePlayerAIController& bot, Watched& watched);
  void WatchWalk(BattlePlayerAIController& bot, Watched& watched);
  void CountResult(float seconds);

  HeadlessGame& _game;
  GoalWatch _goals;
  std::map<uint8_t, Watched> _watched;  // in this battle
  std::map<uint8_t, float> _lived;      // the seconds that each has been alive in it

  // Seconds
  double _living = 0, _stuck = 0, _offSurface = 0;
  float _longestStuck = 0;
  std::array<double, 3> _inWay{};  // of the map's three
  Samples _dead, _firstKill, _length;

  int _walksGivenUp = 0;
  Samples _walks;                   // the time of each, over the ideal one
  std::array<int, 3> _crossings{};  // by the kind of link
  Samples _killsAMinute;            // of each bot in each battle; with one life a round, of his living minutes
  int _botsWithKills = 0;
  struct Use {
    double seconds = 0;
    int shots = 0, kills = 0;
  };
  std::map<std::string, Use> _weapons;
  std::map<BattleTeam, int> _wins;
  bool _isOnSmallMap = false;  // a map that is crossed in a few seconds
  double _costMilliseconds = 0;
  int _frames = 0;
};

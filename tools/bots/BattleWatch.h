#pragma once

#include <array>
#include <map>
#include <optional>

#include "tools/bots/GoalWatch.h"

// Observes whole battles frame by frame and prints statistics about the bots.
class BattleWatch : public engine::Object {
 public:
  BattleWatch(HeadlessGame& game, bool isPlayerIdle) : _game(game), _goals(game, isPlayerIdle) {}

  void WatchToItsEnd();  // observes the battle that the game has just entered until it ends
  void Print(GameModeType mode, bool hasEvenTeams) const;

 private:
  struct Walk {
    engine::Vec3 end;
    float began, idealSeconds;
    bool isToObjective;
    float arrivedWithin;
    float nearest, nearerAt;  // the shortest remaining distance, and the time at which it was reached
  };
  struct WatchedBot {
    float diedAt = 0;
    bool wasAlive = false, wasInAir = false;
    engine::Vec3 anchor;  // if the bot stays near this position for too long, it is stuck
    float anchoredAt = 0;
    std::optional<Walk> walk;
  };

  void RunBots();
  void WatchLife(BattlePlayerAIController& bot, WatchedBot& watched);
  void WatchLegs(BattlePlayerAIController& bot, WatchedBot& watched);
  void WatchWalk(BattlePlayerAIController& bot, WatchedBot& watched);
  void CountResult(float seconds);

  HeadlessGame& _game;
  GoalWatch _goals;
  std::map<uint8_t, WatchedBot> _watched;  // by actor, in this battle
  std::map<uint8_t, float> _secondsAlive;  // seconds alive, by actor, in this battle

  // Total seconds that bots were alive, were stuck, and were off the navigation surface.
  double _living = 0, _stuck = 0, _offSurface = 0;
  float _longestStuck = 0;
  std::array<double, 3> _secondsInLane{};  // seconds in each of the map's three lanes
  Samples _dead, _firstKill, _length;

  int _walksGivenUp = 0;
  Samples _walks;                   // the duration of each walk, divided by the ideal one
  std::array<int, 3> _crossings{};  // number of crossings by kind of off-mesh link
  // Kills per minute, with one value for each bot and battle. In modes with one life per round, only the time in which
  // the bot was alive counts.
  Samples _killsAMinute;
  int _botsWithKills = 0;
  struct Use {
    double seconds = 0;
    int shots = 0, kills = 0;
  };
  std::map<std::string, Use> _weapons;
  std::map<BattleTeam, int> _wins;
  bool _isOnSmallMap = false;  // a map that players cross in a few seconds
  double _costMilliseconds = 0;
  int _frames = 0;
};

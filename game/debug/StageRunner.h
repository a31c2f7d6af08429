#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/app/Program.h"
#include "engine/base/Event.h"
#include "game/core/types/GameModeType.h"

// Brings a game without a player to the stage of the option `--until STAGE`, and reports the result. The stages are in
// a table in StageRunner.cpp; each one follows the one before.
class StageRunner : public engine::Object {
 public:
  static std::string Names();  // "menu|online|..."
  static bool IsStage(std::string_view name);
  // Returns a playable mode by its name, in upper or lower case: "deathmatch".
  static std::optional<GameModeType> FindMode(std::string_view name);

  // `mode` and `map` select the battle to search for. `map` is a system name; empty: any.
  StageRunner(std::string_view goal, GameModeType mode, std::string_view map = {});
  engine::Program::Progress Advance();  // call this once per frame
  // Use this instead of Advance in a game with a player. It calls Advance in each frame until the goal is reached or an
  // error appears. From then on, the player controls the game.
  void AdvanceForPlayer();

  bool HasReached(std::string_view stage) const;

  // Durations of all load steps and stages, one per line.
  const std::string& Times() const { return _times; }
  // The reason why the goal was not reached, on one line; empty if it was.
  std::string Failure() const;

 private:
  void Note(std::string_view what, double seconds);

  size_t _next = 0, _goal;  // indices of the next stage and of the goal in the table of stages
  const GameModeType _mode;
  const std::string _map;
  double _stageBegan = 0, _lastFrame, _waitedSeconds = 0;  // real seconds
  std::string _tutorialStep;                               // the current step of the tutorial
  double _tutorialStepBegan = 0;
  std::string _last = "the start";  // name of the last completed step or stage
  std::string _times, _failure;
  engine::Subscriptions _playerSubscriptions;
};

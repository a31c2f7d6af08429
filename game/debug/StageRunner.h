#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/app/Program.h"
#include "engine/base/Event.h"
#include "game/core/types/GameModeType.h"

// Takes a game that nobody plays as far as `--until STAGE` says, and tells how that went. The stages are a table in
// StageRunner.cpp; each lies beyond the one before.
class StageRunner : public engine::Object {
 public:
  static std::string Names();  // "menu|online|..."
  static bool IsStage(std::string_view name);
  // One that can be played, by its name in upper or lower case: "deathmatch".
  static std::optional<GameModeType> FindMode(std::string_view name);

  // What it searches for, on the way to a battle: the map by its system name, or any.
  StageRunner(std::string_view goal, GameModeType mode, std::string_view map = {});
  engine::Program::Progress Advance();  // once a frame
  // In its place: it advances by itself, and at its goal or an obstacle the game goes on in the player's hands.
  void LeadPlayer();

  // How long each load step and each stage took, one a line.
  const std::string& Times() const { return _times; }
  // Why the goal is not reached, on one line; empty when it is.
  std::string Failure() const;

 private:
  void Note(std::string_view what, double seconds);

  size_t _next = 0, _goal;  // rows of the table
  const GameModeType _mode;
  const std::string _map;
  double _stageBegan = 0, _lastFrame, _waited = 0;  // real seconds
  std::string _lesson;                              // the training's step
  double _lessonBegan = 0;
  std::string _last = "the start";  // what was achieved last
  std::string _times, _failure;
  engine::Subscriptions _leading;
};

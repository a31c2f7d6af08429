// This folder has the program that measures the bots, in whole battles, duels and pictures. See README.md.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "backend/Backend.h"
#include "backend/battle/BattleServer.h"
#include "backend/simulation/SimulatedPlayer.h"
#include "game/battle/bots/BattleAI.h"
#include "game/battle/bots/BattleManagerAI.h"

// The real game with the servers in the same process and a simulated clock that runs as fast as possible. It starts in
// the menu. Its client simulates all bots; the player stands idle. Throws std::runtime_error after a timeout.
class HeadlessGame : public engine::Object {
 public:
  HeadlessGame(int framesASecond, const char* accountsBeginning);

  backend::BattleSettings& Settings() { return _servers.Battles(0).settings; }
  engine::NetworkFaults& Line() { return _servers.Servers(ServerNetworkType::Battle).at(0)->Server().Faults(); }
  void Enter(GameModeType mode, std::string_view map = {}, backend::SimulatedPlayer* other = nullptr);
  void Leave();  // leaves the battle, or waits for the results to end if it is over

  static bool IsInBattle();
  static BattleManagerAI& Battle();
  static const BattleAI::Controllers& Bots() { return Battle().AI()->Bots(); }
  backend::Fight& ServersFight();

  void Step() const;
  void Run(float seconds) const;
  void Await(std::string_view what, const std::function<bool()>& isThere, float seconds = 30) const;

  // Collected during battles.
  std::vector<std::string> errors;  // errors in the log, and operations that the server could not read
  std::vector<std::string> fouls;   // hits and moves that the server's referee rejected

 private:
  const float _frameSeconds;
  backend::Backend _servers;
};

// The values of a repeated measurement.
class Samples {
 public:
  void Add(float value) { _values.insert(std::ranges::upper_bound(_values, value), value); }
  int Count() const { return static_cast<int>(_values.size()); }
  float At(float share) const;  // a quantile: 0 is the minimum, 0.5 the median
  float Mean() const;

 private:
  std::vector<float> _values;  // sorted
};

// Prints one line of a report: what was measured, the result, and the target `asked`. Marks the line if `holds` is
// false, which means that the result misses the target. Returns `holds`.
bool PrintFigure(std::string_view what, std::string_view measured, std::string_view asked, bool holds);
float Percent(double part, double whole);

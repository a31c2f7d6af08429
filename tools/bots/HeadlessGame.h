// This folder is the program that measures the bots: in whole battles, in duels, and in pictures. See README.md.
#pragma once

#include <functional>
#include <string>
#include <vector>

#include "backend/Backend.h"
#include "backend/battle/BattleServer.h"
#include "backend/simulation/SimulatedPlayer.h"
#include "game/battle/bots/BattleAI.h"
#include "game/battle/bots/BattleManagerAI.h"

// The real game in its menu, with the servers in its process and a clock that runs as fast as it can. Its player does
// nothing, and runs all bots. Whatever does not come about in its time is a std::runtime_error.
class HeadlessGame : public engine::Object {
 public:
  HeadlessGame(int framesASecond, const char* accountsBeginning);

  backend::BattleSettings& Settings() { return _servers.Battles(0).settings; }
  engine::NetworkFaults& Line() { return _servers.Servers(ServerNetworkType::Battle).at(0)->Server().Faults(); }
  void Enter(GameModeType mode, std::string_view map = {}, backend::SimulatedPlayer* other = nullptr);
  void Leave();  // by its own way where the battle is over

  static bool IsInBattle();
  static BattleManagerAI& Battle();
  static const BattleAI::Controllers& Bots() { return Battle().AI()->Bots(); }
  backend::Fight& ServersFight();

  void Step() const;
  void Run(float seconds) const;
  void Await(std::string_view what, const std::function<bool()>& isThere, float seconds = 30) const;

  // During battles
  std::vector<std::string> errors;  // of the log, and operations that the server finds nonsense
  std::vector<std::string> fouls;   // hits and moves that its referee has not believed

 private:
  const float _frameSeconds;
  backend::Backend _servers;
};

// What was measured again and again.
class Samples {
 public:
  void Add(float value) { _values.insert(std::ranges::upper_bound(_values, value), value); }
  int Count() const { return static_cast<int>(_values.size()); }
  float At(float share) const;  // 0 is the least, 0.5 the median
  float Mean() const;

 private:
  std::vector<float> _values;  // in order
};

// One line of a report. Says, and answers, whether the figure is as asked.
bool PrintFigure(std::string_view what, std::string_view measured, std::string_view asked, bool holds);
float Percent(double part, double whole);

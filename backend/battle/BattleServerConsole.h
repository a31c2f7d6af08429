#pragma once

#include <array>

#include "backend/battle/BattleSettings.h"
#include "engine/debug/Console.h"

namespace backend {

class Fight;

// The BattleSettings that testers find in their console, and the commands that they may give there. All of it holds for
// all battle servers.
class BattleServerConsole : public engine::Object {
 public:
  explicit BattleServerConsole(bool hasBots);  // at first

  // Sets the one setting that this switch stands for.
  void Apply(const engine::ConsoleVariableBase& changed, BattleSettings& settings) const;
  engine::Event<const engine::ConsoleVariableBase&> OnChanged;

  // An action of the console by its name, which brings something to every player in a battle.
  engine::Event<const std::string&> OnCommand;
  static void Run(std::string_view command, Fight& fight);

 private:
  engine::ConsoleVariable<bool> _hasBots;
  engine::ConsoleVariable<std::string> _botSkill{"BackendBotSkill", "ByLevel"};  // or Easy, Normal, Hard
  // By their system names: all launch the killstreak at once, and have one more of the grenade.
  std::array<engine::ConsoleVariable<std::string>, 2> _gifts{{{"Killstreak", ""}, {"Grenade", ""}}};
  // "-3 0 -7": the players spawn there, six metres from one to the next.
  engine::ConsoleVariable<std::string> _spawnPlace{"BackendSpawnPlace", ""};
  engine::ConsoleVariable<int> _seconds{"BackendBattleSeconds", 0}, _kills{"BackendBattleKills", 0};
};

}  // namespace backend

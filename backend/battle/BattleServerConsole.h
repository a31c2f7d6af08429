#pragma once

#include <array>

#include "backend/battle/BattleSettings.h"
#include "engine/debug/Console.h"

namespace backend {

class Fight;

// Console variables for BattleSettings, and testers' commands. They apply to all battle servers.
class BattleServerConsole : public engine::Object {
 public:
  explicit BattleServerConsole(bool hasBots);  // `hasBots`: whether rooms have bots until a tester changes that

  // Copies the value of the changed console variable to the matching setting.
  void Apply(const engine::ConsoleVariableBase& changed, BattleSettings& settings) const;
  engine::Event<const engine::ConsoleVariableBase&> OnChanged;

  // Raised with the name of a console action that gives something to every player in a battle.
  engine::Event<const std::string&> OnCommand;
  static void Run(std::string_view command, Fight& fight);

 private:
  engine::ConsoleVariable<bool> _hasBots;
  engine::ConsoleVariable<std::string> _botSkill{"BackendBotSkill", "ByLevel"};  // ByLevel, Easy, Normal or Hard
  // If one of these is set to an item's system name, every player launches this killstreak, or gets one such grenade.
  std::array<engine::ConsoleVariable<std::string>, 2> _gifts{{{"Killstreak", ""}, {"Grenade", ""}}};
  // Position where the players spawn, six metres apart. Example: "-3 0 -7".
  engine::ConsoleVariable<std::string> _spawnPlace{"BackendSpawnPlace", ""};
  engine::ConsoleVariable<int> _seconds{"BackendBattleSeconds", 0}, _kills{"BackendBattleKills", 0};
};

}  // namespace backend

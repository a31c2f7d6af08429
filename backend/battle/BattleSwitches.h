#pragma once

#include "backend/battle/BattleSettings.h"
#include "engine/debug/Console.h"

namespace backend {

// The BattleSettings that testers find in their console. They hold for all battle servers.
class BattleSwitches : public engine::Object {
 public:
  explicit BattleSwitches(bool hasBots);  // at first

  // Sets the one setting that this switch stands for.
  void Apply(const engine::ConsoleVariableBase& changed, BattleSettings& settings) const;
  engine::Event<const engine::ConsoleVariableBase&> OnChanged;

 private:
  engine::ConsoleVariable<bool> _hasBots;
  engine::ConsoleVariable<std::string> _botSkill{"BackendBotSkill", "ByLevel"};  // or Easy, Normal, Hard
  engine::ConsoleVariable<int> _seconds{"BackendBattleSeconds", 0}, _kills{"BackendBattleKills", 0};
};

}  // namespace backend

/*
 * Forwards a change of any console variable as one OnChanged event, whose argument tells Apply
 * which setting to write.
 */
#include "backend/battle/BattleSwitches.h"

using namespace engine;

namespace backend {

BattleSwitches::BattleSwitches(bool hasBots) : _hasBots("BackendBots", hasBots) {
  const auto pass = [this](auto& variable) {
    variable.OnChanged.Add(this, [this, &variable](const auto&) { OnChanged(variable); });
  };
  pass(_hasBots);
  pass(_botSkill);
  pass(_seconds);
  pass(_kills);
}

// Finds the switch by its address, not its value, so settings whose switches did not change keep
// what they have.
void BattleSwitches::Apply(const ConsoleVariableBase& changed, BattleSettings& settings) const {
  if (&changed == &_hasBots) settings.bots = _hasBots.Get() ? BattleAIMode::MultiPlayerAI : BattleAIMode::None;
  if (&changed == &_botSkill) settings.botSkill = ParseEnum<BotSkill>(_botSkill.Get());
  if (&changed == &_seconds) settings.battleSeconds = _seconds.Get();
  if (&changed == &_kills) settings.battleKills = _kills.Get();
}

}  // namespace backend

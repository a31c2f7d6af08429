#pragma once

#include <memory>

#include "game/battle/units/killstreaks/BattleKillstreakBase.h"

// Creates killstreaks from the server's records.
namespace BattleKillstreaksFactory {

// Returns null, and logs the reason, if the record is invalid. The fighter's other killstreaks are not affected.
std::unique_ptr<BattleKillstreakBase> CreateKillStreak(const battle::KillstreakDC& ksData, IBattlePlayer& player,
                                                       IBattle& battle);

}  // namespace BattleKillstreaksFactory

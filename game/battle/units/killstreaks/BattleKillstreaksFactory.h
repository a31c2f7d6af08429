#pragma once

#include <memory>

#include "game/battle/units/killstreaks/BattleKillstreakBase.h"

// Makes the killstreaks of a kit from the server's records: one row for each kind.
namespace BattleKillstreaksFactory {

// Null for a record that makes none: one line in the log says why, and the fighter's other killstreaks are as they
// were.
std::unique_ptr<BattleKillstreakBase> CreateKillStreak(const battle::KillstreakDC& ksData, IBattlePlayer& player,
                                                       IBattle& battle);

}  // namespace BattleKillstreaksFactory

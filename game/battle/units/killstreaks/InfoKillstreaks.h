#pragma once

#include "game/battle/units/killstreaks/BattleKillstreakBase.h"

// Killstreaks that work on what the others see.

// The display's radar does the work.
class BattleKillstreakRadar : public BattleKillstreakBase {
 public:
  using BattleKillstreakBase::BattleKillstreakBase;
  bool HasLaunchAnimation() const override { return true; }
};

class BattleKillstreakAntiRadar : public BattleKillstreakRadar {
 public:
  using BattleKillstreakRadar::BattleKillstreakRadar;
};

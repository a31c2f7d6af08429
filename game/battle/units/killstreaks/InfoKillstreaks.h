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

// A spy's side sees him and his weapons as glass, and his enemies hardly at all.
class BattleKillstreakSpy : public BattleKillstreakBase {
 public:
  using BattleKillstreakBase::BattleKillstreakBase;
  void RestoreLooks() override;
  void Update() override;

 private:
  void OnActivated() override;
  void OnFinished() override;
  void OnReset() override { RestoreLooks(); }

  std::string _paints;  // while he is disguised
};

#pragma once

#include "game/battle/units/killstreaks/BattleKillstreakBase.h"

// Killstreaks that change what players can see.

// Shows enemies on the radar of the owner's team. HUDKillstreaks implements the effect.
class BattleKillstreakRadar : public BattleKillstreakBase {
 public:
  using BattleKillstreakBase::BattleKillstreakBase;
  bool HasLaunchAnimation() const override { return true; }
};

class BattleKillstreakAntiRadar : public BattleKillstreakRadar {
 public:
  using BattleKillstreakRadar::BattleKillstreakRadar;
};

// Teammates see a spy and the spy's weapons as glass; enemies hardly see them at all.
class BattleKillstreakSpy : public BattleKillstreakBase {
 public:
  using BattleKillstreakBase::BattleKillstreakBase;
  void RestoreLooks() override;
  void Update() override;

 private:
  void OnActivated() override;
  void OnFinished() override;
  void OnReset() override { RestoreLooks(); }

  std::string _paints;  // paint file of the disguise; empty if there is none
};

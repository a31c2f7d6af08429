#pragma once

#include <map>

#include "game/battle/units/core/BattleUnitBase.h"

// A box in which fighters must not stay. It kills nobody: a client tells the server whom it has held for too long.
class DeathAreaBattleUnit : public BattleUnitBase {
 public:
  DeathAreaBattleUnit(const battle::BattleUnitDataContract& record, IBattle* battle);

  engine::Vec3 CurrentPosition() const override { return _bounds.center; }
  std::string ToString() const override;

  // Once a frame for each living fighter of this client. True while he has been inside for longer than he may.
  bool ProcessPlayer(const IBattlePlayer& pl);

 protected:
  LoadedBattleUnitInfo LoadView() const override;
  void PrepareView(BattleUnitViewBase& view) override;

 private:
  const engine::Bounds _bounds;
  const BattleTeam _teamToKill;  // None: whoever it is
  const float _delaySecBeforeKill;
  std::map<ActorId, float> _insidePlayersData;  // since when, in game time
};

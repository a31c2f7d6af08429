#pragma once

#include <map>

#include "game/battle/units/core/BattleUnitBase.h"

// A box in which fighters must not stay. It does not kill them itself: the client reports to the server who has stayed
// too long.
class DeathAreaBattleUnit : public BattleUnitBase {
 public:
  DeathAreaBattleUnit(const battle::BattleUnitDataContract& record, IBattle* battle);

  engine::Vec3 CurrentPosition() const override { return _bounds.center; }
  std::string ToString() const override;

  // Call it once a frame for each living fighter. Returns true while the fighter has been inside for longer than
  // allowed.
  bool ProcessPlayer(const IBattlePlayer& pl);

 protected:
  LoadedBattleUnitInfo LoadView() const override;
  void PrepareView(BattleUnitViewBase& view) override;

 private:
  const engine::Bounds _bounds;
  const BattleTeam _teamToKill;  // None: applies to both teams
  const float _delaySecBeforeKill;
  std::map<ActorId, float> _insidePlayersData;  // by actor id: time of entry, in game time
};

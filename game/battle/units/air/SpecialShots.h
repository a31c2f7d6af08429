#pragma once

#include <algorithm>
#include <span>

#include "game/battle/contracts/IBattle.h"
#include "game/battle/units/objects/TrajectoryPointsBattleUnit.h"
#include "game/battle/world/navigation/MapWaypointsManager.h"
#include "game/net/battle/operations/UnitOperations.h"

// This folder has what killstreaks send through the air: copters, planes, bombs and rockets.

// The way that begins nearest to where the server has put the unit. Where there are no sides, it may be either side's.
// Fails on a map without one.
template <class Way>
const Way& WayFrom(const std::optional<engine::Vec3>& start, std::span<const Way> ways) {
  const auto distance = [&](const Way& way) { return (way.StartPoint - *start).SqrLength(); };
  const auto nearest = start ? std::ranges::min_element(ways, {}, distance) : ways.end();
  if (nearest == ways.end()) throw std::runtime_error("The map has no way for this unit!");
  return *nearest;
}
template <class Way>
Way WayFrom(const std::optional<engine::Vec3>& start, const std::optional<Way>& swat,
            const std::optional<Way>& terror) {
  std::vector<Way> ways;
  for (const std::optional<Way>& way : {swat, terror}) {
    if (way) ways.push_back(*way);
  }
  return WayFrom<Way>(start, ways);
}

// Asks the server to launch something along these points, from now on, so many metres a second fast.
battle::BattleUnitSpecialShotRequest SpecialShotAlong(std::span<const engine::Vec3> points, float speed);

// What comes down in numbers: bombs and rockets. Everybody far and wide is shaken by it.
class BombardmentProjectile : public ProjectileBattleUnit {
 public:
  struct Kind {
    const char* effect;
    engine::Vec3 effectNormal;
    int shakeDistance;  // metres
    int vibrationMSec;
  };
  BombardmentProjectile(const battle::BattleUnitDataContract& record, IBattle* battle, const Kind& kind);

  void PlayAdditionalAffectsEffectsOnLocalPlayer() override;
  void PlayAdditionalInjuryEffectsOnLocalPlayer(IFirstLookBattlePlayer& localPlayer, const engine::Vec3& hitPoint,
                                                int totalDamage) override;

 protected:
  LoadedBattleUnitInfo LoadView() const override;

 private:
  const Kind& _kind;
};

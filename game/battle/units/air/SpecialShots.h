#pragma once

#include <algorithm>
#include <span>

#include "game/battle/contracts/IBattle.h"
#include "game/battle/contracts/IBattlePlayer.h"
#include "game/battle/units/objects/TrajectoryPointsBattleUnit.h"
#include "game/battle/world/navigation/MapWaypointsManager.h"
#include "game/net/battle/operations/UnitOperations.h"

// This folder has the flying units of killstreaks: copters, planes, bombs and rockets.

// Returns the path of the owner's team that starts nearest to the record's position. If that team has no path, as in
// modes without teams, chooses among all paths. Throws if the map has none.
template <class Way>
Way FlightPathOf(const battle::BattleUnitDataContract& record, const IBattle& battle, std::vector<Way> ways) {
  const IBattlePlayer* const owner = record.OwnerActorID ? battle.GetPlayer(*record.OwnerActorID) : nullptr;
  const auto order = [&](const Way& way) {
    return std::pair(!owner || way.Team != owner->Team(),
                     (way.StartPoint - record.Position.value_or(engine::Vec3())).SqrLength());
  };
  const auto best = std::ranges::min_element(ways, {}, order);
  if (best == ways.end()) throw std::runtime_error("The map has no way for this unit!");
  return *best;
}
template <class Way>
Way FlightPathOf(const battle::BattleUnitDataContract& record, const IBattle& battle, const std::optional<Way>& swat,
                 const std::optional<Way>& terror) {
  std::vector<Way> ways;
  for (const std::optional<Way>& way : {swat, terror}) {
    if (way) ways.push_back(*way);
  }
  return FlightPathOf(record, battle, std::move(ways));
}

// Creates a request to launch a projectile along these points, starting now. `speed` is in metres per second.
battle::BattleUnitSpecialShotRequest SpecialShotAlong(std::span<const engine::Vec3> points, float speed);

// Base class of bombs and rockets that fall in large numbers. Their explosions shake the camera from far away.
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

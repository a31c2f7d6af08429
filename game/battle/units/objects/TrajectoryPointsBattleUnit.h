#pragma once

#include "game/battle/units/core/BattleUnitBase.h"
#include "game/battle/units/core/BlowTargets.h"
#include "game/battle/units/core/UnitAbilities.h"
#include "game/battle/world/motion/NetworkInterpolators.h"

// This folder has what flies along a given path or after somebody, what is worn, and what lies on the map for whoever
// comes.

// A unit that nobody steers: its record has the whole path, which it follows by the battle's clock.
class TrajectoryPointsBattleUnit : public BattleUnitBase, public IInterpolatedUnit {
 public:
  // Fails for a record without a path.
  TrajectoryPointsBattleUnit(const battle::BattleUnitDataContract& record, IBattle* battle);

  const std::vector<battle::Vector3Time>& MoveTrajectory() const { return _moveTrajectory; }
  const engine::Vec3& LastTrajectoryPos() const { return _moveTrajectory.back().Position; }
  bool HasArrived() const;  // by the clock; what is seen of it is a little behind

  void CustomUpdateView() override;
  void ProcessInterpolationResults(const engine::Vec3& position, const engine::Vec3& rotation) override;

 protected:
  // A kind that adds to these calls them, too.
  void PrepareView(BattleUnitViewBase& view) override;
  void ReleaseView(BattleUnitViewBase& view) override;

  void StopMoving();

 private:
  const std::vector<battle::Vector3Time> _moveTrajectory;
  engine::Ref<INetworkInterpolator> _interpolator;
};

// One that blows where it arrives, or beside an enemy before that. Its owner's client says when, and whom that reaches.
class ProjectileBattleUnit : public TrajectoryPointsBattleUnit, public IBlowableBattleUnit {
 public:
  struct Blast {
    BlowReach reach;
    float activationSqrRadius = 0;  // of an enemy who sets it off; 0: nobody does
    const char* effect;             // of the battle's unit effects
    engine::Vec3 effectNormal = engine::Vec3::Up();
  };
  ProjectileBattleUnit(const battle::BattleUnitDataContract& record, IBattle* battle, Blast blast);

  const Blast& BlastParameters() const { return _blast; }

  bool CanVictimTrackThisUnitPosition() const override { return false; }
  void ProcessBlowingData(const engine::Vec3& blowPos, std::optional<int> nextTimeToBlow) override;

 protected:
  virtual void HideBody(BattleUnitViewBase& view);  // the projectile has blown
  std::unique_ptr<IBattleUnitControllable> CreateControl() override;

 private:
  const Blast _blast;
};

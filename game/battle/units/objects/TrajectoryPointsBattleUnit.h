#pragma once

#include "game/battle/units/core/BattleUnitBase.h"
#include "game/battle/units/core/BlowTargets.h"
#include "game/battle/units/core/UnitAbilities.h"
#include "game/battle/world/motion/NetworkInterpolators.h"

// This folder has projectiles and other units that follow a path or a target, shields that fighters wear, and objects
// to pick up.

// A unit that follows a fixed path according to the battle time. Its record contains the whole path, so no client
// reports its movement.
class TrajectoryPointsBattleUnit : public BattleUnitBase, public IInterpolatedUnit {
 public:
  // Throws if the record has no path.
  TrajectoryPointsBattleUnit(const battle::BattleUnitDataContract& record, IBattle* battle);

  const std::vector<battle::Vector3Time>& MoveTrajectory() const { return _moveTrajectory; }
  const engine::Vec3& LastTrajectoryPos() const { return _moveTrajectory.back().Position; }
  bool HasArrived() const;  // according to the battle time; the view is a little behind

  void CustomUpdateView() override;
  void ProcessInterpolationResults(const engine::Vec3& position, const engine::Vec3& rotation) override;

 protected:
  // Overrides must call the base implementations.
  void PrepareView(BattleUnitViewBase& view) override;
  void ReleaseView(BattleUnitViewBase& view) override;

  void StopMoving();

 private:
  const std::vector<battle::Vector3Time> _moveTrajectory;
  engine::Ref<INetworkInterpolator> _interpolator;
};

// A unit that explodes at the end of its path, or next to an enemy before that. The owner's client decides when it
// explodes, and which targets are within reach.
class ProjectileBattleUnit : public TrajectoryPointsBattleUnit, public IBlowableBattleUnit {
 public:
  struct Blast {
    BlowReach reach;
    // Squared distance at which an enemy triggers the explosion; 0: only the end of the path does.
    float activationSqrRadius = 0;
    const char* effect;  // name in BattleUnitsEffectManager
    engine::Vec3 effectNormal = engine::Vec3::Up();
  };
  ProjectileBattleUnit(const battle::BattleUnitDataContract& record, IBattle* battle, Blast blast);

  const Blast& BlastParameters() const { return _blast; }

  bool CanVictimTrackThisUnitPosition() const override { return false; }
  void ProcessBlowingData(const engine::Vec3& blowPos, std::optional<int> nextTimeToBlow) override;

 protected:
  virtual void HideBody(BattleUnitViewBase& view);  // called after the explosion
  std::unique_ptr<IBattleUnitControllable> CreateControl() override;

 private:
  const Blast _blast;
};

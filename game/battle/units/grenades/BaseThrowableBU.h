#pragma once

#include "game/battle/units/core/BattleUnitBase.h"
#include "game/battle/units/core/UnitAbilities.h"
#include "game/battle/weapons/TrajectoryUtils.h"

class BaseBattleUnitParticleEffect;
class ThrowableBU_BaseView;

// This folder has thrown and launched objects. Each client computes the same trajectory from the origin of the throw,
// and shows it according to the server's time. The owner's client decides when the object explodes, and which targets
// are within reach.

// Base class of all thrown objects. Its defaults are those of an explosive grenade; derived classes override what is
// different.
class BaseThrowableBU : public BattleUnitBase, public IInterpolatedUnitThrowTrajectory, public IGrenadeBattleUnit {
 public:
  struct Parameters {
    ::GrenadeType type;  // None for the bomblets of a cluster grenade
    std::string systemName;
    ThrowTrajectoryConfig flight;  // settings of the flight, including the speed and duration of this throw
    std::string launcher;          // system name of the weapon that fired it; empty if it was thrown
  };
  BaseThrowableBU(const battle::BattleUnitDataContract& record, IBattle& battle, Parameters parameters);

  ::GrenadeType GrenadeType() const override { return _parameters.type; }
  const std::string& SystemName() const { return _parameters.systemName; }
  float BlowRadius() const { return _blowRadius; }
  const ThrowTrajectoryConfig& Flight() const { return _parameters.flight; }
  const BattleUnitThrowTrajectory& Trajectory() const { return _trajectory; }
  int StartOfFlight() const { return _throwOriginData.StartTimestamp; }
  int BlowDelayMSec() const { return _blowDelayMSec; }  // 0 if the server has sent none
  const engine::Vec3& GetLastTrajectoryPos() const { return _trajectory.PointsData.back().Position; }
  const engine::Vec3& BlowNormal() const { return _blowNormal; }
  // Whether it has exploded at least once. From then on, only the effect is visible.
  bool IsBlown() const { return _isBlown; }

  std::string ToString() const override;
  void CustomUpdateView() override;
  void ProcessInterpolationResults(const engine::Vec3& position, const engine::Vec3& rotation) override;
  void OnHitObstacle(WallHitZone hitZone) override;
  void OnMovementHasBeenFinished() override {}

  bool CanVictimTrackThisUnitPosition() const override { return false; }
  bool ShouldVibrateOnBlow() const override { return !_isBlown; }
  void ProcessBlowingData(const engine::Vec3& blowPos, std::optional<int> nextTimeToBlow) override;

 protected:
  LoadedBattleUnitInfo LoadView() const override;
  void PrepareView(BattleUnitViewBase& view) override;
  void ReleaseView(BattleUnitViewBase& view) override;

  // --- For derived classes to override
  virtual engine::Vec3 EffectDirection() const { return _blowNormal; }
  virtual void OnEffectLaunched(BaseBattleUnitParticleEffect&) {}

  // --- For derived classes to use
  ThrowableBU_BaseView* View() const;
  void StopFlight();
  BaseBattleUnitParticleEffect* LaunchEffect(const engine::Vec3& place, const engine::Vec3& direction) const;
  engine::Vec3 _blowNormal;  // normal of the surface on which it lies

 private:
  const Parameters _parameters;
  const float _blowRadius;
  const int _blowDelayMSec;
  const battle::BattleUnitThrowOriginData _throwOriginData;
  const BattleUnitThrowTrajectory _trajectory;
  bool _isBlown = false;
};

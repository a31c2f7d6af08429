#pragma once

#include "game/battle/units/core/BattleUnitBase.h"
#include "game/battle/units/core/UnitAbilities.h"
#include "game/battle/weapons/TrajectoryUtils.h"

class BaseBattleUnitParticleEffect;
class ThrowableBU_BaseView;

// This folder has what is thrown or fired from a launcher. Each client works out the same flight from the throw's
// origin, and shows it by the server's clock. The owner's decides when it blows, and whom that may reach.

// What all thrown things share. What is here is that of an explosive grenade; the other kinds say how they differ.
class BaseThrowableBU : public BattleUnitBase, public IInterpolatedUnitThrowTrajectory, public IGrenadeBattleUnit {
 public:
  struct Parameters {
    ::GrenadeType type;  // None for a cluster grenade's little ones
    std::string systemName;
    ThrowTrajectoryConfig flight;  // with this throw's own speed and duration
    std::string launcher;          // the weapon that fired it; empty: it was thrown
  };
  BaseThrowableBU(const battle::BattleUnitDataContract& record, IBattle& battle, Parameters parameters);

  ::GrenadeType GrenadeType() const override { return _parameters.type; }
  const std::string& SystemName() const { return _parameters.systemName; }
  float BlowRadius() const { return _blowRadius; }
  const ThrowTrajectoryConfig& Flight() const { return _parameters.flight; }
  const BattleUnitThrowTrajectory& Trajectory() const { return _trajectory; }
  int StartOfFlight() const { return _throwOriginData.StartTimestamp; }
  int BlowDelayMSec() const { return _blowDelayMSec; }  // 0: none was told
  const engine::Vec3& GetLastTrajectoryPos() const { return _trajectory.PointsData.back().Position; }
  const engine::Vec3& BlowNormal() const { return _blowNormal; }
  // The unit has blown, once or for the first time: from now on only that is seen.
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

  // --- What a kind adds
  virtual engine::Vec3 EffectDirection() const { return _blowNormal; }
  virtual void OnEffectLaunched(BaseBattleUnitParticleEffect&) {}

  // --- What a kind uses
  ThrowableBU_BaseView* View() const;
  void StopFlight();
  BaseBattleUnitParticleEffect* LaunchEffect(const engine::Vec3& place, const engine::Vec3& direction) const;
  engine::Vec3 _blowNormal;  // away from the surface on which it lies

 private:
  const Parameters _parameters;
  const float _blowRadius;
  const int _blowDelayMSec;
  const battle::BattleUnitThrowOriginData _throwOriginData;
  const BattleUnitThrowTrajectory _trajectory;
  bool _isBlown = false;
};

#pragma once

#include <span>
#include <vector>

#include "game/battle/world/motion/NetworkInterpolators.h"
#include "game/core/types/HitZones.h"

// A point on the trajectory of a thrown object, and the time at which the object passes it.
struct ThrowTrajectoryPoint {
  engine::Vec3 Position;
  engine::Quat Rotation;
  int Timestamp = 0;
  WallHitZone HitZoneType = WallHitZone::NONE;  // the surface that the object hits at this point; NONE: no hit
};

class IInterpolatedUnitThrowTrajectory : public IInterpolatedUnit {
 public:
  virtual void OnHitObstacle(WallHitZone hitZone) = 0;
  virtual void OnMovementHasBeenFinished() = 0;
};

// Moves a grenade along the trajectory that was computed when it was thrown.
class NetworkThrowTrajectoryInterpolator : public engine::Component {
 public:
  void Init(IInterpolatedUnitThrowTrajectory& affectedUnit, std::span<const ThrowTrajectoryPoint> trajectory);
  // Call it once a frame. At the end of the trajectory it notifies the unit and cleans itself.
  void UpdateInterpolator();
  void Clean();

  static void Describe(engine::ClassBuilder<NetworkThrowTrajectoryInterpolator>& is);

 private:
  void Finish();

  int _interpolatorBackTimeMSec = 100;
  engine::Ref<IInterpolatedUnitThrowTrajectory> _affectedUnit;
  std::vector<ThrowTrajectoryPoint> _trajectory;
  int _lastStepHitSoundHasPlayed = -1;
};

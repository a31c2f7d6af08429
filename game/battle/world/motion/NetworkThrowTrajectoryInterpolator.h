#pragma once

#include <span>
#include <vector>

#include "game/battle/world/motion/NetworkInterpolators.h"
#include "game/core/types/HitZones.h"

// A point of a thrown thing's way, and when it is passed.
struct ThrowTrajectoryPoint {
  engine::Vec3 Position;
  engine::Quat Rotation;
  int Timestamp = 0;
  WallHitZone HitZoneType = WallHitZone::NONE;  // of what it bounces off here
};

class IInterpolatedUnitThrowTrajectory : public IInterpolatedUnit {
 public:
  virtual void OnHitObstacle(WallHitZone hitZone) = 0;
  virtual void OnMovementHasBeenFinished() = 0;
};

// Plays a grenade along the way that was worked out when it was thrown.
class NetworkThrowTrajectoryInterpolator : public engine::Component {
 public:
  void Init(IInterpolatedUnitThrowTrajectory& affectedUnit, std::span<const ThrowTrajectoryPoint> trajectory);
  // Once a frame. At the way's end it tells the unit and cleans itself.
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

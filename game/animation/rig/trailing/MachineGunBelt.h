#pragma once

#include <vector>

#include "game/animation/rig/Damping.h"

// A line that is fixed within its object.
class RigidTrajectory : public BaseTrajectoryProvider {
 public:
  std::vector<engine::Vec3> points;

  std::span<const TrajectoryKeyInfo> keys() const override;
  static void Describe(engine::ClassBuilder<RigidTrajectory>& is);

 private:
  mutable std::vector<TrajectoryKeyInfo> _keys;
};

// A row of rounds that move along a line. One that has reached its end stays there.
class MachineGunBelt : public engine::Component {
 public:
  engine::Ref<BaseTrajectoryProvider> trajectoryProvider;
  std::vector<engine::Ref<engine::SceneObject>> bullets;  // from the line's end back
  float progressOffset = 0;                               // from one to the next; the whole line is 1
  float progress = 0;                                     // grows by 1 in a second
  float restProgress = 1e9f;                              // where it stops

  // The belt stands one round short of its rest, and moves up: each round seems to take the place of the next.
  void Feed() { progress = restProgress - progressOffset; }
  // Rounds that stand side by side in its object, the first to be fired last. They rest there between two shots.
  void LayAlong(std::span<engine::SceneObject* const> rounds);

  void OnFrame() override;
  static void Describe(engine::ClassBuilder<MachineGunBelt>& is);
};

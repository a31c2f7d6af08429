#pragma once

#include <vector>

#include "game/animation/rig/Damping.h"

// A line that is fixed relative to its object.
class RigidTrajectory : public BaseTrajectoryProvider {
 public:
  std::vector<engine::Vec3> points;

  std::span<const TrajectoryKeyInfo> keys() const override;
  static void Describe(engine::ClassBuilder<RigidTrajectory>& is);

 private:
  mutable std::vector<TrajectoryKeyInfo> _keys;
};

// A row of cartridges that moves along a line. A cartridge that reaches the end stays there.
class MachineGunBelt : public engine::Component {
 public:
  engine::Ref<BaseTrajectoryProvider> trajectoryProvider;
  // The cartridges, beginning with the one that is nearest to the end of the line.
  std::vector<engine::Ref<engine::SceneObject>> bullets;
  float progressOffset = 0;  // distance between two cartridges, as a fraction of the line
  // The current offset of the cartridges along the line, as a fraction of its length. Increases by 1 per second.
  float progress = 0;
  float restProgress = 1e9f;  // the progress at which the belt stops

  // Moves the belt back by one cartridge, so that it advances again: each cartridge seems to take the position of the
  // next.
  void Feed() { progress = restProgress - progressOffset; }
  // Creates the line from cartridges that lie side by side in this object; the first in the list is fired last. Between
  // two shots, the cartridges rest in these positions.
  void CreateLineFrom(std::span<engine::SceneObject* const> rounds);

  void OnFrame() override;
  static void Describe(engine::ClassBuilder<MachineGunBelt>& is);
};

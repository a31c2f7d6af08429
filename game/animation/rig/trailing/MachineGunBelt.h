#pragma once

#include <vector>

#include "game/animation/rig/Damping.h"

// A row of rounds that move along a line. One that has reached its end stays there.
class MachineGunBelt : public engine::Component {
 public:
  engine::Ref<BaseTrajectoryProvider> trajectoryProvider;
  std::vector<engine::Ref<engine::SceneObject>> bullets;  // from the line's end back
  float progressOffset = 0;                               // from one to the next; the whole line is 1
  float progress = 0;                                     // grows by 1 in a second

  void OnFrame() override;
  static void Describe(engine::ClassBuilder<MachineGunBelt>& is);
};

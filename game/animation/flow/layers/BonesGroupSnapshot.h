#pragma once

#include <vector>

#include "engine/animation/Pose.h"

// The world poses of several bones, and of a bone (`relative`) around which they can be rotated together.
struct BonesGroupSnapshot {
  engine::Placement relative;
  std::vector<engine::Placement> bones;

  void Rotate(const engine::Quat& rotation);  // sets the rotation of `relative`, and turns the bones with it
};

// The bones of a BonesGroupSnapshot, as indices in a pose.
struct BonesTranslationGroup {
  int relativeBone = 0;
  std::vector<int> bones;

  engine::Placement GetBoneTransformation(const engine::Pose& pose, int index) const;  // in world space
  void Snapshot(const engine::Pose& pose, BonesGroupSnapshot& snapshot) const;
  // Updates the snapshot as if `relative` had moved with the pose, but not rotated.
  void UpdateRelatedSnapshot(const engine::Pose& pose, BonesGroupSnapshot& snapshot) const;
};

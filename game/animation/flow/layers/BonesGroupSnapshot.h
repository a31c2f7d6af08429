#pragma once

#include <vector>

#include "engine/animation/Pose.h"

// The world poses of some bones, and that of the bone to which they are relative.
struct BonesGroupSnapshot {
  engine::Placement relative;
  std::vector<engine::Placement> bones;

  void Rotate(const engine::Quat& rotation);  // sets the rotation of `relative`, and turns the bones with it
};

// Bones of a pose that are positioned relative to another bone.
struct BonesTranslationGroup {
  int relativeBone = 0;
  std::vector<int> bones;

  engine::Placement GetBoneTransformation(const engine::Pose& pose, int index) const;  // in world space
  void Snapshot(const engine::Pose& pose, BonesGroupSnapshot& snapshot) const;
  // Takes a new snapshot, but keeps the previous rotation of `relative`, and turns the bones back with it. So the
  // snapshot follows the position of the relative bone, but not its rotation.
  void UpdateRelatedSnapshot(const engine::Pose& pose, BonesGroupSnapshot& snapshot) const;
};

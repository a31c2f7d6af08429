#pragma once

#include <vector>

#include "engine/animation/Pose.h"

// Where some bones stand in the world, and the frame that they stand in.
struct BonesGroupSnapshot {
  engine::Placement relative;
  std::vector<engine::Placement> bones;

  void Rotate(const engine::Quat& rotation);  // gives the frame this rotation; the bones go with it
};

// Bones of a pose that stand relative to one other.
struct BonesTranslationGroup {
  int relativeBone = 0;
  std::vector<int> bones;

  engine::Placement GetBoneTransformation(const engine::Pose& pose, int index) const;  // in the world
  void Snapshot(const engine::Pose& pose, BonesGroupSnapshot& snapshot) const;
  // The bones as they stand now, if the relative one still had the snapshot's rotation.
  void UpdateRelatedSnapshot(const engine::Pose& pose, BonesGroupSnapshot& snapshot) const;
};

/*
 * Captures a group of bones in world space and turns them rigidly around a reference bone.
 */
#include "game/animation/flow/layers/BonesGroupSnapshot.h"

#include <utility>

using namespace engine;

void BonesGroupSnapshot::Rotate(const Quat& rotation) {
  const Placement before = std::exchange(relative, {relative.position, rotation});
  // The position is unchanged, so this is a pure turn around it: a bone one metre away stays one
  // metre away.
  const Placement turn = relative * before.Inverse();
  for (Placement& bone : bones) bone = turn * bone;
}

Placement BonesTranslationGroup::GetBoneTransformation(const Pose& pose, int index) const {
  return pose.RootInWorld() * pose.PlaceOf(bones[index]);
}

void BonesTranslationGroup::Snapshot(const Pose& pose, BonesGroupSnapshot& snapshot) const {
  const Placement root = pose.RootInWorld();
  snapshot.relative = root * pose.PlaceOf(relativeBone);
  snapshot.bones.resize(bones.size());
  for (size_t i = 0; i < bones.size(); ++i) snapshot.bones[i] = root * pose.PlaceOf(bones[i]);
}

void BonesTranslationGroup::UpdateRelatedSnapshot(const Pose& pose, BonesGroupSnapshot& snapshot) const {
  // Snapshot overwrites the rotation, so the old one is saved first and then restored together
  // with the bones.
  const Quat kept = snapshot.relative.rotation;
  Snapshot(pose, snapshot);
  snapshot.Rotate(kept);
}

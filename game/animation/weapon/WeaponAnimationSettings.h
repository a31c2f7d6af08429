#pragma once

#include <string>
#include <vector>

#include "engine/animation/AnimationClip.h"
#include "game/animation/pose/PoseData.h"

// An ordered list of clips from one clip file.
class AnimationCollectionAsset : public engine::Asset {
 public:
  int Count() const { return static_cast<int>(_clipCollection.size()); }
  // Returns null and logs an error if the index is out of range or the clip is missing.
  engine::AnimationClip* operator[](int index) const;
  static void Describe(engine::ClassBuilder<AnimationCollectionAsset>& is);

 private:
  std::string _clips;
  std::vector<std::string> _clipCollection;
};

// Artists' settings for the poses of a weapon.

struct AnimationPoseSettings {
  std::string MasterStateName;
  engine::Ref<PoseData> poseData;
  bool IsAdditive = false;

  int masterStateNameHash() const { return engine::StringHash(MasterStateName); }
  static void Describe(engine::ClassBuilder<AnimationPoseSettings>& is);
};

struct SpineRotationSettings {
  engine::Quat headRotation, neckRotation, ribcageRotation, spine2Rotation, spine1Rotation;
  static void Describe(engine::ClassBuilder<SpineRotationSettings>& is);
};

struct SpineRotationMotionSettings {
  engine::Vec2 position;
  SpineRotationSettings motionOffset;
  static void Describe(engine::ClassBuilder<SpineRotationMotionSettings>& is);
};

struct MoveSettings {
  SpineRotationSettings crouchSpineOffset, jumpSpineOffset;
  std::vector<SpineRotationMotionSettings> directedMotions;
  static void Describe(engine::ClassBuilder<MoveSettings>& is);
};

class WeaponAnimationSettings : public engine::Asset {
 public:
  std::vector<AnimationPoseSettings> posesData;
  MoveSettings moveSettings;
  static void Describe(engine::ClassBuilder<WeaponAnimationSettings>& is);
};

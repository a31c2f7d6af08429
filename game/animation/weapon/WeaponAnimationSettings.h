#pragma once

#include <string>
#include <vector>

#include "engine/animation/AnimationClip.h"
#include "game/animation/pose/PoseData.h"

// Some clips of one file of clips, in an order.
class AnimationCollectionAsset : public engine::Asset {
 public:
  int Count() const { return static_cast<int>(_clipCollection.size()); }
  // Null, with an error, outside the list and for a clip that the file lacks.
  engine::AnimationClip* operator[](int index) const;
  static void Describe(engine::ClassBuilder<AnimationCollectionAsset>& is);

 private:
  std::string _clips;
  std::vector<std::string> _clipCollection;
};

// What an artist notes down about the poses of one weapon.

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

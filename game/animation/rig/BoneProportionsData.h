#pragma once

#include <string>
#include <vector>

#include "engine/describe/ClassInfo.h"
#include "engine/scene/SceneObject.h"
#include "engine/storage/Asset.h"

struct BoneData {
  std::string boneName;
  engine::Vec3 localPosition;
  static void Describe(engine::ClassBuilder<BoneData>& is);
};

// Bone positions for a skin with special proportions.
class BoneProportionsData : public engine::Asset {
 public:
  std::vector<BoneData> bonesData;
  engine::Vec3 dummyBackpacksPositionOffset;

  const BoneData& GetBoneData(std::string_view name) const;  // the first match, or an empty entry
  static void Describe(engine::ClassBuilder<BoneProportionsData>& is);
};

// Applies a skin's proportions to a model without animation layers, after its animator has posed it. Bones that are
// missing in the proportions are moved to the position of their parents.
class AnimationRetargetingEvaluator : public engine::Component {
 public:
  std::vector<engine::Ref<engine::SceneObject>> bones;
  engine::Ref<BoneProportionsData> proportionData;
  bool isEnable = false;  // true: runs in OnLateFrame

  void RetargetAnimation();
  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<AnimationRetargetingEvaluator>& is);
};

// The bones of a model's spine, from the head down.
class SpineController : public engine::Component {
 public:
  std::vector<engine::Ref<engine::SceneObject>> spines;
  static void Describe(engine::ClassBuilder<SpineController>& is);
};

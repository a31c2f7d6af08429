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

// Where the bones of a skin lie that is built unlike the others.
class BoneProportionsData : public engine::Asset {
 public:
  std::vector<BoneData> bonesData;
  engine::Vec3 dummyBackpacksPositionOffset;

  const BoneData& GetBoneData(std::string_view name) const;  // the first of this name, else an empty one
  static void Describe(engine::ClassBuilder<BoneProportionsData>& is);
};

// Gives a model that has no layers of animation a skin's proportions, after its animator has posed it. A bone that they
// do not name falls onto its parent.
class AnimationRetargetingEvaluator : public engine::Component {
 public:
  std::vector<engine::Ref<engine::SceneObject>> bones;
  engine::Ref<BoneProportionsData> proportionData;
  bool isEnable = false;  // in every late frame

  void RetargetAnimation();
  void OnLateFrame() override;
  static void Describe(engine::ClassBuilder<AnimationRetargetingEvaluator>& is);
};

// Lists the bones of a spine in their order.
class SpineController : public engine::Component {
 public:
  std::vector<engine::Ref<engine::SceneObject>> spines;
  static void Describe(engine::ClassBuilder<SpineController>& is);
};

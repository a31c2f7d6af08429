/*
 * Checks the data and the arithmetic beneath the animation layers: bone names and parents, the
 * choice of animation data for an item, weighted offsets, blend weights, recoil curves and the
 * pairing of hands. Most of it works on values or bare scene objects without a fighter's layers.
 * The recoil tests need the frame loop, because the kick develops from step to step between Play
 * and Stop.
 */
#include <gmock/gmock.h>

#include "engine/scene/FrameLoop.h"
#include "engine/scene/Template.h"
#include "engine/storage/Resources.h"
#include "game/animation/flow/FlowRig.h"
#include "game/animation/flow/RecoilAnimation.h"
#include "game/animation/flow/data/AnimationDataManager.h"
#include "game/animation/states/AnimationEventData.h"
#include "game/animation/weapon/Holds.h"
#include "game/toolbox/animation/SceneRig.h"

using namespace engine;

TEST(SceletonBones, NamesAndParentsAreThoseOfTheRealSkeleton) {
  const SceneObject& model = *Templates::Instantiate("Models/Fighters/Ranger");
  const auto sceleton = FlowCharacterSceletonData::Of(model);
  ASSERT_EQ(sceleton.sceletonBones.size(), kModelBoneCount);
  for (const auto& [id, bone] : sceleton.sceletonBones) {
    EXPECT_EQ(FlowSceletonUtility::CATRigBoneNameToID(bone->Name()), id);
    SceletonBoneID parent;
    // A bone without a parent ID must hang directly from the model, which is how the root of the
    // skeleton is checked in the same loop.
    const bool hasParent = FlowSceletonUtility::TryGetBoneParentID(id, parent);
    EXPECT_EQ(bone->Parent(), hasParent ? sceleton.FindBone(parent)->boneTransform.Get() : &model) << bone->Name();
  }
  EXPECT_THROW(FlowSceletonUtility::CATRigBoneNameToID("Tail"), std::out_of_range);
  // Both indices count from zero: finger 4 is the little one, and joint 2 is its last.
  EXPECT_EQ(FlowSceletonUtility::GetRightFingerIDByIndices(4, 2), SceletonBoneID::RightLittleDistal);
  // The path leaves out the model itself and ends with the bone's own name.
  EXPECT_EQ(AnimationRecorderHelper::GetTransformPathName(
                model, *sceleton.FindBone(SceletonBoneID::SpineRotor)->boneTransform),
            "CATRigPelvis/CATRigSpine0");
}

TEST(AnimationDataManager, AnItemWithoutDataGetsThatOfItsStyleOrTheDefault) {
  const auto nameOf = [](const char* item, CCItemType type) {
    return AnimationDataManager::Instance().GetAnimationData(item, type, Holds::Of(item).style)->Name();
  };
  for (const char* weapon : {"GG_Mammoth", "FL_Salamander", "SnowStorm", "BioStorm", "Cannon"}) {
    EXPECT_EQ(nameOf(weapon, CCItemType::WEAPON), "Heavy");
  }
  // The same name with another item type must miss the "Heavy" data, so the fallback depends on
  // the type and not just on the style.
  EXPECT_EQ(nameOf("GG_Mammoth", CCItemType::GRENADE), "Default");
  EXPECT_EQ(nameOf("MG_Badger", CCItemType::WEAPON), "Default");
}

TEST(FlowAnimation, WeightedOffsetsOfOneBoneAddUp) {
  const FlowAnimation bow{.boneRotationKeys = {{SceletonBoneID::Spine1, {.x = Curve::EaseInOut(0, 0, 1, 20)}}},
                          .leftArm = {.hintPosition = {.y = Curve::Constant(0.2f)}}};
  // The arguments are time and weight. Time 1.5 is held at the curve's end, so 20 * 0.5 gives 10
  // degrees; the middle of the curve at full weight gives 10 more. The hint adds up likewise, 0.1
  // + 0.2 = 0.3. Add must merge both into one entry for the bone.
  FlowAnimationRuntimeOutput sum = bow.GetWeighted(1.5f, 0.5f);
  sum.Add(bow.GetWeighted(0.5f, 1));
  ASSERT_EQ(sum.rotationOutputData.size(), 1u);
  EXPECT_NEAR(sum.rotationOutputData[0].second.EulerAngles().x, 20, 0.01f);
  EXPECT_FLOAT_EQ(sum.leftArm.hint.y, 0.3f);
}

TEST(BlendingUtility, PolarWeightsGoByTheAngleAndThingsInOnePlaceShare) {
  using testing::FloatNear;
  const Vec2 ways[] = {{0, 1}, {1, 0}, {0, -1}}, twins[] = {{0, 0}, {0, 0}, {1, 0}};
  // The point lies 30 degrees from the first way and 60 from the second. With 90 degrees between
  // them the weights are 1 - 30/90 = 0.667 and 0.333, and the third way gets nothing.
  EXPECT_THAT(BlendingUtility::Polar2D({0.5f, 0.866f}, ways),
              testing::Pointwise(FloatNear(0.01f), {0.667f, 0.333f, 0.0f}));
  // Two samples at the very same place would invite a division by zero; they must split the weight
  // instead.
  EXPECT_THAT(BlendingUtility::Cartesian2D({}, twins), testing::ElementsAre(0.5f, 0.5f, 0));
}

TEST(RecoilAnimation, EachShotOfEachWeaponKicksAndTheWeaponComesToRest) {
  const std::vector<RecoilData*> all = Resources::LoadAll<RecoilData>("Weapons/Recoil/Model/thirdlook/");
  ASSERT_GT(all.size(), 5u);
  for (RecoilData* const data : all) {
    // A low and a high frame rate show that the kick doesn't depend on the step. The component is
    // made anew for each, so no motion carries over.
    for (const int framesASecond : {25, 144}) {
      SCOPED_TRACE(Format("{0} at {1}", data->Name(), framesASecond));
      auto& recoil = SceneObject::Create("Weapon").AddComponent<RecoilAnimation>();
      recoil.Init(data, 0.16f);
      for (int shot = 0; shot < 5; ++shot) {
        recoil.Play();
        float highest = 0;
        // Each shot gets about the 0.16 seconds passed to Init: 4 frames at 25 a second, or 23 at
        // 144.
        for (int frame = 0; frame < framesASecond * 16 / 100; ++frame) {
          FrameLoop::Step(1.0f / static_cast<float>(framesASecond));
          recoil.Stop();
          // An upward kick is a negative x, so the smallest value is the highest point. It must
          // pass half of pitch.y and may overshoot pitch.x by at most a tenth.
          highest = std::min(highest, recoil.OutRot().x);
        }
        EXPECT_LT(highest, data->pitch.y * 0.5f);
        EXPECT_GT(highest, data->pitch.x * 1.1f);
      }
      FrameLoop::Run(1.5f);
      EXPECT_LT(recoil.OutRot().Length(), 0.01f);
      EXPECT_LT(recoil.OutLoc().Length(), 1e-4f);
    }
  }
}

TEST(RecoilAnimation, ABurstKicksOnUntilTheTriggerIsLetGo) {
  auto& recoil = SceneObject::Create("Weapon").AddComponent<RecoilAnimation>();
  recoil.Init(Resources::Load<RecoilData>("Weapons/Recoil/Model/thirdlook/Default"), 0.1f);
  recoil.Play();
  FrameLoop::Run(0.1f);
  recoil.Play();
  // Nothing has called Stop yet, so the weapon must still be kicked up after two seconds.
  FrameLoop::Run(2);
  EXPECT_LT(recoil.OutRot().x, -0.3f);
  recoil.Stop();
  FrameLoop::Run(0.6f);
  EXPECT_NEAR(recoil.OutRot().x, 0, 0.01f);
}

TEST(SceneRig, TheLeftHandKeepsItsPlaceOnTheRightOne) {
  SceneObject &right = SceneObject::Create("Right"), &left = SceneObject::Create("Left");
  left.SetPositionAndRotation({0, 0, 0.3f}, Quat::Euler(0, 0, 70));
  FlowCharacterDynamicRig rig;
  rig.right.effector = &right;
  rig.left.effector = &left;
  // The left hand's offset is turned with the right hand: 0.3 forward becomes 0.3 along x after a
  // yaw of 90 degrees, hence 1 + 0.3 = 1.3. Its own roll of 70 is kept.
  rig.SetPairEffectorTransformRelated({1, 0, 0}, Quat::Euler(0, 90, 0));
  EXPECT_LT(Distance(left.Position(), {1.3f, 0, 0}), 1e-4f);
  EXPECT_LT(Angle(left.Rotation(), Quat::Euler(0, 90, 70)), 0.1f);
}

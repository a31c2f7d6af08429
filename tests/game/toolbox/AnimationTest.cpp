/*
 * Exercises the animation helpers on small scenes and on real models: spline geometry, the bone
 * tables of a skinned mesh, finger poses, fade events and a marker that follows an object. The
 * spline and skin checks call their subjects directly and compare results at once. The others set
 * up components first and then advance FrameLoop, because poses, fades and following take effect
 * during frames. AnimatorObserver also needs its own Update call after the frames, since the test
 * drives it by hand.
 */
#include <gmock/gmock.h>

#include "engine/animation/Animator.h"
#include "engine/model/ModelInstance.h"
#include "engine/render/MeshSkin.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "engine/scene/FindBelow.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/Template.h"
#include "game/animation/states/AnimatorControllerAdapter.h"
#include "game/toolbox/animation/AnimatorObserver.h"
#include "game/toolbox/animation/Follow2D.h"
#include "game/toolbox/animation/PalmController.h"
#include "game/toolbox/animation/SkinnedMeshBinder.h"
#include "game/toolbox/animation/Spline.h"

using namespace engine;

TEST(Spline, EachSegmentHasAnEqualShareOfTheWay) {
  Spline spline;
  // A new spline already has one segment, so this makes two. Neighbouring segments share an
  // anchor: the second one uses points 3 to 6, and spline[4] is its first handle.
  spline.AddSegment({3, 0, 0});
  EXPECT_EQ(spline[4], Vec3(1.5f, 0.5f, 0));
  spline.AddSegment({5, 0, 0});
  // Three segments have anchors at points 0, 3, 6 and 9. An equal share of t means that t = 1/3
  // lands on point 3 and t = 2/3 on point 6, whatever the segments' lengths.
  for (int anchor = 0; anchor <= 3; ++anchor) {
    EXPECT_LT(Distance(spline.EvaluateBezier(static_cast<float>(anchor) / 3), spline[anchor * 3]), 1e-4f);
  }
  // Moving an anchor carries its handle along: the anchor rises by 2, so the handle's y goes from
  // 0.5 to 2.5.
  spline.MovePoint(3, {1, 2, 0});
  EXPECT_EQ(spline[4].y, 2.5f);
  // Two removals from the front leave the segment that starts at the old point 6, which is {3, 0,
  // 0}. The third has no effect, because the last segment has to stay.
  for (int i = 0; i < 3; ++i) spline.RemoveSegment(0);
  EXPECT_TRUE(spline.segmentsCount() == 1 && spline[0] == Vec3(3, 0, 0));
}

TEST(SkinnedMeshBinder, CornersFollowTheirBonesThroughAReorderAndARemoval) {
  SceneObject& fighter = *Templates::Instantiate("Models/Fighters/Ranger");
  EXPECT_EQ(SkinnedMeshBinder::GetLinkedBonesByOrder(fighter, SkinnedMeshBinder::characterSkinBonesOrder()).size(),
            52u);
  EXPECT_EQ(SkinnedMeshBinder::firstLookCharacterSkinBonesOrder().size(), 40u);
  SkinnedMeshRenderer& skin = *fighter.GetComponent<SkinnedMeshRenderer>();
  const auto heaviestBones = [&] {
    std::vector<std::string> names;
    for (const auto& corner : *skin.SharedMesh()->GetSkin()->weights) {
      // A corner without weight counts as bound to CATRigSpine2. That is the bone removed below,
      // so corners that lose their weight with it still compare equal to the list taken before.
      names.push_back(corner.weights[0] > 0 ? skin.bones[corner.bones[0]]->Name() : "CATRigSpine2");
    }
    return names;
  };
  const std::vector<std::string> before = heaviestBones();
  SkinnedMeshBinder::ReorderVertextBoneBinds(skin, SkinnedMeshBinder::backpackBoneOrder());
  ASSERT_EQ(skin.bones[1]->Name(), "CATRigSpine2");
  // Index 999 lies outside the bone list and must be ignored. Removing index 1 moves the later
  // bones down by one, so the corners' indices have to be rewritten to keep naming the same bones.
  SkinnedMeshBinder::RemoveBoneFromSkinning(skin, std::array{1, 999});
  EXPECT_EQ(skin.bones[1]->Name(), "CATRigRibcage");
  EXPECT_TRUE(heaviestBones() == before);
}

TEST(PalmController, FrozenFingersHoldAgainstAClosingHand) {
  SceneObject& hand = *FindBelow(*Templates::Instantiate("Models/Fighters/Ranger"), "CATRigRArmPalm");
  PalmController& palm = hand.AddComponent<PalmController>();
  palm.Init();
  ASSERT_EQ(palm.TotalPhalanxCount(), 15);
  // The open pose is recorded before the fingers close; it is what the freeze pulls back to later.
  palm.WriteFreezeRotationsDataFromCurent();
  auto& fingers = hand.AddComponent<FingersController>();
  fingers.fingers = {{palm.digits[1].phalanaxTransforms}};
  fingers.Weight = 1;
  fingers.CloseState();
  FrameLoop::Step();
  EXPECT_NEAR(Angle(palm.Rotations()[4], Quat()), 90, 0.1f);
  // With the closing component off, the finger is left at 90 degrees. A freeze weight of 0.5 then
  // brings it halfway back to the recorded pose, to 45.
  fingers.SetEnabled(false);
  palm.isRotationsFreezed = true;
  palm.FreezeWeight = 0.5f;
  FrameLoop::Step();
  EXPECT_NEAR(Angle(palm.Rotations()[4], Quat()), 45, 0.1f);
}

TEST(AnimatorObserver, TellsOfAFadeFromItsStartToItsEnd) {
  Animator& animator = *Templates::Instantiate("Fighter/AnimatedBody")->GetComponent<Animator>();
  AnimatorControllerAdapter legs(&animator);
  AnimatorObserver observer(&legs);
  std::vector<StateAction> heard;
  for (const char* state : {"Idle", "IdleCrouch"}) {
    // Both states write into one list, which fixes the order between the state being left and the
    // one being entered. UpdateState is dropped because it would add entries that have no part in
    // the fade.
    observer.Layer(2)->AddListener(state, {&legs, [&](StateAction action, const AnimatorLayerObserverInfo&) {
                                             if (action != StateAction::UpdateState) heard.push_back(action);
                                           }});
  }
  animator.SetBool("Crouch", true);
  // The first stretch stops in the middle of the fade and the second runs past its end, so one
  // Update sees the transition under way and the next sees it finished.
  for (const float seconds : {0.05f, 0.5f}) {
    FrameLoop::Run(seconds);
    observer.Update();
  }
  using enum StateAction;
  EXPECT_THAT(heard, testing::ElementsAre(SwitchStateEnter, StartExit, StartEnter, TransitionExitUpdate,
                                          TransitionEnterUpdate, EndExit, EndEnter, SwitchStateExit, SwitchStateEnter));
}

TEST(Follow2D, FindsItsTargetAndKeepsItsHeight) {
  SceneObject& map = SceneObject::Create("Map");
  SceneObject& marker = SceneObject::Create("Marker", &map);
  marker.SetPosition({0, 7, 0});
  Follow2D& follow = marker.AddComponent<Follow2D>();
  follow.FindTarget = "Player";
  follow.Shift = {1, 1, 0};
  // No object named Player exists yet, and the marker has to stay where it is.
  FrameLoop::Step();
  EXPECT_EQ(marker.Position(), (Vec3{0, 7, 0}));
  // The target is nested one level deeper and inactive, and must be found all the same.
  SceneObject& player = SceneObject::Create("Player", &SceneObject::Create("Team", &map));
  player.SetActive(false);
  player.SetPosition({3, 4, 5});
  for (int i = 0; i < 3; ++i) FrameLoop::Step();
  // Target {3, 4, 5} plus shift {1, 1, 0} would be {4, 5, 5}, but the marker keeps its own height
  // of 7.
  EXPECT_EQ(marker.Position(), (Vec3{4, 7, 5}));
}

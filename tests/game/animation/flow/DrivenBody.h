/*
 * Gives tests a fighter's body that is animated by its real components but steered by plain
 * fields. A test picks a weapon with Hold, sets velocity, isCrouching or isGrounded, and calls
 * Pass, which runs Drive and then a frame step until the time is used up. Drive turns the fields
 * into animator parameters and layer inputs, and the pose callback from the constructor feeds
 * crouch and jump weights back to the locomotion layer.
 */
#pragma once

#include <functional>
#include <string>

#include "engine/animation/AnimatorController.h"
#include "engine/model/ModelInstance.h"
#include "engine/scene/FindBelow.h"
#include "engine/scene/FrameLoop.h"
#include "engine/scene/Template.h"
#include "engine/storage/Resources.h"
#include "game/animation/flow/RecoilAnimation.h"
#include "game/animation/flow/data/AnimationDataManager.h"
#include "game/animation/flow/layers/AnimatorLayer.h"
#include "game/animation/flow/layers/GripLayer.h"
#include "game/animation/flow/layers/IKLayer.h"
#include "game/animation/flow/layers/LCMLayer.h"
#include "game/animation/flow/layers/LegsBodyDampLayer.h"
#include "game/animation/flow/layers/LookLayer.h"
#include "game/animation/flow/poses/PoseStateMachineLayer.h"
#include "game/animation/flow/poses/RetargetingLayer.h"
#include "game/animation/weapon/Holds.h"
#include "game/animation/weapon/ThirdLookControllers.h"
#include "game/animation/weapon/WeaponPoses.h"

// The real template of a fighter's body. The test sets the fighter's actions directly.
struct DrivenBody {
  // The references below are initialised from root, so it has to stay the first member.
  engine::SceneObject& root = *engine::Templates::Instantiate("Fighter/AnimatedBody");
  engine::Animator& legs = *root.GetComponent<engine::Animator>();
  AnimationFlowCore& core = *root.GetComponent<AnimationFlowCore>();
  AnimatorLayer& arms = *root.GetComponent<AnimatorLayer>();
  LCMLayer& locomotion = *root.GetComponent<LCMLayer>();
  LegsBodyDampLayer& turning = *root.GetComponent<LegsBodyDampLayer>();
  PoseStateMachineLayer& poses = *root.GetComponent<PoseStateMachineLayer>();
  RecoilAnimation& recoil = *root.GetComponent<RecoilAnimation>();
  engine::Ref<engine::SceneObject> weapon;

  engine::Vec3 velocity;
  bool isCrouching = false, isGrounded = true;
  float frameSeconds = 1.0f / 60;

  DrivenBody() {
    // The indices are looked up once and captured by value, which spares a search by name at each
    // pose.
    const int crouched = legs.GetPose().FindValue("Crouched"), airborne = legs.GetPose().FindValue("Airborne");
    core.OnPoseBegun.Add(&locomotion, [=, &layer = locomotion](const engine::Pose& pose) {
      layer.SetCrouchBlendWeight(pose.Value(crouched));
      layer.SetJumpBlendWeight(pose.Value(airborne));
    });
  }

  // The result is dereferenced unchecked, so the name must belong to an object below root. Parts
  // of the held weapon count too, since it hangs below a hand bone.
  engine::SceneObject& Part(std::string_view name) const { return *engine::FindBelow(root, name); }

  void Hold(const std::string& name) {
    // The old model goes at once, so that a later Part call can't find a piece of it. On the first
    // call the reference is still empty.
    engine::SceneObject::DestroyNow(weapon.Get());
    weapon = engine::Templates::Instantiate("Models/Weapons/" + name, &Part("CATRigRWeapons"));
    root.GetComponent<GripLayer>()->SetWeapon(weapon.Get());
    AnimationData* const data =
        AnimationDataManager::Instance().GetAnimationData(name, CCItemType::WEAPON, Holds::Of(name).style);
    root.GetComponent<LookLayer>()->SetBendAnimationOffsetData(data);
    root.GetComponent<RetargetingLayer>()->SetAnimationData(data);
    poses.SetController(WeaponPoses::MachineOf(name));
    recoil.Init(engine::Resources::Load<RecoilData>("Weapons/Recoil/Model/thirdlook/Default"), 0.1f);
    arms.SetAnimatorController(ThirdLookControllers::OfWeapon(name));
  }

  void Wear(const std::string& skin) {
    auto* const proportions = engine::Resources::Load<BoneProportionsData>("SkinProportions/" + skin);
    root.GetComponent<engine::ModelInstance>()->SetModel("Models/Fighters/" + skin);
    root.GetComponent<RetargetingLayer>()->SetRetargetingData(proportions);
    // The pointer itself serves as the flag, so a skin without proportions data switches it off.
    root.GetComponent<IKLayer>()->enableProccessGlobalOffsetsInternal = proportions;
  }

  void Shoot() {
    arms.SetBool("Ready", true);
    arms.SetTrigger("Shot");
    recoil.Play();
    // Stopping right after Play makes this a single shot; without it the recoil would go on as a
    // burst.
    recoil.Stop();
  }

  void Drive() {
    root.SetPosition(root.Position() + velocity * frameSeconds);
    // Smooths the local velocity independently of the frame rate. At 1/60 second 73% of the old
    // value stays: from rest, a speed of 4.5 gives 1.215 and then about 2.1. At 1/30 the factor is
    // 0.73 squared.
    _seen = Lerp(root.InverseTransformDirection(velocity), _seen, std::pow(0.73f, frameSeconds * 60));
    const float speed = engine::Vec2{_seen.x, _seen.z}.Length();
    legs.SetFloat("Speed", speed);
    // The pace doesn't fall below 1. A speed of 4.5 gives 1.5 when crouching, but 1 when standing,
    // as 4.5 / 6 is less than 1.
    legs.SetFloat("Pace", std::max(1.0f, speed / (isCrouching ? 3 : 6)));
    legs.SetFloat("DeltaX", _seen.x);
    legs.SetFloat("DeltaZ", _seen.z);
    legs.SetBool("IsMove", speed > 0.05f);
    legs.SetBool("Crouch", isCrouching);
    legs.SetBool("IsGrounded", isGrounded);
    const engine::AnimatorStateInfo state = legs.CurrentState(2);
    locomotion.SetMoveVector(_seen.x / 6, _seen.z / 6);
    // Whole loops are cut off, so 2.3 becomes 0.3. In other states the last value stays.
    if (state.IsName("Moving")) locomotion.moveNormalizedTime = engine::Repeat(state.normalizedTime, 1);
    turning.isProcessEqualizer = state.IsName("Idle") || state.IsName("IdleCrouch");
  }

  void Pass(
      float seconds, const std::function<void()>& afterEachFrame = [] {}) {
    // Runs whole frames, so a positive time shorter than a frame still gets one, and zero gets
    // none. Drive comes before the step so that the frame uses the current inputs.
    for (float time = 0; time < seconds; time += frameSeconds) {
      Drive();
      engine::FrameLoop::Step(frameSeconds);
      afterEachFrame();
    }
  }

 private:
  engine::Vec3 _seen;
};

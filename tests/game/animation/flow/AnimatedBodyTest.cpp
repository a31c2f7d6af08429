/*
 * Drives a fighter's body through walking, turning, aiming, firing, reloading and changing
 * weapons, and measures the resulting bones. Every test runs at three frame rates, because the
 * limits must hold however long a frame is. A test sets the velocity, the stance or an animator
 * parameter, lets time pass, and samples the pose through a callback or afterwards. The last two
 * tests compare whole bodies: one that is out of view with a twin, and one that lacks an animation
 * layer with a complete one.
 */
#include <gmock/gmock.h>

#include "engine/render/Camera.h"
#include "game/animation/weapon/Holds.h"
#include "tests/game/animation/flow/DrivenBody.h"

using namespace engine;

namespace {

constexpr const char* kHeldWeapons[] = {"OHCA_Fang",  "THCA_Timber", "HG_Sparrow",   "HG_Rhino",   "SMG_Wasp",
                                        "SMG_Ferret", "MG_Badger",   "MG_Heron",     "MG_Bison",   "SG_Boar",
                                        "SR_Lynx",    "SR_Osprey",   "SG_Hailstorm", "GG_Mammoth", "FL_Salamander",
                                        "HG_Adder",   "GL_Toad",     "RL_Parrot",    "Cannon",     "Samurai"};

// A fighter's body at several frame rates, which are the test's parameter.
struct AnimatedBody : testing::TestWithParam<int>, DrivenBody {
  AnimatedBody() {
    // The parameter is in frames per second, so 25 gives steps of 0.04 s.
    frameSeconds = 1.0f / static_cast<float>(GetParam());
    Hold("MG_Badger");
  }

  // How far the left hand's weapon point is from the weapon's grip, in metres.
  float OffGrip() const { return Distance(Part("CATRigLWeapons").Position(), Part("Grip_Left").Position()); }
  std::array<Vec3, 2> Feet() const { return {Part("LeftBall").Position(), Part("RightBall").Position()}; }

  // Returns the joint that turns fastest during this time, and its speed in degrees per second.
  std::pair<float, std::string> FastestJoint(float seconds) {
    std::vector<std::pair<const SceneObject*, Quat>> joints;
    for (const FlowBone& bone : core.sceletonData.sceletonBones) {
      // Takes the bones whose ID comes before LeftToes and leaves out the rest.
      if (bone.boneID < SceletonBoneID::LeftToes)
        joints.emplace_back(bone.boneTransform.Get(), bone.boneTransform->Rotation());
    }
    std::pair<float, std::string> fastest;
    Pass(seconds, [&] {
      for (auto& [joint, rotation] : joints) {
        // The exchange keeps the present rotation for the next frame. Dividing by the frame's
        // length makes the result comparable between frame rates.
        const float turn = Angle(std::exchange(rotation, joint->Rotation()), joint->Rotation()) / frameSeconds;
        if (turn > fastest.first) fastest = {turn, joint->Name()};
      }
    });
    return fastest;
  }
};
INSTANTIATE_TEST_SUITE_P(FramesASecond, AnimatedBody, testing::Values(25, 60, 144), testing::PrintToStringParamName());

}  // namespace

TEST_P(AnimatedBody, TheMuzzleFollowsTheLookAndTheLeftFistStaysOnTheGrip) {
  root.SetEulerAngles({0, 70, 0});
  // Counts through pairs of weapon and skin. For example, i = 3 is the second weapon, OHCA_Fang's
  // successor THCA_Timber, on the Juggernaut.
  for (size_t i = 0; i < 2 * std::size(kHeldWeapons); ++i) {
    const char *const name = kHeldWeapons[i / 2], *const skin = i % 2 ? "Juggernaut" : "Ranger";
    SCOPED_TRACE(skin);
    Hold(name);
    Wear(skin);
    // A weapon without a left grip still has its aim checked, and a blade only its grip.
    const bool hasGrip = FindBelow(*weapon, "Grip_Left"), isBlade = Holds::Of(name).isBlade;
    arms.SetBool("Ready", true);
    Pass(0.7f);
    for (const auto& [speed, crouches] : {std::pair{0.0f, false}, {6.0f, false}, {0.0f, true}, {2.0f, true}}) {
      velocity = root.Forward() * speed;
      isCrouching = crouches;
      Pass(0.3f);
      for (const float pitch : {-80.0f, -40.0f, 0.0f, 40.0f, 80.0f}) {
        core.SetUpDownRotation(pitch);
        // Only half a frame's time passes after the look jumps by 40 degrees, so the hands and the
        // muzzle must follow at once and not ease in.
        Pass(frameSeconds / 2);
        SCOPED_TRACE(Format("{0} at {1} degrees, {2} m/s, crouched: {3}", name, pitch, speed, crouches));
        EXPECT_LT(hasGrip ? OffGrip() : 0, 0.01f);
        if (isBlade) continue;
        // The right arm must not be fully bent. Otherwise the hand could not move back when the weapon recoils.
        EXPECT_GT(Distance(Part("CATRigRArm1").Position(), Part("CATRigRArmPalm").Position()), 0.1f);
        // The yaw of 70 degrees comes from the root and the pitch from the look.
        EXPECT_LT(Angle(Part("Dummy_target").Forward(), Quat::Euler(pitch, 70, 0) * Vec3::Forward()), 1);
      }
    }
    // Weapons with a bolt are left out here along with blades and those without a grip. For the
    // others the left hand must stay on the grip during the recoil too.
    if (!hasGrip || isBlade || Holds::Of(name).needsBolt) continue;
    float farthest = 0;
    for (const float pitch : {-80.0f, 0.0f, 80.0f}) {
      core.SetUpDownRotation(pitch);
      Shoot();
      Pass(0.1f, [&] { farthest = std::max(farthest, OffGrip()); });
    }
    EXPECT_LT(farthest, 0.01f) << name << " fires";
  }
}

TEST_P(AnimatedBody, HeTakesAGripThatIsFittedUnderTheBarrel) {
  Pass(0.5f);
  SceneObject& fitted = *Templates::Instantiate("Models/WeaponParts/Under_Grip", &Part("Dummy_attachment"));
  // The hand must be away from the new grip at first. Otherwise the checks below would pass
  // without his reaching for it.
  ASSERT_GT(Distance(Part("CATRigLWeapons").Position(), FindBelow(fitted, "Grip_Left")->Position()), 0.02f);
  arms.SetBool("Ready", true);
  for (const float pitch : {-80.0f, 0.0f, 80.0f}) {
    core.SetUpDownRotation(pitch);
    Pass(0.7f);
    // Searches below the fitted part, so that a grip of the same name elsewhere on the weapon does
    // not count.
    EXPECT_LT(Distance(Part("CATRigLWeapons").Position(), FindBelow(fitted, "Grip_Left")->Position()), 0.01f) << pitch;
  }
}

TEST_P(AnimatedBody, AFootOnTheGroundNeitherSlidesNorSinks) {
  const std::pair<float, bool> gaits[] = {{1.5f, false}, {3.3f, false}, {4.5f, false}, {7.5f, false}, {2.5f, true}};
  // The height of the ball of the foot when it stands on the ground. Contact and sinking are both
  // judged from it.
  constexpr float kBallAboveGround = 0.025f;
  const SceneObject& ball = Part("RightBall");
  for (const auto& [speed, crouches] : gaits) {
    for (const float way : {0.0f, 90.0f, 180.0f, 315.0f}) {
      velocity = Quat::Euler(0, way, 0) * Vec3::Forward() * speed;
      isCrouching = crouches;
      Pass(0.8f);
      std::vector<float> slides;
      float lowest = 1;
      Vec3 before = ball.Position();
      Pass(1.7f, [&] {
        const Vec3 now = ball.Position();
        lowest = std::min(lowest, now.y);
        // Both ends of the movement must be near the ground, so frames in which the foot lands or
        // lifts are less likely to count as sliding.
        if (std::max(now.y, before.y) < kBallAboveGround + 0.003f)
          slides.push_back(Distance(now, before) / frameSeconds);
        before = now;
      });
      SCOPED_TRACE(Format("{0} m/s towards {1}", speed, way));
      // No contact at all would leave no median to read.
      ASSERT_FALSE(slides.empty());
      std::ranges::sort(slides);
      // The median lets a few fast frames pass at the start and end of a contact, but not a foot
      // that slides for most of it.
      EXPECT_LT(slides[slides.size() / 2], 0.2f);
      EXPECT_GT(lowest, kBallAboveGround - 0.005f);
    }
  }
}

TEST_P(AnimatedBody, StrafingToAndFroHisFeetSlideLittle) {
  float slid = 0, seconds = 0;
  for (int turn = 0; turn < 30; ++turn) {
    // Even turns go left and odd ones right, so each pass begins with a full reversal of 4 m/s.
    velocity = Vec3::Right() * (turn % 2 ? 4.0f : -4.0f);
    auto before = Feet();
    // Varies the duration, so that the fighter turns in every phase of a step.
    Pass(0.5f + static_cast<float>(turn) / 60, [&] {
      for (const int i : {0, 1}) {
        // Skips a foot that was in the air in this frame or the last.
        if (std::max(Feet()[i].y, before[i].y) > 0.028f) continue;
        slid += Distance(Feet()[i], before[i]);
        seconds += frameSeconds;
      }
      before = Feet();
    });
  }
  // The average speed of a foot on the ground, with the time counted for each foot separately.
  // Without any contact this would be 0 / 0, which is not a number and fails the check.
  EXPECT_LT(slid / seconds, 1.5f);
}

TEST_P(AnimatedBody, ASmallTurnMovesNoFootAndALargeOneEndsInTwoSteps) {
  std::vector<bool> steps;
  turning.StepsEvent.Add(&root, [&](bool isSecond) { steps.push_back(isSecond); });
  // Turns to one side while standing and to the other while crouching.
  for (const float side : {1.0f, -1.0f}) {
    isCrouching = side < 0;
    Pass(1);
    const auto feet = Feet();
    const Vec3 muzzle = Part("Dummy_target").Forward();
    const Quat facing = root.Rotation();
    root.SetRotation(Quat::Euler(0, 20 * side, 0) * facing);
    Pass(0.5f);
    EXPECT_LT(Distance(Feet()[0], feet[0]) + Distance(Feet()[1], feet[1]), 0.002f);
    // Compares the directions on the ground plane, so only the yaw counts. The muzzle has turned
    // the full 20 degrees although the feet stood still.
    EXPECT_NEAR(SignedAngle(ProjectOnPlane(muzzle, Vec3::Up()),
                            ProjectOnPlane(Part("Dummy_target").Forward(), Vec3::Up()), Vec3::Up()),
                20 * side, 1);
    EXPECT_THAT(steps, testing::IsEmpty());

    const Quat turn = Quat::Euler(0, 90 * side, 0);
    // Starts from the first facing, so the 20 degrees are included: he turns 70 more and ends 90
    // from where his feet still point.
    root.SetRotation(turn * facing);
    float highest[2] = {};
    Pass(0.9f, [&] {
      for (const int i : {0, 1}) highest[i] = std::max(highest[i], Feet()[i].y - feet[i].y);
      // In every frame at least one foot is within 2 mm of its standing height, so he steps and
      // does not hop.
      EXPECT_LT(std::min(Feet()[0].y - feet[0].y, Feet()[1].y - feet[1].y), 0.002f);
    });
    // One event for each foot, in this order. The exchange empties the list for the turn to the
    // other side.
    EXPECT_THAT(std::exchange(steps, {}), testing::ElementsAre(false, true));
    for (const int i : {0, 1}) {
      EXPECT_GT(highest[i], 0.04f);
      // Turns the old footprints about the origin, which fits his own turn because he stands
      // there.
      EXPECT_LT(Distance(Feet()[i], turn * feet[i]), 0.005f);
    }
  }
}

TEST_P(AnimatedBody, NoJointJumpsInAnyAction) {
  std::string held;
  // Starts a state of the arms directly, without waiting for a transition.
  const auto play = [&](const char* state) { return [=, this] { arms.Play(state, 1, 0); }; };
  // Each action begins when the time of the last is over, even if its animation is not. The shot,
  // for instance, comes 0.6 s into the second reload. `held` is captured by reference, so the one
  // list serves all weapons.
  const struct {
    const char* name;
    float seconds;
    std::function<void()> act;
  } actions[] = {{"draw", 0.6f, [&] { Hold(held); }},
                 {"shoot", 1.3f, [&] { Shoot(); }},
                 {"reload", 2.4f, [&] { arms.SetTrigger("Reload"); }},
                 {"begin to reload", 0.6f, [&] { arms.SetTrigger("Reload"); }},
                 {"shoot meanwhile", 0.4f, [&] { Shoot(); }},
                 {"cut", 0.3f, play("Hit1")},
                 {"cut again meanwhile", 0.7f, play("QuickHit2")},
                 {"crouch", 0.5f, [&] { isCrouching = true; }},
                 {"rise", 0.5f, [&] { isCrouching = false; }},
                 {"put away", 0.3f, [&] { arms.SetTrigger("ChangeWeapon"); }},
                 {"heal", 1, [&] {
                    // This comes last because it takes the weapon away. Drawing the next one
                    // restores it.
                    SceneObject::DestroyNow(weapon.Get()),
                        arms.SetAnimatorController(ThirdLookControllers::OfBooster("Stim"));
                  }}};
  Pass(0.6f);
  for (const char* style :
       {"SMG_Wasp", "SG_Boar", "SR_Osprey", "HG_Sparrow", "FL_Salamander", "OHCA_Fang", "THCA_Timber"}) {
    held = style;
    for (const auto& [name, seconds, act] : actions) {
      act();
      const auto [turn, joint] = FastestJoint(seconds);
      // The limit of 1800 degrees a second is 72 degrees per frame at 25 frames per second and
      // 12.5 at 144.
      EXPECT_LT(turn, 1800) << style << ": " << name << ", " << joint;
    }
  }
}

TEST_P(AnimatedBody, TheMuzzleDoesNotLeapWhenAReloadBegins) {
  for (const char* name : kHeldWeapons) {
    if (Holds::Of(name).isBlade) continue;
    Hold(name);
    arms.SetBool("Ready", true);
    Pass(0.7f);
    arms.SetTrigger("Reload");
    const SceneObject& muzzle = Part("Dummy_target");
    // Taken after the trigger is set but before the next frame, so the first frame of the reload
    // is measured too.
    Vec3 before = muzzle.Position();
    float fastest = 0;
    Pass(0.5f, [&] {
      fastest = std::max(fastest, Distance(std::exchange(before, muzzle.Position()), muzzle.Position()) / frameSeconds);
    });
    // The limit is 6 cm per sixtieth of a second, or 3.6 m/s, at every frame rate.
    EXPECT_LT(fastest / 60, 0.06f) << name;
  }
}

TEST_P(AnimatedBody, WhoComesIntoViewStandsAsIfHeHadBeenSeenAllAlong) {
  SceneObject& eye = SceneObject::Create("Eye");
  eye.AddComponent<Camera>();
  DrivenBody twin;
  twin.legs.reach = 0;
  twin.frameSeconds = frameSeconds;
  twin.Hold("MG_Badger");
  // The actions add up: he is still running when he reloads, and crouches before he stops. Both
  // bodies get the same ones at the same time.
  const std::function<void(DrivenBody&)> actions[] = {[](DrivenBody& body) {
                                                        body.velocity = {0, 0, 5};
                                                      },
                                                      [](DrivenBody& body) { body.arms.SetTrigger("Reload"); },
                                                      [](DrivenBody& body) { body.isCrouching = true; },
                                                      [](DrivenBody& body) { body.velocity = {}; },
                                                      [](DrivenBody& body) {
                                                        body.root.SetEulerAngles({0, 70, 0});
                                                      },
                                                      [](DrivenBody& body) { body.core.SetUpDownRotation(-40); },
                                                      [](DrivenBody& body) { body.isCrouching = false; }};
  for (const auto& act : actions) {
    for (DrivenBody* const body : {static_cast<DrivenBody*>(this), &twin}) act(*body);
    for (int look = 0; look < 6; ++look) {
      eye.SetEulerAngles({0, 180, 0});
      for (float time = 0; time < 0.13f; time += frameSeconds) {
        // The eye looks away until the last frame of each look. At 25 frames per second that is
        // the fourth frame, which starts at 0.12 s. The pose must be right in this first visible
        // frame.
        if (time + frameSeconds >= 0.13f) eye.SetEulerAngles({});
        eye.SetPosition(root.Position() - Vec3::Forward() * 6);
        Drive();
        twin.Drive();
        // One step advances both bodies. Letting each pass its own time would step the shared loop
        // twice.
        FrameLoop::Step(frameSeconds);
      }
      for (size_t i = 0; i < core.sceletonData.sceletonBones.size(); ++i) {
        const SceneObject &own = *core.sceletonData.sceletonBones[i].boneTransform,
                          &same = *twin.core.sceletonData.sceletonBones[i].boneTransform;
        // Compares places in the world, so a difference in the distance covered would show up as
        // well as one in the pose.
        EXPECT_LT(Distance(own.Position(), same.Position()), 0.02f)
            << own.Name() << " after action " << &act - actions << ", look " << look;
      }
    }
  }
}

TEST_P(AnimatedBody, WithoutAnyOneOfTheLayersABoneStandsElsewhere) {
  // Returns a fighter's bone positions without the animation layer at the index `left`, or with all layers if it is -1.
  // The fighter has unusual proportions, crouches, turns, looks up and fires, so every layer has an effect.
  const auto bonesWithout = [&](int left) {
    DrivenBody body;
    body.frameSeconds = frameSeconds;
    body.core.SetEnabled(false);
    // Changes the list while the core is disabled, so the body does not run in between.
    if (left >= 0) body.core.animationFlowLayers[left] = nullptr;
    body.core.SetEnabled(true);
    body.Hold("SMG_Wasp");
    body.Wear("Juggernaut");
    body.isCrouching = true;
    body.core.SetUpDownRotation(-30);
    body.Pass(1);
    body.root.SetEulerAngles({0, 20, 0});
    // The same seed for every run, so that chance in the shot cannot make two bodies differ.
    Random::Seed(1);
    body.Shoot();
    // Short enough that the shot still shows in the pose.
    body.Pass(0.07f);
    std::vector<Vec3> places;
    for (const FlowBone& bone : body.core.sceletonData.sceletonBones) places.push_back(bone.boneTransform->Position());
    // Removes the body before the next one is made. Only the copied positions are kept.
    SceneObject::DestroyNow(&body.root);
    return places;
  };
  const std::vector<Vec3> whole = bonesWithout(-1);
  const auto farthestFrom = [&](const std::vector<Vec3>& places) {
    float farthest = 0;
    for (size_t i = 0; i < whole.size(); ++i) farthest = std::max(farthest, Distance(whole[i], places[i]));
    return farthest;
  };
  // Two complete bodies must agree to 0.1 mm. Only then does a difference of more than 1 cm below
  // come from the layer that was left out.
  ASSERT_LT(farthestFrom(bonesWithout(-1)), 1e-4f);
  for (int left = 0; left < std::ssize(core.animationFlowLayers); ++left) {
    EXPECT_GT(farthestFrom(bonesWithout(left)), 0.01f) << core.animationFlowLayers[left]->TypeName();
  }
}

/*
 * Animates a remote fighter at 25, 60 and 144 frames per second and checks his joints, feet and
 * gun. The tests set `yaw`, `pitch` and `velocity` or call the fighter, let time run with Pass,
 * and then read positions from the scene. Pass can also take a callback, with which they sample
 * the motion on the way. Speeds are divided by `frameSeconds`, so one limit serves all frame
 * rates.
 */
#include <gmock/gmock.h>

#include "game/toolbox/animation/LumenObjectAnimation.h"
#include "tests/game/battle/remote/RemotePlayerTest.h"

using namespace engine;

namespace {

// A remote player at several frame rates. The tests only call what a battle calls.
struct RealFighter : RemotePlayerTest, testing::WithParamInterface<int> {
  RealFighter() { frameSeconds = 1.0f / static_cast<float>(GetParam()); }

  void Stand(bool aims, bool crouches) {
    // Both states are set on each call, so none lingers from an earlier stance.
    fighter->SetPlayerMotionState(MotionStateType::AIM, aims, false);
    fighter->SetPlayerMotionState(MotionStateType::CROUCH, crouches, false);
  }
  SceneObject* OfWeapon(std::string_view name) const { return FindBelow(Weapon().WeaponView()->Owner(), name); }
  float OffGrip() const {
    const SceneObject* const grip = OfWeapon("Grip_Left");
    // A weapon without this grip counts as held perfectly, so it passes the check.
    return grip ? Distance(Part("CATRigLWeapons").Position(), grip->Position()) : 0;
  }
  std::array<Vec3, 2> Feet() const { return {Part("LeftBall").Position(), Part("RightBall").Position()}; }

  // Returns the highest angular speed of all joints during `seconds`, in degrees per second, and that joint's name.
  std::pair<float, std::string> FastestJoint(float seconds) {
    std::vector<TransformTracker> joints;
    for (const FlowBone& bone : fighter->GetComponent<AnimationFlowCore>()->sceletonData.sceletonBones) {
      // Only bones whose ids come before LeftToes in the enumeration are watched.
      if (bone.boneID < SceletonBoneID::LeftToes)
        joints.push_back({.targetTransform = bone.boneTransform, .recordRot = true});
    }
    const auto record = [&] { std::ranges::for_each(joints, &TransformTracker::recordFrame); };
    // One record before time runs gives the first frame something to be compared with.
    record();
    Pass(seconds, record);
    std::pair<float, std::string> fastest;
    for (const TransformTracker& joint : joints) {
      for (size_t i = 1; i < joint.rotDataList.size(); ++i) {
        const float turn = Angle(joint.rotDataList[i - 1], joint.rotDataList[i]) / frameSeconds;
        // If nothing turns, the result stays 0 with an empty name.
        if (turn > fastest.first) fastest = {turn, joint.targetTransform->Name()};
      }
    }
    return fastest;
  }
};
INSTANTIATE_TEST_SUITE_P(FramesASecond, RealFighter, testing::Values(25, 60, 144), testing::PrintToStringParamName());

}  // namespace

TEST_P(RealFighter, PointsEveryGunWhereHeLooksAndKeepsItsGrip) {
  yaw = 70;
  for (const int gun : kGuns) {
    Arm(gun);
    for (const auto& [speed, crouches] : {std::pair{0.0f, false}, {6.0f, false}, {2.0f, true}}) {
      velocity = Quat::Euler(0, yaw, 0) * Vec3::Forward() * speed;
      Stand(true, crouches);
      for (const float down : {-80.0f, 0.0f, 80.0f}) {
        pitch = down;
        Pass(0.7f);
        SCOPED_TRACE(Format("{0} at {1} degrees, {2} m/s", Weapon().SystemName, pitch, speed));
        EXPECT_LT(OffGrip(), 0.01f);
        EXPECT_LT(Angle(OfWeapon("Dummy_target")->Forward(), Quat::Euler(pitch, yaw, 0) * Vec3::Forward()), 1);
      }
    }
    // The next gun must be armed by a fighter who isn't moving.
    velocity = {};
  }
  EXPECT_THAT(Errors(), testing::IsEmpty());
}

TEST_P(RealFighter, HisPlantedFeetHoldTheGround) {
  Arm(kBadger);
  const float ground = Feet()[0].y;
  for (const auto& [speed, crouches] :
       {std::pair{1.5f, false}, {2.5f, false}, {4.5f, false}, {7.5f, false}, {2.5f, true}}) {
    for (const float way : {0.0f, 90.0f, 180.0f, 315.0f}) {
      velocity = Quat::Euler(0, way, 0) * Vec3::Forward() * speed;
      Stand(false, crouches);
      // The first second lets the gait settle before anything is measured.
      Pass(1);
      std::vector<float> slides;
      float lowest = 1;
      Vec3 before = Feet()[0];
      Pass(1.7f, [&] {
        const Vec3 now = Feet()[0];
        lowest = std::min(lowest, now.y);
        // The foot counts as planted only if it was within 3 mm of its standing height in both
        // frames, which leaves out lifting and landing.
        if (std::max(now.y, before.y) < ground + 0.003f) slides.push_back(Distance(now, before) / frameSeconds);
        before = now;
      });
      SCOPED_TRACE(Format("{0} m/s towards {1}, crouched: {2}", speed, way, crouches));
      // An empty list would mean that the foot never touched down, and the median below would read
      // past its end.
      ASSERT_FALSE(slides.empty());
      std::ranges::sort(slides);
      // The median forgives a few frames of sliding around touchdown.
      EXPECT_LT(slides[slides.size() / 2], 0.2f);
      EXPECT_GT(lowest, ground - 0.005f);
    }
  }
}

TEST_P(RealFighter, StepsRoundOnlyForALargeTurn) {
  Arm(kBadger);
  const auto feet = Feet();
  yaw = 20;
  Pass(0.5f);
  EXPECT_LT(Distance(Feet()[0], feet[0]) + Distance(Feet()[1], feet[1]), 0.002f);
  yaw = 90;
  Pass(1);
  // The rotation is about the world's origin, so this comparison needs him to stand there.
  for (const int i : {0, 1}) EXPECT_LT(Distance(Feet()[i], Quat::Euler(0, 90, 0) * feet[i]), 0.005f);
}

TEST_P(RealFighter, NoJointAndNoMuzzleLeapsWhateverHeIsTold) {
  // The actions hold this by reference, so they see the kit that each gun's round puts in.
  battle::KitDC kit;
  const auto shoot = [&] { fighter->PlayShotAnimation(Weapon().Type); };
  const auto reload = [&] { fighter->StartWeaponReloading(); };
  // The order matters. "begin to reload" gets only 0.5 of the 3 seconds that "reload" has, so that
  // "shoot meanwhile" falls into it; "rise" and "switch back" undo the actions before them.
  const struct {
    const char* name;
    float seconds;
    std::function<void()> act;
  } actions[] = {{"shoot", 1.5f, shoot},
                 {"reload", 3, reload},
                 {"begin to reload", 0.5f, reload},
                 {"shoot meanwhile", 1.5f, shoot},
                 {"crouch", 0.5f, [&] { Stand(false, true); }},
                 {"rise", 0.5f, [&] { Stand(false, false); }},
                 {"heal", 2.5f, [&] { fighter->LaunchBooster(); }},
                 {"switch away", 1.5f, [&] { fighter->SwitchWeaponTo(kit.Weapons->back().first, {}); }},
                 {"switch back", 1.5f, [&] { fighter->SwitchWeaponTo(kit.Weapons->front().first, {}); }}};
  for (const int gun : kGuns) {
    kit = KitOf({gun, kFang});
    Enter(kit);
    Spawn(kit.Weapons->front().first);
    Pass(1);
    for (const auto& [name, seconds, act] : actions) {
      act();
      const auto [turn, joint] = FastestJoint(seconds);
      // 1800 degrees per second is 72 degrees in one frame at 25 frames per second, but only 12.5
      // at 144.
      EXPECT_LT(turn, 1800) << Weapon().SystemName << ": " << name << ", " << joint;
    }
    Stand(true, false);
    Pass(1);
    reload();
    const SceneObject& muzzle = *OfWeapon("Dummy_target");
    Vec3 before = muzzle.Position();
    float fastest = 0;
    Pass(0.5f, [&] {
      // std::exchange hands out the last position while storing the current one for the next
      // frame.
      fastest = std::max(fastest, Distance(std::exchange(before, muzzle.Position()), muzzle.Position()) / frameSeconds);
    });
    // Dividing by 60 gives the way per sixtieth of a second whatever the frame rate, so the limit
    // is a speed of 3.6 m/s.
    EXPECT_LT(fastest / 60, 0.06f) << Weapon().SystemName;
  }
}

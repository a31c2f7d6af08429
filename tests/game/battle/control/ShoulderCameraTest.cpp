/*
 * Plays a battle with simulated keys, mouse and gyroscope and measures where the camera stands
 * relative to a point 1.5 above the player's position. SetUp starts the battle and spawns him, so
 * each test begins with a player in the field. WatchFrames steps the game and checks the camera
 * after every frame, while Run and FrameLoop::Step pass time without those checks. Several tests
 * note a distance or a view at the start and compare later ones with it.
 */
#include <random>

#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "engine/render/Visual.h"
#include "game/battle/views/items/BaseWeaponViewController.h"
#include "game/core/config/OptionsManager.h"
#include "tests/game/battle/ClientBattleTest.h"

using namespace engine;
using testing::IsEmpty;

namespace {

// The over-the-shoulder camera at 60 frames per second.
class ShoulderCamera : public ClientBattleTest {
 protected:
  // The shift binds before the or, so bits 0 and 29 are set.
  static constexpr int kSolid = 1 | 1 << 29;

  void SetUp() override {
    Console::Run("TopDownBody = true");
    Begin();
    SpawnMe();
  }
  static TopDownLocalPlayerLookController& Eyes() {
    // A cast to a reference throws std::bad_cast if the soldier has another kind of look
    // controller; it can't give null.
    return dynamic_cast<TopDownLocalPlayerLookController&>(*Me().SoldierController()->LookController());
  }
  static const SceneObject& Eye() { return Me().Camera()->Owner(); }
  static float CameraDistance() { return Distance(Eye().Position(), Me().WorldPosition() + Vec3{0, 1.5f, 0}); }
  // A small box instead of a point, so that a camera all but touching a surface counts as inside
  // too.
  static bool IsInWall() { return Physics::OverlapBox(Eye().Position(), Vec3::One() * 0.06f, {}, kSolid) != nullptr; }
  // Runs frames, and checks that the camera is never in a wall. It may jump towards the player, but may only move away
  // slowly.
  static void WatchFrames(float seconds, float farthestStep = 0.3f) {
    // Rounding keeps float error from losing a frame: 0.6 seconds gives 36 frames, and 1.0f / 60
    // gives one.
    for (int frame = RoundToInt(seconds * 60); frame > 0; --frame) {
      const float before = CameraDistance();
      FrameLoop::Step(1.0f / 60);
      ASSERT_FALSE(IsInWall()) << Format("{0} of one at {1}", Eye().Position(), Me().WorldPosition());
      // The difference is signed, so a jump towards him is negative and passes at any size. A
      // failed ASSERT leaves only this helper, so a caller that loops has to ask HasFatalFailure
      // itself.
      ASSERT_LT(CameraDistance() - before, farthestStep) << "it leaps back";
    }
  }
  // Adds a wall at `side`, in the player's local space.
  static SceneObject& Wall(const Vec3& side, const Vec3& size) {
    SceneObject& wall = SceneObject::Create("Wall");
    const SceneObject& body = Me().Body();
    // The body's rotation is applied to `side`, so {0, 1.5f, -1} is behind him whichever way he
    // faces. The wall stays until the caller destroys it.
    wall.SetPositionAndRotation(body.Position() + body.Rotation() * side, body.Rotation());
    wall.AddComponent<BoxCollider>().SetBox({}, size);
    return wall;
  }
  static Vec2 View() {
    const Vec3 angles = Eye().EulerAngles();
    // Pitch becomes signed, so 350 reads as -10. Yaw stays raw, and two yaws must be compared
    // through DeltaAngle.
    return {DeltaAngle(0, angles.x), angles.y};
  }
  static Vec2 OffsetFromCentre(const Vec3& point) {
    const Vec3 seen = Me().Camera()->WorldToViewport(point);
    return {seen.x - 0.5f, seen.y - 0.5f};
  }
};

}  // namespace

TEST_F(ShoulderCamera, NeverEntersAWallWhereverHeRuns) {
  // The fixed seed draws the same keys and turns in each run, so a failure can be repeated.
  std::minstd_rand dice(7);
  const auto upTo = [&](float most) { return most * static_cast<float>(dice() % 1000) * 0.001f; };
  for (int leg = 0; leg < 40 && !HasFatalFailure(); ++leg) {
    const char* const key = std::array{"w", "w", "a", "s", "d"}[dice() % 5];
    Devices::SimulateKey(key, true);
    // Braces evaluate from left to right, which keeps the order of the draws fixed. upTo(160) - 80
    // lies between -80 and just under 80, and the same turn is added in all 48 frames of a leg.
    const Vec2 turn{upTo(160) - 80, upTo(40) - 20};
    for (int frame = 0; frame < 48; ++frame) {
      Devices::SimulateMouse(Devices::MousePosition() + turn);
      WatchFrames(1.0f / 60);
    }
    Devices::SimulateKey(key, false);
  }
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(ShoulderCamera, ComesNearBeforeAWallAndGoesBackSoftly) {
  WatchFrames(0.5f);
  const float free = CameraDistance();
  EXPECT_GT(free, 2.5f);
  Devices::SimulateKey("w", true);
  WatchFrames(0.5f);
  EXPECT_NEAR(CameraDistance(), free, 0.3f) << "walking is seen from where standing was";
  Devices::SimulateKey("w", false);
  WatchFrames(0.5f);

  struct Case {
    const char* what;
    Vec3 side, size;
    float nearest, farthest;  // distance of the camera from the player's head
  };
  // The wall behind has its near face 0.9 away, 1 less half its thickness, so the camera must come
  // within 1.3. Walls beside and ahead must not pull it nearer than 2.
  for (const Case& wall :
       {Case{"behind", {0, 1.5f, -1}, {8, 6, 0.2f}, 0, 1.3f}, Case{"beside", {0.55f, 1.5f, 0}, {0.2f, 6, 8}, 2, 4},
        Case{"above", {0, 2.2f, 0}, {8, 0.2f, 8}, 0, 4}, Case{"ahead", {0, 1.5f, 0.5f}, {8, 6, 0.2f}, 2, 4}}) {
    SCOPED_TRACE(wall.what);
    SceneObject& object = Wall(wall.side, wall.size);
    WatchFrames(1);
    EXPECT_GE(CameraDistance(), wall.nearest);
    EXPECT_LE(CameraDistance(), wall.farthest);
    SceneObject::Destroy(&object);
    // Three seconds bring it back to the free distance, from which the next wall must start too.
    WatchFrames(3);
    EXPECT_NEAR(CameraDistance(), free, 0.05f);
  }
}

TEST_F(ShoulderCamera, GoesToASightAndBack) {
  BaseWeaponViewController& view = *MyWeapon().WeaponView();
  const Vec3 target = kHome + Vec3{12, 1.5f, 0};
  LookAt(target);
  const Vec3 shoulder = Eye().Position();
  const auto aim = [](bool isOn) { Devices::SimulateMouseButton(MouseButton::Right, isOn); };
  aim(true);
  WatchFrames(0.6f);
  EXPECT_GT(CameraDistance(), 1) << "without an optic it stays behind him";
  aim(false);
  WatchFrames(0.6f);

  ASSERT_TRUE(view.Attach("Optic_Dot", WeaponPartType::OPTIC));
  LookAt(target);
  // Leaving the sight takes the camera back faster than the default step of 0.3 a frame allows.
  constexpr float kStepOfZoom = 0.5f;
  aim(true);
  WatchFrames(0.8f, kStepOfZoom);
  EXPECT_LT(CameraDistance(), 0.4f);
  EXPECT_LT(OffsetFromCentre(view.AimTarget()->Position()).Length(), 0.01f);
  EXPECT_LT(OffsetFromCentre(target).Length(), 0.05f) << "he aims at what he aimed at";
  aim(false);
  WatchFrames(1, kStepOfZoom);
  EXPECT_LT(Distance(Eye().Position(), shoulder), 0.1f);
  EXPECT_LT(OffsetFromCentre(target).Length(), 0.01f);
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(ShoulderCamera, LeavesTheSightWhateverHisHandsDo) {
  Spawn(Enemy(), kHome + Vec3{8, 0, 0});
  const auto aim = [](bool isOn) { Devices::SimulateMouseButton(MouseButton::Right, isOn); };
  Run(0.5f);
  const float behind = CameraDistance();
  const auto isSeen = [] {
    return std::ranges::any_of(Me().Body().GetComponents<Visual>(), &Visual::IsEnabled) &&
           MyWeapon().WeaponView()->VisualState();
  };
  bool isScope = false;  // alternates between the scope and the dot sight
  // `isScope` flips before its first use, so the first round has the scope. In this order "r",
  // "2", "g", "q" and "death" each come once with either optic, and "space" comes with the scope
  // only.
  for (const char* key : {"r", "2", "g", "q", "space", "death", "2", "r", "q", "g", "death"}) {
    SCOPED_TRACE(key);
    isScope = !isScope;
    ASSERT_TRUE(MyWeapon().WeaponView()->Attach(isScope ? "Optic_Scope" : "Optic_Dot", WeaponPartType::OPTIC));
    FireOnce();
    aim(true);
    WatchFrames(0.5f, 1);
    EXPECT_LT(CameraDistance(), 0.4f);
    // Through the scope his body or weapon must be hidden; with the dot sight both must show.
    EXPECT_NE(isSeen(), isScope);
    if (std::string_view(key) == "death") {
      LetKill(Enemy(), Me());
      ASSERT_TRUE(Await([] { return !Me().IsDead(); }, 30));
    } else {
      // The right button is still held here, so the action interrupts aiming.
      Press(key);
      WatchFrames(1, 1);
    }
    aim(false);
    Run(1);
    Press("1");
    Run(2);
    EXPECT_NEAR(CameraDistance(), behind, 0.1f);
    EXPECT_TRUE(isSeen());
  }
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(ShoulderCamera, AGyroscopeTurnsItALittle) {
  Devices::SimulateGyroscope({});
  OptionsManager::UseGyroForAimingAssistance.Set(true);
  WatchFrames(0.5f);
  const Vec2 still = View();
  const auto turned = [&] { return Vec2{View().x - still.x, DeltaAngle(still.y, View().y)}; };
  const auto turn = [](float rate, int frames) {
    Devices::SimulateGyroscope({0, rate, 0});
    for (int frame = 0; frame < frames; ++frame) FrameLoop::Step(1.0f / 60);
  };
  turn(0.005f, 10);
  EXPECT_NEAR(turned().y, 0, 0.01f);
  turn(0.5f, 10);
  EXPECT_NEAR(turned().y, -0.75f, 0.03f);
  // Ten frames gave 0.75 degrees, so 70 would give 5.25 if nothing held it. Staying at 3 shows the
  // limit of the gyroscope's turn.
  turn(0.5f, 60);
  EXPECT_NEAR(turned().y, -3, 0.1f);
  EXPECT_NEAR(turned().x, 0, 0.05f);
}

TEST_F(ShoulderCamera, ItsPitchStaysWithinItsLimits) {
  // 370 comes back as 10 by a full circle. 200 must stop at the upper limit, 130, and not be read
  // as -160, which would end at the lower one, -10.
  for (const auto& [pitch, then] : {std::pair{370.0f, 10.0f}, {200.0f, 130.0f}, {-40.0f, -10.0f}, {60.0f, 60.0f}}) {
    Eyes().ResetRotation(0, pitch);
    FrameLoop::Step(1.0f / 60);
    EXPECT_NEAR(Eyes().Y(), then, 0.01f);
  }
}

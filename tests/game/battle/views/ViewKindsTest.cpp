/*
 * Checks the views and helpers that behave differently from an ordinary weapon in hand, such as
 * lasers, skins, weapon pairs, launchers, scopes and tracers. Tests that need a real model get it
 * from Take, while others describe a tiny object in JSON and let Make build it. Skins come from
 * MakeTestSkin, which is registered before the tests start and answers when a view attaches a skin
 * by name. Views and zoom are then driven through their public calls, and the tests look at the
 * resulting scene: parents, active flags, layers and materials.
 */
#include "engine/animation/AnimatorController.h"
#include "engine/effects/ParticleSystem.h"
#include "engine/json/Json.h"
#include "engine/physics/Collider.h"
#include "engine/render/LineRenderer.h"
#include "engine/scene/FindBelow.h"
#include "game/animation/states/WaitForAnimatorState.h"
#include "game/assets/RenderController.h"
#include "game/battle/contracts/ICharacterContainer.h"
#include "game/battle/control/view/CameraZoomController.h"
#include "game/battle/control/view/WeaponShakeController.h"
#include "game/battle/views/items/ThirdLookWeaponViewController.h"
#include "game/battle/views/items/parts/EmissionMaterialAsset.h"
#include "game/battle/views/items/parts/WeaponSkinDataAsset.h"
#include "game/core/config/Configuration.h"
#include "game/toolbox/animation/AnimatorStateHelpers.h"
#include "game/toolbox/effects/FreeTracers.h"
#include "game/toolbox/weapons/WeaponPoseHelpers.h"
#include "tests/game/battle/views/OwnWeapons.h"

using namespace engine;

namespace {

// Adds to the fixture a way to build an object from JSON. The text is read as a template and the
// test gets a clone of it, so the tests can name just the components they need.
struct ViewKinds : OwnWeapons {
  static SceneObject& Make(std::string_view json) { return SceneObject::Clone(*Templates::Read(json, "Thing")); }
};

// A character reduced to two hands. Root is the right hand, so whatever a view should find on the
// character has to be created below that object.
struct TwoHands : ICharacterContainer {
  SceneObject &left = SceneObject::Create("Left"), &right = SceneObject::Create("Right");
  SceneObject* LeftHandContainer() const override { return &left; }
  SceneObject* RightHandContainer() const override { return &right; }
  SceneObject* Root() const override { return &right; }
};

// Replaces the skin files that artists would create.
Object* MakeTestSkin(std::string_view path, const ClassInfo&) {
  // Created on the first call and never deleted, so repeated requests get the same objects and a
  // view may hold them beyond one test.
  static auto& plain = *new Material;
  static auto& tiled = *new WeaponSkinDataAsset;
  static auto& glowing = *new EmissionMaterialAsset(FromJson<EmissionMaterialAsset>(R"({"emissionEnabled": true})"));
  tiled.material = &plain;
  tiled.tilling = {3, 3};
  // The path is the weapon's name, a slash and the name given to Attach: "TestTiled" on MG_Badger
  // arrives as "MG_Badger/TestTiled".
  if (path == "MG_Badger/TestTiled") return &tiled;
  // Null tells the caller that this maker has no such skin.
  return path == "MG_Badger/TestGlowing" ? &glowing : nullptr;
}
// The variable exists so that the registration runs during static initialisation, before a test
// asks for a skin.
[[maybe_unused]] const bool areTestSkinsKnown = AssetManager::AddMaker(AssetGroupType::WeaponMaterial, &MakeTestSkin);

}  // namespace

TEST_F(ViewKinds, ALasersDotLiesWhereHeLooksAndOthersSeeItsBeam) {
  // The wall is wide enough for the steepest look below: 60 degrees up at a distance of 10 is
  // about 17 units above eye level.
  SceneObject::Create("Wall").AddComponent<BoxCollider>().SetBox({0, 0, 10.5f}, {100, 100, 1});
  SceneObject& camera = ears.Owner();
  for (const KnownWeapon& weapon : kKnownWeapons) {
    WeaponViewController& view = Take(weapon.name);
    // Attach gives null for a weapon that cannot take the laser, and such a weapon is passed over.
    if (view.Attach("Under_Laser", WeaponPartType::UNDERBARREL, 8)) {
      // Looked up after Attach, since the dot comes with the laser part.
      const SceneObject& dot = *FindBelow(view.Owner(), "Dot");
      // A negative pitch looks up. The last case also aims, to show that the dot follows the
      // camera in that pose too.
      for (const auto& [pitch, aims] : {std::pair{0.0f, false}, {-60.0f, false}, {20.0f, true}}) {
        camera.SetLocalEulerAngles({pitch, 0, 0});
        view.Aim(aims);
        // Gives the change of pose time to finish before the dot is measured.
        FrameLoop::Run(0.4f);
        EXPECT_TRUE(dot.IsActive() && dot.Layer() == 0 && dot.GetComponent<ParticleSystem>()->ParticleCount() == 1);
        // Compares the direction from the camera to the dot with the direction of the look, so the
        // distance to the wall does not matter.
        EXPECT_LT(Angle(dot.Position() - camera.Position(), camera.Forward()), 0.7f) << weapon.name << " " << pitch;
      }
      // The player sees the dot and not the beam. For the weapon of somebody else, below, it is
      // the other way round.
      EXPECT_FALSE(FindBelow(view.Owner(), "Ray")->IsActive());
      if (view.Attach("Optic_Dot", WeaponPartType::OPTIC, 8)) {
        FrameLoop::Run(0.1f);
        EXPECT_FALSE(dot.IsActive()) << "through a sight";
        // Taking the optic off has to bring the dot back, so hiding it must not be final.
        view.Dettach(WeaponPartType::OPTIC);
        FrameLoop::Run(0.1f);
        EXPECT_TRUE(dot.IsActive()) << "without it again";
      }
    }
    Drop(view);
  }
  BaseWeaponViewController& others =
      *PersonModelLoader::LoadWeapon("MG_Badger", WeaponType::MACHINE_GUN, nullptr, 10).view;
  others.ShowWeapon({});
  others.Attach("Under_Laser", WeaponPartType::UNDERBARREL, 10);
  FrameLoop::Run(0.1f);
  EXPECT_TRUE(FindBelow(others.Owner(), "Ray")->IsActive());
  EXPECT_FALSE(FindBelow(others.Owner(), "Dot")->IsActive());
}

TEST_F(ViewKinds, ASkinOfMaterialsIsTiledOnThePaintedPartsOrGlows) {
  WeaponViewController& view = Take("MG_Badger");
  const Ref<Visual> painted = view.renderController->All().back(), other = view.renderController->All().front();
  // The next step renames the owner of one renderer. If both shared an owner, the other would
  // count as painted too.
  ASSERT_NE(&painted->Owner(), &other->Owner());
  const Material* const own = other->SharedMaterial();
  // Has to happen before Attach: the name decides which parts get the skin's tiling.
  painted->Owner().SetName("paintpart_1");
  view.Attach("TestTiled", WeaponPartType::SKIN);
  FrameLoop::Run(0.1f);
  EXPECT_EQ(painted->SharedMaterial()->MainTextureScale(), (Vec2{3, 3}));
  EXPECT_EQ(other->SharedMaterial()->MainTextureScale(), (Vec2{1, 1}));
  // The other part takes the skin's material as well, but without the tiling of 3.
  EXPECT_NE(other->SharedMaterial(), own);

  // The next player who gets the model from the pool does not have this skin.
  view.AddToPool();
  FrameLoop::Run(0.1f);
  // The very same material object must return, not merely one that looks alike.
  EXPECT_EQ(view.renderController->All().front()->SharedMaterial(), own);

  view.Attach("TestGlowing", WeaponPartType::SKIN);
  FrameLoop::Run(1);
  // The glow gains 6 in its first 60 frames, so after one second it is well above 4, while a
  // material that does not glow stays below.
  EXPECT_GT(view.renderController->All().front()->SharedMaterial()->GetFloat("_EmissionPower"), 4);
}

TEST_F(ViewKinds, APairOfWeaponsGoesToBothHandsAndBackToThePoolAsOne) {
  auto& pair = *Make(R"({"DoubleHandedWeaponViewController": {"leftHandView": "Left", "slotController": "self"},
    "WeaponSlotController": {}, "children": [{"name": "Left",
      "ThirdLookWeaponViewController": {"thirdLookTransformVersion": {"position": [0, 0, 1]}}}]})")
                    .GetComponent<DoubleHandedWeaponViewController>();
  // Taken before the pair is attached, because afterwards the left weapon hangs on the other hand
  // and is no longer a child of the pair.
  SceneObject& left = pair.Owner().Child(0);
  const TwoHands hands;
  pair.OnAttachToCharacter(hands);
  pair.ShowWeapon({});
  EXPECT_TRUE(pair.Owner().Parent() == &hands.right && left.Parent() == &hands.left && pair.VisualState());
  // The left weapon takes its place in the hand from its own thirdLookTransformVersion.
  EXPECT_EQ(left.LocalPosition(), (Vec3{0, 0, 1}));
  pair.HideWeapon({});
  // The left weapon is not below the pair now, so switching off the pair's object alone would
  // leave it visible.
  EXPECT_FALSE(left.IsActive());
  pair.AddToPool();
  // Back under its pair, the left weapon travels with it when the pooled object is moved or taken
  // again.
  EXPECT_EQ(left.Parent(), &pair.Owner());
}

TEST_F(ViewKinds, AWeaponsConstraintFindsItsBoneOnWhoeverTakesIt) {
  auto& view = *Make(R"({"ThirdLookWeaponViewController": {"constraint": "Dummy_sling"}, "children": [
    {"name": "Dummy_sling", "active": false, "ConstraintBindDeferred": {"constraintTargetPath": "Shoulder"}}]})")
                    .GetComponent<ThirdLookWeaponViewController>();
  const TwoHands hands;
  // Must exist before the view is attached, since "Shoulder" is searched for on the character at
  // that moment.
  const SceneObject& shoulder = SceneObject::Create("Shoulder", hands.Root());
  view.OnAttachToCharacter(hands);
  EXPECT_EQ(view.constraint->Bind(), &shoulder);
  // The view reports the constraint's weight and transform, so that animation can drive them
  // although the object starts inactive.
  EXPECT_EQ(view.GetAnimationProperties().at(0).propertyName, "Weight");
  EXPECT_THAT(view.GetAnimationTransforms(), testing::ElementsAre(&view.constraint->Owner()));
}

TEST_F(ViewKinds, ALaunchersLineIsSeenOnlyWhereTheServerAllowsIt) {
  auto& launcher = *Make(R"({"Animator": {}, "GrenadeLauncherWeaponViewController": {"lrComp": "Line", "lrLayer": 8},
    "children": [{"name": "Line", "LineRenderer": {}}]})")
                        .GetComponent<GrenadeLauncherWeaponViewController>();
  const SceneObject& line = launcher.Owner().Child(0);
  // Starting with false and going on to true also shows that a line once hidden can come back.
  for (const bool isAllowed : {false, true}) {
    Configuration::ShowLineRendererForGrenadeLaunchers = isAllowed;
    launcher.UpdateLaunchTrajectoryLineRendererMaterial();
    EXPECT_EQ(line.IsActive(), isAllowed);
  }
  // The layer comes from lrLayer in the JSON above.
  EXPECT_EQ(line.Layer(), 8);
  launcher.OnSendToPool();
  // Asks for the line's own flag. IsActive would also be false if just a parent were switched off.
  EXPECT_FALSE(line.IsActiveSelf());
}

TEST_F(ViewKinds, FromBehindAScopeComesAtOnceAndAnotherOpticOnlyTakesTheCrosshair) {
  auto& zoom = *Make(R"({"TopDownCameraZoomController": {"zoomFovCurve": [0, 0, 1, 1, 1, 1, 1, 1]}})")
                    .GetComponent<CameraZoomController>();
  zoom.Init(weaponCamera.Owner());
  ZoomOverlay overlay;
  // Keeps the latest overlay that the zoom has announced, for the checks in the loop.
  zoom.OnZoomOverlay.Add(&log, [&](const ZoomOverlay& shown) { overlay = shown; });
  BaseWeaponViewController& view = Take("SR_Lynx");
  const ZoomWeapon weapon{&view, view.WeaponType, 0, 4, 200, 150};
  // Read before aiming, as the reference for the zoomed view: a zoom of 4 must end at a quarter of
  // it.
  const float hip = zoom.MainCameraFOVValue();
  for (const bool isScope : {true, false}) {
    ASSERT_TRUE(view.Attach(isScope ? "Optic_Scope" : "Optic_Dot", WeaponPartType::OPTIC));
    zoom.SetAimInput(true, weapon, false);
    // No frame has run since SetAimInput, so the overlay and the weapon camera must already have
    // changed. A scope hides the weapon, another optic leaves it in view, and both remove the
    // crosshair.
    EXPECT_EQ(overlay.isSniperZoom, isScope);
    EXPECT_EQ(weaponCamera.Owner().IsActive(), !isScope);
    EXPECT_FALSE(overlay.isCrosshairShown);
    // The zoom is not advanced by the frame loop here. The condition does it once after each frame
    // and then looks at the state.
    TimeUntil([&] { return zoom.ProcessZoom(), zoom.zoomState() == ZoomState::ZoomedIn; });
    EXPECT_FLOAT_EQ(zoom.MainCameraFOVValue(), hip / 4);
    // Has to undo the scope's overlay at once, which also gives the second optic a fresh start.
    zoom.Kill();
    EXPECT_TRUE(overlay.isCrosshairShown && weaponCamera.Owner().IsActive());
  }
}

TEST_F(ViewKinds, AFlashOfShapesShowsOneOfItsRangeAndANewShotProlongsIt) {
  // First and last are both 1, so the choice among the shapes has one possible result, "B".
  const SceneObject& effect = *Templates::Read(R"({"MuzzleEffectMesh": {"meshes": ["A", "B"], "muzzleEffectFirst": 1,
    "muzzleEffectLast": 1}, "children": [{"name": "A"}, {"name": "B"}]})",
                                               "Flash");
  MuzzleEffectsPool pool;
  SceneObject& muzzle = SceneObject::Create("Muzzle");
  pool.Play(effect, &muzzle, 0);
  // The instance from the first shot. The test keeps watching it, so the second shot must prolong
  // this flash.
  const SceneObject& flash = muzzle.Child(0);
  EXPECT_TRUE(!flash.Child(0).IsActive() && flash.Child(1).IsActive());
  FrameLoop::Run(0.04f);
  pool.Play(effect, &muzzle, 0);
  // The flash lasts 0.05 s from the second shot, about 0.067 s with the extra frame. Counted from
  // the first shot, only 0.01 s would be left and it would vanish too early for the tolerance.
  EXPECT_NEAR(TimeUntil([&] { return !flash.IsActive(); }), 0.05f + frame, 1.1f * frame);
}

TEST_F(ViewKinds, AFreeBulletWaitsThreeFramesAndStopsOnItsTarget) {
  auto& bullet = *Make(R"({"BulletTracer": {"movementSpeed": 60}})").GetComponent<BulletTracer>();
  bullet.Play({}, {0, 0, 9.5f});
  // At 60 units per second the bullet moves one unit a frame. The distance of 9.5 takes ten
  // frames, the last one cut short at the target, and three frames of waiting make 13.
  EXPECT_NEAR(TimeUntil([&] { return bullet.Owner().Position().z == 9.5f; }), 13 * frame, frame / 2);
  // The bullet lives for 2 s from its first movement, and ten of those frames were spent in
  // flight.
  EXPECT_NEAR(TimeUntil([&] { return !bullet.Owner().IsActive(); }), 2 - 10 * frame, 2 * frame);
}

TEST_F(ViewKinds, ACurveKicksTheWeaponAtItsOwnSpeedAndATweenerGoesAndComesBack) {
  auto& kick = *eyes.GetComponent<WeaponShakeController>();
  TargetAnimationCurve curve;
  curve.Curve = Curve::Linear(0, 0, 0.2f, 1);
  curve.CurveSpeed = 2;
  kick.ShakeWithCurve(curve);
  // The shake is advanced by hand after each frame, since the loop does not call CustomUpdate.
  for (int i = 0; i < 20; ++i) FrameLoop::Step(frame), kick.CustomUpdate();
  EXPECT_NEAR(kick.ShakePosition().z, -0.02f, 0.004f);

  auto& tweener = container.AddComponent<WeaponZoomTweener>();
  for (const bool isForward : {true, false}) {
    tweener.Setup(isForward, Vec3::Up(), {}, 4);
    // The flag doubles as the expected height, 1 on the way out and 0 on the way back. A speed of
    // 4 covers the way in a quarter of a second, and the exact comparison demands that the tweener
    // lands on its end.
    EXPECT_NEAR(TimeUntil([&] { return container.LocalPosition().y == isForward; }), 0.25f, 2 * frame);
  }
}

TEST_F(ViewKinds, TheWaitsEndAsAStateIsApproachedOrReached) {
  WeaponViewController& view = Take("MG_Badger");
  const Ref<Animator> animator = view.animator();
  std::vector<std::string> ended;
  // The coroutine gets its data as parameters and captures nothing, because captures would live in
  // the lambda and not in the coroutine's own frame. `ended` is a reference and must outlive the
  // frames run below.
  const auto note = [](WaitUntil wait, const char* name, std::vector<std::string>& ended) -> Routine {
    co_await wait;
    ended.push_back(name);
  };
  view.StartRoutine(note(WaitForCurrentAnimatorState("Reload", animator), "current", ended));
  view.StartRoutine(note(WaitForNextAnimatorState("Reload", animator), "next", ended));
  view.StartRoutine(note(WaitForAnimatorState("Reload", animator, 0), "either", ended));
  // Neither state is entered during this reload, so this routine must add nothing to the list.
  view.StartRoutine(note(WaitForAnimatorStates(animator, 0, {"Away", "Inspect"}), "never", ended));
  view.Reload(2000, false, 0);
  FrameLoop::Run(0.5f);
  // While the blend into "Reload" runs, that is the next state, which ends two of the waits. It
  // becomes the current state once the blend is over, which ends the third.
  EXPECT_THAT(ended, testing::ElementsAre("next", "either", "current"));
}

TEST_F(ViewKinds, AnIdleBeginsAnewThreeTimesInTenAndAMaskKnowsOnlyItsStates) {
  auto controller = FromJson<AnimatorController>(R"({"layers": [{"states": [{"name": "Other"}, {"name": "IDLE_0"},
    {"name": "Tape", "behaviours": [{"class": "TapeIdleController"}]}]}]})");
  Animator& animator = SceneObject::Create("Idler").AddComponent<Animator>();
  animator.SetController(&controller);
  // A fixed seed makes the count the same on each run.
  Random::Seed(1);
  int restarts = 0;
  for (int i = 0; i < 300; ++i) {
    // Each round enters "Tape" and then leaves it for "Other", which gives the behaviour on "Tape"
    // one chance to start the idle.
    for (const char* state : {"Tape", "Other"}) animator.Play(state, 0, 0), animator.Update(0.1f);
    animator.Update(0.1f);
    restarts += animator.CurrentState(0).IsName("IDLE_0");
  }
  // Three in ten of 300 rounds are 90. The standard deviation is about 8, so 25 allows roughly
  // three of them.
  EXPECT_NEAR(restarts, 90, 25);
  // The controller is a local variable, and the animator in the scene must not keep pointing to it
  // after the test.
  animator.SetController(nullptr);

  const auto mask = FromJson<AnimatorStateMaskData>(R"({"stateMasks": [{"StateName": "Tape", "IsActive": false}]})");
  // A state that the mask does not list counts as active.
  EXPECT_TRUE(!mask.GetActiveState("Tape") && mask.GetActiveState("Other"));
}

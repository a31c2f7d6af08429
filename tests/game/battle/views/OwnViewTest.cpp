/*
 * Checks what a player sees of his own weapon, and the marks that shots leave in the world.
 * OwnView joins the zoom, walk and kick controllers in a component that places the weapon's
 * container anew in each frame, so tests need only change the input, run frames and measure. Most
 * of its tests take a weapon, act with it and project its sights or bones through the weapon
 * camera. The tests of tracers, sparks and decals use the plain OwnWeapons fixture and drive the
 * managers directly.
 */
#include "engine/effects/ParticleSystem.h"
#include "engine/model/ModelInstance.h"
#include "game/animation/flow/RecoilAnimation.h"
#include "game/battle/config/WeaponsConfig.h"
#include "game/battle/control/view/CameraExternalShakeController.h"
#include "game/battle/control/view/CameraWalkController.h"
#include "game/battle/control/view/CameraZoomController.h"
#include "game/battle/control/view/CustomShakeController.h"
#include "game/battle/control/view/WeaponShakeController.h"
#include "game/battle/world/effects/DecalManager.h"
#include "game/battle/world/effects/TracerManager.h"
#include "game/core/config/Configuration.h"
#include "game/core/config/OptionsManager.h"
#include "tests/game/battle/views/OwnWeapons.h"

using namespace engine;

namespace {

// Calls `compose` in each frame. The function moves the camera and the weapon, like the look controller in a battle.
struct ViewComposer : Component {
  void OnFrame() override { compose(); }
  std::function<void()> compose;
};

struct OwnView : OwnWeapons {
  OwnView() {
    weaponCamera.SetAspect(1280 / 720.0f);
    zoom.Init(weaponCamera.Owner());
    walk.InitCurves();
    kick.Init(eyes.GetComponent<RecoilAnimation>());
    kick.enableShakeWithRecoilAnimation = true;
    eyes.AddComponent<ViewComposer>().compose = [this] {
      // The controllers advance first and their results are read afterwards, so the camera and the
      // container show the state of the same frame.
      zoom.ProcessZoom();
      walk.UpdateController(motion);
      kick.CustomUpdate();
      weaponCamera.fieldOfView = zoom.WeaponCameraFOVValue();
      // Kick, walk and zoom each add their own offset. The rotation below comes from the walk
      // alone.
      container.SetLocalPosition(kick.ShakePosition() + walk.CurrentPosition() + zoom.WeaponCorrectionPosition());
      container.SetLocalRotation(walk.CurrentRotation());
    };
  }

  // Three parties must agree on whether the player aims: the weapon's animation, the walk, which
  // is damped to a fifth, and the zoom. Changing only one would move the sight away from the
  // middle.
  void Aim(WeaponViewController& view, bool isOn) {
    view.Aim(isOn);
    motion.isZoomed = isOn;
    motion.cameraEffectMultiplier = isOn ? 0.2f : 1;
    zoom.SetAimInput(isOn, ZoomWeapon{&view, view.WeaponType, 0, 1, 200, 150}, false);
  }
  // The viewport runs from 0 to 1 with its middle at 0.5, and is scaled here to 1280 by 720. A
  // sight seen at 0.51 and 0.5 is 12.8 pixels off.
  float PixelsOffTheMiddle(const SceneObject& sight) const {
    const Vec3 seen = weaponCamera.WorldToViewport(sight.Position());
    return Vec2{(seen.x - 0.5f) * 1280, (seen.y - 0.5f) * 720}.Length();
  }
  // Whether a shoulder is in view, where the arms' meshes end.
  bool SeesAShoulder(const WeaponViewController& view) const {
    return std::ranges::any_of(std::array{"HandLArm1", "HandRArm1"}, [&](const char* bone) {
      return weaponCamera.Sees({view.GetComponent<ModelInstance>()->FindNode(bone)->Position(), Vec3::One() * 0.05f});
    });
  }

  // These references are bound before the constructor's body runs, although they stand below it.
  // The base fixture must already have put the components on eyes.
  CameraZoomController& zoom = *eyes.GetComponent<CameraZoomController>();
  CameraWalkController& walk = *eyes.GetComponent<CameraWalkController>();
  WeaponShakeController& kick = *eyes.GetComponent<WeaponShakeController>();
  CameraWalkController::Motion motion;
};

using ShotMarks = OwnWeapons;

}  // namespace

TEST_F(OwnView, EverySightStandsInTheMiddleAndIsBackSoonAfterABurst) {
  for (const KnownWeapon& weapon : kKnownWeapons) {
    WeaponViewController& view = Take(weapon.name);
    eyes.GetComponent<RecoilAnimation>()->Init(
        WeaponsConfig::Instance().GetFirstLookRecoilData(weapon.name, weapon.type), 0.1f);
    // A gun that needs its bolt after a shot fires once and gets 900 milliseconds for it; the
    // others fire a burst of 7, one shot each 100 milliseconds.
    const int shotMSec = view.needBoltAfterShot ? 900 : 100;
    for (const std::string optic : {"", "Optic_Dot", "Optic_Holo", "Optic_Scope"}) {
      // The empty name comes first and tests the gun's own sight. A gun without zoom leaves the
      // loop at once, and one that refuses an optic skips the remaining ones too.
      if (!view.isZoomEnabled || (!optic.empty() && !view.Attach(optic, WeaponPartType::OPTIC, 8))) break;
      for (const float rate : kFrameRates) {
        SCOPED_TRACE(Format("{0} {1} at {2}", weapon.name, optic, rate));
        Aim(view, true);
        FrameLoop::Run(0.35f, 1 / rate);
        EXPECT_LT(PixelsOffTheMiddle(*view.AimTarget()), 2);
        EXPECT_LT(Angle(view.AimTarget()->Forward(), weaponCamera.Owner().Forward()), 0.1f);
        for (int shots = view.needBoltAfterShot ? 1 : 7; shots > 0; --shots) {
          kick.ShakeWithRecoilAnimation(shotMSec * 0.001f);
          view.Shot(shotMSec);
          FrameLoop::Run(shotMSec * 0.001f, 1 / rate);
          EXPECT_FALSE(SeesAShoulder(view));
        }
        // The burst may push the sight off the middle for a while, but it gets only 0.3 seconds to
        // return to within 2 pixels.
        FrameLoop::Run(0.3f, 1 / rate);
        EXPECT_LT(PixelsOffTheMiddle(*view.AimTarget()), 2);
        // The gun is lowered between rounds, so that each frame rate starts from the hip and not
        // from a sight that is already up.
        Aim(view, false);
        FrameLoop::Run(0.25f, 1 / 25.0f);
      }
    }
    Drop(view);
  }
}

TEST_F(OwnView, FromTheHipEveryGunIsSeenAndLeavesTheMiddleFree) {
  for (const KnownWeapon& weapon : kKnownWeapons) {
    if (weapon.IsBlade()) continue;
    WeaponViewController& view = Take(weapon.name);
    FrameLoop::Run(1);
    const Vec3 muzzle = weaponCamera.WorldToViewport(view.ShotTarget()->Position());
    // In a view 1280 pixels wide these bounds are about 13 and 192 pixels from the middle: near
    // enough to be seen, but not in the way.
    EXPECT_THAT(muzzle.x, testing::AllOf(testing::Gt(0.51f), testing::Lt(0.65f))) << weapon.name;
    EXPECT_THAT(muzzle.y, testing::AllOf(testing::Gt(0.25f), testing::Lt(0.47f))) << weapon.name;
    Drop(view);
  }
}

TEST_F(OwnView, NoActionShowsWhereAnArmEnds) {
  for (const KnownWeapon& weapon : kKnownWeapons) {
    WeaponViewController& view = Take(weapon.name);
    const std::function<void()> actions[] = {[&] { view.ShowWeapon({}); }, [&] { view.Shot(1000); },
                                             [&] { view.Reload(2500, true, 0); }, [&] { view.Inspect(); },
                                             [&] { view.SetSpeed(1.2f); }};
    for (int action = 0; action < std::ssize(actions); ++action) {
      actions[action]();
      // The shoulders are looked for every 0.05 seconds over 3 seconds, so an arm's end that shows
      // only in the midst of an action counts too. The next action starts from wherever this one
      // has left the weapon.
      EXPECT_FALSE(FrameLoop::RunUntil([&] { return SeesAShoulder(view); }, 3, 0.05f)) << weapon.name << " " << action;
    }
    Drop(view);
  }
}

TEST_F(OwnView, NoJointJumpsInAnyAction) {
  constexpr float kMaxTurnSpeed = 1800;  // degrees per second; faster than any movement of a wrist
  // Short frames keep a fast but smooth turn apart from a jump: at the limit of 1800 degrees per
  // second a joint turns 15 degrees in one of them.
  frame = 1.0f / 120;
  for (const KnownWeapon& weapon : kKnownWeapons) {
    WeaponViewController& view = Take(weapon.name);
    std::vector<std::pair<const SceneObject*, Quat>> joints;
    for (const char* name : {"HandLArm21", "HandLArmPalm", "HandRArm21", "HandRArmPalm"}) {
      const SceneObject* const joint = view.GetComponent<ModelInstance>()->FindNode(name);
      // The starting rotations are taken before the first action and carried over from one action
      // to the next, so a jump in the very first frame of an action is measured as well.
      joints.emplace_back(joint, joint->Rotation());
    }
    const std::function<void()> actions[] = {[&] { view.Shot(1000); }, [&] { view.Reload(2500, true, 0); },
                                             [&] { view.Inspect(); }};
    for (int action = 0; action < std::ssize(actions); ++action) {
      actions[action]();
      std::pair<float, std::string> fastest;
      for (float time = 0; time < 3; time += frame) {
        FrameLoop::Step(frame);
        for (auto& [joint, rotation] : joints) {
          // The exchange stores the new rotation and hands back that of the previous frame, so
          // each angle covers exactly one frame. Dividing by the frame's length gives degrees per
          // second.
          const float turn = Angle(std::exchange(rotation, joint->Rotation()), joint->Rotation()) / frame;
          if (turn > fastest.first) fastest = {turn, joint->Name()};
        }
      }
      EXPECT_LT(fastest.first, kMaxTurnSpeed) << weapon.name << " " << action << " " << fastest.second;
    }
    Drop(view);
  }
}

TEST_F(OwnView, AScopeFillsTheScreenOnceItIsUpAndASpawnForgetsIt) {
  WeaponViewController& rifle = Take("SR_Osprey");
  rifle.Attach("Optic_Scope", WeaponPartType::OPTIC, 8);
  ZoomOverlay overlay;
  float lookFactor = 1;
  zoom.OnZoomOverlay.Add(&rifle, [&](const ZoomOverlay& now) { overlay = now; });
  zoom.OnZoomFactor.Add(&rifle, [&](float now) { lookFactor = now; });
  Aim(rifle, true);
  // No frame has run since the aim began, so the crosshair must go at once, whereas the scope's
  // picture has to wait until the zoom is complete.
  EXPECT_FALSE(overlay.isSniperZoom || overlay.isCrosshairShown);
  EXPECT_EQ(lookFactor, Configuration::ZoomSniper);
  EXPECT_NEAR(TimeUntil([&] { return zoom.zoomState() == ZoomState::ZoomedIn; }), 0.2f, 1.5f * frame);
  // The picture of the scope replaces the weapon, so the weapon's camera is switched off while it
  // shows.
  EXPECT_TRUE(overlay.isSniperZoom && !weaponCamera.Owner().IsActive());
  EXPECT_FLOAT_EQ(zoom.MainCameraFOVValue(), OptionsManager::Fov() / 1.8f);

  // No frame runs after this call either: the overlay, both cameras, the offset and the look
  // factor have to be reset immediately, without a zoom back.
  zoom.Kill();
  EXPECT_TRUE(!overlay.isSniperZoom && overlay.isCrosshairShown && weaponCamera.Owner().IsActive());
  EXPECT_EQ(zoom.MainCameraFOVValue(), OptionsManager::Fov());
  EXPECT_EQ(zoom.WeaponCorrectionPosition(), Vec3());
  EXPECT_EQ(lookFactor, 1);
}

TEST_F(OwnView, ATapOnTheAimButtonNeitherJumpsNorSticks) {
  WeaponViewController& rifle = Take("MG_Badger");
  // Zero frames means that the button is released before the zoom has moved at all; the other
  // counts stop it on its way.
  for (const int frames : {0, 1, 4}) {
    Aim(rifle, true);
    for (int i = 0; i < frames; ++i) FrameLoop::Step();
    const float narrowest = zoom.MainCameraFOVValue();
    Aim(rifle, false);
    FrameLoop::Step();
    // Aiming narrows the field of view. After the release it may only widen, even in the first
    // frame.
    EXPECT_GE(zoom.MainCameraFOVValue(), narrowest);
    EXPECT_LT(TimeUntil([&] { return zoom.zoomState() == ZoomState::ZoomedOut; }), 0.2f);
  }
}

TEST_F(OwnView, CrouchingAndTheWeaponsLagAreTheSameAtEveryFrameRate) {
  const SceneObject& eye = *eyes.Find("Eye");
  std::vector<float> heights, lags;
  for (const float rate : {30.0f, 60.0f, 150.0f}) {
    // Two seconds of standing still let the height and the lag of the previous rate fade before
    // the next measurement.
    motion.isCrouching = false;
    FrameLoop::Run(2);
    motion.isCrouching = true;
    // Each rate covers the same 0.2 seconds and the same turn of 24 degrees: 6 steps of 4 degrees
    // at 30 frames, and 30 steps of 0.8 degrees at 150.
    for (int i = 0; i < rate / 5; ++i) {
      eyes.SetEulerAngles({0, eyes.EulerAngles().y + 120 / rate, 0});
      FrameLoop::Step(1 / rate);
    }
    heights.push_back(eye.LocalPosition().y);
    // The difference from zero is signed, so an angle given as 359.15 counts as -0.85.
    lags.push_back(DeltaAngle(0, container.LocalEulerAngles().y));
  }
  EXPECT_THAT(heights, testing::Each(testing::FloatNear(1.17f, 0.015f)));
  EXPECT_THAT(lags, testing::Each(testing::FloatNear(-0.85f, 0.06f)));
}

TEST_F(OwnView, EveryGunKicksTheViewUpAndItSettles) {
  auto& recoil = *eyes.GetComponent<CustomShakeController>();
  // Fires one shot with the view pitched at 20 degrees, and returns how far the pitch falls below
  // that, which is how far the view goes up. A pitch of 18.5 counts as 1.5. After 90 frames the
  // view must be back at its start.
  const auto highestAfterAShot = [&](const KnownWeapon& weapon) {
    recoil.Shake(StringHash(weapon.name), weapon.type, false, 0);
    float highest = 0;
    for (int i = 0; i < 90; ++i) {
      FrameLoop::Step();
      recoil.CustomUpdate(StringHash(weapon.name), weapon.type, {20, 0, 0}, false);
      highest = std::max(highest, DeltaAngle(recoil.ShakeRotation().x, 20));
    }
    EXPECT_LT(Angle(Quat::Euler(recoil.ShakeRotation()), Quat::Euler(20, 0, 0)), 0.1f) << weapon.name;
    return highest;
  };
  std::map<std::string, float> kicks;
  for (const KnownWeapon& weapon : kKnownWeapons) {
    // The comparison works in both directions: each gun must kick by more than 0.02 degrees, and
    // no blade may.
    EXPECT_EQ((kicks[weapon.name] = highestAfterAShot(weapon)) > 0.02f, !weapon.IsBlade()) << weapon.name;
  }
  for (const WeaponType stream : {WeaponType::SNOW_GUN, WeaponType::ACID_THROWER}) {
    // The name belongs to no known weapon, so the kick has to come from the weapon's type.
    EXPECT_GT(highestAfterAShot({"a stream", stream}), 0.02f) << ToText(stream);
  }
  EXPECT_GT(kicks["HG_Rhino"], 1.5f * kicks["HG_Sparrow"]) << "its own asset counts before its type's";
  EXPECT_GT(kicks["SG_Boar"], 3 * kicks["SMG_Wasp"]);
}

TEST_F(OwnView, ABlastShakesItForAMoment) {
  auto& shake = *eyes.GetComponent<CameraExternalShakeController>();
  shake.ExplosionShake(0.5f);
  float strongest = 0;
  for (int i = 0; i < 60; ++i) {
    FrameLoop::Step();
    shake.CustomUpdate();
    // The peak may lie in any frame, so the largest value is kept. The final check is exact: the
    // shake has to end at zero and not merely become small.
    strongest = std::max(strongest, shake.ShakeRotation().Length());
  }
  EXPECT_NEAR(strongest, 1.7f, 0.5f);
  EXPECT_EQ(shake.ShakeRotation(), Vec3());
}

// --- tracers, sparks and decals

TEST_F(ShotMarks, ATracerArrivesOnceAndItsSparkIsSeenAndHeard) {
  // The manager is given two tracers, so the third request below gets the first one again,
  // whatever the type of the weapon.
  TracerManager manager(2, 2);
  BulletTracerEffect& tracer = *manager.TryGetTracerEffect(WeaponType::HAND_GUN);
  EXPECT_NE(manager.TryGetTracerEffect(WeaponType::MACHINE_GUN), &tracer);
  EXPECT_EQ(manager.TryGetTracerEffect(WeaponType::GATLING_GUN), &tracer);
  std::string heard;
  const auto noting = [&](const char* word) { return Callback<>(kNoOwner, [&heard, word] { heard += word; }); };
  tracer.Enable();
  // This flight is replaced before any frame runs, so neither of its callbacks may be called. Only
  // the words of the second flight may appear, each once and in order.
  tracer.Play({}, {0, 0, 5}, noting("lost "), noting("lost "));
  tracer.Play({}, {0, 0, 32}, noting("there "), noting("over "));
  FrameLoop::Step();
  EXPECT_EQ(tracer.GetComponent<ParticleSystem>()->ParticleCount(), 1);
  FrameLoop::Run(0.25f);
  EXPECT_EQ(heard, "there over ");
  EXPECT_EQ(tracer.Owner().Position(), (Vec3{0, 0, 32}));

  for (int zone = 0; zone <= static_cast<int>(WallHitZone::PLAST); ++zone) {
    SparkEffect& spark = *manager.TryGetSparkEffect(static_cast<WallHitZone>(zone));
    // Each zone starts with an empty text, so the words of the tracer or of an earlier spark
    // cannot hide a missing callback.
    heard.clear();
    spark.Enable();
    spark.Play(noting("out "));
    FrameLoop::Step();
    EXPECT_TRUE(spark.GetComponent<AudioSource>()->IsPlaying());
    EXPECT_GT(spark.Owner().GetComponentInChildren<ParticleSystem>()->ParticleCount(), 0);
    FrameLoop::Run(3);
    EXPECT_EQ(heard, "out ");
    spark.Disable();
  }
}

TEST_F(ShotMarks, HolesTakeTurnsAndOutliveWhatTheyWereOn) {
  // Finds the decals among all active visuals and returns their x, which is how the test tells one
  // hole from another.
  const auto holes = [] {
    std::vector<float> places;
    for (const Visual* visual : Visual::Active()) {
      if (dynamic_cast<const ShotDecal*>(visual)) places.push_back(visual->Owner().Position().x);
    }
    return places;
  };
  DecalManager manager(3);
  manager.CreateDecal({}, WallHitZone::STONE, Vec3::Up(), nullptr);  // ignored, because the decals are not loaded yet
  EXPECT_THAT(holes(), testing::IsEmpty());
  // Gives the decals time to load; from here on a request leaves a hole.
  FrameLoop::Run(0.1f);
  SceneObject& crate = SceneObject::Create("Crate");
  manager.CreateDecal({}, WallHitZone::WOOD, Vec3::Up(), &crate);
  // The hole's surface is destroyed while the manager still has that hole in its rotation. The
  // decals that follow must work all the same.
  SceneObject::DestroyNow(&crate);
  // With the one on the crate, five holes are asked for and three are kept. The oldest give way,
  // so the hole at 1 is gone and those at 2, 3 and 4 remain.
  for (const float x : {1, 2, 3, 4}) manager.CreateDecal({x, 0, 0}, WallHitZone::NONE, Vec3::Up(), nullptr);
  EXPECT_THAT(holes(), testing::UnorderedElementsAre(2, 3, 4));
}

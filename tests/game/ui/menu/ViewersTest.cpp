/*
 * Checks how the menu shows items and the fighter as 3D models. The first group creates a viewer
 * by itself and measures what drags and pinches do to its container. The second starts the whole
 * menu and reaches the viewers through Viewer3DController, either directly or by clicks in the
 * lobby. Weapons slide in and out over several frames, so a test waits for the end of a change
 * before it measures a place or counts objects. Many tests finish by checking that nothing was
 * logged as an error.
 */
#include "backend/rules/Catalogue.h"
#include "engine/base/Time.h"
#include "engine/model/ModelInstance.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/scene/FindBelow.h"
#include "engine/storage/Preferences.h"
#include "game/assets/ModelPivotCreationUtility.h"
#include "game/battle/config/Settings.h"
#include "game/battle/config/WeaponShopSettingAsset.h"
#include "game/battle/players/menu/MenuCharacter.h"
#include "game/battle/views/ItemViews.h"
#include "game/battle/views/items/MenuWeaponViewController.h"
#include "game/core/config/Configuration.h"
#include "game/profile/items/Booster.h"
#include "game/profile/kits/LocalWeaponPartSlot.h"
#include "game/ui/menu/lobby/LobbyViewer.h"
#include "game/ui/menu/viewer/CharacterView3DContainer.h"
#include "game/ui/menu/viewer/ItemView3DContainers.h"
#include "game/ui/menu/viewer/View3DRotator.h"
#include "game/ui/menu/viewer/View3DScaler.h"
#include "game/ui/menu/viewer/Viewer3DController.h"
#include "game/ui/menu/viewer/WeaponView3DContainer.h"
#include "tests/game/ui/menu/MenuTest.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// --- turning and zooming, with a viewer outside the menu

class Turning : public testing::Test {
 protected:
  // The frame rate is fixed because the limit for a single drag depends on it. The scaler has to
  // take its start and greatest scale from the container before a pinch can be measured against
  // them.
  Turning() {
    Time::SetTargetFrameRate(60);
    scaler.InitStartAndMaxScale();
  }
  // Moves both fingers at the same height and in the same phase, then runs one frame so that the
  // viewer sees the event. Only the horizontal gap between the fingers varies.
  static void Pinch(TouchPhase phase, float leftX, float rightX) {
    Devices::SimulateTouch(0, phase, {leftX, 300});
    Devices::SimulateTouch(1, phase, {rightX, 300});
    FrameLoop::Step();
  }

  // This has to be declared first, because the references below are initialised from it in the
  // order of declaration.
  SceneObject& viewer = *Templates::Instantiate("Menu/ItemViewer");
  SceneObject& container = *viewer.Find("Container");
  View3DRotator& rotator = *viewer.GetComponent<View3DRotator>();
  View3DScaler& scaler = *viewer.GetComponent<View3DScaler>();
};

TEST_F(Turning, ADragEventTurnsOnlySoFar) {
  rotator.SetXModifyState(true);
  // The limit is 9 degrees sideways and 4 up or down at 60 frames per second. At 30 it doubles to
  // 18 and 8, so a slow device turns as fast; at 120 it stays at 9 and 4. The first argument of
  // AddVelocity turns about y and the second about x.
  for (const auto& [frameRate, y, x] : {std::tuple(30, 18, 8), {60, 9, 4}, {120, 9, 4}}) {
    Time::SetTargetFrameRate(frameRate);
    rotator.SetTarget(0, 0, 0);
    rotator.AddVelocity(500, -500);
    EXPECT_EQ(rotator.WantedAngles(), Vec3(-x, y, 0)) << frameRate;
  }
  // Here y goes from 359 to 365, which wraps to 5, and x goes from 88 to 92, which is held at 90.
  // The steps of 6 and 4 lie within the limits at 120 frames per second, so neither is shortened.
  rotator.SetTarget(359, 88, 0);
  rotator.AddVelocity(6, 4);
  EXPECT_EQ(rotator.WantedAngles(), Vec3(90, 5, 0));
}

TEST_F(Turning, ItEasesTheShortWay) {
  container.SetLocalEulerAngles({0, 10, 0});
  // From 10 to 350 the short way is -20 degrees. A quarter of that is -5, which leaves 5. The long
  // way would be 340 degrees and would end at 95.
  rotator.SetTarget(350, 0, 0);
  FrameLoop::Step(1.0f / 36);  // a quarter of the remaining angle, at a speed of 9 per second
  EXPECT_NEAR(container.LocalEulerAngles().y, 5, 0.01f);
}

TEST_F(Turning, ASecondDragBelowZeroDoesNotLeapToTheOtherLimit) {
  rotator.SetXModifyState(true);
  rotator.SetYAngleLimit(-30, 30);
  rotator.SetYAngleLimitState(true);
  container.SetLocalEulerAngles({-10, -20, 0});
  // Takes the container's present angles as the new target, so the next drag starts from -10 and
  // -20. If -20 were read as 340, the limit would push it to 30 instead of letting it reach -19.
  rotator.ResetVelocity();
  rotator.AddVelocity(1, 1);
  EXPECT_LT(Distance(rotator.WantedAngles(), {-9, -19, 0}), 0.01f);
}

TEST_F(Turning, APinchZoomsByTheFingersWayUpToTwice) {
  Pinch(TouchPhase::Began, 400, 500);
  // Half of the distance by which the fingers part is added to the scale of 100: 100 gives 150 and
  // 200 gives 200. At 500 the sum would be 350 and is held at 200; at -80 it would be 60 and is
  // held at 100.
  for (const auto& [parted, scale] : {std::pair(100, 150), {200, 200}, {500, 200}, {-80, 100}}) {
    Pinch(TouchPhase::Moved, 400, 500.0f + parted);
    // Read one frame after the move. At 500 the model already has its greatest scale, so there is
    // nothing left to zoom.
    EXPECT_EQ(scaler.IsZoomingActive(), parted != 500);
    FrameLoop::Run(5);
    EXPECT_NEAR(container.LocalScale().x, scale, 0.1f) << parted;
    EXPECT_EQ(scaler.IsZoomed(), scale > 100);
  }
}

TEST_F(Turning, AFingerOffTheScreenHoldsTheZoomStill) {
  Pinch(TouchPhase::Began, 400, 500);
  Pinch(TouchPhase::Moved, 400, 700);
  const Vec3 before = container.LocalScale();
  EXPECT_GT(before.x, 100);
  // The finger at -5 would widen the gap from 300 to 705. The scale has to be exactly the same
  // afterwards, so the easing towards the earlier target must pause too.
  Pinch(TouchPhase::Moved, -5, 700);
  EXPECT_EQ(container.LocalScale(), before);
}

// --- in the menu

class Viewers : public MenuTest {
 protected:
  static constexpr int kWarden = 411, kPack = 701;

  // Reading the errors here also discards those from the start, so that a test's own check sees
  // only what it caused itself.
  void Open() {
    Start();
    AwaitFade();
    Errors();
  }
  static Viewer3DController& All() { return *Ref(Viewer3DController::Instance()); }
  static CharacterView3DContainer& Fighter() { return *All().Character(); }
  // The cast to a reference throws if the container for weapons has another type, which is why no
  // caller checks for null.
  static WeaponView3DContainer& Weapons() {
    return dynamic_cast<WeaponView3DContainer&>(*All()[ContainedItemType::Weapon]);
  }
  // The three calls belong together in this order: the viewer gets its item, builds the model and
  // then shows it. The result is null if the viewer can't show that kind of item. For a weapon,
  // the model may still be inactive on return because its entrance comes later.
  static SceneObject* Select(View3DContainer& viewer, CCItem* item) {
    viewer.InitDataModel(item);
    SceneObject* const model = viewer.Instantiate3DModel(item);
    viewer.EnableCurrent();
    return model;
  }
  // A failed assertion in here ends only this helper, not the test that called it.
  static void AwaitChange() {
    ASSERT_TRUE(FrameLoop::RunUntil([] { return !Weapons().IsWeaponChangingActive(); }, 3));
  }
  // The names of all weapons in their viewer. Inactive ones have the suffix "(asleep)".
  static std::vector<std::string> WeaponObjects() {
    std::vector<std::string> names;
    // Searches the scene itself, including inactive objects, so a weapon that the viewer has
    // forgotten but not destroyed would show up in the list.
    for (const auto* view : Weapons().Owner().GetComponentsInChildren<BaseWeaponViewController>(true)) {
      names.push_back(view->Owner().Name() + (view->Owner().IsActive() ? "" : " (asleep)"));
    }
    return names;
  }
  // The distance between the centres of a weapon with its parts and of its viewer.
  static float OffCenter(const SceneObject& weapon) {
    // The centre is given in the weapon's own space and has to be carried into the world before it
    // can be compared with the container's position.
    return Distance(weapon.TransformPoint(ModelPivotCreationUtility::LocalBounds(weapon).center),
                    Weapons().Container().Position());
  }
  // Asks the weapon in the fighter's hands for its name and not the kit, so the two can be
  // compared.
  static std::string Held() {
    return Fighter().Character()->Weapon()->GetComponent<BaseWeaponViewController>()->SystemName;
  }
  // Returns the model of the fighter's skin. Waits first, because his clothes change one frame later.
  static std::string Skin() {
    FrameLoop::Run(0.05f);
    return Fighter().Character()->GetComponent<ModelInstance>()->ModelPath();
  }
  static bool HasModel(std::string_view path) {
    FrameLoop::Run(0.05f);
    // Looks at everything below the fighter's viewer, which covers his clothes as well as the
    // parts on the weapon that he holds.
    return std::ranges::count(Fighter().Owner().GetComponentsInChildren<ModelInstance>(), path,
                              &ModelInstance::ModelPath);
  }
};

TEST_F(Viewers, EveryItemLiesInTheMiddleAndBetweenTheLobbysPanels) {
  Open();
  const ShopManager& shop = ShopManager::Instance();
  const auto checkAll = [&](ContainedItemType type, const auto& items) {
    View3DContainer& viewer = *All()[type];
    std::set<std::string> seen;
    for (const auto& item : items) {
      // Several items can share a name, and one of them is enough.
      if (!seen.insert(item->SystemName).second) continue;
      const SceneObject* const model = Select(viewer, &*item);
      ASSERT_TRUE(model) << item->SystemName;
      // Hiding ends a change that is under way, and showing again puts the model in its place at
      // once. Without these two lines a weapon would be measured while it is still outside the
      // picture.
      viewer.DisableCurrent();
      viewer.EnableCurrent();
      const Bounds bounds = ModelPivotCreationUtility::LocalBounds(*model).Transformed(model->LocalToWorld());
      const Camera& camera = *Camera::Main();
      // The depth is left out of both corners. They then lie in the plane through the model's
      // centre, and its near side doesn't make it look larger.
      const Vec3 low = camera.WorldToViewport(bounds.center - bounds.extents * Vec3{1, 1, 0});
      const Vec3 high = camera.WorldToViewport(bounds.center + bounds.extents * Vec3{1, 1, 0});
      // The viewport runs from 0 to 1 both ways, and the lobby's panels take up its sides. The
      // next check sets a lower bound: the longer side must fill more than a fifth of the picture.
      EXPECT_TRUE(low.x > 0.24f && high.x < 0.72f && low.y > 0.2f && high.y < 0.9f) << item->SystemName;
      EXPECT_GT(std::max(high.x - low.x, high.y - low.y), 0.2f) << item->SystemName;
      if (type != ContainedItemType::Weapon) continue;
      // Weapons have stricter rules: they are centred exactly, their forward axis points along the
      // world's x axis, and they are wider than they are high.
      EXPECT_LT(OffCenter(*model), 0.001f) << item->SystemName;
      EXPECT_LT(high.x, 0.71f) << item->SystemName;
      EXPECT_GT(model->Forward().x, 0.9f) << item->SystemName;
      EXPECT_GT(bounds.extents.x, bounds.extents.y) << item->SystemName;
    }
  };
  checkAll(ContainedItemType::Weapon, shop.Weapons);
  checkAll(ContainedItemType::Grenade, shop.Grenades);
  checkAll(ContainedItemType::Boosters, shop.Boosters);
  checkAll(ContainedItemType::KillStreak, shop.KillStreaks);
  for (const CCWearType type : {CCWearType::Masks, CCWearType::Gloves, CCWearType::Backpacks}) {
    checkAll(ContainedItemType::Wear, shop.GetWearsListByType(type));
  }
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(Viewers, AWeaponLeavesToTheLeftOnceItIsStraightAndTheNextComesFromTheRight) {
  Open();
  const Ref<SceneObject> rifle = Select(Weapons(), WeaponOf(kBadger));
  // There was no weapon before, so nothing has to leave. Even so, the first one waits inactive
  // until its entrance begins.
  EXPECT_FALSE(rifle->IsActive() || Weapons().IsWeaponHidingActive());
  ASSERT_TRUE(FrameLoop::RunUntil([] { return Weapons().IsWeaponShowingActive(); }, 1));
  EXPECT_GT(Camera::Main()->WorldToViewport(rifle->Position()).x, 1);
  AwaitChange();
  // The two items share a model, so the viewer keeps the object that it has and starts no change.
  EXPECT_EQ(Select(Weapons(), WeaponOf(kBadger2)), rifle.Get());
  EXPECT_FALSE(Weapons().IsWeaponChangingActive());

  // The weapon is turned far from straight. It has to turn back before it leaves, so after a tenth
  // of a second it counts as hiding but has hardly moved.
  Weapons().Container().SetLocalEulerAngles({0, 150, 0});
  const Vec3 turned = rifle->Position();
  const Ref<SceneObject> pistol = Select(Weapons(), WeaponOf(kSparrow));
  FrameLoop::Run(0.1f);
  EXPECT_TRUE(Weapons().IsWeaponHidingActive());
  EXPECT_LT(Distance(rifle->Position(), turned), 0.5f);
  float lastSeen = 0;
  // Notes the horizontal place in each frame until the rifle is destroyed and its Ref turns false.
  // The comma makes the condition false while it exists. The last value is below 0, so it vanished
  // beyond the left edge.
  FrameLoop::RunUntil(
      [&] { return !rifle || (lastSeen = Camera::Main()->WorldToViewport(rifle->Position()).x, false); });
  EXPECT_LT(lastSeen, 0);
  AwaitChange();
  EXPECT_THAT(WeaponObjects(), ElementsAre("HG_Sparrow"));
  EXPECT_LT(OffCenter(*pistol), 0.001f);
}

TEST_F(Viewers, HastyChoicesLeaveOnlyTheLastWeapon) {
  Open();
  // The pauses interrupt a change at different stages: in the same frame, soon after its start and
  // further on. From the second round on, a weapon of the round before is on show as well.
  for (const float pause : {0.0f, 0.05f, 0.2f}) {
    // The last weapon is chosen twice, so a repeated choice in the midst of its own entrance is
    // covered too.
    for (const int id : {kBadger, kSparrow, kFang, kHeron, kHeron}) {
      Select(Weapons(), WeaponOf(id));
      FrameLoop::Run(pause);
    }
    AwaitChange();
    FrameLoop::Step();
    EXPECT_THAT(WeaponObjects(), ElementsAre("MG_Heron")) << pause;
    EXPECT_LT(OffCenter(*Weapons().CurrentModel()), 0.001f);
  }
}

TEST_F(Viewers, OneThatIsHiddenInTheMidstOfAChangeStaysHidden) {
  Open();
  for (const float pause : {0.0f, 0.05f, 0.2f}) {
    Select(Weapons(), WeaponOf(kBadger));
    AwaitChange();
    const Ref<SceneObject> pistol = Select(Weapons(), WeaponOf(kSparrow));
    FrameLoop::Run(pause);
    Weapons().DisableCurrent();
    // Long enough for a change to finish if hiding had failed to stop it. The rifle must be gone
    // and the pistol must still be inactive.
    FrameLoop::Run(2);
    EXPECT_THAT(WeaponObjects(), ElementsAre("HG_Sparrow (asleep)")) << pause;
    Weapons().EnableCurrent();
    EXPECT_TRUE(pistol->IsActive());
    EXPECT_LT(OffCenter(*pistol), 0.001f);
  }
}

TEST_F(Viewers, AnyLevelOfAWeaponShowsThePartsOfTheOneThatIsOwned) {
  Open();
  Inventory::Instance().SetWeaponPart(WeaponOf(kBadger), PartOf(kDot));
  // The part was fitted to the first level, but the model is asked for by the highest one.
  // FullyUpgraded() returns a const object while Select() takes a mutable one, hence the cast.
  const SceneObject& model = *Select(Weapons(), &const_cast<Weapon&>(WeaponOf(kBadger)->FullyUpgraded()));
  AwaitChange();
  EXPECT_EQ(model.GetComponentInChildren<MenuWeaponViewController>(true)->Attached(WeaponPartType::OPTIC), "Optic_Dot");
  Inventory::Instance().UnsetWeaponPart(WeaponOf(kBadger), PartOf(kDot));
  // The removal has to be visible once the weapon is shown again, without building a new model.
  Weapons().EnableCurrent();
  EXPECT_EQ(model.GetComponentInChildren<MenuWeaponViewController>(true)->Attached(WeaponPartType::OPTIC), "");
}

TEST_F(Viewers, APartsCloseUpTurnsFortyDegreesAndLetsGoAgain) {
  Open();
  const SceneObject& rifle = *Select(Weapons(), WeaponOf(kBadger));
  AwaitChange();
  const Vec3 place = rifle.Position();
  Weapons().MoveToPartView({.transformInfo = {.position = {10, 0, 0}, .scale = Vec3::One() * 180},
                            .IsEnableScale = true,
                            .scaleRange = {Vec3::One() * 180, Vec3::One() * 240}});
  // In a close-up a drag of 5 asks for 40 degrees about y, and the vertical part of the drag has
  // no effect. After the return to the default place a drag of -5 asks for just 5 degrees, so the
  // close-up's rule no longer applies.
  Weapons().OnDragHandler({5, 5});
  EXPECT_EQ(Weapons().Rotator()->WantedAngles(), Vec3(0, 40, 0));
  FrameLoop::Run(1);
  Weapons().MoveToDefaultPosition();
  FrameLoop::Run(1);
  // Tells that the way back restores the position from before the close-up and not merely
  // something near it.
  EXPECT_LT(Distance(rifle.Position(), place), 0.001f);
  Weapons().OnDragHandler({-5, 5});
  EXPECT_NEAR(Weapons().Rotator()->WantedAngles().y, 5, 0.01f);
}

TEST_F(Viewers, WhatCannotBeShownIsNamed) {
  Open();
  EXPECT_EQ(All()[ContainedItemType::WeaponUpgrade], nullptr);
  EXPECT_EQ(Select(Weapons(), GrenadeOf(kFrag)), nullptr);
  EXPECT_EQ(Select(*All()[ContainedItemType::Grenade], WeaponOf(kBadger)), nullptr);
  // A type without ammunition of its own still gets a usable name, and the case is logged.
  EXPECT_EQ(AmmoView3DContainer::GetDefaultSystemNameByWeaponType(WeaponType::FLAMER), "PistolDefault");
  // The matcher compares the order as well, so the four messages have to follow the order of the
  // calls above.
  EXPECT_THAT(Errors(),
              ElementsAre(HasSubstr("no container with type WeaponUpgrade"), HasSubstr("_newWpnModel is null"),
                          HasSubstr("Can't load model. item="), HasSubstr("Unhandled type FLAMER")));
}

TEST_F(Viewers, AWeaponShowsItsAmmunition) {
  Open();
  for (const auto& [id, name] : {std::pair<int, const char*>(kBadger, "RifleDefault"), {kSparrow, "PistolDefault"}}) {
    // The viewer for ammunition is given the weapon, not a part, and picks the model by the kind
    // of weapon.
    const SceneObject* const model = Select(*All()[ContainedItemType::WeaponPartBullets], WeaponOf(id));
    ASSERT_TRUE(model);
    EXPECT_EQ(model->Name(), name);
  }
}

// --- the fighter

TEST_F(Viewers, TheChosenTeamLastsAndTheOtherTeamsSkinWaitsForIt) {
  Open();
  EXPECT_EQ(Skin(), "Models/Fighters/Raider");
  // The skin belongs to the other team, so the fighter on show doesn't change until that team is
  // picked.
  Fighter().PlayerView()->Dress(WearOf(kWarden), false);
  EXPECT_EQ(Skin(), "Models/Fighters/Raider");
  Click("Teams/Swat");
  EXPECT_EQ(Skin(), "Models/Fighters/Warden");
  EXPECT_EQ(Held(), "MG_Badger");
  Restart();
  // The team is remembered across a restart, but the skin is not: it was only put on in the viewer
  // and never became part of the kit.
  EXPECT_EQ(Skin(), "Models/Fighters/Ranger");

  // The stored choice is Swat by now, which would give the expected result by itself. It has to be
  // deleted so that the setting decides.
  Preferences::Delete("SELECTED_TEAM");
  Configuration::IsSingleSkinSlot = true;
  Fighter().InstantiateCharacter3DModel();
  EXPECT_EQ(Fighter().CurrentTeam(), BattleTeam::Swat);
}

TEST_F(Viewers, TryingOnLeavesTheKitAsItIs) {
  Open();
  Fighter().PlayerView()->Dress({WearOf(kBandana), WearOf(kPack)}, false);
  EXPECT_TRUE(HasModel("Models/Wears/Mask_Bandana") && HasModel("Models/Wears/Pack_Day"));
  EXPECT_FALSE(Kit().View.IsTypeDressed(CCWearType::Masks));
  // Resets a single slot. The pack goes because the kit has none, while the mask that was tried on
  // stays until the full reset below.
  Fighter().ResetViewWearSlotToSelectedKit(CCWearType::Others, false);
  EXPECT_FALSE(HasModel("Models/Wears/Pack_Day"));

  // The kit has no mask, so the full reset falls back to the one named in the configuration.
  Configuration::DefaultMaskSystemName = "Mask_Filter";
  Fighter().ResetViewToSelectedKit();
  EXPECT_TRUE(HasModel("Models/Wears/Mask_Filter"));
  EXPECT_FALSE(HasModel("Models/Wears/Mask_Bandana"));
  // Gloves are drawn as a skin on the fighter's own model and not as a model of their own, so
  // HasModel() would not find them.
  EXPECT_EQ(Fighter().Character()->GetComponent<ModelInstance>()->SkinPath(), "Models/Wears/Gloves_Work");
  EXPECT_THAT(Settle(), IsEmpty());
}

TEST_F(Viewers, ACloseUpOutlastsHiding) {
  Open();
  // With this argument the close-up leaves the height alone, so y remains 0.
  Fighter().SetViewMode(CCWearType::Masks, CharacterView3DContainer::kKeepY);
  EXPECT_EQ(Fighter().Container().LocalPosition().y, 0);
  for (const auto& [type, node] : {std::pair(CCWearType::Masks, "Mask"),
                                   {CCWearType::Gloves, "CATRigLWeapons"},
                                   {CCWearType::Backpacks, "Backpack"}}) {
    Fighter().SetViewMode(type);
    Fighter().PlayInspectMode(type);
    // The close-up must survive being hidden and shown again. The node of the body that it aims at
    // still has to be near the middle of the picture two seconds later.
    Fighter().DisableCurrent();
    Fighter().EnableCurrent();
    FrameLoop::Run(2);
    const Vec3 seen = Camera::Main()->WorldToViewport(FindBelow(Fighter().Owner(), node)->Position());
    EXPECT_LT(Distance(Vec2{seen.x, seen.y}, {0.5f, 0.5f}), 0.15f) << node;
  }
  EXPECT_GT(Fighter().Container().Forward().z, 0.5f);
  Fighter().SetViewMode(CCWearType::Boots);  // boots have no close-up
  EXPECT_EQ(Fighter().Container().LocalPosition(), Vec3());
}

TEST_F(Viewers, TheFighterFollowsTheKitItsMainWeaponAndItsParts) {
  // The second kit is a copy with another main weapon, so a switch between the two shows in the
  // fighter's hands.
  player.kits[2] = player.kits[1];
  player.kits[2].weapons[0] = kHeron;
  Open();
  // This reference stays with the first kit when another one is selected below.
  UserKit& first = Kit();
  LocalUser::KitsCtrl()[2]->View.Dress(WearOf(kBandana), false);
  Click("Kit/Main");
  Click("Kit2");
  EXPECT_EQ(Held(), "MG_Heron");
  EXPECT_TRUE(HasModel("Models/Wears/Mask_Bandana"));  // the fighter is back, because this kit has no such rifle

  Inventory::Instance().SetWeaponPart(WeaponOf(kHeron), PartOf(kHolo));
  EXPECT_TRUE(HasModel("Models/WeaponParts/Optic_Holo"));
  Fighter().PrepareWeaponInHandsView(WeaponOf(kSparrow));
  // These changes concern a kit that is not selected. The fighter has to end up with the selected
  // kit's weapon and not with the one set here last.
  first.WeaponSlot.Set(WeaponOf(kHeron), false, false);
  first.WeaponSlot.Set(WeaponOf(kBadger), false, false);
  EXPECT_EQ(Held(), "MG_Heron");
  Kit().WeaponSlot.Set(WeaponOf(kBadger), false, false);
  EXPECT_EQ(Held(), "MG_Badger");
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(Viewers, TheFighterHoldsAWeaponWithThePartsThatItComesWith) {
  constexpr int kOsprey = 180;
  backend::GiveEverything(player);
  player.kits[1].weapons[0] = kOsprey;
  Open();
  EXPECT_EQ(Held(), "SR_Osprey");
  // The test fits no part itself, so the scope comes with the weapon.
  EXPECT_TRUE(HasModel("Models/WeaponParts/Optic_Scope"));
}

// --- the lobby

TEST_F(Viewers, TheLobbyShowsWhatIsPickedUntilThePlayerGoesBack) {
  Open();
  Click("Kit/Sidearm");
  AwaitChange();
  EXPECT_THAT(WeaponObjects(), ElementsAre("HG_Sparrow"));
  EXPECT_FALSE(Fighter().CurrentModel()->IsActive());
  EXPECT_THAT(TextOf("Viewer/Item/Name"), testing::StrCaseEq("Sparrow"));

  Click("Kit/Main");
  Click("Gear/Item");  // while the rifle still slides in
  // By now the interrupted slide is over. The list has to be empty, so the rifle was removed and
  // not just put to sleep.
  FrameLoop::Run(1);
  EXPECT_THAT(WeaponObjects(), IsEmpty());
  EXPECT_TRUE(All()[ContainedItemType::Grenade]->CurrentModel()->IsActive());

  Press("escape");
  EXPECT_TRUE(Fighter().CurrentModel()->IsActive());
  // The key closes the item only. It must not also open a popup in the lobby.
  EXPECT_FALSE(All().IsAnyItemShown() || Popup());

  Click("Kit/Main");
  Click("Fight/Mode");
  AwaitFade();
  // Another window covers the lobby, so neither an item nor the fighter may be visible. After the
  // return the fighter is shown and not the rifle that was picked before.
  EXPECT_FALSE(All().IsAnyItemShown() || Fighter().IsShown());
  Press("escape");
  AwaitFade();
  EXPECT_TRUE(Fighter().CurrentModel()->IsActive());
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(Viewers, ChangeOpensTheListForWhatIsShown) {
  Open();
  using enum WindowType;
  // Weapons is the window type here: "using enum" hides the fixture's function of that name inside
  // this test.
  for (const WindowType expected : {Weapons, GrenadesAndBoostersWindow, KillStreaks}) {
    SceneObject& gear = Part("Kit/Gear");
    // The first child of the gear row leads to grenades and boosters and the last to killstreaks,
    // so the index doesn't depend on how many items lie between them.
    Click(expected == Weapons ? Part("Kit/Main") : gear.Child(expected == KillStreaks ? gear.ChildCount() - 1 : 0));
    Click("Viewer/Item/Change");
    AwaitFade();
    EXPECT_EQ(Active(), expected);
    Press("escape");
    AwaitFade();
  }
}

TEST_F(Viewers, AKillstreakThatIsUpgradedWhileItIsShownMakesWayForTheFighter) {
  Open();
  SceneObject& gear = Part("Kit/Gear");
  Click(gear.Child(gear.ChildCount() - 1));
  ASSERT_TRUE(Part("Viewer/Item").IsActive());
  const LocalKillStreakSlot& slots = LocalUser::KitsCtrl().SelectedKit()->KillStreakSlot;
  // The last button was clicked, so the last filled slot is wanted: the second if it holds
  // something, otherwise the first.
  const int slot = slots[KillStreakSlot::Second] ? KillStreakSlot::Second : KillStreakSlot::First;
  BaseUpgrade& next = *slots[slot]->Upgrade;
  ShopUpgradesManager& upgrades = ShopManager::Instance().UpgradesManager;
  upgrades.BuyKillStreakUpgrade(next, slot);
  Settle();
  // The upgrade has to be bought and settled before it can be finished. Finishing replaces the
  // killstreak on show, so its panel closes.
  upgrades.ForceFinishKillstreakUpgrade(next, slot);
  Settle();
  EXPECT_TRUE(next.RewardShopItem->IsUsedByLocalUser());
  EXPECT_FALSE(Part("Viewer/Item").IsActive());
}

TEST_F(Viewers, MouseFingerAndStickTurnWhatIsShown) {
  Open();
  const Vec2 from{760, 450};
  // Moves 80 units to the right in ten steps. The button is up in the first and the last step, so
  // the press and the release both happen within the movement.
  const auto byMouse = [&](int step) {
    Devices::SimulateMouse(from + Vec2{8.0f * step, 0});
    Devices::SimulateMouseButton(MouseButton::Left, step > 0 && step < 10);
  };
  const auto byFinger = [&](int step) {
    const TouchPhase phase = step == 0 ? TouchPhase::Began : step < 10 ? TouchPhase::Moved : TouchPhase::Ended;
    Devices::SimulateTouch(0, phase, from + Vec2{8.0f * step, 0});
  };
  const auto byStick = [](int step) {
    // The stick is held fully to the right for ten frames and let go in the eleventh, so the model
    // can come to rest.
    Devices::SimulateGamepad(true);
    Devices::SimulateGamepadAxis("rightx", step < 10 ? 1 : 0);
  };
  // Returns the turn with its sign. DeltaAngle gives the shorter way, so passing from 0 to 359
  // counts as -1. The extra second lets the easing finish, and a movement to the right gives a
  // negative turn.
  const auto turnOf = [](const View3DContainer& viewer, const std::function<void(int)>& hand) {
    const float before = viewer.Container().LocalEulerAngles().y;
    for (int step = 0; step <= 10; ++step) {
      hand(step);
      FrameLoop::Step();
    }
    FrameLoop::Run(1);
    return DeltaAngle(before, viewer.Container().LocalEulerAngles().y);
  };
  for (const View3DContainer* viewer : std::array<View3DContainer*, 2>{&Fighter(), &Weapons()}) {
    EXPECT_LT(turnOf(*viewer, byMouse), -30);
    EXPECT_LT(turnOf(*viewer, byFinger), -30);
    EXPECT_LT(turnOf(*viewer, byStick), -30);
    // Turning must not fade the panels; only a zoom does that.
    EXPECT_GT(Part<CanvasGroup>("Viewer/Widgets").Alpha(), 0.99f);
    Click("Kit/Main");
    AwaitChange();
  }
  Click("Kit2");  // asks whether to buy it
  ASSERT_TRUE(Popup());
  // The stick has no position that the popup could cover, so the turning itself has to stop while
  // a popup is open.
  EXPECT_NEAR(turnOf(Fighter(), byStick), 0, 0.01f);
}

TEST_F(Viewers, PanelsGiveWayToAZoomedModelAndReturnWhateverEndsTheZoom) {
  Open();
  // Runs for a second before it reads the value, so that a fade in either direction is over.
  const auto alpha = [] {
    FrameLoop::Run(1);
    return Part<CanvasGroup>("Weapons/Info").Alpha();
  };
  // A finger's number is its place in the list, so a test has to name the fingers in the same
  // order from one phase to the next.
  const auto touch = [](TouchPhase phase, std::initializer_list<Vec2> fingers) {
    int finger = 0;
    for (const Vec2& position : fingers) Devices::SimulateTouch(finger++, phase, position);
    FrameLoop::Step();
  };
  const Vec2 left{700, 400}, right{800, 400}, far{1100, 400};
  const std::pair<const char*, std::function<void()>> ends[] = {{"a pinch",
                                                                 [&] {
                                                                   // Closes the gap from 400 to 100, the same 300 by
                                                                   // which the zoom opened it. The model returns to its
                                                                   // first size before the fingers are lifted.
                                                                   touch(TouchPhase::Began, {left, far});
                                                                   touch(TouchPhase::Moved, {left, right});
                                                                   FrameLoop::Run(2);
                                                                   touch(TouchPhase::Ended, {left, right});
                                                                 }},
                                                                {"a tap",
                                                                 [&] {
                                                                   touch(TouchPhase::Began, {left});
                                                                   touch(TouchPhase::Ended, {left});
                                                                 }},
                                                                {"another app",
                                                                 [] {
                                                                   // A pause is what the game sees when the player
                                                                   // switches to another app.
                                                                   FrameLoop::SetPaused(true);
                                                                   FrameLoop::SetPaused(false);
                                                                 }},
                                                                {"another window", [] {
                                                                   Windows().ShowInstantly(WindowType::Lobby);
                                                                   Windows().ShowInstantly(WindowType::Weapons);
                                                                 }}};
  Windows().ShowInstantly(WindowType::Weapons);
  // The panel's place on the screen is read next, so the window gets one frame for its layout.
  FrameLoop::Step();
  const Vec2 onPanel = UiRect::Of(Part("Weapons/Info")).ScreenRect().Center();
  touch(TouchPhase::Began, {left, onPanel});
  // The gap between the fingers grows here too, but one of them rests on a panel. That is
  // scrolling and must not count as a pinch.
  touch(TouchPhase::Moved, {left, onPanel + Vec2{0, 300}});
  EXPECT_EQ(alpha(), 1) << "while one finger scrolls";
  touch(TouchPhase::Ended, {left, onPanel});
  for (const auto& [name, end] : ends) {
    // Also proves that the way of ending from the round before left nothing behind.
    EXPECT_EQ(alpha(), 1) << name;
    touch(TouchPhase::Began, {left, right});
    touch(TouchPhase::Moved, {left, far});
    FrameLoop::Run(1);
    touch(TouchPhase::Ended, {left, far});
    // The fingers are already lifted, so the zoom and the hidden panels outlast the gesture until
    // one of the listed events ends them.
    EXPECT_EQ(alpha(), 0) << name;
    end();
    EXPECT_EQ(alpha(), 1) << name;
  }
}

}  // namespace

#include <gmock/gmock.h>
#include <chrono>

#include "backend/battle/BattleServerConsole.h"
#include "backend/battle/fight/Fight.h"
#include "engine/render/Camera.h"
#include "engine/render/Fading.h"
#include "engine/render/Renderer.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/contracts/IShotController.h"
#include "game/core/config/OptionsManager.h"
#include "game/input/battle/IBattleInputController.h"
#include "game/net/battle/modes/ModeStateEvents.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/AdditionalValues.h"
#include "game/profile/items/Weapon.h"
#include "game/ui/battle/BattleUIManager.h"
#include "game/ui/battle/hud/HUDViewV2.h"
#include "game/ui/battle/modes/GameModeScreens.h"
#include "game/ui/battle/widgets/aim/HUDHitsPointersV2.h"
#include "game/ui/battle/widgets/layout/HUDLayoutDataManager.h"
#include "game/ui/battle/widgets/notices/Banners.h"
#include "game/ui/battle/widgets/overlays/HUDKillCamOverlay.h"
#include "game/uikit/MainSceneGui.h"
#include "tests/Allocations.h"
#include "tests/game/battle/ClientBattleTest.h"
#include "tests/game/ui/battle/Display.h"

using namespace engine;

using testing::IsEmpty;

class HUDInFight : public ClientBattleTest {
 protected:
  static SceneObject& Screen() { return MainSceneGui::Instance()->HUDContainer(); }
  static SceneObject& Part(std::string_view path) { return display::Part(Screen(), path); }
  static bool Shows(std::string_view path) { return display::VisibleAlpha(Part(path)) > 0; }
  static std::string Says(std::string_view path) { return display::Words(Part(path)); }
  static std::string Rounds() { return Says("Ammo/Loaded") + Says("Ammo/Reserve"); }
  static std::string RoundsInGun() { return Format("{0}/{1}", MyWeapon().LoadedAmmo, MyWeapon().AmmoReserve); }

  // --- Fingers
  static Vec2 Middle(std::string_view path) { return UiRect::Of(Part(path)).ScreenRect().Center(); }
  static void Finger(int id, TouchPhase phase, Vec2 place, float seconds = 0.05f) {
    Devices::SimulateTouch(id, phase, place);
    Run(seconds);
  }
  static void Tap(Vec2 place) {
    Finger(2, TouchPhase::Began, place);
    Finger(2, TouchPhase::Ended, place);
  }
  static void Tap(const char* button) {
    ASSERT_TRUE(Shows(button)) << button;
    Tap(Middle(button));
  }
  static Vec2 FreePlace() { return {Renderer::Width() * 0.7f, Renderer::Height() * 0.7f}; }
};

TEST_F(HUDInFight, ItTellsOfAWholeBattleAndGoesWithIt) {
  Settings().battleKills = 2;
  Begin(1, GameModeType::DEATHMATCH);
  EXPECT_FALSE(Shows("HealthCorner"));
  SpawnMe();
  Spawn(Enemy());
  EXPECT_EQ(Says("HealthCorner/Health"), "100");
  EXPECT_EQ(Says("HealthCorner/Armor"), ToText(CeilToInt(Me().Armor())));
  EXPECT_EQ(display::SignOn(Part("WeaponItem/Weapon")), MyWeapon().ModelName);
  EXPECT_EQ(Rounds(), RoundsInGun());
  EXPECT_EQ(Says("BoosterBtn/Letter"), "B");
  for (const char* part : {"FireBtn", "MoveJoystick", "Gun/Hit", "Blood"}) {
    EXPECT_FALSE(Shows(part)) << part;
  }

  // The player hits and kills.
  LookAt(ChestOf(BodyOf(Enemy())));
  const std::string full = Rounds();
  FireOnce();
  EXPECT_TRUE(Shows("Gun/Hit"));
  EXPECT_NE(Rounds(), full);
  ShootDown(BodyOf(Enemy()));
  EXPECT_TRUE(Shows("Gun/Kill"));
  EXPECT_EQ(Says("Victim/Name"), ScoreOf(BodyOf(Enemy())).UserName);
  EXPECT_TRUE(Await([] { return Says("Centre/Name") == "FIRST BLOOD"; }, 3));
  const std::string spent = Rounds();
  Press("r");
  Run(0.5f);
  EXPECT_EQ(Rounds(), spent);
  ASSERT_TRUE(Await([] { return MyWeapon().LoadedAmmo == MyWeapon().MaxLoadedAmmo && !MyWeapon().IsNotReady(); }));
  Run(2);
  EXPECT_EQ(Rounds(), RoundsInGun());
  for (const char* part : {"Gun/Hit", "Gun/Kill", "Victim", "Centre"}) EXPECT_FALSE(Shows(part)) << part;

  // The player is hit from the right until he dies.
  Spawn(Enemy());
  LookAt(ChestOf(Me()) + Vec3::Forward());
  while (Me().Health() > 70) {
    Enemy().Shoot(Me().ActorID());
    Run(0.3f);
  }
  EXPECT_EQ(Says("HealthCorner/Health"), ToText(CeilToInt(Me().Health())));
  EXPECT_TRUE(Shows("Blood"));
  EXPECT_NEAR(Ref(Screen().GetComponentInChildren<TargetPointerV2>())->Angle(), -90, 3);
  LetKill(Enemy(), Me());
  EXPECT_FALSE(Shows("HealthCorner") || Shows("Gear"));

  ASSERT_TRUE(Await([] { return !Me().IsDead(); }, 12));
  Run(1);
  EXPECT_EQ(Says("HealthCorner/Health"), "100");
  EXPECT_EQ(Rounds(), full);
  EXPECT_FALSE(Shows("Blood") || Shows("Hits"));
  EXPECT_THAT(Errors(), IsEmpty());

  ShootDown(BodyOf(Enemy()));
  ASSERT_TRUE(AwaitMenu(30));
  EXPECT_EQ(Screen().ChildCount(), 0);
  EXPECT_EQ(BattleUIManager::Instance(), nullptr);
}

TEST_F(HUDInFight, TheWarmUpIsCountedDownAlsoForTheDead) {
  Begin();
  battle::StartWarmupStateEvent warmup;
  warmup.WhenStateWillFinish = BattleTimeMSec() + 6000;
  SendToClient(warmup);
  EXPECT_EQ(Says("Timer/Time"), "Warm-up: 6");
  Run(3);
  EXPECT_EQ(Says("Timer/Time"), "");
  EXPECT_EQ(Says("BeReady/Number"), "3");
  battle::StartRoundStateEvent round;
  round.WhenStateWillFinish = BattleTimeMSec() + 7000;
  SendToClient(round);
  EXPECT_FALSE(Shows("BeReady"));

  std::string counted;
  for (int step = 0; step < 16; ++step) {
    const std::string second = Says("Second/Number");
    if (!counted.ends_with(second)) counted += second;
    Run(0.5f);
  }
  EXPECT_EQ(counted, "54321");
  EXPECT_FALSE(Shows("Second/Number"));
}

TEST_F(HUDInFight, ItFollowsTheWeaponInHand) {
  Begin();
  SpawnMe();
  const std::string rifle = MyWeapon().ModelName;
  const float standing = UiRect::Of(Part("Kick")).Width();
  HoldTrigger(true);
  Run(0.5f);
  EXPECT_GT(UiRect::Of(Part("Kick")).Width(), standing + 10);
  HoldTrigger(false);
  Run(3);
  EXPECT_NEAR(UiRect::Of(Part("Kick")).Width(), standing, 2);

  Spawn(Enemy(), kHome + Vec3{1.2f, 0, 0});
  EXPECT_EQ(Says("KnifePrompt/Letter"), "Q");
  Press("2");
  Run(1.5f);
  const std::string pistol = MyWeapon().ModelName, rounds = RoundsInGun();
  EXPECT_NE(pistol, rifle);
  EXPECT_EQ(display::SignOn(Part("WeaponItem/Weapon")), pistol);

  // While the player holds a knife, the panel still shows his last gun.
  Press("3");
  Run(1.5f);
  EXPECT_TRUE(Shows("Point/Dot") && Shows("KnifeItem/InHand"));
  EXPECT_FALSE(Shows("Gun/Up") || Shows("KnifePrompt"));
  EXPECT_EQ(display::SignOn(Part("WeaponItem/Weapon")), pistol);
  EXPECT_EQ(Rounds(), rounds);

  Press("1");
  Run(1.5f);
  EXPECT_TRUE(Shows("KnifePrompt"));
  ShootDown(BodyOf(Enemy()));
  EXPECT_FALSE(Shows("KnifePrompt"));
  EXPECT_THAT(Errors(), IsEmpty());
}

class HUDWithGun : public HUDInFight, public testing::WithParamInterface<const char*> {};
INSTANTIATE_TEST_SUITE_P(Guns, HUDWithGun, testing::Values("SG_Boar", "SR_Osprey", "FL_Salamander"),
                         [](const auto& info) { return std::string(info.param); });

TEST_P(HUDWithGun, CountsRightThroughAReloadThatIsBrokenOffAndLowersTheSightAtHisDeath) {
  EnterMenu();
  const auto& weapons = ShopManager::Instance().Weapons;
  const Weapon& item = **std::ranges::find(weapons, GetParam(), [](const auto& weapon) { return weapon->SystemName; });
  account->Give(CCItemType::WEAPON, item.ItemID);
  account->kits.at(1).weapons.at(0) = item.ItemID;
  Begin();
  SpawnMe();
  const auto expectCounts = [] {
    Run(2);
    ASSERT_TRUE(Await([] { return !MyWeapon().IsNotReady(); }));
    EXPECT_EQ(Rounds(), RoundsInGun());
    EXPECT_FLOAT_EQ(Part("Magazine").GetComponent<Image>()->FillAmount() * MyWeapon().MaxLoadedAmmo,
                    MyWeapon().LoadedAmmo);
  };
  for (int shot = 0; shot < 3; ++shot) FireOnce(), expectCounts();
  Press("r");
  Run(1.2f);
  FireOnce();
  expectCounts();
  FireOnce();
  expectCounts();
  Press("r");
  Run(0.4f);
  Press("q");
  expectCounts();

  Spawn(Enemy());
  Devices::SimulateMouseButton(MouseButton::Right, true);
  Run(1);
  EXPECT_EQ(Part("Scope").IsActive(), MyWeapon().Type == WeaponType::SNIPER_RIFLE);
  LetKill(Enemy(), Me());
  Devices::SimulateMouseButton(MouseButton::Right, false);
  SpawnMe();
  EXPECT_FALSE(Part("Scope").IsActive());
  EXPECT_TRUE(Shows("Gun/Up") || Shows("Rocket/Ring"));
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(HUDInFight, AFlashBlindsAndTheKillCameraEndsWhenTheKillerLeaves) {
  Begin();
  OptionsManager::EnableKillCamera.Set(true);
  SpawnMe();
  Spawn(Enemy());
  Me().ImpactUpdate(ImpactType::Blindness, 0, 0, 60);
  Me().ImpactUpdate(ImpactType::Fire, 0, 0, 1);
  Run(0.1f);
  EXPECT_FLOAT_EQ(Part("White").GetComponent<Image>()->GetColor().a, 0.6f);
  EXPECT_TRUE(Shows("White") && Shows("Impacts"));
  EXPECT_TRUE(Await([] { return !Shows("White") && !Shows("Impacts"); }, 15));

  LetKill(Enemy(), Me());
  const auto& killCam = *Screen().GetComponentInChildren<HUDKillCamOverlay>();
  ASSERT_TRUE(Await([&] { return killCam.IsFlying(); }, 1.1f));
  Run(0.6f);
  EXPECT_NEAR(Distance(Camera::Active().back()->Owner().Position(), kAhead + Vec3{0, 1.5f, 0}), 2.2f, 0.2f);
  Battle().LeaveEnemy(BodyOf(Enemy()).ActorID());
  Run(0.1f);
  EXPECT_FALSE(killCam.IsFlying());
}

TEST_F(HUDInFight, TheDeadSeeThroughWhoeverStandsBeforeTheKillersFace) {
  Begin(4);
  OptionsManager::EnableKillCamera.Set(true);
  SpawnMe();
  Spawn(Enemy(0));
  Spawn(Enemy(1), {0.7f, 0, -7.5f});
  const Fading& other = *BodyOf(Enemy(1)).Body().GetComponent<Fading>();
  EXPECT_EQ(other.opacity, 1);
  LetKill(Enemy(0), Me());
  EXPECT_TRUE(Await([&] { return other.opacity < 0.5f; }, 3));
}

TEST_F(HUDInFight, TwoThumbsPlayAWholeLife) {
  Begin();
  SpawnMe();
  Spawn(Enemy());
  Tap(FreePlace());
  EXPECT_EQ(Says("BoosterBtn/Letter"), "");

  // The left finger walks, the right one looks.
  const Vec2 stick = Middle("MoveJoystick");
  Finger(1, TouchPhase::Began, stick);
  Finger(1, TouchPhase::Moved, stick + Vec2{0, 100}, 0.5f);
  Finger(1, TouchPhase::Moved, Middle("SprintBtn"), 0.1f);
  EXPECT_TRUE(Battle().InputCtrl()->IsSprintPressed());
  Finger(1, TouchPhase::Ended, stick, 0.5f);
  EXPECT_GT(Me().WorldPosition().x, kHome.x + 1);
  Finger(2, TouchPhase::Began, FreePlace());
  Finger(2, TouchPhase::Moved, FreePlace() + Vec2{100, 0});
  Finger(2, TouchPhase::Ended, FreePlace() + Vec2{100, 0}, 0.3f);
  EXPECT_GT(Me().Body().EulerAngles().y, kHomeHeading + 10);

  const auto leavesTheGround = [] { return Await([] { return Me().WorldPosition().y > 0.3f; }, 0.5f); };
  Tap("JumpBtn");
  EXPECT_TRUE(leavesTheGround());
  Run(2);
  OptionsManager::EnableDoubleTapJump.Set(true);
  EXPECT_FALSE(Shows("JumpBtn"));
  Tap(FreePlace());
  Tap(FreePlace());
  EXPECT_TRUE(leavesTheGround());
  Run(2);
  for (const bool isDown : {true, false}) {
    Tap("CrouchBtn");
    Run(0.5f);
    EXPECT_EQ(Shows("CrouchBtn/Down"), isDown);
  }

  // The player is hurt and heals, aims, kills and reloads.
  Enemy().Shoot(Me().ActorID());
  Run(0.3f);
  const float hurt = Me().Health();
  const std::string boosters = Says("BoosterBtn/Count");
  Tap("BoosterBtn");
  Run(2.5f);
  EXPECT_GT(Me().Health(), hurt);
  EXPECT_EQ(Says("BoosterBtn/Count"), ToText(std::stoi(boosters) - 1));

  for (const bool isZoomed : {true, false}) {
    Tap("ZoomBtn");
    Run(0.6f);
    EXPECT_EQ(Me().ShotController()->Zoom(), isZoomed);
    EXPECT_EQ(Shows("Gun/Up"), !isZoomed);
  }
  EXPECT_TRUE(Shows("InspectBtn"));
  for (int shots = 0; shots < 25 && !BodyOf(Enemy()).IsDead(); ++shots) {
    LookAt(ChestOf(BodyOf(Enemy())));
    Tap("FireBtn");
    Run(0.3f);
  }
  EXPECT_TRUE(BodyOf(Enemy()).IsDead());
  Tap("ReloadBtn");
  EXPECT_TRUE(Await([] { return Shows("InspectBtn") && !MyWeapon().IsNotReady(); }));
  Tap("KnifeItem");
  Run(1.5f);
  EXPECT_TRUE(MyWeapon().IsColdWeapon());
  Tap("WeaponItem");
  Run(1.5f);
  EXPECT_FALSE(MyWeapon().IsColdWeapon());

  // The player dies while his thumbs are down. After the next spawn he neither walks nor fires.
  Spawn(Enemy());
  Finger(1, TouchPhase::Began, stick + Vec2{10, 0});
  Finger(2, TouchPhase::Began, Middle("FireBtn"));
  LookAt(ChestOf(Me()) + Vec3::Forward());
  LetKill(Enemy(), Me());
  ASSERT_TRUE(Me().IsDead());
  Finger(1, TouchPhase::Ended, stick);
  Finger(2, TouchPhase::Ended, FreePlace());
  SpawnMe();
  EXPECT_LT(Distance(Me().WorldPosition(), kHome), 0.2f);
  EXPECT_EQ(MyWeapon().LoadedAmmo, MyWeapon().MaxLoadedAmmo);
  EXPECT_EQ(Middle("Knob"), stick);
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(HUDInFight, TheControlsFollowThePlayerToAnotherDevice) {
  Begin();
  SpawnMe();
  const Vec2 usual = Middle("BoosterBtn");
  Tap(FreePlace());
  EXPECT_TRUE(Shows("FireBtn"));
  const Vec2 forThumbs = Middle("BoosterBtn"), stick = Middle("MoveJoystick");
  EXPECT_GT(Distance(forThumbs, usual), 20);

  // The player presses a key while his thumbs walk and fire.
  Finger(1, TouchPhase::Began, stick);
  Finger(1, TouchPhase::Moved, stick + Vec2{0, 100});
  Finger(2, TouchPhase::Began, Middle("FireBtn"), 0.5f);
  EXPECT_GT(Battle().InputCtrl()->MoveInputVector().y, 0);
  EXPECT_LT(MyWeapon().LoadedAmmo, MyWeapon().MaxLoadedAmmo);
  Press("b");
  Run(0.3f);
  EXPECT_FALSE(Shows("FireBtn"));
  EXPECT_EQ(Middle("BoosterBtn"), usual);
  EXPECT_EQ(Battle().InputCtrl()->MoveInputVector(), Vec2());
  const int rounds = MyWeapon().LoadedAmmo;
  Run(0.5f);
  EXPECT_EQ(MyWeapon().LoadedAmmo, rounds);
  Finger(1, TouchPhase::Ended, stick);
  Finger(2, TouchPhase::Ended, stick);

  Tap(FreePlace());
  EXPECT_TRUE(Shows("FireBtn"));
  EXPECT_EQ(Middle("BoosterBtn"), forThumbs);
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(HUDInFight, AThumbFiresTheGunOfThePlane) {
  Begin();
  SpawnMe();
  Spawn(Enemy());
  Tap(FreePlace());
  backend::BattleServerConsole::Run("Killstreak = MGPlane", RoomOf(Enemy()).GetFight());
  ASSERT_TRUE(Await([] { return Shows("KillstreakFireBtn"); }, 8));
  Me().ImpactUpdate(ImpactType::Blindness, 0, 0, 60);
  Run(0.1f);
  EXPECT_FALSE(Shows("White"));
  EXPECT_THAT(Says("Plane/Left"), testing::HasSubstr("240 rounds"));
  const auto showsWhatHandsDo = [] { return Shows("ZoomBtn") || Shows("InspectBtn") || Shows("MoveJoystick"); };
  EXPECT_FALSE(showsWhatHandsDo());
  battle::StartRoundStateEvent round;  // the round continues after a countdown
  round.WhenStateWillFinish = BattleTimeMSec() + 60'000;
  SendToClient(round);
  EXPECT_FALSE(showsWhatHandsDo());
  Finger(2, TouchPhase::Began, Middle("KillstreakFireBtn"));
  EXPECT_TRUE(Await([] { return Says("Plane/Left").find("240 rounds") == std::string::npos; },
                    12));  // seconds; the plane's gun only fires while it points at something
  Finger(2, TouchPhase::Ended, Middle("KillstreakFireBtn"));
  EXPECT_FALSE(showsWhatHandsDo());
  ASSERT_TRUE(Await([] { return !Shows("KillstreakFireBtn"); }, 40));
  EXPECT_TRUE(Await([] { return Shows("ZoomBtn") && Shows("InspectBtn") && Shows("MoveJoystick"); }, 3));
}

TEST_F(HUDInFight, AStoredLayoutIsTakenAtOnceAndADamagedOneLeavesTheDisplayWhole) {
  Begin();
  HUDLayoutDataManager::Instance().Store(R"([{"name": "WeaponItem", "position": {"x": "-400", "y": "300", "z": "0"},
      "scale": {"x": "2", "y": "2", "z": "1"}, "alpha": 50}])",
                                         0);
  SpawnMe();
  const Rect moved = UiRect::Of(Part("WeaponItem")).ScreenRect();
  const float scale = MainSceneGui::Instance()->GUIScale();
  EXPECT_NEAR(moved.Center().y, (24 + 300) * scale, 1);
  EXPECT_NEAR(moved.width, 520 * scale, 1);
  EXPECT_FLOAT_EQ(display::VisibleAlpha(Part("WeaponItem")), 0.5f);

  HUDLayoutDataManager::Instance().Store(R"([{"name": "WeaponItem"}])", 0);
  EXPECT_THAT(Errors(), testing::Contains(testing::HasSubstr("HUD layout")));
  EXPECT_EQ(Rounds(), RoundsInGun());
}

TEST_F(HUDInFight, TheGunGameShowsOneBannerAtATimeAndASpectatorIsOfferedNoLife) {
  Begin(1, GameModeType::DEATHMATCH);
  SpawnMe();
  Spawn(Enemy());
  const GameModeUIController::Data data{
      Templates::Load("Battle/HUD/Warmup")->GetComponent<WarmupMessage>(),
      Templates::Load("Battle/HUD/GunGameStage")->GetComponent<GunGameMsgPanel>(),
      Templates::Load("Battle/HUD/GunGameLeader")->GetComponent<GunGameBecomeLeaderPanel>()};
  SpectatorGameModeUIController<GunGameGameModeUIController> ui(*GameModeScreens::Of(GameModeType::GUN_GAME), data,
                                                                *BattleUIManager::Instance()->HUD(), Battle());
  ui.ShowRespawnPopupOnDeath();
  EXPECT_TRUE(Shows("HealthCorner"));

  const GameScore& score = Battle().GameMode().GameScore();
  const auto& stage = *Screen().GetComponentInChildren<GunGameMsgPanel>(true);
  const auto& leader = *Screen().GetComponentInChildren<GunGameBecomeLeaderPanel>(true);
  ui.InitBestPlayer(score);
  ui.ShowNewStageMsg(1);
  ui.ShowNewLeagerMsg(score);
  EXPECT_TRUE(stage.IsShowed() && !leader.IsShowed());

  ScoreOf(Me()).Position == 1 ? LetKill(Enemy(), Me()) : ShootDown(BodyOf(Enemy()));
  ui.ShowNewStageMsg(2);
  ui.ShowNewLeagerMsg(score);
  EXPECT_TRUE(!stage.IsShowed() && leader.IsShowed());

  // The warm-up ends while the player is dead, and he loses the weapons that he has won in it.
  IHUDManager& hud = *BattleUIManager::Instance()->HUD();
  hud.HideHUD();
  ui.ShowNewStageMsg(0);
  ui.InitBestPlayer(score);
  hud.ShowHUD();
  EXPECT_TRUE(!stage.IsShowed() && !leader.IsShowed());
}

TEST_F(HUDInFight, ALeaderWithoutACardDoesNotGetThatOfTheOneBefore) {
  Begin(1);
  auto& banner =
      *Templates::Instantiate("Battle/HUD/GunGameLeader", &Screen())->GetComponent<GunGameBecomeLeaderPanel>();
  const Image& card = *display::Part(banner.Owner(), "Card").GetComponent<Image>();
  banner.Show(ScorePlayer({.CardId = 3}, BattleTeam::None));
  const Sprite* const earlier = card.GetSprite();
  banner.Show(ScorePlayer({}, BattleTeam::None));
  EXPECT_NE(card.GetSprite(), earlier);
}

TEST_F(HUDInFight, WhatItSaysForAMomentIsOldWhenItComesBack) {
  Begin(1);
  SpawnMe();
  const auto& objective = *Screen().GetComponentInChildren<ObjectiveMessage>(true);
  ASSERT_TRUE(objective.IsShowed());
  BattleUIManager::Instance()->HUD()->HideHUD();
  BattleUIManager::Instance()->HUD()->ShowHUD();
  EXPECT_FALSE(objective.IsShowed());
}

TEST_F(HUDInFight, WhoThrowsHisGunsAwayHasThemBackAsHeReturnsToThem) {
  Begin(1, GameModeType::CS_TEAM_DEATHMATCH);
  SpawnMe();
  ASSERT_TRUE(Shows("Ammo"));
  for (int gun = 0; gun < 2; ++gun) {
    Press("y");
    Run(2);
  }
  EXPECT_TRUE(MyWeapon().IsColdWeapon() && !Shows("Ammo"));
  Hold("s", 0.8f);
  Run(0.5f);
  EXPECT_TRUE(MyWeapon().IsColdWeapon());
  Hold("w", 1);
  Run(1);
  EXPECT_TRUE(!MyWeapon().IsColdWeapon() && Shows("Ammo"));
}

TEST_F(HUDInFight, AtRestItAllocatesNothing) {
  Begin(9);
  SpawnMe();
  // All nine fighters stand before the player, with marks on the radar and above their heads.
  for (int i = 0; i < 9; ++i) {
    Place(others[i]->UserID(), kAhead + Vec3::Forward() * (0.8f * (i - 4)), 0);
    others[i]->Spawn();
  }
  Run(7);
  for (const auto& other : others) ASSERT_FALSE(BodyOf(*other).IsDead());
  std::vector<Component*> running = Screen().GetComponentsInChildren<Component>();
  std::erase_if(running,
                [](const Component* part) { return !part->IsActiveAndEnabled() || !part->Class().Callbacks(); });

  constexpr int kFrames = 200;
  const int64_t before = allocations;
  const auto start = std::chrono::steady_clock::now();
  for (int frame = 0; frame < kFrames; ++frame) {
    for (Component* const part : running) {
      part->OnPhysicsStep();
      part->OnFrame();
      part->OnLateFrame();
    }
    Battle().OnLateUpdateEvent();
    Canvas::UpdateAll();
  }
  const std::chrono::duration<double, std::micro> time = std::chrono::steady_clock::now() - start;
  EXPECT_EQ(allocations - before, 0);
  RecordProperty("microsecondsAFrame", static_cast<int>(time.count() / kFrames));
}

/*
 * Plays rounds of the bomb mode from the player's side and checks both the state of the bomb and
 * what he sees of it, such as the radar, the prompt and the weapon in his hands. BeginRoundAs has
 * to come first, because the order in which the two players join decides who is Swat and who is
 * Terror. After it the tests act by keys or by requests sent for the enemy, and wait for the
 * bomb's state to follow.
 */
#include "game/battle/modes/bomb/BombGameMode.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/model/ModelInstance.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/contracts/IControllerProcessor.h"
#include "game/battle/contracts/IHands.h"
#include "game/battle/units/objects/BombInBombGameMode.h"
#include "game/battle/views/wear/WearSlotsControler.h"
#include "game/net/battle/modes/ModeRequests.h"
#include "game/ui/battle/hud/HUDViewV2.h"
#include "game/ui/battle/panels/IHUDLeftTopPanel.h"
#include "game/ui/battle/panels/radar/HUDRadarPanelV2.h"
#include "game/ui/battle/panels/radar/RadarPointViews.h"
#include "game/ui/battle/widgets/IHUDManager.h"
#include "game/ui/battle/widgets/controls/HUDGearButtons.h"
#include "game/ui/battle/world/pointers/PlantPointPointers.h"
#include "game/uikit/MainSceneGui.h"
#include "tests/game/battle/EachView.h"
#include "tests/game/ui/battle/Display.h"

using namespace engine;
using namespace battle;
using testing::IsEmpty;

namespace {

// The player and one enemy, both at the same bomb site.
class BombRound : public WithEachView<ClientBattleTest> {
 protected:
  static constexpr Vec3 kSite{-13.4f, 0.05f, -18.7f};

  // Teams follow the order of joining: for Terror the enemy joins first, and for Swat he joins
  // only once the player's room exists. The method returns void because the ASSERT macros need
  // that.
  void BeginRoundAs(BattleTeam team, const Vec3& place = kSite) {
    EnterMenu();
    // The first player of a room gets the team Swat.
    if (team == BattleTeam::Terror) Join(GameModeType::BOMB);
    if (team == BattleTeam::Terror) Run(1);
    RoomConnectorsFactory::FastJoinRoom(GameModeType::BOMB, "Harbor");
    ASSERT_TRUE(Await([&] { return !Rooms().All().empty(); }));
    if (team == BattleTeam::Swat) Join(GameModeType::BOMB);
    AwaitBattle();
    AwaitBattles();
    ASSERT_EQ(Me().Team(), team);
    Place(Me().UserID(), place, 90);
    Place(Enemy().UserID(), kSite + Vec3{1.2f, 0, 0}, 270);
    ASSERT_TRUE(Await([] { return Battle().GameMode().CurrentState() == GameModeState::Round; }, 15));
    Enemy().Spawn();
    ASSERT_TRUE(Await([] { return !Me().IsDead(); }));
    Run(3);
    Errors();
  }

  static BombPlay& Bomb() { return dynamic_cast<BombGameMode&>(Battle().GameMode()).Bomb(); }
  static bool Becomes(BombState state, float seconds = 5) {
    return Await([=] { return Bomb().BombCurrentState() == state; }, seconds);
  }
  // Hands in the middle of a change get two seconds to finish it. Where no weapon is expected, the
  // call uses up those two seconds before it gives false, and the battle goes on meanwhile.
  static bool HasWeaponInHand() {
    return Await(
        [] {
          const auto& hands = dynamic_cast<const IHands&>(Me());
          return !hands.IsInProcessorChanging() && !hands.controllerProcessor()->Process();
        },
        2);
  }
  // Whether the booster's button is visible. Players cannot use it while they plant.
  static bool IsGearShown() { return IBattleUI::Current()->HUD()->HUDViewComp().BoosterBtn().Owner().IsActiveSelf(); }
  // A point that is missing and a point that is hidden both count as not shown.
  static bool IsBombOnRadar() {
    const HUDRadarPanelV2& radar = IBattleUI::Current()->HUD()->LeftTopPanel()->Radar();
    const BaseRadarPointViewV2* const point = radar.FindPoint(*Bomb().BombBattleUnit()->View());
    return point && point->IsVisible();
  }
  static bool WearsBlue() {
    return std::ranges::any_of(
        dynamic_cast<const Component&>(Me()).Owner().GetComponentsInChildren<WearSlotsControler>(),
        [](const auto* wears) {
          return wears->template GetComponent<ModelInstance>()->SkinPath().ends_with("BlueSide");
        });
  }
  static bool IsPromptSeen() {
    return display::VisibleAlpha(display::Part(MainSceneGui::Instance()->HUDContainer(), "BombPrompt")) > 0;
  }
  static bool AreSitesSeen() {
    return MainSceneGui::Instance()->HUDContainer().GetComponentInChildren<BombPlantAreaPointer>();
  }
  static BattleTeam Winner() { return dynamic_cast<BombGameMode&>(Battle().GameMode()).RoundWinnerTeam(); }
};
// TEST_P tests run only for the parameters given here, one run for each view.
INSTANTIATE_TEST_SUITE_P(Seen, BombRound, kEachView, &NameOfView);

}  // namespace

TEST_P(BombRound, TerrorDropsFetchesAndPlantsItAndItBlowsUp) {
  BeginRoundAs(BattleTeam::Terror);
  EXPECT_TRUE(WearsBlue()) << "as his side does before his eyes";
  EXPECT_EQ(Bomb().BombBearer(), &Me());
  // He looks straight down, so the bomb lands at his feet and he can pick it up again without
  // taking a step.
  LookAt(Me().Camera()->Owner().Position() - Vec3::Up());
  Server().Server().Faults().delay = 0.2;
  for (const char* key : {"P", "P", "V"}) Press(key);  // presses all three keys before the server replies
  EXPECT_TRUE(Becomes(BombState::Dropped));
  Server().Server().Faults().delay = 0;
  EXPECT_EQ(Bomb().BombBearer(), nullptr);
  EXPECT_TRUE(IsBombOnRadar());
  EXPECT_TRUE(Becomes(BombState::Picked)) << "it lies at his feet";
  EXPECT_FALSE(IsBombOnRadar());
  EXPECT_TRUE(IsPromptSeen() && AreSitesSeen());

  // One second is less than planting takes, so letting go has to cancel it and bring the weapon
  // back.
  Hold("V", 1);
  EXPECT_TRUE(Becomes(BombState::Picked)) << "he let go too soon";
  EXPECT_TRUE(HasWeaponInHand());

  // The player cannot plant during a jump. If he holds the button, he starts as he lands.
  Devices::SimulateKey("space", true);
  Run(0.1f);
  Devices::SimulateKey("V", true);
  Run(0.1f);
  EXPECT_EQ(Bomb().BombCurrentState(), BombState::Picked);
  // Only the jump key is let go. V stays down until the bomb is planted, since an early release
  // cancels planting.
  Devices::SimulateKey("space", false);
  EXPECT_TRUE(Becomes(BombState::Planting));
  Run(1);
  // HasWeaponInHand waits its two seconds in vain here. With the second before it, about three
  // seconds of planting have passed when the prompt is checked, and planting has to last longer
  // than that.
  EXPECT_FALSE(HasWeaponInHand() || IsGearShown());
  EXPECT_FALSE(IsPromptSeen()) << "the bar stands in its place";
  EXPECT_TRUE(Becomes(BombState::Planted));
  Devices::SimulateKey("V", false);
  EXPECT_TRUE(HasWeaponInHand() && IsGearShown());
  // The tolerance leaves room for the up to two seconds that HasWeaponInHand may have taken since
  // the planting: 33 to 37 passes.
  EXPECT_NEAR(Battle().GameMode().SecondsToCurrentStateFinishing(), 35, 2) << "the clock counts down to the explosion";

  EXPECT_TRUE(Becomes(BombState::Exploded, 40));
  EXPECT_TRUE(Await([] { return Winner() == BattleTeam::Terror; }));
  EXPECT_FALSE(AreSitesSeen());
  EXPECT_THAT(Errors(), IsEmpty());
}

// Otherwise the bomb would slide along the wall of the yard and off the quay.
TEST_P(BombRound, ThrownInACornerOfTheMapItStaysOnTheGround) {
  constexpr Vec3 kCorner{46.3f, 0.05f, -23.9f};
  BeginRoundAs(BattleTeam::Terror, kCorner);
  LookAt(kCorner + Vec3{1.3f, 1.5f, -2.7f});
  Press("P");
  EXPECT_TRUE(Becomes(BombState::Dropped));
  Run(3);
  EXPECT_GT(Bomb().BombBattleUnit()->CurrentPosition().y, -1);
}

TEST_P(BombRound, FallenOutOfTheMapItComesBackToWhereItWasDropped) {
  BeginRoundAs(BattleTeam::Terror);
  LookAt(Me().Camera()->Owner().Position() - Vec3::Up());
  Press("P");
  ASSERT_TRUE(Becomes(BombState::Dropped));
  // Puts the bomb's object below the map and far from the site. He has not moved since he dropped
  // it at his feet, so his own position tells where it must return.
  Bomb().BombBattleUnit()->View()->Owner().SetPosition({0, -5, -80});
  Run(5);
  EXPECT_LT(Distance(Bomb().BombBattleUnit()->CurrentPosition(), Me().WorldPosition()), 4);
}

TEST_P(BombRound, SwatDefusesWhatAnotherHasPlanted) {
  BeginRoundAs(BattleTeam::Swat);
  EXPECT_TRUE(IsBombOnRadar()) << "he sees who carries it";
  const uint8_t site = Bomb().PointAround(kSite)->Index;
  // The enemy plants by two requests instead of keys, so the test decides when planting starts and
  // ends. Both name the same site.
  Enemy().Send(StartBombPlantingRequest{.PlantingPointIndex = site});
  EXPECT_TRUE(Becomes(BombState::Planting));
  Run(3);
  Devices::SimulateKey("V", true);  // pressed too early, but held: defusing starts as soon as the bomb is planted
  Enemy().Send(FinishBombPlantingRequest{.PlantingPointIndex = site, .PlantingPosition = kSite});
  // Planted is not awaited, because with V held it gives way to Defusing at once and a wait could
  // miss it.
  EXPECT_TRUE(Becomes(BombState::Defusing));
  EXPECT_TRUE(IsBombOnRadar()) << "it lies before him";
  EXPECT_TRUE(Becomes(BombState::Defused, 8));
  Devices::SimulateKey("V", false);
  EXPECT_TRUE(HasWeaponInHand());
  EXPECT_TRUE(Await([] { return Winner() == BattleTeam::Swat; }));
  EXPECT_THAT(Errors(), IsEmpty());
}

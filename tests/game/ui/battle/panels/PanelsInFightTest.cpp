#include <gmock/gmock.h>

#include "engine/scene/Scenes.h"
#include "engine/text/Unicode.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Toggle.h"
#include "game/battle/bots/spectator/BattleManagerSpectator.h"
#include "game/battle/contracts/BattleUnitViewBase.h"
#include "game/battle/units/core/BattleUnitBase.h"
#include "game/core/config/OptionsManager.h"
#include "game/net/battle/CustomTypes.h"
#include "game/net/battle/events/RoomEvents.h"
#include "game/net/battle/state/BattleUnitDataContract.h"
#include "game/net/servers/ServerConfigManager.h"
#include "game/ui/battle/BattleUIManager.h"
#include "game/ui/battle/hud/HUDViewV2.h"
#include "game/ui/battle/panels/HUDPlayerDamageableBattleUnitsHPProgressBar.h"
#include "game/ui/battle/panels/IHUDLeftTopPanel.h"
#include "game/ui/battle/panels/chat/BattleChatManager.h"
#include "game/ui/battle/panels/radar/HUDRadarPanelV2.h"
#include "game/ui/battle/panels/radar/RadarPointViews.h"
#include "game/ui/battle/panels/scores/BaseHUDScoresV2.h"
#include "game/ui/battle/popups/chat/ChatPlayerItemViewController.h"
#include "game/ui/battle/popups/chat/ChatPopup.h"
#include "game/ui/battle/world/damage/DamageCanvasManager.h"
#include "game/ui/battle/world/info/CombatUnitsInfoPanelsManager.h"
#include "game/ui/battle/world/info/ThirdLookCombatUnitInfoPanel.h"
#include "game/ui/battle/world/pointers/HUDPointerControllers.h"
#include "game/uikit/MainSceneGui.h"
#include "tests/game/battle/ClientBattleTest.h"
#include "tests/game/ui/battle/Display.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

struct StandingUnit : BattleUnitViewBase {
  static StandingUnit& Create(BattleUnitType type, float health, float maxHealth) {
    auto& unit = SceneObject::Create("Unit").AddComponent<StandingUnit>();
    unit.UnitType = type;
    unit._isDead = false;
    unit._health = health;
    unit._maxHealth = maxHealth;
    return unit;
  }
  bool MustTakePartInAutoAiming() const override { return false; }
  bool MustShowCombatUnitInfoPanel() const override { return false; }
  bool MustBeVisibleOnRadar() const override { return true; }
};

}  // namespace

class PanelsInFight : public ClientBattleTest {
 protected:
  static constexpr Vec3 kBehind{-5, 0, -7};

  static IHUDManager& Hud() { return *BattleUIManager::Instance()->HUD(); }
  static SceneObject& Part(std::string_view path) {
    return display::Part(MainSceneGui::Instance()->HUDContainer(), path);
  }
  static std::string Says(std::string_view path) { return display::Words(Part(path)); }
  // All visible texts below an object, in order.
  static std::vector<std::string> TextsIn(const SceneObject& whole) {
    std::vector<std::string> texts;
    for (const Text* const text : whole.GetComponentsInChildren<Text>()) {
      if (!display::Words(text->Owner()).empty()) texts.push_back(text->GetText());
    }
    return texts;
  }
  static std::string NameOf(const Other& other) { return ScoreOf(BodyOf(other)).UserName; }
  static std::string PointsOf(BattleTeam team) { return ToText(Battle().GameMode().GameScore().GetTeamPoints(team)); }

  static ThirdLookCombatUnitInfoPanel& PanelOf(const Other& other) {
    return *Ref(Hud().InfoPanelsMngr()->PanelOf(BodyOf(other)));
  }
  static std::string MarkerOf(const Other& other) {
    for (const char* const marker : {"Teammate", "Enemy"}) {
      if (PanelOf(other).Owner().Find(marker)->IsActive()) return marker;
    }
    return "";
  }
  static SceneObject& PointOf(const Other& other) {
    return Ref(Hud().LeftTopPanel()->Radar().FindPoint(BodyOf(other)))->Owner();
  }
  static std::string OnRadar(const Other& other) { return display::SignOn(display::Part(PointOf(other), "Mark")); }
  void Hear(uint8_t sender, const std::string& text, uint8_t team = 0, uint8_t target = 0) {
    SendToClient(battle::ChatEvent{sender, text, team, target});
  }
};

TEST_F(PanelsInFight, AKillIsCountedAndStandsInTheFeedForAWhile) {
  account = &StartGame();
  account->info.un = "Big b1tch";
  Begin();
  SpawnMe();
  Spawn(Enemy());
  SceneObject& copy = Hud().InstantiateHUDScoresPanelCopy(MainSceneGui::Instance()->Owner(), true)->Owner();
  const std::string timeBefore = Says("Clock/Time");
  ShootDown(BodyOf(Enemy()));
  Run(1);
  EXPECT_EQ(Says("Mine/Points") + ":" + Says("Enemy/Points"), PointsOf(Me().Team()) + ":0");
  EXPECT_NE(Says("Mine/Points"), "0");
  EXPECT_THAT(TextsIn(copy), ElementsAre(PointsOf(Me().Team()), Says("Clock/Time"), "0"));
  EXPECT_LT(Says("Clock/Time"), timeBefore);
  EXPECT_THAT(TextsIn(Part("Kills")), ElementsAre(testing::EndsWith("BIG #$!%"), ToUpper(NameOf(Enemy()))));
  EXPECT_EQ(display::SignOn(Part("Kills/Sign")), MyWeapon().ModelName);
  EXPECT_TRUE(Part("Kills/Frame").IsActive());

  Run(6);
  EXPECT_THAT(TextsIn(Part("Kills")), IsEmpty());
  Spawn(Enemy());
  ShootDown(BodyOf(Enemy()));
  EXPECT_EQ(Part("Kills").ChildCount(), 1) << "The row is used again";
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(PanelsInFight, ADeathmatchShowsHisPlaceAndTheLeader) {
  Begin(1, GameModeType::DEATHMATCH);
  SpawnMe();
  Spawn(Enemy());
  EXPECT_EQ(MarkerOf(Enemy()), "Enemy");
  LetKill(Enemy(), Me());
  Run(6);
  SpawnMe();
  EXPECT_EQ(Says("Badge/Place"), "2");
  EXPECT_EQ(Says("Left/Score"),
            Format("<color=#FFFFFF>0</color><color=#C0BCB5>/{0}</color>", Battle().RoomSettings().FragLimit));
  EXPECT_EQ(Says("Right/Leader"), "1st 1");
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(PanelsInFight, AFriendIsAlwaysMarkedAndAnEnemyOnlyInSight) {
  Begin(3);
  SpawnMe();
  Spawn(Ally(), kBehind);
  Spawn(Enemy());
  EXPECT_EQ(MarkerOf(Ally()), "Teammate");
  EXPECT_EQ(MarkerOf(Enemy()), "Enemy");
  EXPECT_NEAR(PanelOf(Enemy()).Owner().Position().y, 1.9f, 0.2f);
  EXPECT_EQ(Says("PointedName"), NameOf(Enemy()));
  Hud().InfoPanelsMngr()->OnLocalPlayerIsLookingAtCombatUnitEvent(StandingUnit::Create(BattleUnitType::Turret, 40, 40));
  Run(0.12f);
  EXPECT_EQ(Says("PointedName"), "") << "a turret has none";

  const SceneObject& bar = display::Part(PanelOf(Enemy()).Owner(), "Health");
  EXPECT_FALSE(bar.IsActive());
  LookAt(ChestOf(BodyOf(Enemy())));
  FireOnce();
  EXPECT_TRUE(bar.IsActive());
  EXPECT_FLOAT_EQ(bar.Find("LeftEnd")->LocalScale().x, BodyOf(Enemy()).Health() / BodyOf(Enemy()).MaxHealth());
  Run(1.5f);
  EXPECT_FALSE(bar.IsActive());

  LookAt(kBehind + Vec3{0, 1.5f, 3});
  Run(0.5f);
  EXPECT_EQ(MarkerOf(Enemy()), "");
  EXPECT_EQ(Says("PointedName"), "");
  LetKill(Enemy(), Me());
  EXPECT_EQ(MarkerOf(Enemy()), "Enemy") << "The dead see everybody";
  LetKill(Enemy(), BodyOf(Ally()));
  EXPECT_EQ(MarkerOf(Ally()), "");
  EXPECT_THAT(Errors(), IsEmpty());

  Connection().LeaveRoomByUser();
  ASSERT_TRUE(AwaitMenu());
  EXPECT_FALSE(Scenes::FindComponent<ThirdLookCombatUnitInfoPanel>());
}

TEST_F(PanelsInFight, TheRadarTurnsWithHimAndShowsAnEnemyWhoIsSeenOrHeard) {
  Begin(3);
  SpawnMe();
  Spawn(Enemy(), kBehind, kHomeHeading);
  Spawn(Ally());
  // On the radar, one metre is four canvas units.
  EXPECT_LT(Distance(PointOf(Ally()).LocalPosition(), {0, 24, 0}), 1);
  EXPECT_EQ(OnRadar(Ally()), "RadarPointTeammateBlue");
  EXPECT_EQ(OnRadar(Enemy()), "");

  Enemy().Shoot(Me().ActorID());
  Run(0.3f);
  EXPECT_EQ(OnRadar(Enemy()), "RadarPointEnemyClose");
  EXPECT_LT(Distance(PointOf(Enemy()).LocalPosition(), {0, -8, 0}), 1);
  Run(2);
  EXPECT_EQ(OnRadar(Enemy()), "");

  LookAt(kHome + Vec3{0, 1.6f, 10});
  EXPECT_LT(Distance(PointOf(Ally()).LocalPosition(), {24, 0, 0}), 1) << "He has turned left";
  LookAt(ChestOf(BodyOf(Enemy())));
  Run(5);
  EXPECT_EQ(OnRadar(Enemy()), "RadarPointEnemyClose");
  ShootDown(BodyOf(Enemy()));
  EXPECT_EQ(OnRadar(Enemy()), "EnemyDeathRadar");
  Run(4.1f);
  EXPECT_EQ(OnRadar(Enemy()), "");
  Spawn(Enemy(), kBehind);
  EXPECT_EQ(OnRadar(Enemy()), "RadarPointEnemyClose");

  Hud().LeftTopPanel()->Radar().SetRadarMapSize(8000);
  Run(0.05f);
  EXPECT_EQ(OnRadar(Enemy()), "RadarPointEnemyFar");
  EXPECT_NEAR(PointOf(Enemy()).LocalPosition().Length(), 96, 0.01f);
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(PanelsInFight, TheViewFromAPlaneMarksTheLivingEnemies) {
  Begin(3);
  SpawnMe();
  Spawn(Ally(), kBehind);
  Spawn(Enemy());
  HUDAirplaneEnemyPointerControllerV2& pointers = Hud().HUDViewComp().AirplaneEnemyPointerCtrl();
  const auto isMarked = [&](const Other& other) {
    const HUDUIPointerToWorldV2* const pointer = pointers.FindPointer(BodyOf(other).ActorID());
    return pointer && pointer->IsPointerActive();
  };
  pointers.Activate(Battle());
  EXPECT_TRUE(isMarked(Enemy()));
  EXPECT_FALSE(isMarked(Ally()));
  ShootDown(BodyOf(Enemy()));
  EXPECT_FALSE(isMarked(Enemy()));
  Spawn(Enemy());
  EXPECT_TRUE(isMarked(Enemy()));
  pointers.Deactivate();
  Spawn(Enemy(1), kHome + Vec3{0, 0, 2});
  EXPECT_FALSE(isMarked(Enemy()) || isMarked(Enemy(1)));
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(PanelsInFight, TheBarOfHisUnitsKeepsEachKindForASecond) {
  Begin();
  SpawnMe();
  auto& bar = *Hud().LeftTopPanel()->PlayerDamageableBattleUnitsHPProgressBar();
  const StandingUnit& turret = StandingUnit::Create(BattleUnitType::Turret, 12.2f, 40);
  const StandingUnit& dog = StandingUnit::Create(BattleUnitType::Dog, 70, 100);
  bar.UpdateView(turret);
  bar.UpdateView(dog);
  EXPECT_EQ(Says("OwnUnit/Points"), "13");
  Run(1.1f);
  bar.Remove(turret);
  EXPECT_EQ(Says("OwnUnit/Points"), "70");
  bar.UpdateView(turret);
  bar.Remove(dog);
  EXPECT_EQ(Says("OwnUnit/Points"), "70");
  Run(1.1f);
  EXPECT_EQ(Says("OwnUnit/Points"), "13");
  bar.Remove(turret);
  EXPECT_EQ(Says("OwnUnit/Points"), "");
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(PanelsInFight, HitsAreCountedOverTheVictimIfHeWantsThat) {
  Begin();
  SpawnMe();
  Spawn(Enemy());
  const SceneObject& numbers = Ref(Scenes::FindComponent<DamageCanvasManager>())->Owner();
  const ThirdLookBattlePlayer& victim = BodyOf(Enemy());
  const auto hit = [&] {
    const float before = victim.Health() + victim.Armor();
    LookAt(ChestOf(victim));
    FireOnce();
    return RoundToInt(before - victim.Health() - victim.Armor());
  };
  const auto shown = [](int damage) { return Format("<color=#DEC491>{0}</color>", damage); };
  hit();
  EXPECT_THAT(TextsIn(numbers), IsEmpty());

  OptionsManager::ShowGameplayDamageText.Set(true);
  const int first = hit(), second = hit();
  EXPECT_THAT(TextsIn(numbers), ElementsAre(shown(first), shown(second), shown(first + second)));
  Run(2);
  EXPECT_THAT(TextsIn(numbers), IsEmpty());
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(PanelsInFight, HeWritesInTheChatAndHasHisControlsBackAfterwards) {
  Begin(3);
  SpawnMe();
  Hold("tab", 0.8f);
  Ref<ChatPopup> popup = Scenes::FindComponent<ChatPopup>();
  ASSERT_TRUE(popup);
  EXPECT_THAT(TextsIn(display::Part(popup->Owner(), "Players")), ElementsAre(NameOf(Ally())));

  Devices::SimulateText("[b]hi[/b] bitch <b>w");
  Hold("w", 0.2f);
  Press("return");
  Run(0.2f);
  EXPECT_FALSE(popup);
  const std::string line =
      Format("<color=#FFB224FF> {0} </color> <color=#4CC3FFFF>[ TEAM ]</color> : HI #$!% <lt>B>W", Me().UserName());
  EXPECT_THAT(TextsIn(Part("Table/Lines")), testing::Contains(line));
  EXPECT_LT(Distance(Me().WorldPosition(), kHome), 0.2f);
  Press("return");
  Run(0.2f);
  popup = Scenes::FindComponent<ChatPopup>();
  ASSERT_TRUE(popup);
  EXPECT_THAT(TextsIn(display::Part(popup->Owner(), "Log")), ElementsAre(line));

  // A click on the chosen recipients changes nothing, and the player can continue to type.
  for (int clicks = 0; clicks < 2; ++clicks) {
    Devices::SimulateMouse(UiRect::Of(display::Part(popup->Owner(), "Target/All")).ScreenRect().Center());
    Run(0.05f);
    FireOnce();
  }
  EXPECT_EQ(TextsIn(display::Part(popup->Owner(), "Players")).size(), 3u);
  Devices::SimulateText(std::string(70, 'x'));
  Run(0.05f);
  Press("return");
  Run(0.2f);
  EXPECT_EQ(Hud().ChatManager()->History().back().Text, std::string(60, 'x'));
  EXPECT_EQ(Hud().ChatManager()->History().back().TargetTeam, BattleTeam{0});
  EXPECT_FALSE(popup);

  for (const bool isOpen : {true, false}) {  // the second return closes the chat, although the line is empty
    Press("return");
    Run(0.2f);
    EXPECT_EQ(Scenes::FindComponent<ChatPopup>() != nullptr, isOpen);
  }
  Hold("w", 0.5f);
  EXPECT_GT(Distance(Me().WorldPosition(), kHome), 0.5f);
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(PanelsInFight, AHalfWrittenLineIsSentToNobody) {
  Begin(3);
  SpawnMe();
  Hold("tab", 0.8f);
  Ref<ChatPopup> popup = Scenes::FindComponent<ChatPopup>();
  ASSERT_TRUE(popup);
  const auto click = [](SceneObject& part) {
    Devices::SimulateMouse(UiRect::Of(part).ScreenRect().Center());
    Run(0.05f);
    FireOnce();
  };
  const auto& lines = Hud().ChatManager()->History();
  Devices::SimulateText("they sleep");
  Run(0.05f);
  click(display::Part(popup->Owner(), "Target/All"));
  click(Ref(popup->Owner().GetComponentInChildren<ChatPlayerItemView>())->Owner());
  EXPECT_THAT(lines, IsEmpty());
  Press("return");
  Run(0.2f);
  ASSERT_EQ(lines.size(), 1u);
  EXPECT_THAT(lines[0].Text, testing::EndsWith(" they sleep"));
  EXPECT_EQ(lines[0].TargetTeam, BattleTeam{0});
  Hold("tab", 0.8f);
  popup = Scenes::FindComponent<ChatPopup>();
  ASSERT_TRUE(popup);
  Devices::SimulateText("no");
  Run(0.05f);
  Devices::UseMouseAsFinger(true);  // a laptop may have a touch screen, too
  Press("escape");
  Run(0.2f);
  Devices::UseMouseAsFinger(false);
  EXPECT_FALSE(popup);
  EXPECT_EQ(lines.size(), 1u);
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(PanelsInFight, TheChatKeepsOnlyWhatIsMeantForHimAndBoundsIt) {
  Begin();
  SpawnMe();
  BattleChatManager& chat = *Hud().ChatManager();
  const uint8_t he = Enemy().Room().actor;
  EXPECT_FALSE(chat.SendChatMessage("[b]"));
  Hear(he, "for his team", static_cast<uint8_t>(ScoreTeam::GetOpositeTeamColor(Me().Team())));
  Hear(he, "for himself", 0, he);
  BattleChatManager::DontDisturbed = true;
  Hear(he, "unwanted");
  EXPECT_THAT(chat.History(), IsEmpty());
  BattleChatManager::DontDisturbed = false;

  for (int i = 1; i <= 15; ++i) Hear(he, ToText(i));
  Hear(200, "a\nb" + std::string(900, 'c'));
  ASSERT_EQ(chat.History().size(), 15u);
  EXPECT_EQ(chat.History().front().Text, "2");
  EXPECT_EQ(chat.History().back().SenderNickName, "Error!");
  EXPECT_EQ(chat.History().back().Text, "a b" + std::string(117, 'c'));
  EXPECT_EQ(TextsIn(Part("Table/Lines")).size(), 6u);
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(PanelsInFight, ASpectatorSeesEverybodyAndTheFiguresOfWhomHeFollows) {
  EnterMenu();
  Other &ann = Join(), &bob = Join();
  AwaitBattles();
  RoomConnectorsFactory::JoinRoomAsSpectator(ServerConfigManager::Instance().GetAllBattleServers().at(0),
                                             ann.Room().properties.RoomID);
  AwaitBattle();
  Errors();
  Spawn(ann, kHome);
  Spawn(bob);
  for (const Other* const other : {&ann, &bob}) {
    const bool isSwat = BodyOf(*other).Team() == BattleTeam::Swat;
    EXPECT_EQ(MarkerOf(*other), isSwat ? "Teammate" : "Enemy");
    EXPECT_THAT(OnRadar(*other), HasSubstr(isSwat ? "Teammate" : "Enemy"));
  }
  EXPECT_EQ(Says("Followed"), "");

  auto& battle = dynamic_cast<BattleManagerSpectator&>(Battle());
  const BattleUnitBase* const wall = battle.AddBattleUnit({.UnitID = 900,
                                                           .OwnerActorID = BodyOf(ann).ActorID(),
                                                           .Type = BattleUnitType::Wall,
                                                           .Position = kHome + Vec3{0, 0, 3},
                                                           .Health = int16_t{100},
                                                           .MaxHealth = int16_t{100}});
  ASSERT_TRUE(wall);
  EXPECT_TRUE(Hud().InfoPanelsMngr()->PanelOf(*wall->BattleUnitView()));
  EXPECT_TRUE(Hud().LeftTopPanel()->Radar().FindPoint(*wall->BattleUnitView())->IsVisible());

  for (int tries = 0; tries < 3 && battle.SpectatingPlayer().IsLocalPlayer(); ++tries) Press("right");
  Run(2);
  EXPECT_THAT(Says("Followed"), HasSubstr("\nN=" + battle.SpectatingPlayer().UserName() + " Ct="));
  LetKill(ann, BodyOf(bob));
  EXPECT_THAT(TextsIn(MainSceneGui::Instance()->Owner()), testing::Contains(PointsOf(BodyOf(ann).Team())));
  EXPECT_THAT(TextsIn(MainSceneGui::Instance()->Owner()),
              testing::Contains(testing::MatchesRegex("0[0-9]:[0-9][0-9]")));
  EXPECT_THAT(Errors(), IsEmpty());
}

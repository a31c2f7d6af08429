/*
 * Plays the modes with control points, coins, rush, weapon ladder and shop on a client joined to
 * the test server, and compares the state of the mode with the words, colours and popups on the
 * screen. Most tests get into the battle through Enter or Begin; those that depend on who joins
 * first do the steps by themselves. From there they act by keys, gamepad buttons or direct calls,
 * let the game run for a while and then look. Where a test sets money or kills a fighter directly,
 * it goes through the server's Fight, so the client learns of a kill in the normal way.
 */
#include "engine/ui/Text.h"
#include "game/battle/contracts/IShotController.h"
#include "game/battle/hands/grenades/BattleGrenade.h"
#include "game/battle/hands/grenades/GrenadesBattleUnitControllers.h"
#include "game/battle/modes/coins/MoneyBagGameMode.h"
#include "game/battle/modes/plain/ControlPointGameMode.h"
#include "game/battle/modes/plain/DeadlineRushGameMode.h"
#include "game/battle/modes/plain/GunGameGameMode.h"
#include "game/battle/modes/shop/CS_DeathmatchGameMode.h"
#include "game/maps/MapPlaces.h"
#include "game/maps/settings/ControlPoint.h"
#include "game/net/battle/modes/ModeStateEvents.h"
#include "game/profile/items/Grenade.h"
#include "game/ui/battle/BattleUIManager.h"
#include "game/ui/battle/panels/scores/HUDScoresDeathmatchV2.h"
#include "game/ui/battle/widgets/ControlHints.h"
#include "game/ui/battle/widgets/notices/Banners.h"
#include "game/uikit/MainSceneGui.h"
#include "game/uikit/PopupInfoV2.h"
#include "game/uikit/PopupManagerV2.h"
#include "tests/game/battle/ClientBattleTest.h"
#include "tests/game/input/Player.h"
#include "tests/game/ui/battle/Display.h"

using namespace engine;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// The modes with a single round and an additional objective, played against the real server.
class OpenModes : public ClientBattleTest {
 protected:
  // Uses EXPECT and not ASSERT, because ASSERT cannot stand in a function that returns a value. If
  // the battle runs another mode than the one named, the cast throws. The reference is good for
  // this battle only: a test that reconnects has to fetch the mode again.
  template <class Mode>
  Mode& Enter(GameModeType type, int otherPlayers = 1) {
    Begin(otherPlayers, type);
    EXPECT_TRUE(Await([] { return Battle().GameMode().CurrentState() == GameModeState::Round; }, 60));
    return dynamic_cast<Mode&>(Battle().GameMode());
  }
  // Gives an empty string when the part shows no words, which the tests use to check that a hint
  // is absent.
  static std::string Says(std::string_view part) {
    return display::Words(display::Part(MainSceneGui::Instance()->HUDContainer(), part));
  }
};

}  // namespace

TEST_F(OpenModes, APointIsWhoseFightersStandInIt) {
  auto& mode = Enter<ControlPointGameMode>(GameModeType::CONTROL_POINTS);
  const auto pointOf = [&](int index) -> ControlPoint& { return *Ref(mode.ControlPoints()[index]); };
  // Each fighter stands in one of the outer points and nobody in the middle one, so the three
  // points cover his own, a neutral and an enemy point. Nine seconds suffice to bring the progress
  // to 100.
  SpawnMe(pointOf(0).WorldPosition());
  Spawn(Enemy(), pointOf(2).WorldPosition());
  Run(9);
  const int mine = static_cast<int>(Me().Team()), his = static_cast<int>(BodyOf(Enemy()).Team());
  const std::tuple<ControlPointState, int, int> expected[] = {{ControlPointState::Captured, mine, 100},
                                                              {ControlPointState::None, 0, 0},
                                                              {ControlPointState::Captured, his, 100}};
  for (int index = 0; index < 3; ++index) {
    const ControlPoint& point = pointOf(index);
    EXPECT_EQ(std::tuple(point.State, point.GetTeam(), point.Progress), expected[index]) << index;
  }
  EXPECT_GT(mode.GameScore().GetTeamPoints(Me().Team()), 0);
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(OpenModes, WhoeverJoinsLateSeesWhoseThePointsAre) {
  EnterMenu();
  Other& holder = Join(GameModeType::CONTROL_POINTS);
  AwaitBattles();
  const Vec3 point = MapPlaces::Of("Harbor")->ControlPoints[1].Position;
  Place(holder.UserID(), point, 0);
  Run(6);  // until the round begins
  holder.Spawn();
  Run(10);
  // The player joins only after the point has been captured, so he has not seen the capture
  // happen. The state has to reach him with the joining itself.
  RoomConnectorsFactory::FastJoinRoom(GameModeType::CONTROL_POINTS, "Harbor");
  AwaitBattle();
  const auto& mode = dynamic_cast<ControlPointGameMode&>(Battle().GameMode());
  EXPECT_EQ(mode.ControlPoints()[1]->State, ControlPointState::Captured);
  EXPECT_EQ(mode.ControlPoints()[1]->GetTeam(), static_cast<int>(BodyOf(holder).Team()));
  EXPECT_EQ(mode.ControlPoints()[0]->State, ControlPointState::None);
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(OpenModes, CoinsAreGatheredAndFallWithTheirOwner) {
  auto& mode = Enter<MoneyBagGameMode>(GameModeType::MONEY_BAG);
  ASSERT_TRUE(Await([&] { return !mode.FreeCoins().empty(); }, 8));
  // The position of a coin includes an offset from its owner. Without the offset it is the place
  // where he has to stand to pick it up.
  const Vec3 coin = mode.FreeCoins().begin()->second->CoinData().Position - CoinView::kOwnerPosOffset;
  SpawnMe(coin);
  EXPECT_TRUE(Await([&] { return mode.GetPlayerCoinsCount(Me()) == 1; }));
  EXPECT_EQ(mode.RichestPlayer(Me().Team()), &Me());
  // Taken after he has picked up his coin and before he dies, so it includes the coin that must
  // fall. The check below allows more free coins than that, but not fewer.
  const int total = mode.TotalCoinsCount();
  Spawn(Enemy(), coin + Vec3(1.5f, 0, 0));
  LetKill(Enemy(), Me());
  EXPECT_TRUE(Await([&] { return mode.GetPlayerCoinsCount(Me()) == 0; }));
  EXPECT_TRUE(Await([&] { return std::ssize(mode.FreeCoins()) >= total; }, 3));
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(OpenModes, DroppedCoinsSpreadOverTheFreeAngles) {
  std::vector<float> all;
  for (int i = 0; i < 36; ++i) all.push_back(10.f * static_cast<float>(i));
  // The results fit a list cut into equal shares, with the middle of each share taken and halves
  // rounded to the even index. For 36 angles and 4 coins the middles are 4.5, 13.5, 22.5 and 31.5,
  // which give the indices 4, 14, 22 and 32. For 3 angles and 2 coins they are 0.75 and 2.25,
  // which give 1 and 2.
  EXPECT_THAT(MoneyBagGameMode::DropAngles(all, 4), ElementsAre(40, 140, 220, 320));
  EXPECT_THAT(MoneyBagGameMode::DropAngles(std::vector<float>{0, 10, 20}, 2), ElementsAre(10, 20));
}

TEST_F(OpenModes, WhoeverKillsMustKillAgainInTime) {
  auto& mode = Enter<DeadlineRushGameMode>(GameModeType::DEADLINE_RUSH);
  for (int kill = 1; kill <= 2; ++kill) {
    // He spawns only once and must live through both kills, because his death sets the streak back
    // to 0.
    if (kill == 1) SpawnMe();
    Spawn(Enemy());
    ShootDown(BodyOf(Enemy()));
    EXPECT_EQ(mode.RushingStreakOf(Me().ActorID()), kill);
  }
  // He gets no further kill, and nobody shoots at him: the deadline itself has to kill him within
  // 26 seconds.
  EXPECT_TRUE(Await([] { return Me().IsDead(); }, 26));
  EXPECT_EQ(mode.RushingStreakOf(Me().ActorID()), 0);
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(OpenModes, TwoKillsBringTheNextWeapon) {
  Settings().returnMSec = 600'000;
  auto& mode = Enter<GunGameGameMode>(GameModeType::GUN_GAME);
  SpawnMe();
  for (int step = 0; step < 2; ++step) {
    EXPECT_EQ(MyWeapon().WeaponID, mode.WeaponIDs()[step]);
    EXPECT_TRUE(mode.CanChangeWeapon(Me(), MyWeapon()));
    for (int kill = 0; kill < 2; ++kill) {
      Spawn(Enemy());
      ShootDown(BodyOf(Enemy()));
    }
    // The new weapon needs a moment to reach his hands before the next step compares it with the
    // list.
    Run(1);
  }
  EXPECT_EQ(mode.WeaponDataOf(Me().ActorID()).GunGameWeaponIndex, 2);

  // The second kill with a weapon lights both skulls in the HUD, and brings the next weapon. The player dies before the
  // skulls have faded out.
  for (int kill = 0; kill < 2; ++kill) {
    Spawn(Enemy());
    ShootDown(BodyOf(Enemy()));
  }
  backend::Fight& fight = RoomOf(Enemy()).GetFight();
  // Killed on the server without an attacker, so that no kill is credited to the enemy.
  fight.Kill(*fight.Find(Me().ActorID()), {.type = battle::KillerType::Weapon});
  Run(1);
  SpawnMe();
  Run(1);
  for (const char* const skull : {"Ladder/First", "Ladder/Second"}) {
    const SceneObject& shown = display::Part(MainSceneGui::Instance()->HUDContainer(), skull);
    EXPECT_LT(display::VisibleAlpha(shown), 0.5f) << skull;
  }

  // A player who rejoins sees his progress at once, not only after he has spawned.
  Spawn(Enemy());
  ShootDown(BodyOf(Enemy()));
  EXPECT_THAT(Errors(), IsEmpty());
  LoseConnection();
  Return();
  // The mode is fetched again, since the reference from Enter belongs to the battle before the
  // connection was lost. Six kills had brought him to index 3, and the one after them is the first
  // with that weapon, hence 3 and 1.
  const auto mine = dynamic_cast<GunGameGameMode&>(Battle().GameMode()).WeaponDataOf(Me().ActorID());
  EXPECT_EQ(std::tuple(mine.GunGameWeaponIndex, mine.CurrentKillsCount), std::tuple(3, 1));
  const auto popup = [] { return Ref(PopupManagerV2::Instance().TopPopup()); };
  ASSERT_TRUE(Await([&] { return popup() && popup()->CurrentType() == PopupType::RespawnPopup_GUN_GAME; }));
  const auto* const ladder = popup()->Owner().GetComponentInChildren<HUDScoresGunGame>();
  ASSERT_TRUE(ladder);
  // The ladder counts from one, so index 3 is shown as 4.
  EXPECT_EQ(display::Words(display::Part(ladder->Owner(), "Score")), "4/10");

  // If he now loses a weapon, the banner must not announce a new one.
  BattleUIManager& screens = *Ref(BattleUIManager::Instance());
  screens.HUD()->ShowHUD();
  // Stage 2 lies below the index 3 that he has reached, so the banner has to speak of a loss.
  dynamic_cast<IGunGameModeUI&>(*Ref(screens.ModeUI())).ShowNewStageMsg(2);
  Run(1);
  const auto* const banner = MainSceneGui::Instance()->HUDContainer().GetComponentInChildren<GunGameMsgPanel>(true);
  ASSERT_TRUE(banner);
  EXPECT_EQ(display::Words(display::Part(banner->Owner(), "Label")), "One weapon back");
}

TEST_F(OpenModes, AKillRightAfterAStepKeepsItsSkull) {
  Enter<GunGameGameMode>(GameModeType::GUN_GAME, 2);
  SpawnMe();
  backend::Fight& fight = RoomOf(Enemy()).GetFight();
  const auto kill = [&](const Other& victim) {
    // The kill is entered on the server in his name, so it counts for his ladder without the time
    // that aiming and shooting would take. His weapon is read anew for each kill, because a step
    // changes it.
    fight.Kill(*fight.Find(BodyOf(victim).ActorID()), {.attacker = Me().ActorID(),
                                                       .type = battle::KillerType::Weapon,
                                                       .weapon = static_cast<int>(MyWeapon().WeaponID)});
    Run(0.2f);
  };
  Spawn(Enemy());
  kill(Enemy());
  Spawn(Enemy());
  // The second victim spawns beforehand, so that the third kill can follow the step after only 0.2
  // seconds.
  Spawn(Enemy(1), kAhead + Vec3{0, 0, 2});
  kill(Enemy());
  kill(Enemy(1));  // the skulls are still fading out after the previous step
  Run(1);
  const auto strength = [](std::string_view skull) {
    return display::VisibleAlpha(display::Part(MainSceneGui::Instance()->HUDContainer(), skull));
  };
  // The third kill is the first with the new weapon: its skull must stay lit although the fading
  // of the old ones was still running, and the second must go out.
  EXPECT_GT(strength("Ladder/First"), 0.5f);
  EXPECT_LT(strength("Ladder/Second"), 0.5f);
}

TEST_F(OpenModes, KillsBringMoneyForTheNextLife) {
  InGameShop& shop = Enter<CS_DeathmatchGameMode>(GameModeType::CS_TEAM_DEATHMATCH).Shop();
  const auto& equipment = shop.GetInGameShopByTeam(Me().Team()).back();
  const auto cheapest = std::ranges::min_element(equipment.second, {}, &InGameShop::InGameShopItemData::Cost);
  Place(Me().UserID(), kHome, kHomeHeading);
  ASSERT_TRUE(Await([&] { return !Me().IsDead() && shop.IsOpenFor(Me()); }));
  // If the money is too little for the cheapest item, it is too little for the whole group.
  EXPECT_EQ(shop.MayBuy(Me(), *cheapest), battle::CS_ModeActionResult::NotEnoughMoney);
  ASSERT_TRUE(Await([&] { return !shop.IsOpenFor(Me()); }, 9));
  Spawn(Enemy());
  ShootDown(BodyOf(Enemy()));
  EXPECT_GE(Me().GameModeMoney(), cheapest->Cost);
  // He had nothing before, so what he earned equals all that he has.
  EXPECT_EQ(Says("Earned"), Format("+{0} $", Me().GameModeMoney()));
  // He could pay by now, so the refusal can only come from the closed shop.
  EXPECT_FALSE(shop.SendBuyGameModeShopItemRequest(Me(), cheapest->Group, cheapest->Index));
  EXPECT_EQ(Says("WhenItOpens"), "");
  Press("n");
  EXPECT_NE(Says("WhenItOpens"), "");

  // Dead players see no popup unless they open one, and it closes when they spawn.
  Spawn(Enemy());
  Press("n");
  LetKill(Enemy(), Me());
  Run(1);
  EXPECT_FALSE(PopupManagerV2::Instance().TopPopup());
  Press("tab");
  Run(0.3f);
  // The Ref turns empty when the popup is gone, which is how the test sees below that it has
  // closed.
  const Ref<PopupInfoV2> scores = PopupManagerV2::Instance().TopPopup();
  EXPECT_TRUE(scores && scores->CurrentType() == PopupType::TMTabScorePopup);
  EXPECT_TRUE(Await([] { return !Me().IsDead(); }, 5));
  Run(1);
  EXPECT_FALSE(scores);
  EXPECT_EQ(Says("WhenItOpens"), "") << "it is open";
  EXPECT_THAT(Errors(), IsEmpty());
}

// The number keys choose goods while the shop is open, and weapons otherwise.
TEST_F(OpenModes, KeysBuyWhatHeCanPay) {
  Begin(1, GameModeType::CS_BOMB);
  InGameShop& shop = dynamic_cast<IInGameShopOwner&>(Battle().GameMode()).Shop();
  ASSERT_TRUE(Await([&] { return !Me().IsDead() && shop.IsOpenFor(Me()); }));
  Run(1);
  ASSERT_EQ(Me().GameModeMoney(), 1000);
  const int inHand = MyWeapon().WeaponID;
  // Gives the money that is left after the key. The same number means that the key bought nothing,
  // as when it only chooses a group.
  const auto buy = [](std::string_view key) {
    Press(key);
    Run(0.5f);
    return Me().GameModeMoney();
  };
  // A thumb may press two directions of the D-pad in one frame: the first opens the shop, the second chooses.
  Devices::SimulateGamepad(true);
  for (const bool isDown : {true, false}) {
    // Both buttons go down before the game runs on, so they fall into the same frame.
    for (const char* const button : {"dpup", "dpright"}) Devices::SimulateGamepadButton(button, isDown);
    Run(0.1f);
  }
  EXPECT_TRUE(display::Part(MainSceneGui::Instance()->HUDContainer(), "List/Goods").IsActive());
  // Closes the shop and opens it again, so that the number keys start from the groups.
  Press("n");
  Press("n");
  EXPECT_EQ(buy("5"), 1000) << "a group";
  EXPECT_EQ(buy("1"), 500);
  EXPECT_EQ(shop.ArmorTypeOf(Me().ActorID()), battle::CS_ArmorType::Light);
  const SceneObject& rows = display::Part(MainSceneGui::Instance()->HUDContainer(), "List/Goods");
  const auto colorOf = [&](int row) { return display::Part(rows.Child(row), "Name").GetComponent<Text>()->GetColor(); };
  // Rows count from 0 and keys from 1: row 0 is the vest of key 1, and row 2 the grenade of key 3.
  EXPECT_NE(colorOf(0), colorOf(2)) << "a vest that he wears, and a grenade that he could pay";
  EXPECT_EQ(buy("1"), 500) << "he has it";
  EXPECT_NE(Says("Refusal"), "");
  EXPECT_EQ(buy("3"), 250);
  EXPECT_EQ(Says("Refusal"), "");
  EXPECT_EQ(Me().GrenadesCtrl()->GrenadeIn(GrenadeSlotType::Explosive)->LoadedGrenadesCount, 1);
  // The keys 1 and 3 went to the shop alone and left his weapon as it was.
  EXPECT_EQ(MyWeapon().WeaponID, inHand);
  // With the shop closed, the same key 3 costs nothing and changes the weapon.
  Press("n");
  EXPECT_EQ(buy("3"), 250);
  Run(1);
  EXPECT_NE(MyWeapon().WeaponID, inHand);

  // A gamepad opens the shop and moves through the goods.
  std::vector<battle::CS_ModeActionResult> refusals;
  shop.OnRefusedEvent.Add(this, [&](battle::CS_ModeActionResult why) { refusals.push_back(why); });
  // Up opens the shop, the first right enters a group, and the second tries to buy its first item,
  // which costs more than the 250 he has left.
  for (const char* const button : {"dpup", "dpright", "dpright"}) player::Push(button);
  EXPECT_THAT(refusals, ElementsAre(battle::CS_ModeActionResult::NotEnoughMoney)) << "the first of the pistols";
  player::Push("dpleft");
  for (int row = 0; row < 5; ++row) player::Push("dpdown");
  player::Push("dpright");
  // Three steps down from the first row lead to the fourth, the item that key 4 would buy. It
  // takes the last 250.
  for (int row = 0; row < 3; ++row) player::Push("dpdown");
  player::Push("dpright");
  Run(0.5f);
  EXPECT_EQ(Me().GameModeMoney(), 0) << "the flashbang";
  Press("0");
  Run(0.1f);
  const SceneObject& goods = display::Part(MainSceneGui::Instance()->HUDContainer(), "List/Goods");
  // The key "0" came from the keyboard, so the hints for keys must be back on the goods.
  EXPECT_EQ(goods.GetComponentsInChildren<ControlHint>(false).size(), 6u) << "he is back at his keys, and sees them";
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(OpenModes, ADefuseKitIsBoughtOnceHoweverOftenHeAsksForItAndIsGreyThen) {
  EnterMenu();
  RoomConnectorsFactory::FastJoinRoom(GameModeType::CS_BOMB, "Harbor");
  ASSERT_TRUE(Await([&] { return !Rooms().All().empty(); }));  // the first player of a room gets the team Swat
  Run(0.5f);
  Join(GameModeType::CS_BOMB);
  AwaitBattle();
  InGameShop& shop = dynamic_cast<IInGameShopOwner&>(Battle().GameMode()).Shop();
  ASSERT_TRUE(Await([&] { return !Me().IsDead() && shop.IsOpenFor(Me()); }));
  Run(1);
  for (const char* const key : {"n", "5"}) player::Tap(key);
  const SceneObject& rows = display::Part(MainSceneGui::Instance()->HUDContainer(), "List/Goods");
  const auto colorOfKit = [&] { return display::Part(rows.Child(5), "Name").GetComponent<Text>()->GetColor(); };
  const Color before = colorOfKit();
  // The reply takes longer than the two taps, so the second comes while the client does not yet
  // know that he owns the kit.
  Server().Server().Faults().delay = 0.3;
  for (int taps = 0; taps < 2; ++taps) player::Tap("6");
  Run(1.5f);
  // One kit costs 350 of the 1000. A second would leave 300, so the money tells whether he paid
  // twice.
  EXPECT_EQ(Me().GameModeMoney(), 650) << "enough for another";
  EXPECT_NE(colorOfKit(), before);
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(OpenModes, WhatHeChoosesWithFullHandsIsBoughtAsSoonAsTheyAreFree) {
  Begin(1, GameModeType::CS_BOMB);
  InGameShop& shop = dynamic_cast<IInGameShopOwner&>(Battle().GameMode()).Shop();
  ASSERT_TRUE(Await([&] { return !Me().IsDead() && shop.IsOpenFor(Me()); }));
  Run(1);
  player::Tap("3");
  // A change of weapon keeps his hands busy. The same check after the purchases makes sure that
  // they were still busy then; otherwise the unchanged money would prove nothing.
  ASSERT_TRUE(Me().ShotController()->IsBusyWithAnything());
  for (const char* const key : {"n", "5", "1", "3", "n"}) player::Tap(key);  // buys armour and a grenade
  ASSERT_TRUE(Me().ShotController()->IsBusyWithAnything());
  EXPECT_EQ(Me().GameModeMoney(), 1000);
  Run(2);
  // Both purchases go through once his hands are free, although the shop is closed by then: 1000
  // less 500 for the armour and 250 for the grenade.
  EXPECT_EQ(Me().GameModeMoney(), 250);
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(OpenModes, AWeaponIsPaidForOnceHoweverOftenHeChoosesIt) {
  Begin(1, GameModeType::CS_BOMB);
  InGameShop& shop = dynamic_cast<IInGameShopOwner&>(Battle().GameMode()).Shop();
  ASSERT_TRUE(Await([&] { return !Me().IsDead() && shop.IsOpenFor(Me()); }));
  Run(1);
  const InGameShop::InGameShopItemData& rifle = *shop.FindItem(Me().Team(), InGameShop::ItemType::RIFLES, 0);
  // One short of the price of two. At a cost of 100 he would have 199 and keep 99, too little for
  // another, yet the refusal must name the rifle he owns and not the money.
  const int money = 2 * rifle.Cost - 1;
  // The server and the client each keep their own count of his money, so both have to be set to
  // the same sum.
  RoomOf(Enemy()).GetFight().Find(Me().ActorID())->money = money;
  Me().ResetGameModeMoney(money);
  for (const char* const key : {"n", "4", "1", "4", "1"}) player::Tap(key);
  Run(2);
  EXPECT_EQ(MyWeapon().WeaponID, rifle.ID);
  EXPECT_EQ(Me().GameModeMoney(), money - rifle.Cost);
  EXPECT_EQ(Says("Refusal"), "You have it already");
  EXPECT_THAT(Errors(), IsEmpty());
}

// In modes with respawns, a purchase also decides with which weapon he spawns.
TEST_F(OpenModes, TheWeaponInHisHandsCanBeBoughtForHisNextLife) {
  using enum battle::CS_ModeActionResult;
  constexpr int kMoney = 9000;
  InGameShop& shop = Enter<CS_DeathmatchGameMode>(GameModeType::CS_TEAM_DEATHMATCH).Shop();
  ASSERT_TRUE(Await([&] { return !Me().IsDead() && shop.IsOpenFor(Me()); }));
  Run(1);
  RoomOf(Enemy()).GetFight().Find(Me().ActorID())->money = kMoney;
  Me().ResetGameModeMoney(kMoney);
  const InGameShop::InGameShopItemData* random = nullptr;
  for (const auto& [type, items] : shop.GetInGameShopByTeam(Me().Team())) {
    const auto item = std::ranges::find(items, MyWeapon().WeaponID, &InGameShop::InGameShopItemData::ID);
    // Equipment is passed over, because the number of a grenade or a vest could equal that of his
    // weapon. The pointer leads into the shop's own list.
    if (type != InGameShop::ItemType::EQUIPMENT && item != items.end()) random = &*item;
  }
  ASSERT_TRUE(random);
  // He already holds this weapon, but only by chance of the spawn. Buying it has to be accepted,
  // and only after that does it count as his.
  EXPECT_TRUE(shop.SendBuyGameModeShopItemRequest(Me(), random->Group, random->Index));
  Run(2);
  EXPECT_EQ(Me().GameModeMoney(), kMoney - random->Cost);
  EXPECT_EQ(shop.MayBuy(Me(), *random), AlreadyHasWeapon);
  // With random weapons chosen again, the purchase no longer decides his next weapon, so he may
  // buy it once more.
  shop.SendToggleRandomWeaponStateRequest(Me());
  Run(0.3f);
  EXPECT_EQ(shop.MayBuy(Me(), *random), OK);
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(OpenModes, WhoeverHasThrownHisFlashbangMayBuySmoke) {
  constexpr int kSmoke = 4;
  Begin(1, GameModeType::CS_BOMB);
  InGameShop& shop = dynamic_cast<IInGameShopOwner&>(Battle().GameMode()).Shop();
  ASSERT_TRUE(Await([&] { return !Me().IsDead() && shop.IsOpenFor(Me()); }));
  Run(1);
  for (const char* const key : {"n", "5", "4"}) player::Tap(key);
  Run(0.5f);
  ASSERT_EQ(Me().GameModeMoney(), 750) << "the flashbang";
  // The smoke grenade shares the tactical slot with the flashbang. While that is full he must
  // neither get it nor pay for it.
  player::Tap("5");
  Run(0.5f);
  EXPECT_EQ(Me().GameModeMoney(), 750) << "he still carries it";
  // The throw empties the slot. The two seconds let it finish before the same key is tried again,
  // and now it costs 250.
  Press("h");
  Run(2);
  player::Tap("5");
  EXPECT_TRUE(Await([] { return Me().GameModeMoney() == 500; }, 3));
  EXPECT_EQ(Me().GrenadesCtrl()->GrenadeIn(GrenadeSlotType::Tactical)->GrenadeID, kSmoke);
}

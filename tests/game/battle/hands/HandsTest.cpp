/*
 * Plays short battles with simulated input against a server in the same process and checks that
 * the hands of the player end in the state the server has for them. Most tests call BeginWith,
 * cause one awkward sequence of keys, server events and waiting, and close with ExpectAgreement.
 * Time passes through Run, Await and FrameLoop, so the length of a wait decides whether an answer
 * is still on its way. EveryWeapon repeats its tests for each listed weapon, HisBody for each
 * view. The last test drives a bot's strikes and records their requests instead of sending them.
 */
#include <random>

#include "backend/battle/BattleServerConsole.h"
#include "backend/battle/fight/Fight.h"
#include "backend/battle/kits/GearBuilder.h"
#include "engine/animation/Animator.h"
#include "engine/audio/Audio.h"
#include "engine/render/Visual.h"
#include "game/battle/contracts/BattleServerTimeManager.h"
#include "game/battle/contracts/IShotController.h"
#include "game/battle/hands/boosters/BoosterController.h"
#include "game/battle/hands/grenades/GrenadesBattleUnitControllers.h"
#include "game/battle/hands/knife/BotColdWeaponController.h"
#include "game/battle/units/drops/DroppedWeaponController.h"
#include "game/battle/units/killstreaks/BattleKillstreaksController.h"
#include "game/battle/units/killstreaks/BattleKillstreaksManager.h"
#include "game/battle/views/items/BaseWeaponViewController.h"
#include "game/battle/views/items/parts/WeaponPartViewController.h"
#include "game/battle/weapons/ColdWeapon.h"
#include "game/battle/world/effects/MuzzleEffect.h"
#include "game/core/config/OptionsManager.h"
#include "game/net/battle/operations/FightOperations.h"
#include "game/net/battle/responses/WeaponResponses.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/Grenade.h"
#include "game/profile/items/Weapon.h"
#include "tests/game/battle/EachView.h"

using namespace engine;
using testing::IsEmpty;

namespace {

// These are the parameters of EveryWeapon. NoWeaponOfTheCatalogueGoesUntried fails if the shop has
// a weapon, other than a grenade launcher, that is missing here, so a new weapon needs an entry.
constexpr const char* kEveryWeapon[] = {"MG_Badger",     "MG_Heron",     "MG_Bison",  "SMG_Wasp", "SMG_Ferret",
                                        "SG_Boar",       "SG_Hailstorm", "SR_Osprey", "SR_Lynx",  "GG_Mammoth",
                                        "FL_Salamander", "HG_Sparrow",   "HG_Rhino",  "HG_Adder", "OHCA_Fang",
                                        "THCA_Timber",   "SMG_Wasp_Sup"};

// A deathmatch against one enemy who stands still, with a round-trip time of 150 ms.
class Hands : public ClientBattleTest {
 protected:
  // Puts the weapon into the kit before the battle begins, so that the first spawn already brings
  // it. A failed ASSERT leaves only this function, not the test that called it.
  void BeginWith(std::string_view systemName = "MG_Badger") {
    EnterMenu();
    const auto& weapons = ShopManager::Instance().Weapons;
    // The first star takes the iterator, the second the pointer stored in the list. The name must
    // exist in the catalogue, as the result is dereferenced without a check for the end.
    const Weapon& item =
        **std::ranges::find(weapons, systemName, [](const auto& weapon) { return weapon->SystemName; });
    account->Give(CCItemType::WEAPON, item.ItemID);
    // Item slots count from 1, the kit's list from 0: a weapon of slot 2 goes to index 1.
    account->kits.at(1).weapons.at(item.Slot - 1) = item.ItemID;
    Begin(1, GameModeType::DEATHMATCH);
    // With this option off, a weapon whose magazine is empty stays in hand while it has a reserve.
    // Tests about the automatic change turn it on themselves.
    OptionsManager::AutoSwitchWeapon.Set(false);
    // In seconds and for one direction: 2 × 0.075 s give the 150 ms of a round trip.
    Server().Server().Faults().delay = 0.075;
    SpawnMe();
    if (item.Slot > 1) Draw(item.Slot);
    ASSERT_EQ(MyWeapon().SystemName, systemName);
  }
  // Takes the number on the key, which is one more than the index for InSlot: Draw(2) brings up
  // InSlot(1). The wait leaves time for the animation and the server's answer.
  static void Draw(int slot) {
    Press(ToText(slot));
    Run(1.3f);
  }
  static IShotController& Trigger() { return *Me().ShotController(); }
  static BattleWeapon& InSlot(int index) { return *Me().WeaponController()->Item(index); }
  static bool IsSeen(const BattleWeapon& weapon) { return weapon.WeaponView()->Owner().IsActive(); }
  static void HoldAim(bool isDown) { Devices::SimulateMouseButton(MouseButton::Right, isDown); }
  // Places the enemy along +x, the way the player walks with "w" after his spawn, and aims 1.1 m
  // above the enemy's feet. The aim is set once and does not follow later movement.
  void SpawnEnemyAt(float metres) {
    Spawn(Enemy(), Me().WorldPosition() + Vec3{metres, 0, 0});
    LookAt(BodyOf(Enemy()).WorldPosition() + Vec3{0, 1.1f, 0});
  }

  // Checks that client and server agree on ammunition and the selected weapon, that only this weapon is visible, and
  // that the server has counted no foul. Call it when no request is pending.
  void ExpectAgreement() {
    // The enemy's room leads to the fight that both players share, and there the server's record
    // of this player is found by his actor ID.
    const backend::Fighter& me = *RoomOf(Enemy()).GetFight().Find(Me().ActorID());
    ASSERT_TRUE(me.life);
    EXPECT_EQ(me.life->arsenal.InHand().Slot(), MyWeapon().SlotIndex);
    for (const auto& [slot, weapon] : Me().WeaponController()->Slots()) {
      const auto& serverItem = *me.life->arsenal.InSlot(static_cast<uint8_t>(slot));
      // Loaded rounds and reserve are compared as a pair, so a round that is merely booked on the
      // wrong side of a reload is noticed too.
      EXPECT_EQ(std::pair(weapon->LoadedAmmo, weapon->AmmoReserve), std::pair(serverItem.loaded, serverItem.reserve))
          << slot;
      EXPECT_EQ(IsSeen(*weapon), weapon == &MyWeapon()) << slot;
    }
    EXPECT_FALSE(Trigger().IsBusyWithAnything());
    EXPECT_EQ(me.conduct.Fouls(), 0);
    EXPECT_THAT(Errors(), IsEmpty());
  }
};

class EveryWeapon : public Hands, public testing::WithParamInterface<const char*> {};

class HisBody : public WithEachView<Hands> {
 protected:
  // --- Rules that differ between the two views
  static int FramesToFirstShot() {
    // Counts steps of 1/60 s until the shot index moves. A result of 10 means that no shot came.
    const int before = Trigger().TotalShotIndexInCurrentBattle();
    HoldTrigger(true);
    int frames = 0;
    for (; frames < 10 && Trigger().TotalShotIndexInCurrentBattle() == before; ++frames) FrameLoop::Step(1.0f / 60);
    HoldTrigger(false);
    return frames;
  }
  static int SlotAfterLastRound() {
    // Leaves the option on and the magazine empty, so whatever needs a loaded weapon has to run
    // before this.
    OptionsManager::AutoSwitchWeapon.Set(true);
    HoldTrigger(true);
    Await([] { return !InSlot(0).LoadedAmmo; }, 30);
    HoldTrigger(false);
    Run(2.5f);
    return MyWeapon().SlotIndex;
  }
  // Moves the mouse until the view stops. Returns the pitch in degrees; positive is down.
  static int SteepestView(float mouse) {
    // Each move starts from the present mouse position, so five of them add up to far more than
    // the view can turn, and the result is the limit itself.
    for (int i = 0; i < 5; ++i) {
      Devices::SimulateMouse(Devices::MousePosition() + Vec2{0, mouse});
      Run(0.1f);
    }
    // Euler angles may come as 0 to 360 degrees. The difference to 0 brings them into the range
    // around zero: 271 becomes -89, which is 89 degrees up.
    return RoundToInt(DeltaAngle(0, Me().Camera()->Owner().EulerAngles().x));
  }
};
INSTANTIATE_TEST_SUITE_P(Seen, HisBody, kEachView, &NameOfView);

}  // namespace

// All three frame rates share one battle and one life. Each round therefore has to end with a full
// magazine and no open request, or the next would start from another state.
TEST_P(EveryWeapon, ZoomsKillsAndReloadsAtEveryFrameRate) {
  BeginWith(GetParam());
  BattleWeapon& weapon = MyWeapon();
  const bool isBlade = weapon.IsColdWeapon();
  std::vector<int> shotTimes;
  Trigger().OnShotKick.Add(this, [&] { shotTimes.push_back(BattleTimeMSec()); });

  for (const float frame : {1.0f / 30, 1.0f / 60, 1.0f / 144}) {
    SCOPED_TRACE(1 / frame);
    SpawnEnemyAt(isBlade ? 1.5f : 3);
    HoldAim(true);
    FrameLoop::Run(0.4f, frame);
    EXPECT_EQ(Me().SoldierController()->zoomState() == ZoomState::ZoomedIn,
              !isBlade && weapon.Type != WeaponType::FLAMER);

    shotTimes.clear();
    HoldTrigger(true);
    FrameLoop::Step(frame);
    // A gun has to fire in the very frame in which the trigger goes down. A blade's hit belongs to
    // a later moment of its stroke, so nothing is counted yet.
    EXPECT_EQ(shotTimes.size(), isBlade ? 0u : 1u);
    ASSERT_TRUE(FrameLoop::RunUntil([&] { return BodyOf(Enemy()).IsDead(); }, 4, frame));
    HoldTrigger(false);
    HoldAim(false);
    // Between n shots lie n - 1 gaps: 5 shots at 100 ms each have to span 400 ms. The tolerance is
    // one frame plus 2 ms for the whole burst, about 35 ms at 30 frames per second, so an error
    // that grows with each shot does not pass.
    if (shotTimes.size() > 1 && !weapon.IsNeededToBoltAfterShot) {
      const int due = weapon.ShotDurMSec * static_cast<int>(shotTimes.size() - 1);
      EXPECT_NEAR(shotTimes.back() - shotTimes.front(), due, frame * 1000 + 2);
    }
    Run(1.6f);
    // The kicks seen by the client have to match the rounds spent, so a shot that costs two rounds
    // or none shows here.
    EXPECT_EQ(weapon.LoadedAmmo, weapon.MaxLoadedAmmo - static_cast<int>(shotTimes.size()));

    Press("r");
    EXPECT_TRUE(FrameLoop::RunUntil([&] { return !weapon.IsNotReady(); }, 7, frame));
    EXPECT_EQ(weapon.LoadedAmmo, weapon.MaxLoadedAmmo);
    ExpectAgreement();
  }
}

INSTANTIATE_TEST_SUITE_P(Hands, EveryWeapon, testing::ValuesIn(kEveryWeapon),
                         [](const auto& info) { return std::string(info.param); });

// Uses keyboard and mouse input only, with a real server.
TEST_P(HisBody, PlaysAWholeBattle) {
  // The stages share one life up to the kill by the enemy, and each ends with ExpectAgreement, so
  // a failure points to the stage that caused it.
  BeginWith();
  const Vec3 start = Me().WorldPosition();
  Hold("w", 0.7f);
  EXPECT_GT((Me().WorldPosition() - start).x, 2);
  Hold("s", 0.7f);
  backend::Fight& fight = RoomOf(Enemy()).GetFight();

  SpawnEnemyAt(4);
  ShootDown(BodyOf(Enemy()));
  EXPECT_TRUE(BodyOf(Enemy()).IsDead());
  EXPECT_EQ(ScoreOf(Me()).Kills, 1);
  Press("r");
  EXPECT_TRUE(Await([] { return !MyWeapon().IsNotReady(); }, 5));
  EXPECT_EQ(MyWeapon().LoadedAmmo, 30);
  Draw(2);
  EXPECT_EQ(MyWeapon().SlotIndex, 1);
  Draw(1);
  ExpectAgreement();

  // The enemy stands within reach of the blade. The 1.5 s after each key let one stroke end before
  // the next is asked for.
  SpawnEnemyAt(1.5f);
  Press("q");
  Run(1.5f);
  Press("q");
  Run(1.5f);
  EXPECT_TRUE(BodyOf(Enemy()).IsDead());
  ExpectAgreement();

  SpawnEnemyAt(6);
  Hold("g", 0.8f);
  // A thrown grenade is one of the fight's units. The list has to fill when the throw reaches the
  // server and to become empty again when the grenade is gone.
  EXPECT_TRUE(Await([&] { return !fight.GetUnits().All().empty(); }, 1));
  EXPECT_TRUE(Await([&] { return fight.GetUnits().All().empty(); }, 6));
  ExpectAgreement();

  SpawnEnemyAt(6);
  // The booster does nothing at full health, so he has to be wounded first. The health is read
  // before the key is pressed, to have something to compare the healing with.
  Enemy().Shoot(Me().ActorID());
  Run(0.3f);
  const float hurt = Me().Health();
  Press("b");
  EXPECT_TRUE(Await([&] { return Me().Health() > hurt; }, 4));
  Run(1);
  ExpectAgreement();

  // Spends a round before he dies. Otherwise the 30 rounds after the spawn would not show that the
  // new life has refilled the magazine.
  FireOnce();
  LetKill(Enemy(), Me());
  EXPECT_TRUE(Me().IsDead());
  ASSERT_TRUE(Await([] { return !Me().IsDead() && !Me().IsInvulnerable(); }, 30));
  EXPECT_EQ(MyWeapon().LoadedAmmo, 30);
  ExpectAgreement();

  backend::BattleServerConsole::Run("Killstreak = Turret", fight);
  Run(2.5f);
  Press("t");
  EXPECT_TRUE(Await([&] { return !fight.GetUnits().All().empty(); }, 2));
  Run(1.5f);
  ExpectAgreement();
}

// The key is down for three frames, then 2 s are watched at 60 frames per second. In each frame
// either the gun or the blade should be visible.
TEST_P(HisBody, HoldsGunOrBladeThroughAQuickStroke) {
  BeginWith();
  bool hasStruck = false;
  int empty = 0, longest = 0;
  Devices::SimulateKey("q", true);
  for (int frame = 0; frame < 120; ++frame) {
    FrameLoop::Step(1.0f / 60);
    if (frame == 2) Devices::SimulateKey("q", false);
    const bool hasBlade = IsSeen(InSlot(2));
    hasStruck |= hasBlade;
    // Each sight of a weapon sets the count back, so only frames in a row add up: two gaps of 3
    // frames pass, a single gap of 4 fails.
    empty = hasBlade || IsSeen(InSlot(0)) ? 0 : empty + 1;
    longest = std::max(longest, empty);
  }
  EXPECT_TRUE(hasStruck);
  EXPECT_LE(longest, 3);
}

TEST_P(HisBody, HasItsOwnRules) {
  BeginWith("SR_Osprey");
  // The measurements run while this list is built, from top to bottom. The first needs a loaded
  // rifle and the second empties it, so the order of the rows matters.
  const struct {
    const char* what;
    int throughHisEyes, overHisShoulder, now;
  } rules[] = {{"frames to a rifle's first shot", 1, 2, FramesToFirstShot()},
               {"the slot in hand after its last round", 1, 0, SlotAfterLastRound()},
               {"degrees that he looks down", 89, 59, SteepestView(-3000)},
               {"degrees that he looks up", -89, -53, SteepestView(3000)}};
  for (const auto& rule : rules) {
    EXPECT_EQ(rule.now, IsOverShoulder() ? rule.overHisShoulder : rule.throughHisEyes) << rule.what;
  }
}

TEST_F(Hands, NoWeaponOfTheCatalogueGoesUntried) {
  EnterMenu();
  for (const auto& weapon : ShopManager::Instance().Weapons) {
    if (weapon->WeaponType == WeaponType::GRENADE_LAUNCHER) continue;  // covered by the tests of grenades
    EXPECT_THAT(kEveryWeapon, testing::Contains(weapon->SystemName));
  }
}

// The automatic change is off here, so the second slot may come up only when magazine and reserve
// of the first are both spent. The trigger stays down through every reload until the blade is
// reached.
TEST_F(Hands, AHeldTriggerEmptiesOneWeaponAfterTheOther) {
  BeginWith();
  HoldTrigger(true);
  EXPECT_TRUE(Await([] { return MyWeapon().SlotIndex == 1; }, 30));
  EXPECT_FALSE(InSlot(0).HasAmmo());
  EXPECT_TRUE(Await([] { return MyWeapon().IsColdWeapon(); }, 30));
  HoldTrigger(false);
  Run(1.5f);
  Draw(1);  // an empty weapon cannot be selected
  EXPECT_TRUE(MyWeapon().IsColdWeapon());
  ExpectAgreement();
}

// Unlike in the test before, the first weapon still has a reserve when it is left: the change is
// due as soon as the magazine is empty. Back in hand, it has to reload without a press of "r".
TEST_F(Hands, AnEmptyWeaponIsLeftForALoadedOneAndReloadedWhenItIsBack) {
  BeginWith();
  OptionsManager::AutoSwitchWeapon.Set(true);
  HoldTrigger(true);
  ASSERT_TRUE(Await([] { return MyWeapon().SlotIndex == 1; }, 4));
  HoldTrigger(false);
  Run(1);
  Draw(1);
  EXPECT_TRUE(Await([] { return !MyWeapon().IsNotReady(); }));
  EXPECT_EQ(MyWeapon().LoadedAmmo, 30);
  ExpectAgreement();
}

TEST_F(Hands, ASwitchUndoesAReloadBeforeAndAfterItsAnswer) {
  BeginWith();
  FireOnce();
  // The answer to "r" needs 0.15 s. The switch thus comes before it in the first round, and after
  // it, but before the end of the reload, in the others. The one missing round has to stay
  // missing, so each round starts from 29.
  for (const float wait : {0.0f, 0.5f, 1.5f}) {
    SCOPED_TRACE(wait);
    Press("r");
    Run(wait);
    Draw(2);
    EXPECT_EQ(InSlot(0).LoadedAmmo, 29);
    Draw(1);
    ExpectAgreement();
  }
}

TEST_F(Hands, RCountsWheneverItIsPressedAfterAShot) {
  BeginWith("SR_Osprey");
  // Counted from the trigger, "r" comes after 0.08 s in the first round, before the shot can be
  // confirmed, and after 0.33 s or more in the others. Whichever moment it hits, the press must
  // not be lost.
  for (const float wait : {0.05f, 0.3f, 0.5f, 0.7f, 0.9f, 1.1f}) {
    SCOPED_TRACE(wait);
    HoldTrigger(true);
    Run(0.03f);
    HoldTrigger(false);
    Run(wait);
    Press("r");
    Run(0.15f);  // until the server has confirmed the shot
    EXPECT_TRUE(Await([] { return MyWeapon().LoadedAmmo == MyWeapon().MaxLoadedAmmo; }, 6));
    Run(2);
  }
  ExpectAgreement();
}

// A grenade found in the battle is lost at death. A thrown grenade of the kit is not replaced at the next spawn.
TEST_F(Hands, AGrenadeThatHeFindsLastsForOneLife) {
  BeginWith();
  backend::Fight& fight = RoomOf(Enemy()).GetFight();
  // Goes by the server's list and looks up the client's grenade of the same slot, then compares
  // kind and number. A failed ASSERT ends the lambda, not the test.
  const auto expectSame = [&] {
    for (const backend::Arsenal::Grenade& serverItem : fight.Find(Me().ActorID())->life->arsenal.Grenades()) {
      const BattleGrenade* const held = Me().GrenadesCtrl()->GrenadeIn(serverItem.stats.slot);
      ASSERT_TRUE(held && held->GrenadeID == serverItem.stats.sent.GrenadeID);
      EXPECT_EQ(held->LoadedGrenadesCount, serverItem.left);
    }
  };
  for (const char* found : {"Frag", "Smoke", "Flash"}) {
    SCOPED_TRACE(found);
    backend::BattleServerConsole::Run(Format("Grenade = {0}", found), fight);
    Run(0.3f);
    expectSame();
    // Death takes the found grenade away, so after the spawn both sides have to show the kit
    // again, with the grenades thrown in earlier rounds still missing.
    fight.KillAll();
    Run(0.5f);
    SpawnMe();
    expectSame();
    Hold("g", 0.8f);
    Run(2);
    expectSame();
  }
}

TEST_F(Hands, AReloadThatCrossesADropIsNoFoul) {
  BeginWith();
  FireOnce();
  // "y" lets go of the weapon and "r" follows before an answer can be there. The server thus gets
  // a reload for a weapon it has already taken away and must not count that as a foul.
  Press("y");
  Press("r");
  Run(2);
  EXPECT_EQ(MyWeapon().SlotIndex, 1);
  ExpectAgreement();
}

TEST_F(Hands, HeCannotGoBackToWhatHeHasJustLetGoOf) {
  BeginWith();
  // There is no pause between the keys, so "1" asks for the dropped weapon while the client may
  // still be waiting for the answer to the drop.
  for (const char* key : {"y", "y", "2", "1"}) Press(key);
  Run(2);
  EXPECT_EQ(MyWeapon().SlotIndex, 1);
  ExpectAgreement();
}

TEST_F(Hands, WhatHePicksUpIsHisThoughItsTimeIsOverMeanwhile) {
  // He starts with another weapon than the enemy's, or the last comparison could not tell whether
  // the slot has changed.
  BeginWith("SMG_Wasp");
  Spawn(Enemy(), kHome + Vec3{1.5f, 0, 0});
  backend::Fight& fight = RoomOf(Enemy()).GetFight();
  ASSERT_TRUE(fight.GetDroppedWeapons().Drop(*fight.Find(Enemy().Room().actor), 0));
  Run(1.5f);
  Press("e");
  // Removes the dropped weapons on the client while the request to pick one up is under way. The
  // server's consent then refers to something that no longer lies there.
  Battle().DroppedWpnCtrl().Clean();
  Run(2);
  EXPECT_NE(InSlot(0).SystemName, "SMG_Wasp");
  ExpectAgreement();
}

TEST_F(Hands, AGrenadeThatIsReplacedAsItFliesLeavesHisHandsFree) {
  BeginWith();
  backend::Fight& fight = RoomOf(Enemy()).GetFight();
  backend::BattleServerConsole::Run("Grenade = Fire", fight);
  Run(0.3f);
  Press("g");
  // Waits for the moment between two states: the server regards the throw as done, while on the
  // client the gun is not back in view. The new grenade arrives in this gap.
  ASSERT_TRUE(Await([&] { return !fight.Find(Me().ActorID())->drawnGrenade && !IsSeen(MyWeapon()); }));
  backend::BattleServerConsole::Run("Grenade = Toxic", fight);
  Run(3);
  ExpectAgreement();
}

TEST_F(Hands, AStrikeThatIsAllowedTooLateComesToNothing) {
  BeginWith();
  Draw(3);
  backend::Fight& fight = RoomOf(Enemy()).GetFight();
  // The server hands over the weapon at once, but the client hears of it 75 ms later. The strike
  // below therefore still starts with the blade, and its permission comes when the blade has
  // already been replaced.
  fight.GetDroppedWeapons().Give(*fight.Find(Me().ActorID()), backend::GearBuilder::WeaponOf(130).value());
  FireOnce();
  Run(4);
  EXPECT_EQ(MyWeapon().WeaponID, 130);
  ExpectAgreement();
}

TEST_F(Hands, ALentBladeLeavesHimHisOwn) {
  BeginWith();
  backend::Fight& fight = RoomOf(Enemy()).GetFight();
  backend::BattleServerConsole::Run("Killstreak = Samurai", fight);
  const auto& active = Me().BattleKillstreakCtrl()->GetActiveKillstreaks();
  ASSERT_TRUE(Await([&] { return !active.empty(); }));
  // Ends the killstreak on the server, with the ID that the client knows. For this the client has
  // to have it already, hence the wait above.
  fight.GetKillstreaks().Finish(*fight.Find(Me().ActorID()), {.ID = active.begin()->first});
  Run(2);
  Draw(3);
  FireOnce();
  // A stroke under way proves that slot 3 holds a blade that works, not just an entry left behind
  // by the lent one.
  EXPECT_TRUE(Trigger().IsBusyByColdWpnCtrl());
  Run(2);
  ExpectAgreement();
}

TEST_F(Hands, WhoComesBackSeesWhatTheOthersHavePickedUp) {
  BeginWith();
  Spawn(Enemy());
  backend::Fight& fight = RoomOf(Enemy()).GetFight();
  backend::Fighter& enemy = *fight.Find(Enemy().Room().actor);
  constexpr int kFire = 5;
  fight.GetDroppedWeapons().Give(enemy, backend::GearBuilder::WeaponOf(130).value());
  fight.GetProjectiles().GiveGrenade(enemy, kFire);
  Run(1);
  // Asks for the weapon anew at each call, and the name is copied below, because objects from
  // before the lost connection need not exist after the return.
  const auto inHand = [&] { return BodyOf(Enemy()).WeaponController()->CurrentWeapon(); };
  const std::string given = inHand()->SystemName;
  LoseConnection();
  Return();
  Run(2);
  EXPECT_EQ(inHand()->SystemName, given);
  EXPECT_TRUE(IsSeen(*inHand()));
  EXPECT_EQ(BodyOf(Enemy()).Grenades().GrenadeIn(GrenadeSlotType::Explosive)->GrenadeID, kFire);
}

TEST_F(Hands, AShotBreaksOffLoadingShellByShell) {
  BeginWith("SG_Boar");
  // Makes room for several shells, so that the reload can be broken off in the middle. The second
  // round starts with the 2 shells that the first leaves.
  for (int shots = 0; shots < 4; ++shots) {
    FireOnce();
    Run(0.8f);
  }
  for (const bool isClick : {false, true}) {
    SCOPED_TRACE(isClick);
    Press("r");
    ASSERT_TRUE(Await([] { return MyWeapon().LoadedAmmo == 3; }));
    HoldTrigger(true);
    // A click lasts 30 ms and ends before the shot has to come, so it must be remembered. In the
    // other round the trigger stays down until the shot.
    if (isClick) {
      Run(0.03f);
      HoldTrigger(false);
    }
    ASSERT_TRUE(Await([] { return MyWeapon().CurrentState() == WeaponState::Shooting; }, 1));
    HoldTrigger(false);
    Run(2);
    // 3 shells less the one fired make 2. A higher number would mean that loading went on after
    // the shot.
    EXPECT_EQ(MyWeapon().LoadedAmmo, 2);
    ExpectAgreement();
  }
}

TEST_F(Hands, TheDisplayLearnsThatAimingHasBrokenOffAReload) {
  BeginWith("SG_Boar");
  for (int shots = 0; shots < 4; ++shots) {
    FireOnce();
    Run(0.8f);
  }
  // With this option the held trigger aims first, and it is the aiming that ends the reload here.
  // The event has to come exactly once, not in each frame of aiming.
  OptionsManager::AimShooting.Set(true);
  int interruptions = 0;
  Me().OnWeaponReloadingInterruptedEvent.Add(this, [&](BattleWeapon&) { ++interruptions; });
  Press("r");
  ASSERT_TRUE(Await([] { return MyWeapon().LoadedAmmo == 3; }));
  HoldTrigger(true);
  ASSERT_TRUE(Await([] { return !MyWeapon().IsReloading(); }, 2));
  EXPECT_EQ(interruptions, 1);
  HoldTrigger(false);
  Run(2);
  ExpectAgreement();
}

TEST_F(Hands, QuickStrikesKillAndGiveTheGunBack) {
  BeginWith();
  SpawnEnemyAt(1.5f);
  for (int strikes = 0; strikes < 2; ++strikes) {
    Press("q");
    Run(0.3f);
    EXPECT_TRUE(IsSeen(InSlot(2)) && !IsSeen(InSlot(0)));
    Run(1.2f);
  }
  EXPECT_TRUE(BodyOf(Enemy()).IsDead());
  ExpectAgreement();
}

TEST_F(Hands, AfterAQuickStrikeWithAnAxeTheGunIsBackWhenItCanFire) {
  BeginWith("THCA_Timber");
  // BeginWith has drawn the axe, since its slot is not the first. The gun has to be in hand for a
  // quick stroke.
  Draw(1);
  SpawnEnemyAt(1.5f);
  Press("q");
  int dead = 0;  // frames in which the gun looks ready, but is not
  for (int frame = 0; frame < 120; ++frame) {
    FrameLoop::Step(1.0f / 60);
    if (frame == 30) EXPECT_TRUE(BodyOf(Enemy()).IsDead());
    const bool looksReady = MyWeapon().WeaponView()->animator()->CurrentState(0).IsName("Idle");
    // The first 16 frames are left out: the gun may still be seen at rest there before the stroke
    // has begun. Of the later ones at most 12, or 0.2 s, may look ready while the hands are busy.
    if (frame > 15 && IsSeen(MyWeapon()) && looksReady && Trigger().IsBusyWithAnything()) ++dead;
  }
  EXPECT_LE(dead, 12);
  ExpectAgreement();
}

TEST_F(Hands, TheGunLooksBusyWhileItsReloadGoesOnAfterAStrokeOrAThrow) {
  BeginWith();
  for (const char* key : {"q", "g"}) {
    SCOPED_TRACE(key);
    FireOnce();
    Run(0.8f);
    Press("r");
    Run(0.1f);
    // Comes about 0.1 s after "r", before the server's answer at 0.15 s, so the reload and the
    // stroke or throw overlap.
    Press(key);
    int idle = 0;
    for (int frame = 0; frame < 240 && MyWeapon().IsReloading(); ++frame) {
      FrameLoop::Step(1.0f / 60);
      const Animator& arms = *MyWeapon().WeaponView()->animator();
      const bool isIdle = arms.CurrentState(0).IsName("Idle") && !arms.IsInTransition(0);
      // Asks again whether the reload is going on, as the step just made may have ended it. A gun
      // at rest after that is right and does not count.
      if (IsSeen(MyWeapon()) && MyWeapon().IsReloading() && isIdle) ++idle;
    }
    EXPECT_LE(idle, 2);
    EXPECT_EQ(MyWeapon().LoadedAmmo, MyWeapon().MaxLoadedAmmo);
    Run(1.5f);
    ExpectAgreement();
  }
}

TEST_F(Hands, AnEmptyShotgunThatIsDrawnLoadsItsShellsAndNoMagazine) {
  BeginWith("SG_Boar");
  for (const float frame : {1.0f / 35, 1.0f / 50, 1.0f / 61}) {
    SCOPED_TRACE(1 / frame);
    HoldTrigger(true);
    Await([] { return !MyWeapon().LoadedAmmo; }, 10);
    HoldTrigger(false);
    Draw(2);
    // Only presses the key, where Draw would let 1.3 s pass unseen: the first frames after the
    // switch are the ones that could show the wrong animation.
    Press("1");
    int shells = 0, magazines = 0;  // frames
    for (float seconds = 0; seconds < 5; seconds += frame) {
      FrameLoop::Step(frame);
      const AnimatorStateInfo state = MyWeapon().WeaponView()->animator()->CurrentState(0);
      shells += state.IsName("ReloadShell");
      magazines += state.IsName("Reload");
    }
    EXPECT_GT(shells, 0);
    EXPECT_EQ(magazines, 0);
    ExpectAgreement();
  }
}

TEST_F(Hands, ABoosterIsAskedForOnceHoweverLongTheAnswerTakes) {
  BeginWith();
  SpawnEnemyAt(3);
  Enemy().Shoot(Me().ActorID());
  Run(0.3f);
  // The answer now takes 2 × 0.7 = 1.4 s. The second press follows after 1.1 s, while the first is
  // still unanswered.
  Server().Server().Faults().delay = 0.7;
  for (int presses = 0; presses < 2; ++presses) {
    Press("b");
    Run(1.1f);
  }
  Run(3);
  ExpectAgreement();
}

TEST_F(Hands, ABoosterHealsOnlyTheHurtAndHasTheHandsMeanwhile) {
  BeginWith();
  SpawnEnemyAt(3);
  const BattleBooster& booster = *Me().BoosterController()->CurrentBooster();
  const int owned = booster.TotalCount;
  // At full health the key has to do nothing. The count at the end confirms it: just one booster
  // is gone after two presses.
  Press("b");
  EXPECT_FALSE(Trigger().IsBusy());

  Enemy().Shoot(Me().ActorID());
  Run(0.3f);
  const float hurt = Me().Health();
  Press("2");
  Press("b");  // the booster waits until the weapon switch is over
  // The trigger is held through the switch and the start of the booster. Not a single shot may
  // come out, because the hands are taken all the time.
  HoldTrigger(true);
  Run(1.2f);
  HoldTrigger(false);
  EXPECT_EQ(Trigger().TotalShotIndexInCurrentBattle(), 0);
  float played = 0;
  for (int frame = 0; frame < 120; ++frame) {
    FrameLoop::Step(1.0f / 60);
    const BaseItemViewController& view = *booster.BoosterView;
    // The time is read only while the booster is visible, and the highest value is kept: 0 is the
    // start of the animation, 1 its end.
    if (view.Owner().IsActive()) played = std::max(played, view.animator()->CurrentState(0).normalizedTime);
  }
  EXPECT_GT(played, 0.9f);  // the booster's animation is played nearly to its end
  EXPECT_GT(Me().Health(), hurt);
  EXPECT_EQ(booster.TotalCount, owned - 1);
  ExpectAgreement();
}

TEST_F(Hands, WhateverHeDiesOverHisNextLifeBeginsAfresh) {
  BeginWith();
  SpawnEnemyAt(6);
  // Looks away from the enemy, so that the shots fired below do not hit him. The view is set again
  // after each spawn.
  LookAt(kHome + Vec3{0, 1, 9});
  for (const char* key : {"q", "r", "2", "b"}) {
    SCOPED_TRACE(key);
    FireOnce();
    // Brings him close to death before the key is pressed, so that the last shots can come while
    // its action is still going on. The wound also gives the booster something to heal.
    while (Me().Health() > 25) {
      Enemy().Shoot(Me().ActorID());
      Run(0.3f);
    }
    HoldAim(true);
    Run(0.3f);
    Press(key);
    LetKill(Enemy(), Me());
    HoldAim(false);
    ASSERT_TRUE(Await([] { return !Me().IsDead() && !Me().IsInvulnerable(); }, 30));
    LookAt(kHome + Vec3{0, 1, 9});
    EXPECT_FALSE(Trigger().Zoom());
    EXPECT_EQ(MyWeapon().LoadedAmmo, 30);
    ExpectAgreement();
    // The enemy's rounds have to last for four deaths, so he reloads between them.
    Enemy().Reload();
    Run(3);
  }
}

TEST_P(HisBody, WhoDiesBehindTheScopeOfAFoundRifleLeavesNoneInTheAir) {
  constexpr int kRifleWithScope = 190;
  BeginWith();
  backend::Fight& fight = RoomOf(Enemy()).GetFight();
  fight.GetDroppedWeapons().Give(*fight.Find(Me().ActorID()), backend::GearBuilder::WeaponOf(kRifleWithScope).value());
  Run(2);
  const Ref<BaseWeaponViewController> model = MyWeapon().WeaponView();
  // Without a scope that covers the screen the test would prove nothing, so the model is checked
  // before the kill.
  ASSERT_TRUE(model && model->ImpliesSniperOverlay());
  SpawnEnemyAt(6);
  HoldAim(true);
  Run(1);
  ASSERT_EQ(Me().SoldierController()->zoomState(), ZoomState::ZoomedIn);
  LetKill(Enemy(), Me());
  HoldAim(false);
  // It is enough that the model no longer exists or is switched off. Either way no rifle is left
  // to be seen.
  EXPECT_FALSE(model && model->Owner().IsActive());
}

TEST_P(HisBody, WhatIsAllowedAfterHisDeathLeavesHisNextLifeItsWeapon) {
  BeginWith();
  SpawnEnemyAt(6);
  LetKill(Enemy(), Me());
  // Stroke and killstreak are started directly, past the keys, since he is already dead. This is
  // how a permission that arrives late reaches him.
  Me().ColdWeaponController()->LaunchColdWeaponQuickShot();
  // A killstreak without an animation would leave the hands alone and so could not disturb the
  // next life.
  ASSERT_TRUE(Me().BattleKillstreakCtrl()->GetKillstreak(0)->HasLaunchAnimation());
  Battle().KillstreakMngr().Launch(Me().ActorID(), 0);
  ASSERT_TRUE(Await([] { return !Me().IsDead() && !Me().IsInvulnerable(); }, 30));
  ExpectAgreement();
}

TEST_F(Hands, HeCanFireAfterARefusedSwitch) {
  BeginWith();
  auto& serve = Server().Server().applications["BATTTLE"].onOperation;
  // The handler is copied into the lambda before the lambda takes its place. All other operations
  // thus still reach the usual code, and only the switch is refused.
  serve = [usual = serve](ServerClient& client, const OperationRequest& request) {
    if (battle::OperationCode{request.code} != battle::OperationCode::SwitchWeapon) return usual(client, request);
    client.Send(OperationResponse{.code = request.code,
                                  .returnCode = static_cast<int16_t>(battle::ReturnCode::InvalidOperation),
                                  .parameters = battle::Encode(battle::SwitchWeaponResponse{})});
  };
  Draw(2);
  // Takes out the errors that the refusal has caused, or ExpectAgreement would report them below.
  Errors();
  FireOnce();
  EXPECT_EQ(InSlot(0).LoadedAmmo, 29);
  ExpectAgreement();
}

TEST_F(Hands, AScopeHasItsLensFromTheFirstMomentOn) {
  BeginWith("SR_Osprey");
  const auto* const scope = MyWeapon().WeaponView()->Owner().GetComponentInChildren<OpticPartViewController>();
  ASSERT_TRUE(scope && scope->lensObj);
  EXPECT_TRUE(scope->lensObj->IsActive());
}

TEST_F(Hands, AThumbZoomsFirstAndReleasesABoltRifle) {
  BeginWith("SR_Osprey");
  OptionsManager::AimShooting.Set(true);
  HoldTrigger(true);
  Run(1);
  EXPECT_TRUE(Trigger().Zoom() && Trigger().Crosshair().ShowCancelZoomButton);
  // For a bolt rifle holding means aiming, and the shot comes when the trigger is released. With
  // the weapon of slot 2, further down, it comes while the trigger is still held.
  EXPECT_EQ(Trigger().TotalShotIndexInCurrentBattle(), 0);
  HoldTrigger(false);
  Run(3);
  EXPECT_EQ(Trigger().TotalShotIndexInCurrentBattle(), 1);
  EXPECT_FALSE(Trigger().Zoom());

  Draw(2);
  HoldTrigger(true);
  ASSERT_TRUE(Await([] { return Trigger().TotalShotIndexInCurrentBattle() == 2; }, 1));
  EXPECT_EQ(Me().SoldierController()->zoomState(), ZoomState::ZoomedIn);
  HoldTrigger(false);
  Run(0.5f);
  EXPECT_FALSE(Trigger().Zoom());

  // While the player aims with the aim button, the trigger fires at once, even after an option has changed.
  Trigger().SetZoom(true);
  Trigger().SetIsAiming(true);
  Run(1);
  // The music has nothing to do with shooting. The change only makes the options report something
  // new, which must not undo the aiming.
  OptionsManager::SoundVolumeMusic.Set(0.3f);
  const int before = Trigger().TotalShotIndexInCurrentBattle();
  HoldTrigger(true);
  Run(0.1f);
  EXPECT_GT(Trigger().TotalShotIndexInCurrentBattle(), before);
  HoldTrigger(false);
  Run(0.5f);
  ExpectAgreement();
}

TEST_F(Hands, ABoltRifleAimsFirstOnlyWhileItsPlayerUsesATouchScreen) {
  BeginWith("SR_Osprey");
  for (const bool isTouch : {true, false, true}) {
    Devices::UseMouseAsFinger(isTouch);
    const int before = Trigger().TotalShotIndexInCurrentBattle();
    Trigger().OnFirstShotButtonInputStart();
    Run(0.1f);
    // The bool counts as a number: with the mouse one shot has to come within 0.1 s, with a finger
    // none before the release. The order touch, mouse, touch tests the change both ways.
    EXPECT_EQ(Trigger().TotalShotIndexInCurrentBattle(), before + !isTouch);
    Trigger().OnFirstShotButtonInputEnd();
    Run(3);
  }
  // The setting belongs to the devices and not to this battle, so it is put back for whatever runs
  // next.
  Devices::UseMouseAsFinger(false);
}

TEST_F(Hands, WhoPullsTheTriggerBeforeTheLastShotIsConfirmedAimsAgain) {
  BeginWith("SR_Osprey");
  OptionsManager::AimShooting.Set(true);
  HoldTrigger(true);
  Run(1);
  HoldTrigger(false);
  Run(0.03f);
  ASSERT_TRUE(Trigger().Zoom());  // until the server confirms the shot
  // This pull falls into the 150 ms in which the first shot is unconfirmed and the view still
  // zoomed. It has to count as new aiming: no shot in 3 s of holding, the second at the release.
  HoldTrigger(true);
  Run(3);
  EXPECT_EQ(Trigger().TotalShotIndexInCurrentBattle(), 1);
  EXPECT_EQ(Me().SoldierController()->zoomState(), ZoomState::ZoomedIn);
  HoldTrigger(false);
  Run(3);
  EXPECT_EQ(Trigger().TotalShotIndexInCurrentBattle(), 2);
  ExpectAgreement();
}

TEST_F(Hands, ABoltRifleDoesNotFireByItselfAfterAStroke) {
  BeginWith("SR_Osprey");
  OptionsManager::AimShooting.Set(true);
  Press("q");
  Run(0.3f);
  ASSERT_TRUE(Trigger().IsBusyByColdWpnCtrl());
  // Presses and releases during the stroke. The release, which would normally fire a bolt rifle in
  // this mode, must not be kept for later.
  FireOnce();
  Run(2);
  EXPECT_EQ(Trigger().TotalShotIndexInCurrentBattle(), 0);
  ExpectAgreement();
}

TEST_F(Hands, WhoAimsBeforeAReloadIsOverCanFireAfterIt) {
  BeginWith();
  FireOnce();
  OptionsManager::AimShooting.Set(true);
  for (const bool isTriggerHeld : {false, true}) {
    SCOPED_TRACE(isTriggerHeld);
    Press("r");
    Run(0.3f);
    ASSERT_TRUE(MyWeapon().IsReloading());
    HoldAim(true);
    HoldTrigger(isTriggerHeld);
    ASSERT_TRUE(Await([] { return !MyWeapon().IsNotReady(); }, 7));
    // Taken after the reload, so that shots made while waiting do not count. In the second round
    // the trigger has been down all along and still has to work.
    const int before = Trigger().TotalShotIndexInCurrentBattle();
    Run(0.6f);
    HoldTrigger(true);
    Run(0.3f);
    EXPECT_GT(Trigger().TotalShotIndexInCurrentBattle(), before);
    HoldTrigger(false);
    Run(0.5f);
    EXPECT_TRUE(Trigger().Zoom());
    HoldAim(false);
    Run(0.5f);
  }
  ExpectAgreement();
}

TEST_F(Hands, AutoShotFiresAtWhomTheCrosshairFinds) {
  BeginWith();
  std::vector<int> shotTimes;
  Trigger().OnShotKick.Add(this, [&] { shotTimes.push_back(BattleTimeMSec()); });
  const auto expectFullSpeed = [&] {
    ASSERT_GT(shotTimes.size(), 2u);
    const int due = MyWeapon().ShotDurMSec * static_cast<int>(shotTimes.size() - 1);
    // Again n - 1 gaps for n shots. 19 ms is roughly one frame of 1/60 s plus 2 ms, and at least
    // three shots are asked for, so that a rate can be measured.
    EXPECT_NEAR(shotTimes.back() - shotTimes.front(), due, 19);
    shotTimes.clear();
  };
  OptionsManager::EnableAutoshot.Set(true);
  Run(1);
  // Nobody is in the crosshair yet, so nothing may be fired. The second of manual fire that
  // follows shows that the option does not slow the trigger.
  EXPECT_THAT(shotTimes, IsEmpty());
  HoldTrigger(true);
  Run(1);
  HoldTrigger(false);
  expectFullSpeed();
  SpawnEnemyAt(3);
  ASSERT_TRUE(Await([&] { return BodyOf(Enemy()).IsDead(); }, 3));
  expectFullSpeed();
  Run(0.5f);
  EXPECT_FALSE(Trigger().IsShooting());

  SpawnEnemyAt(3);
  ASSERT_TRUE(Await([&] { return !shotTimes.empty(); }, 2));
  // Turned off after the first shot, in the middle of a burst. The enemy has to survive, which
  // shows that the fire really stopped.
  OptionsManager::EnableAutoshot.Set(false);
  Run(0.5f);
  EXPECT_FALSE(Trigger().IsShooting() || BodyOf(Enemy()).IsDead());
  ExpectAgreement();
}

TEST_F(Hands, AClickFiresAShotgunAlsoWithAutoShot) {
  BeginWith("SG_Hailstorm");
  OptionsManager::EnableAutoshot.Set(true);
  Run(0.1f);
  FireOnce();
  Run(1);
  // Exactly one: the click must neither be swallowed by the automatic fire nor set it off for a
  // second shot.
  EXPECT_EQ(Trigger().TotalShotIndexInCurrentBattle(), 1);
  ExpectAgreement();
}

TEST_F(Hands, HisOwnAndAnEnemysFirstShotAreSeenAndHeard) {
  ASSERT_TRUE(Audio::OpenRecorder());
  BeginWith();
  // Ambient sound and music would raise the quiet level against which the shot is measured.
  OptionsManager::SoundVolumeAmbient.Set(0);
  OptionsManager::SoundVolumeMusic.Set(0);
  SpawnEnemyAt(6);
  EXPECT_TRUE(std::ranges::any_of(BodyOf(Enemy()).Body().GetComponents<Visual>(), &Visual::IsEnabled));
  LookAt(kHome + Vec3{0, 30, 9});
  const auto loudest = [] {
    int peak = 0;
    // Taking the recording also empties it, so each call covers the time since the last one. The
    // sample becomes an int before abs, so -32768 does not overflow.
    for (const int16_t sample : Audio::TakeRecording()) peak = std::max(peak, std::abs(sample));
    return peak;
  };
  const auto flashes = [](const IBattlePlayer& player) {
    return player.WeaponController()->CurrentWeapon()->WeaponView()->Owner().GetComponentInChildren<MuzzleEffect>();
  };
  const auto expectShot = [&](const IBattlePlayer& shooter, const std::function<void()>& fire, float within) {
    Run(2);
    // Throws away what has been recorded so far. The 0.3 s that follow then give the level without
    // a shot.
    loudest();
    Run(0.3f);
    const int quiet = loudest();
    EXPECT_FALSE(flashes(shooter));
    fire();
    EXPECT_TRUE(Await([&] { return flashes(shooter); }, within));
    HoldTrigger(false);
    Run(0.05f);
    EXPECT_GT(loudest(), quiet + 1500);
  };
  // His own flash has to come within about two frames, well before the 0.15 s of a round trip. The
  // enemy's shot passes through the server first and gets 0.25 s.
  expectShot(
      Me(), [] { HoldTrigger(true); }, 0.035f);
  const auto intoTheAir = [&] { Enemy().Send(battle::ShotRequest{{0, 50, 0}, Enemy().ServerTime()}); };
  expectShot(BodyOf(Enemy()), intoTheAir, 0.25f);
  ExpectAgreement();
  Audio::Close();
}

TEST_P(EveryWeapon, StaysInStepWithTheServerUnderRestlessFingers) {
  BeginWith(GetParam());
  LookAt(kHome + Vec3{0, 30, 9});
  Server().Server().Faults().loss = 0.05;
  // The fixed seed gives a weapon the same moves in each run, so a failure can be repeated, while
  // different weapons get different moves.
  std::minstd_rand dice(MyWeapon().WeaponID);
  for (int round = 0; round < 4; ++round) {
    for (int move = 0; move < 40; ++move) {
      // Keys that stand here twice come twice as often: "1" and "r" in 2 of 7 cases each. The
      // pauses run from 0 to 499 ms, shorter and longer than a round trip.
      const char* const keys[] = {"1", "1", "2", "3", "r", "r", "q"};
      HoldTrigger(dice() % 2);
      HoldAim(dice() % 3 == 0);
      if (dice() % 2) Press(keys[dice() % std::size(keys)]);
      Run(static_cast<float>(dice() % 500) * 0.001f);
    }
    HoldTrigger(false);
    HoldAim(false);
    // Everything is released first. The 8 s then let reloads end and messages get through in spite
    // of the 5 % loss, since ExpectAgreement needs a state without open requests.
    Run(8);
    EXPECT_EQ(Me().SoldierController()->zoomState(), ZoomState::ZoomedOut);
    ExpectAgreement();
  }
}

TEST_F(Hands, ABotsStrikesLandWithHisClips) {
  // Stands in for both the connection and the trigger of the bot. It accepts each request and
  // notes its code, so the test sees the order without a server's answer.
  struct Brain : Object, IBattleRequests, BotColdWeaponController::Trigger {
    std::vector<battle::OperationCode> sent;
    bool OperationRequest(battle::OperationCode code, const Dictionary&, battle::Delivery) override {
      sent.push_back(code);
      return true;
    }
    int GetServerTimestamp() const override { return BattleTimeMSec(); }
    bool AreHandsBusy() const override { return false; }
    void ZoomOut() override {}
  } brain;
  Begin(2, GameModeType::DEATHMATCH);
  Spawn(Enemy(0), kHome, kHomeHeading);
  Spawn(Enemy(1), kHome + Vec3{1.5f, 0, 0});
  ThirdLookBattlePlayer& bot = BodyOf(Enemy(0));
  BotColdWeaponController strikes(bot, brain, brain);
  // Does the work as well as the check: each call moves the strike on, and false from Process
  // means that it is over. Await therefore has to keep calling it.
  const auto isOver = [&] { return !strikes.Process(nullptr); };

  ASSERT_TRUE(strikes.TryLaunchColdWeaponForQuickShot());
  strikes.LaunchColdWeaponQuickShot();
  ASSERT_TRUE(Await(isOver, 1.9f));
  // Too early: the minimum delay between two strikes is not over.
  EXPECT_FALSE(strikes.TryLaunchColdWeaponForQuickShot());
  Run(1);
  EXPECT_TRUE(IsSeen(*bot.WeaponController()->CurrentWeapon()) && !IsSeen(*bot.WeaponController()->CurrentKnife()));

  // The switch to the blade is due to end in 450 ms, and the second that runs next covers it. The
  // next strike is thus an ordinary one and not a quick one.
  bot.SwitchWeaponTo(2, BattleTimeMSec() + 450);
  Run(1);
  ASSERT_TRUE(strikes.TryLaunchColdWeapon());
  strikes.LaunchColdWeapon();
  ASSERT_TRUE(Await(isOver, 1));
  using enum battle::OperationCode;
  // Each strike sends its launch first and its hit after it. The attempt refused in between must
  // have sent nothing.
  EXPECT_THAT(brain.sent, testing::ElementsAre(LaunchColdWeapon, Shot, LaunchColdWeapon, Shot));
  EXPECT_THAT(Errors(), IsEmpty());
}

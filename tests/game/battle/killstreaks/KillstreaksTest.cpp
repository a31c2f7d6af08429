#include "backend/battle/fight/Fight.h"
#include "backend/battle/kits/GearBuilder.h"
#include "engine/audio/AudioSource.h"
#include "engine/effects/ParticleSystem.h"
#include "engine/model/ModelInstance.h"
#include "engine/physics/Physics.h"
#include "engine/scene/FindBelow.h"
#include "engine/scene/Template.h"
#include "game/battle/config/WeaponsConfig.h"
#include "game/battle/contracts/IShotController.h"
#include "game/battle/contracts/Shot.h"
#include "game/battle/units/core/BattleUnitBase.h"
#include "game/battle/units/killstreaks/BattleKillstreaksManager.h"
#include "game/battle/views/items/BaseWeaponViewController.h"
#include "game/battle/views/wear/WearSlotsControler.h"
#include "game/battle/weapons/BattleUnitHitCollider.h"
#include "game/battle/weapons/ColdWeapon.h"
#include "game/core/config/OptionsManager.h"
#include "game/core/types/LayersHelper.h"
#include "game/net/battle/operations/UnitOperations.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/KillStreak.h"
#include "game/ui/battle/hud/HUDViewV2.h"
#include "game/ui/battle/panels/IHUDLeftTopPanel.h"
#include "game/ui/battle/panels/radar/HUDRadarPanelV2.h"
#include "game/ui/battle/panels/radar/RadarPointViews.h"
#include "game/ui/battle/widgets/IHUDManager.h"
#include "game/ui/battle/widgets/controls/HUDButtons.h"
#include "game/ui/battle/widgets/controls/HUDGearButtons.h"
#include "game/ui/battle/world/pointers/HUDPointerControllers.h"
#include "tests/game/battle/bots/ClientBotBattleTest.h"
#include "tests/game/ui/battle/Display.h"

using namespace engine;

namespace {

// The whole life cycle of killstreaks, against the real server.
class Killstreaks : public ClientBotBattleTest {
 protected:
  static constexpr uint8_t kGift = BattleKillstreaksController::TEMP_KILLSTREAK_SLOT_INDEX;

  backend::Fighter& FighterOf(const IBattlePlayer& player) const { return *ServersFight().Find(player.ActorID()); }
  static BattleKillstreaksController& KitOf(const IBattlePlayer& player) { return *player.BattleKillstreakCtrl(); }
  static const KillStreak& Item(const std::string& systemName) {
    for (const auto& item : ShopManager::Instance().KillStreaks) {
      if (item->SystemName == systemName) return *item;
    }
    throw std::logic_error("The catalogue has no " + systemName);
  }
  bool IsActiveOnServer(const IBattlePlayer& player, int id) const {
    return std::ranges::any_of(FighterOf(player).killstreaks, [id](const backend::Killstreak& killstreak) {
      return killstreak.isActive && killstreak.stats.sent.ID == id;
    });
  }
  void KillMe() const {
    ServersFight().Kill(FighterOf(Me()), {.attacker = Enemy().Room().actor, .type = battle::KillerType::Weapon});
    ASSERT_TRUE(Await([] { return Me().IsDead(); }, 3));
  }
  // Gives the player a killstreak for a single use.
  void Give(const IBattlePlayer& player, int id) const { ServersFight().GetKillstreaks().Give(FighterOf(player), id); }
};

struct Kinds {
  const char* what;
  std::vector<const char*> names;

  friend void PrintTo(const Kinds& kinds, std::ostream* out) { *out << kinds.what; }
};
const Kinds kKinds[] = {
    {"Aids", {"Radar", "AntiRadar", "Spy", "EnergyShield"}},
    {"Placed", {"Turret", "MiasTurret", "Wall"}},
    {"Driven", {"RCBombCar", "Dog", "WeaponPursuer"}},
    {"Flown", {"Copter", "HelicopterTurret", "MGPlane", "PlaneBombingLine", "RocketArtillery"}},
    {"Launchers", {"RocketLauncher", "RL_Parrot", "SnowGrenadeLauncher", "FlameGrenadeLauncher", "Cannon"}},
    {"Arms", {"Shield", "Juggernaut", "Flamer", "SnowStorm", "BioStorm", "Samurai"}}};

class EveryKillstreak : public Killstreaks, public testing::WithParamInterface<Kinds> {};
INSTANTIATE_TEST_SUITE_P(Killstreaks, EveryKillstreak, testing::ValuesIn(kKinds), testing::PrintToStringParamName());

}  // namespace

// The local player, a player on another client and a bot each use every kind twice. Client and server agree on the
// active killstreaks, and everybody can use both hands again afterwards.
TEST_P(EveryKillstreak, GoesItsWayAgainAndAgain) {
  Begin(2);
  SpawnMe();
  Spawn(Ally());  // an ally, because killstreaks would kill an enemy
  BattleWithBots().BotUpdateEnabled = false;
  const auto ally = std::ranges::find(Bots(), Me().Team(), [](const auto& each) { return each->BotPlayer().Team(); });
  ASSERT_NE(ally, Bots().end());
  ThirdLookBattlePlayer& bot = (*ally)->BotPlayer();
  ASSERT_TRUE(Await([&] { return !bot.IsDead(); }));
  // Switches to the weapon that the bot also takes after each killstreak, so that the weapons before and after can be
  // compared.
  (*ally)->BotShotController().PutKillstreakWeaponAway();
  Run(1);
  const IBattlePlayer& other = BodyOf(Ally());
  backend::Killstreaks& server = ServersFight().GetKillstreaks();

  for (const char* name : GetParam().names) {
    SCOPED_TRACE(name);
    const int id = Item(name).ItemID;
    for (const IBattlePlayer* const player :
         {static_cast<const IBattlePlayer*>(&Me()), &other, static_cast<const IBattlePlayer*>(&bot)}) {
      SCOPED_TRACE(player->ToIDsAndNameString());
      for (int use = 0; use < 2; ++use) {
        const BattleWeapon* const held = player->WeaponController()->CurrentWeapon();
        Give(*player, id);
        if (player == &other) {  // a simulated player does not launch killstreaks by itself
          server.Launch(FighterOf(other), battle::LaunchKillstreakRequest{.Index = kGift});
          server.Activate(FighterOf(other), battle::ActivateKillstreakRequest{.Index = kGift});
        }
        const bool isActive = Await(
            [&] {
              Me().ShotController()->TryPlaceBattleUnit();
              return KitOf(*player).FindActive(id) != nullptr;
            },
            6);
        ASSERT_TRUE(isActive) << KitOf(*player).ToString();
        EXPECT_TRUE(IsActiveOnServer(*player, id));
        Run(1.5f);
        if (KitOf(*player).FindActive(id)) {
          server.Finish(FighterOf(*player), battle::FinishKillstreakRequest{.ID = id});
          Run(0.2f);
        }
        EXPECT_FALSE(KitOf(*player).FindActive(id));
        EXPECT_FALSE(IsActiveOnServer(*player, id));
        Run(1);
        EXPECT_FALSE(KitOf(*player).IsBusyByKillstreak());
        if (player != &other) EXPECT_EQ(player->WeaponController()->CurrentWeapon(), held);
      }
    }
  }
  EXPECT_THAT(Errors(), testing::IsEmpty());
}

// A player who dies during or after a launch has free hands and a normal weapon after the next spawn.
TEST_F(Killstreaks, DeathLeavesNobodyStuck) {
  Settings().bots = BattleAIMode::None;
  Begin(1);
  for (const char* name : {"Radar", "Turret", "MiasTurret", "RocketLauncher", "Juggernaut", "Spy"}) {
    for (const float secondsAfterButton : {0.15f, 1.5f}) {
      SCOPED_TRACE(Format("{0} {1}", name, secondsAfterButton));
      SpawnMe();
      const int id = Item(name).ItemID;
      Give(Me(), id);
      ASSERT_TRUE(Await([] { return KitOf(Me()).LastLaunchedKillstreak() != nullptr; }, 3));
      Run(secondsAfterButton);
      KillMe();
      EXPECT_FALSE(Battle().KillstreakMngr().Placement.IsPlaceInProgress());
      SpawnMe();
      EXPECT_FALSE(KitOf(Me()).IsBusyByKillstreak());
      EXPECT_FALSE(MyWeapon().IsKillstreakWeapon());
      EXPECT_FALSE(Me().ShotController()->IsBusyWithAnything());
      if (KitOf(Me()).FindActive(id)) ServersFight().GetKillstreaks().Finish(FighterOf(Me()), {.ID = id});
      KillMe();
    }
  }
}

// On a slow connection, requests arrive too late: the player dies during a launch, or the killstreak has already ended.
// Neither is an error or a foul.
TEST_F(Killstreaks, WhatCrossesOnTheWayIsNoError) {
  Settings().bots = BattleAIMode::None;
  Begin(1);
  SpawnMe();
  Server().Server().Faults() = {.delay = 0.3};
  const int id = Item("RocketLauncher").ItemID;
  Give(Me(), id);
  ASSERT_TRUE(Await([&] { return !FighterOf(Me()).killstreaks.empty(); }, 3));
  KillMe();
  SpawnMe();
  Give(Me(), id);
  ASSERT_TRUE(Await([&] { return KitOf(Me()).FindActive(id); }, 5));
  for (int twice = 0; twice < 2; ++twice) Battle().Requests().Send(battle::FinishKillstreakRequest{.ID = id});
  Run(1);
  EXPECT_FALSE(KitOf(Me()).FindActive(id));
  EXPECT_EQ(FighterOf(Me()).conduct.Fouls(), 0);
  EXPECT_THAT(Errors(), testing::IsEmpty());
}

TEST_F(Killstreaks, AreAskedForOnceHoweverLongTheAnswerTakes) {
  Settings().bots = BattleAIMode::None;
  Begin(1);
  SpawnMe();
  ServersFight().GetKillstreaks().GivePoints(FighterOf(Me()), 10'000);
  Run(0.2f);
  const int points = FighterOf(Me()).ledger.KillstreakPoints(), cost = KitOf(Me()).GetKillstreak(0)->Cost;
  Server().Server().Faults().delay = 0.7;
  for (int presses = 0; presses < 2; ++presses) {
    Me().ShotController()->LaunchKillStreak(0);
    Run(1.1f);
  }
  Run(2);
  EXPECT_EQ(FighterOf(Me()).ledger.KillstreakPoints(), points - cost);

  const int id = Item("Radar").ItemID;
  Give(Me(), id);
  EXPECT_TRUE(Await([&] { return KitOf(Me()).FindActive(id); }, 8));
  Run(3);
  EXPECT_EQ(FighterOf(Me()).conduct.Fouls(), 0);
  EXPECT_THAT(Errors(), testing::IsEmpty());
}

// The client repeats a request if the reply is late.
TEST_F(Killstreaks, ALaunchThatIsRepeatedCostsOnceAndLeavesTheHandsFree) {
  Settings().bots = BattleAIMode::None;
  Begin(1);
  SpawnMe();
  ServersFight().GetKillstreaks().GivePoints(FighterOf(Me()), 10'000);
  Run(0.2f);
  const int points = KitOf(Me()).KillstreakScores(), cost = KitOf(Me()).GetKillstreak(0)->Cost;
  const auto requestTwice = [](uint8_t slot) {
    for (int times = 0; times < 2; ++times) Battle().Requests().Send(battle::LaunchKillstreakRequest{.Index = slot});
  };
  requestTwice(0);
  Run(5);
  EXPECT_EQ(KitOf(Me()).KillstreakScores(), points - cost);
  EXPECT_EQ(FighterOf(Me()).ledger.KillstreakPoints(), points - cost);

  const int turret = Item("Turret").ItemID;
  Give(Me(), turret);
  ASSERT_TRUE(Await([] { return Battle().KillstreakMngr().Placement.IsPlaceInProgress(); }, 5));
  requestTwice(kGift);
  Run(1.5f);
  const HUDViewV2& view = IBattleUI::Current()->HUD()->HUDViewComp();
  EXPECT_TRUE(view.PlaceKillStreakBtn().Owner().IsActive());
  const auto place = [&] {
    Me().ShotController()->TryPlaceBattleUnit();
    return KitOf(Me()).FindActive(turret) != nullptr;
  };
  ASSERT_TRUE(Await(place, 5));
  Run(1.5f);
  EXPECT_FALSE(Me().ShotController()->IsBusyWithAnything());
  EXPECT_TRUE(MyWeapon().WeaponView()->Owner().IsActive());
}

TEST_F(Killstreaks, CoolDownFurtherWhileTheirOwnerIsAway) {
  Settings().bots = BattleAIMode::None;
  Begin(1);
  SpawnMe();
  ServersFight().GetKillstreaks().GivePoints(FighterOf(Me()), 10'000);
  Run(0.2f);
  Me().ShotController()->LaunchKillStreak(0);
  ASSERT_TRUE(Await([] { return KitOf(Me()).GetKillstreak(0)->IsInCooldown(); }, 5));
  LoseConnection();
  Return();
  EXPECT_TRUE(KitOf(Me()).GetKillstreak(0)->IsInCooldown());
  const int readyAt = FighterOf(Me()).killstreaksReadyAt.at(KitOf(Me()).GetKillstreak(0)->ID);
  Run(static_cast<float>(readyAt - ServersFight().Now()) / 1000 + 0.1f);
  EXPECT_FALSE(KitOf(Me()).GetKillstreak(0)->IsInCooldown());
}

// On a slow connection, the player starts a melee attack while he waits for the server's reply to a launch. The reply
// to the attack then arrives during the launch. The launch must end the attack.
TEST_F(Killstreaks, BreakOffAStrokeThatTheServerAllowsTooLate) {
  Settings().bots = BattleAIMode::None;
  Begin(1);
  SpawnMe();
  Press("3");
  Run(1);
  ASSERT_TRUE(MyWeapon().IsColdWeapon());
  const int id = Item("Radar").ItemID;
  double& delay = Server().Server().Faults().delay;
  delay = 0.55;
  Give(Me(), id);
  ASSERT_TRUE(Await([&] { return !FighterOf(Me()).killstreaks.empty(); }, 3));
  Run(0.47f);
  delay = 0.2;
  FireOnce();
  EXPECT_TRUE(Await([&] { return KitOf(Me()).FindActive(id); }, 5));
  Run(2);
  EXPECT_FALSE(Me().ShotController()->IsBusyWithAnything());
  EXPECT_THAT(Errors(), testing::IsEmpty());
}

TEST_F(Killstreaks, ABotLaunchesAGiftAfterItsStroke) {
  Begin(1);
  SpawnMe();
  BattleWithBots().BotUpdateEnabled = false;
  const IBattlePlayer& bot = Bots().front()->BotPlayer();
  ASSERT_TRUE(Await([&] { return !bot.IsDead(); }));
  ColdWeapon& knife = *bot.WeaponController()->CurrentKnife();
  knife.LaunchLogic();
  Give(bot, Item("Radar").ItemID);
  Run(2);
  EXPECT_FALSE(KitOf(bot).LastLaunchedKillstreak());
  knife.ResetState();
  EXPECT_TRUE(Await([&] { return KitOf(bot).LastLaunchedKillstreak(); }, 3));
}

// After a refused launch, the HUD looks the same as before.
TEST_F(Killstreaks, OneThatTheServerRefusesTakesNothingFromHim) {
  Settings().bots = BattleAIMode::None;
  Begin(1);
  SpawnMe();
  const HUDViewV2& view = IBattleUI::Current()->HUD()->HUDViewComp();
  ASSERT_TRUE(view.BoosterBtn().Owner().IsActiveSelf());
  Give(Me(), Item("Juggernaut").ItemID);
  ASSERT_TRUE(Await([] { return KitOf(Me()).IsBusyByKillstreak(); }, 3));
  FighterOf(Me()).killstreaks.clear();
  ASSERT_TRUE(Await([] { return !KitOf(Me()).IsBusyByKillstreak(); }, 6));
  EXPECT_FALSE(KitOf(Me()).FindActive(KillStreakType::Juggernaut));
  EXPECT_TRUE(view.BoosterBtn().Owner().IsActiveSelf());
  EXPECT_FALSE(Ref(Templates::FindPart(view.Owner(), "Visor"))->IsActiveSelf());
}

TEST_F(Killstreaks, HisFallenBodyWearsTheSuitUntilTheNextLife) {
  Settings().bots = BattleAIMode::None;
  Begin(1);
  SpawnMe();
  const auto suit = [] { return Me().DeathView()->GetComponentInChildren<WearSlotsControler>(true)->Worn().model; };
  const int id = Item("Juggernaut").ItemID;
  Give(Me(), id);
  ASSERT_TRUE(Await([&] { return KitOf(Me()).FindActive(id); }, 8));
  KillMe();
  Run(0.5f);
  EXPECT_NE(suit(), "");
  SpawnMe();
  EXPECT_EQ(suit(), "");
}

TEST_F(Killstreaks, WhoeverComesLateSeesWhoHasWhat) {
  Settings().bots = BattleAIMode::None;
  EnterMenu();
  Other &early = Join(), &other = Join();
  AwaitBattles();
  const int radar = Item("Radar").ItemID, suit = Item("Juggernaut").ItemID;
  for (Other* const one : {&other, &early}) {
    Place(one->UserID(), one == &early ? kAhead : kHome, 0);
    one->Spawn();
    ASSERT_TRUE(Await([&] { return ServersFight().Find(one->Room().actor)->life.has_value(); }));
  }
  // Gives `user` a killstreak, and activates it. Both players use a radar, because the local player later joins the
  // team of one of them, and his ally's radar then shows him the enemy.
  const auto use = [&](const Other& user, int id) {
    backend::Fighter& owner = *ServersFight().Find(user.Room().actor);
    ServersFight().GetKillstreaks().Give(owner, id);
    ServersFight().GetKillstreaks().Launch(owner, {.Index = kGift});
    ServersFight().GetKillstreaks().Activate(owner, {.Index = kGift});
  };
  use(other, radar);
  use(early, radar);
  use(early, suit);
  backend::Fighter& fighter = *ServersFight().Find(early.Room().actor);
  Errors();

  RoomConnectorsFactory::FastJoinRoom(kTeams);
  AwaitBattle();
  const ThirdLookBattlePlayer& body = BodyOf(early);
  EXPECT_THAT(Errors(), testing::IsEmpty());
  EXPECT_TRUE(KitOf(body).FindActive(radar));
  ASSERT_TRUE(KitOf(body).FindActive(suit));
  EXPECT_TRUE(body.WeaponController()->CurrentWeapon()->IsKillstreakWeapon());
  ServersFight().GetKillstreaks().Finish(fighter, {.ID = suit});
  EXPECT_TRUE(Await([&] { return !KitOf(body).FindActive(suit); }, 3));
}

TEST_F(Killstreaks, OthersSeeAndHearWhatAFighterSprays) {
  Settings().bots = BattleAIMode::None;
  Begin(2);
  SpawnMe();
  Spawn(Ally());
  ThirdLookBattlePlayer& body = BodyOf(Ally());
  const auto isSpraying = [&] {
    return FindBelow(body.Owner(), "FlamerAudio")->GetComponent<AudioSource>()->IsPlaying() &&
           std::ranges::any_of(body.Owner().GetComponentsInChildren<ParticleSystem>(), &ParticleSystem::IsEmitting);
  };
  for (const auto& [name, type] : {std::pair{"Flamer", WeaponType::FLAMER},
                                   {"SnowStorm", WeaponType::SNOW_GUN},
                                   {"BioStorm", WeaponType::ACID_THROWER}}) {
    SCOPED_TRACE(name);
    const int id = Item(name).ItemID;
    Give(body, id);
    ServersFight().GetKillstreaks().Launch(FighterOf(body), {.Index = kGift});
    ServersFight().GetKillstreaks().Activate(FighterOf(body), {.Index = kGift});
    ASSERT_TRUE(Await([&] { return KitOf(body).FindActive(id) != nullptr; }, 6));
    const uint8_t slot = Ref(body.GetWeaponByType(type))->SlotIndex;
    body.SwitchWeaponTo(slot, {});
    Run(1.5f);
    EXPECT_FALSE(isSpraying());
    for (int shot = 0; shot < 6; ++shot) {
      Battle().PlayerShot(body.ActorID(), {.WpnSlotIndex = slot});
      Run(0.08f);
    }
    EXPECT_TRUE(isSpraying());
    EXPECT_EQ(WeaponsConfig::Instance().GetThirdLookRecoilData(name, type)->Name(), "FLAMER");
    ServersFight().GetKillstreaks().Finish(FighterOf(body), {.ID = id});
    Run(0.2f);
    body.SwitchWeaponTo(body.WeaponController()->GetFirstWeaponSlot(), {});
    Run(1);
    EXPECT_FALSE(isSpraying());
  }
}

// When the killstreak's weapon has fired its last shot, the killstreak ends, and the player holds his previous weapon
// again.
TEST_F(Killstreaks, AWeaponIsPutAwayAfterItsLastRound) {
  Settings().bots = BattleAIMode::None;
  Begin(1);
  SpawnMe();
  const BattleWeapon& own = MyWeapon();
  for (const char* name : {"RocketLauncher", "RL_Parrot", "Cannon", "FlameGrenadeLauncher", "SnowGrenadeLauncher",
                           "Shield", "SnowStorm", "BioStorm", "Flamer"}) {
    SCOPED_TRACE(name);
    const int id = Item(name).ItemID;
    Give(Me(), id);
    ASSERT_TRUE(Await([&] { return KitOf(Me()).FindActive(id) && MyWeapon().IsKillstreakWeapon(); }, 5));
    LookAt({17, 0, -7});
    HoldTrigger(true);
    EXPECT_TRUE(Await([&] { return !KitOf(Me()).FindActive(id); }, 60)) << MyWeapon().ToString();
    HoldTrigger(false);
    Run(1.5f);
    EXPECT_FALSE(Me().IsDead());
    EXPECT_EQ(&MyWeapon(), &own);
  }
  EXPECT_THAT(Errors(), testing::IsEmpty());
}

// A wall from the kit can be used again while the first one stands, but a gift is for a single use.
TEST_F(Killstreaks, AGivenWallIsRequestedOnlyOnce) {
  Settings().bots = BattleAIMode::None;
  Begin(1);
  SpawnMe();
  const int id = Item("Wall").ItemID;
  Give(Me(), id);
  const auto place = [&] {
    Me().ShotController()->TryPlaceBattleUnit();
    return KitOf(Me()).FindActive(id) != nullptr;
  };
  ASSERT_TRUE(Await(place, 6));
  ASSERT_TRUE(Await([&] { return !KitOf(Me()).FindActive(id)->IsInCooldown(); }, 50));
  Run(2);
  EXPECT_TRUE(KitOf(Me()).FindActive(id));
  EXPECT_EQ(FighterOf(Me()).conduct.Fouls(), 0);
}

// Without teams, every other player is an enemy, but not the dog's own master.
TEST_F(Killstreaks, ABotsDogBitesTheEnemyBesideItsMaster) {
  Settings().botSkill = backend::BotSkill::Easy;
  Begin(0, GameModeType::DEATHMATCH);
  BattleWithBots().BotUpdateEnabled = false;
  for (size_t other = 2; other < Bots().size(); ++other) Bots()[other]->Dispose();
  BattlePlayerAIController &master = *Bots()[0], &enemy = *Bots()[1];
  Place(master.BotPlayer().UserID(), kHome, kHomeHeading + 180);
  Place(enemy.BotPlayer().UserID(), kHome + Vec3{0.5f, 0, 0}, kHomeHeading);
  BattleWithBots().BotUpdateEnabled = true;
  ASSERT_TRUE(Await([&] { return master.IsSpawned() && enemy.IsSpawned(); }, 10));
  BattleWithBots().BotUpdateEnabled = false;
  Give(master.BotPlayer(), Item("Dog").ItemID);
  EXPECT_TRUE(Await([&] { return enemy.BotPlayer().IsDead(); }, 20));
}

TEST_F(Killstreaks, HisShieldsStopTheShotsOfHisClientsBots) {
  Settings().bots = BattleAIMode::None;
  Begin(1);
  SpawnMe();
  for (const BattleUnitType type : {BattleUnitType::EnergyShield, BattleUnitType::Shield}) {
    SCOPED_TRACE(ToText(type));
    const int id = Item(ToText(type)).ItemID;
    Give(Me(), id);
    Run(3);
    const Vec3 ahead = Me().Body().Forward();
    const RaycastHit hit = Physics::Raycast({ChestOf(Me()) + ahead * 3, -ahead}, 5,
                                            LayersHelper::Mask(LayersHelper::FOR_LOCAL_BOTS_HIT_COLLIDER));
    ASSERT_TRUE(hit);
    ASSERT_EQ(hit.Object()->Tag(), BattleUnitHitCollider::TAG);
    EXPECT_EQ(hit.Object()->GetComponent<BattleUnitHitCollider>()->View()->UnitType, type);
    ServersFight().GetKillstreaks().Finish(FighterOf(Me()), {.ID = id});
    Run(1);
  }
}

TEST_F(Killstreaks, ASpysShieldIsGlassForHimselfAsForOthers) {
  Settings().bots = BattleAIMode::None;
  Begin(2);
  SpawnMe();
  Spawn(Ally());
  for (const IBattlePlayer* const spy :
       {static_cast<const IBattlePlayer*>(&Me()), static_cast<const IBattlePlayer*>(&BodyOf(Ally()))}) {
    SCOPED_TRACE(spy->UserName());
    for (const char* const name : {"Spy", "Shield"}) {
      Give(*spy, Item(name).ItemID);
      if (spy != &Me()) {
        ServersFight().GetKillstreaks().Launch(FighterOf(*spy), battle::LaunchKillstreakRequest{.Index = kGift});
        ServersFight().GetKillstreaks().Activate(FighterOf(*spy), battle::ActivateKillstreakRequest{.Index = kGift});
      }
      Run(2);
    }
    const auto& units = Battle().BattleUnits();
    const auto shield = std::ranges::find_if(units, [&](const Ref<BattleUnitBase>& unit) {
      return unit && unit->Type() == BattleUnitType::Shield && unit->UnitOwner() == spy;
    });
    ASSERT_NE(shield, units.end());
    const auto* const model = (*shield)->BattleUnitView()->Owner().GetComponentInChildren<ModelInstance>();
    EXPECT_TRUE(Await([&] { return !model->SkinPath().empty(); }, 3));
  }
}

// A killstreak's weapon keeps its model from one use to the next.
TEST_F(Killstreaks, AWeaponThatASpyPutAwayIsVisibleAtItsNextUse) {
  Settings().bots = BattleAIMode::None;
  Begin(1);
  SpawnMe();
  Spawn(Enemy());
  const ThirdLookBattlePlayer& enemy = BodyOf(Enemy());
  const battle::KillstreakDC rockets = backend::GearBuilder::KillstreakOf(Item("RocketLauncher").ItemID).value().sent;
  const auto takeLauncher = [&] {
    KitOf(enemy).SetupActivatedKillstreak(rockets, {});
    const BattleWeapon& launcher = *enemy.GetWeaponByType(WeaponType::ROCKET_LAUNCHER);
    return Ref(launcher.WeaponView()->Owner().GetComponentInChildren<ModelInstance>(true));
  };
  const Ref<ModelInstance> model = takeLauncher();
  const int spy = Item("Spy").ItemID;
  Give(enemy, spy);
  ServersFight().GetKillstreaks().Launch(FighterOf(enemy), {.Index = kGift});
  ServersFight().GetKillstreaks().Activate(FighterOf(enemy), {.Index = kGift});
  ASSERT_TRUE(Await([&] { return !model->SkinPath().empty(); }, 3));

  KitOf(enemy).Finish(rockets.ID);
  ServersFight().GetKillstreaks().Finish(FighterOf(enemy), {.ID = spy});
  ASSERT_TRUE(Await([&] { return !KitOf(enemy).FindActive(spy); }, 3));
  ASSERT_TRUE(takeLauncher() == model);
  EXPECT_TRUE(Await([&] { return model->SkinPath().empty(); }, 3));
}

TEST_F(Killstreaks, NeitherHisNameNorAMarkFromThePlaneBetraysASpy) {
  Settings().bots = BattleAIMode::None;
  Begin(1);
  SpawnMe();
  Spawn(Enemy());
  const ThirdLookBattlePlayer& enemy = BodyOf(Enemy());
  LookAt(ChestOf(enemy));
  const HUDViewV2& view = IBattleUI::Current()->HUD()->HUDViewComp();
  view.AirplaneEnemyPointerCtrl().Activate(Battle());
  const auto expectSeen = [&](bool isSeen) {
    Run(0.6f);
    const HUDUIPointerToWorldV2* const mark = view.AirplaneEnemyPointerCtrl().FindPointer(enemy.ActorID());
    EXPECT_EQ(mark && mark->IsPointerActive(), isSeen);
    EXPECT_EQ(display::Words(display::Part(view.Owner(), "PointedName")), isSeen ? enemy.UserName() : "");
  };
  expectSeen(true);
  Give(enemy, Item("Spy").ItemID);
  ServersFight().GetKillstreaks().Launch(FighterOf(enemy), {.Index = kGift});
  ServersFight().GetKillstreaks().Activate(FighterOf(enemy), {.Index = kGift});
  expectSeen(false);
  ServersFight().GetKillstreaks().Finish(FighterOf(enemy), {.ID = Item("Spy").ItemID});
  expectSeen(true);
}

TEST_F(Killstreaks, ASpyIsSilentIfThePlayerHasTurnedTheEffectsOff) {
  OptionsManager::SoundVolumeEffect.Set(0);
  Settings().bots = BattleAIMode::None;
  Begin(1);
  SpawnMe();
  Spawn(Enemy());
  const ThirdLookBattlePlayer& enemy = BodyOf(Enemy());
  const int spy = Item("Spy").ItemID;
  Give(enemy, spy);
  ServersFight().GetKillstreaks().Launch(FighterOf(enemy), {.Index = kGift});
  ServersFight().GetKillstreaks().Activate(FighterOf(enemy), {.Index = kGift});
  ASSERT_TRUE(Await([&] { return KitOf(enemy).FindActive(spy) != nullptr; }, 3));
  EXPECT_FALSE(enemy.Audio()->IsPlaying());
}

TEST_F(Killstreaks, RadarsAndAntiRadarsWorkOnTheDisplay) {
  Settings().bots = BattleAIMode::None;
  Begin(1);
  SpawnMe();
  Spawn(Enemy(), kHome - Vec3{9, 0, 0}, kHomeHeading + 180);  // behind the player
  const ThirdLookBattlePlayer& enemy = BodyOf(Enemy());
  HUDRadarPanelV2& radar = IBattleUI::Current()->HUD()->LeftTopPanel()->Radar();
  const auto isSeen = [&] {
    const BaseRadarPointViewV2* const point = radar.FindPoint(enemy);
    return point && point->IsVisible();
  };
  Run(8);  // until the radar has hidden the new enemy
  EXPECT_FALSE(isSeen());

  Give(Me(), Item("Radar").ItemID);
  EXPECT_TRUE(Await([&] { return radar.IsScaningActive(); }, 3));
  EXPECT_TRUE(isSeen());
  Run(6);
  EXPECT_TRUE(isSeen());

  Give(enemy, Item("AntiRadar").ItemID);
  ServersFight().GetKillstreaks().Launch(FighterOf(enemy), {.Index = kGift});
  ServersFight().GetKillstreaks().Activate(FighterOf(enemy), {.Index = kGift});
  EXPECT_TRUE(Await([&] { return radar.ShouldIgnoreAllEnemies; }, 3));
  EXPECT_FALSE(radar.IsScaningActive());
  EXPECT_FALSE(isSeen());
  ServersFight().GetKillstreaks().Finish(FighterOf(enemy), {.ID = Item("AntiRadar").ItemID});
  EXPECT_TRUE(Await([&] { return !radar.ShouldIgnoreAllEnemies; }, 3));
}

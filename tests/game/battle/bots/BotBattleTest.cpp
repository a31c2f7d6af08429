#include "game/battle/bots/brain/BombBotContext.h"
#include "game/battle/bots/brain/MoneyBagBotContext.h"
#include "game/battle/contracts/BattleUnitViewBase.h"
#include "game/battle/contracts/IShotController.h"
#include "game/battle/modes/bomb/BombGameMode.h"
#include "game/battle/modes/coins/MoneyBagGameMode.h"
#include "game/battle/modes/plain/ControlPointGameMode.h"
#include "game/battle/units/killstreaks/BattleKillstreaksController.h"
#include "game/battle/units/objects/SupplyBattleUnits.h"
#include "game/battle/world/navigation/NavMeshSurfacesController.h"
#include "game/maps/settings/ControlPoint.h"
#include "game/net/battle/events/PlayerEvents.h"
#include "game/net/battle/modes/ModeRequests.h"
#include "game/net/battle/operations/FightOperations.h"
#include "game/net/battle/operations/UnitOperations.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/profile/items/AdditionalValues.h"
#include "game/profile/items/KillStreak.h"
#include "tests/game/battle/bots/ClientBotBattleTest.h"

using namespace engine;
using testing::IsEmpty;

namespace {

class BotsOfAMode : public ClientBotBattleTest, public testing::WithParamInterface<GameModeType> {};

// The first bot alone against the player, who stands at kHome.
class BotDuel : public ClientBotBattleTest {
 protected:
  void Begin(float botsHeading) {
    Settings().botSkill = backend::BotSkill::Hard;
    ClientBattleTest::Begin(0, GameModeType::DEATHMATCH);
    BattleWithBots().BotUpdateEnabled = false;
    for (size_t other = 1; other < Bots().size(); ++other) Bots()[other]->Dispose();
    SpawnMe();
    Place(Bot().BotPlayer().UserID(), kAhead, botsHeading);
    Battle().OnPlayerMadeShot.Add(this,
                                  [this](IBattlePlayer& shooter, BattleWeapon&) { shots += !shooter.IsLocalPlayer(); });
    BattleWithBots().BotUpdateEnabled = true;
    ASSERT_TRUE(Await([] { return Bot().IsSpawned(); }));
  }
  static BattlePlayerAIController& Bot() { return *Bots().front(); }

  int shots = 0;
};

}  // namespace

TEST_P(BotsOfAMode, FindAndKillEachOtherHonestly) {
  Begin(0, GetParam());
  ASSERT_EQ(Bots().size(), 9u);
  EXPECT_TRUE(Battle().NavMeshSurfacesCtrl().HasAnyNavMeshSurfaceForAgent(NavMeshAgentType::Humanoid));
  Run(45);
  int kills = 0;
  for (const auto& bot : Bots()) {
    kills += ScoreOf(bot->BotPlayer()).Kills;
    EXPECT_EQ(ServersFight().Find(bot->BotPlayer().ActorID())->conduct.Fouls(), 0) << bot->ActiveBranch();
  }
  EXPECT_GE(kills, 4);
  EXPECT_THAT(Errors(), IsEmpty());
}

INSTANTIATE_TEST_SUITE_P(, BotsOfAMode,
                         testing::Values(GameModeType::DEATHMATCH, GameModeType::TEAM_DEATHMATCH,
                                         GameModeType::SHORT_TEAM_DEATHMATCH),
                         testing::PrintToStringParamName());

TEST_F(BotDuel, HeKillsThePlayerWhomHeSeesButNotWhileHeIsBlind) {
  Begin(kHomeHeading + 180);
  Bot().BotPlayer().OnEffectStart(Bot().BotPlayer(), ImpactType::Blindness, 100);
  Bot().BotCalculator().Hit(dynamic_cast<BaseCombatUnit&>(Me()));
  Run(2);
  EXPECT_EQ(shots, 0);
  Bot().BotPlayer().OnEffectEnd(Bot().BotPlayer(), ImpactType::Blindness);
  EXPECT_TRUE(Await([] { return Me().IsDead(); }, 15));
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(BotDuel, WithoutAGraphHeStandsAndSeesNothingBehindHimUntilHeIsShot) {
  Begin(kHomeHeading);
  Bot().Dispose();
  Run(3);
  EXPECT_LT(Distance(Bot().GetPosition(), kAhead), 0.5f);
  EXPECT_EQ(Bot().BotCalculator().AnyTarget(), nullptr);
  LookAt(ChestOf(Bot().BotPlayer()));
  FireOnce();
  EXPECT_TRUE(Await([] { return Bot().BotCalculator().SelectedTarget().IsVisible; }, 1));
}

TEST_F(BotDuel, HeTurnsOnTheTurretThatShootsHimInTheBack) {
  Begin(kHomeHeading);
  Bot().Dispose();
  LookAt(Bot().GetPosition());
  const auto turret = std::ranges::find(ShopManager::Instance().KillStreaks, "Turret", &KillStreak::SystemName);
  ServersFight().GetKillstreaks().Give(*ServersFight().Find(Me().ActorID()), (*turret)->ItemID);
  Run(0.1f);
  Me().ShotController()->LaunchKillStreak(BattleKillstreaksController::TEMP_KILLSTREAK_SLOT_INDEX);
  const auto seesIt = [] {
    Me().ShotController()->TryPlaceBattleUnit();
    return dynamic_cast<BattleUnitViewBase*>(Bot().BotCalculator().SelectedTarget().OwnerUnit.Get()) != nullptr;
  };
  EXPECT_TRUE(Await(seesIt, 10));
}

TEST_F(BotDuel, HeFetchesTheSupplyCaseThatLandsBehindThePlayersBack) {
  Begin(kHomeHeading);
  constexpr int kBoar = 160;
  const Vec3 place = Bot().GetPosition() + Vec3{6, 0, 0};
  const int16_t supplyCase = ServersFight().GetSupplies().AddCase(backend::Supplies::Content::Weapon, kBoar, place);
  EXPECT_TRUE(Await([&] { return !ServersFight().GetUnits().Find(supplyCase); }, 20));
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(BotDuel, HeTakesTheOtherSupplyCaseIfSomebodyTakesTheFirst) {
  Begin(kHomeHeading);
  constexpr int kBoar = 160;
  const Vec3 place = Bot().GetPosition();
  auto& supplies = ServersFight().GetSupplies();
  const int16_t first = supplies.AddCase(backend::Supplies::Content::Weapon, kBoar, place + Vec3{9, 0, 0});
  const int16_t second = supplies.AddCase(backend::Supplies::Content::Weapon, kBoar, place + Vec3{4, 0, 0});
  ASSERT_TRUE(Await([&] { return Bot().ActiveBranch().find("PickSupply") != std::string::npos; }, 20));
  Run(0.4f);
  const bool wantsFirst = Bot().CaseDropTarget && Bot().CaseDropTarget->UnitID() == first;
  ServersFight().GetUnits().Remove(wantsFirst ? first : second);
  EXPECT_TRUE(Await([&] { return !ServersFight().GetUnits().Find(wantsFirst ? second : first); }, 30));
}

TEST_F(BotDuel, AFlashBlindsHimAndSmokeHidesThePlayer) {
  Begin(kHomeHeading + 180);
  Bot().Dispose();
  constexpr int kFlashbang = 3, kSmoke = 4;  // ids of the grenades
  const auto seesMe = [] { return Bot().BotCalculator().AnyTarget() != nullptr; };
  EXPECT_TRUE(Await(seesMe, 3));
  const auto throwAhead = [this](int item, float metres) {
    ServersFight().GetProjectiles().GiveGrenade(*ServersFight().Find(Me().ActorID()), item);
    Run(0.1f);
    LookAt(kHome + Vec3{metres, 0, 0});
    Press("h");
  };
  throwAhead(kFlashbang, 0.5f);
  EXPECT_TRUE(Await([] { return !Bot().BotCalculator().AllowTargetUpdate_OLD; }, 5));
  EXPECT_TRUE(Await([] { return Bot().BotCalculator().AllowTargetUpdate_OLD; }, 8));
  EXPECT_TRUE(Await(seesMe, 3));
  throwAhead(kSmoke, 2.2f);
  EXPECT_TRUE(Await([&] { return !seesMe(); }, 8));
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(ClientBotBattleTest, TheBotsOfALostOwnerGoOnWithinFourSeconds) {
  runBots = true;
  EnterMenu();
  Other& owner = Join();
  owner.isScripted = false;
  AwaitBattles();
  Run(3);
  RoomConnectorsFactory::FastJoinRoom(kTeams);
  AwaitBattle();
  Errors();
  // The other player's client runs the bots. The client that has joined must know that all of them are alive.
  std::map<uint8_t, Vec3> places;
  for (const backend::Fighter& fighter : ServersFight().Fighters()) {
    if (fighter.IsBot()) EXPECT_FALSE(Battle().GetPlayer(fighter.actor)->IsDead());
    if (fighter.IsBot()) places[fighter.actor] = fighter.life->moveHistory.Place();
  }
  ASSERT_EQ(places.size(), 8u);
  EXPECT_THAT(Bots(), IsEmpty());

  for (backend::Fighter& fighter : ServersFight().Fighters()) {
    if (fighter.IsBot()) ServersFight().GetKillstreaks().GivePoints(fighter, 200);
  }
  owner.LoseConnection();
  Run(4);
  EXPECT_EQ(Bots().size(), 8u);
  for (const auto& [actor, place] : places) {
    const backend::Fighter& bot = *ServersFight().Find(actor);
    EXPECT_GT(Distance(bot.life.value().moveHistory.Place(), place), 1);
    EXPECT_EQ(Battle().GetPlayer(actor)->BattleKillstreakCtrl()->KillstreakScores(), bot.ledger.KillstreakPoints());
    EXPECT_EQ(bot.conduct.Fouls(), 0);
  }
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(ClientBotBattleTest, ALookIsAnsweredInTheNextFrameThoughNobodyWatchesTheBot) {
  Begin(0);
  std::set<const BattlePlayerAIController*> looking;
  size_t looks = 0;
  for (int frame = 0; frame < 600; ++frame) {
    Run(1.0f / 60);
    for (const auto& bot : Bots()) {
      const bool isBusy = bot->BotCalculator().VisionMngr.IsBusy(), wasBusy = looking.contains(bot.get());
      ASSERT_FALSE(isBusy && wasBusy) << "after " << looks << " looks";
      looks += isBusy;
      isBusy ? void(looking.insert(bot.get())) : void(looking.erase(bot.get()));
    }
  }
  EXPECT_GT(looks, 20u);
}

TEST_F(ClientBotBattleTest, OneWhoPassesToAnotherClientIsLetGo) {
  Begin(0);
  Run(6);
  const ActorId bot = Bots().back()->BotPlayer().ActorID();
  SendToClient(battle::PassBotEvent{.ActorID = 77, .PassedBotActorID = bot});
  EXPECT_FALSE(BattleWithBots().FindOwnBot(bot));
  EXPECT_EQ(Bots().size(), 8u);
  EXPECT_THAT(Errors(), IsEmpty());
}

// The player (`mine`) and a bot (`his`) may each have one pending request of the same kind. The server refuses these
// requests, because both are dead, but it does not reply at all to the player's melee attack.
TEST_F(ClientBotBattleTest, NobodyAsksTwiceBeforeHisOwnAnswer) {
  using namespace battle;
  Begin(0, GameModeType::BOMB);
  BattleWithBots().BotUpdateEnabled = false;
  IBattleRequests &mine = Battle().Requests(), &his = Bots().front()->Requests();
  const auto expect = [&]<class Request>(const Request& request, bool amIAnswered) {
    EXPECT_TRUE(mine.SendOnce(request) && his.SendOnce(request));
    EXPECT_FALSE(mine.SendOnce(request) || his.SendOnce(request));
    Run(0.3f);
    EXPECT_EQ(mine.IsAwaited<Request>(), !amIAnswered);
    EXPECT_FALSE(his.IsAwaited<Request>());
  };
  expect(LaunchKillstreakRequest(), true);
  expect(ActivateBoosterRequest(), true);
  expect(PickBombRequest(), true);
  expect(LaunchColdWeaponRequest(), false);
  Run(4.5f);
  EXPECT_FALSE(mine.SendOnce(LaunchColdWeaponRequest()));
  Run(0.5f);
  EXPECT_TRUE(mine.SendOnce(LaunchColdWeaponRequest()));
}

// The bot's action ends with the battle, and still sends a request when it stops.
TEST_F(ClientBotBattleTest, ABattleMayBeLeftWhileABotPlants) {
  Begin(0, GameModeType::BOMB);
  const BombPlay& bomb = dynamic_cast<BombRoundsGameMode&>(Battle().GameMode()).Bomb();
  ASSERT_TRUE(Await([&] { return bomb.BombCurrentState() == battle::BombState::Planting; }, 120));
  Connection().LeaveRoomByUser();
  EXPECT_TRUE(AwaitMenu());
}

// Only one fighter of a client can plant or defuse at a time. One who has left must not stop the others.
TEST_F(ClientBotBattleTest, ABotWhoLeavesWhileHePlantsNoLongerCountsAsBusy) {
  Begin(0, GameModeType::BOMB);
  const BombPlay& bomb = dynamic_cast<BombRoundsGameMode&>(Battle().GameMode()).Bomb();
  ASSERT_TRUE(Await([&] { return bomb.BombCurrentState() == battle::BombState::Planting; }, 120));
  IBattlePlayer& planter = *bomb.BombBearer();
  ASSERT_TRUE(bomb.IsBusy(planter));
  Battle().OnPlayerRemoved(planter);
  EXPECT_FALSE(bomb.IsBusy(planter));
}

TEST_F(ClientBotBattleTest, ASideHuntsTheBearerItKnowsAndFetchesItsBomb) {
  Begin(0, GameModeType::BOMB);
  const BombPlay& bomb = dynamic_cast<BombRoundsGameMode&>(Battle().GameMode()).Bomb();
  auto& shared = dynamic_cast<BombBotsGlobalContext&>(BattleWithBots().AI()->GlobalContext());
  // Returns the living bots of a team, sorted by their distance to the bomb.
  const auto side = [&](BattleTeam team) {
    std::vector<BattlePlayerAIController*> bots;
    for (const auto& bot : Bots()) {
      if (bot->IsSpawned() && bot->BotPlayer().Team() == team) bots.push_back(bot.get());
    }
    std::ranges::sort(bots, {}, [&](const auto* bot) { return Distance(bot->GetPosition(), *bomb.BombPosition()); });
    return bots;
  };
  const auto countThoseAt = [&](BattleTeam team, std::string_view task) {
    return std::ranges::count_if(side(team),
                                 [&](const auto* bot) { return bot->ActiveBranch().find(task) != std::string::npos; });
  };
  ASSERT_TRUE(Await([&] { return bomb.BombBearer() && side(BattleTeam::Swat).size() >= 4; }, 40));
  Run(1);

  EXPECT_EQ(countThoseAt(BattleTeam::Swat, "ChaseKnownBombBearer"), 0) << "nobody has seen him";
  const auto swat = side(BattleTeam::Swat);
  shared.MarkBombBearerAsVisibleBySwat();
  for (size_t rank = 0; rank < swat.size(); ++rank) EXPECT_EQ(shared.IsKnownBombBearerChaser(*swat[rank]), rank < 3);
  EXPECT_TRUE(Await([&] { return countThoseAt(BattleTeam::Swat, "ChaseKnownBombBearer") == 3; }, 1));
  shared.UnmarkBotAsKnownBombBearerChaser(*swat[0]);
  EXPECT_FALSE(shared.IsKnownBombBearerChaser(*swat[0]));
  EXPECT_TRUE(shared.IsKnownBombBearerChaser(*swat[3])) << "he takes his place";

  ServersFight().Kill(*ServersFight().Find(bomb.BombBearer()->ActorID()), {});
  ASSERT_TRUE(Await([&] { return shared.DroppedBombPicker != nullptr; }, 5));
  EXPECT_LT(Distance(shared.DroppedBombPicker->GetPosition(), *bomb.BombPosition()), 8.5f);
  EXPECT_FALSE(shared.IsKnownBombBearerChaser(*swat[3]));
  EXPECT_TRUE(Await([&] { return countThoseAt(BattleTeam::Terror, "CoverDroppedBombPicker") > 0; }, 1));
  const BattlePlayerAIController* const picker = shared.DroppedBombPicker.Get();
  EXPECT_TRUE(Await([&] { return bomb.BombBearer() != nullptr; }, 10));
  EXPECT_EQ(bomb.BombBearer(), &picker->BotPlayer());
  EXPECT_TRUE(Await([&] { return shared.DroppedBombPicker == nullptr; }, 1)) << "the next drop is anybody's";
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(ClientBotBattleTest, ABotAloneCapturesOnePointAfterAnother) {
  Begin(0, GameModeType::CONTROL_POINTS);
  for (size_t other = 1; other < Bots().size(); ++other) Bots()[other]->Dispose();
  const auto& points = dynamic_cast<ControlPointGameMode&>(Battle().GameMode()).ControlPoints();
  const int team = static_cast<int>(Bots().front()->BotPlayer().Team());
  const auto isOwn = [=](const Ref<ControlPoint>& point) {
    return point->GetTeam() == team && point->State == ControlPointState::Captured;
  };
  EXPECT_TRUE(Await([&] { return std::ranges::all_of(points, isOwn); }, 120)) << Bots().front()->ActiveBranch();
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(ClientBotBattleTest, ABotMayDieRightAfterItHasPickedUpAWeapon) {
  Begin(0, GameModeType::PICK_WEAPON);
  const auto find = [] {
    return std::ranges::find_if(Bots(), [](const auto& bot) {
      return bot->IsSpawned() && bot->ActiveBranch().find("PickWeaponAction") != std::string::npos &&
             bot->BotPlayer().WeaponController()->HasSlot(0);
    });
  };
  ASSERT_TRUE(Await([&] { return find() != Bots().end(); }, 60));
  ServersFight().Kill(*ServersFight().Find((*find())->BotPlayer().ActorID()), {});
  Run(0.5f);
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(ClientBotBattleTest, TheyGoBackToWhereCoinsFell) {
  Begin(0, GameModeType::MONEY_BAG);
  const auto& coins = dynamic_cast<MoneyBagGameMode&>(Battle().GameMode());
  const auto planOf = [](const auto& bot) -> MoneyBagBotContext& {
    return static_cast<MoneyBagBotContext&>(bot->BotContext());
  };
  const auto findRich = [&] {
    return std::ranges::find_if(
        Bots(), [&](const auto& bot) { return bot->IsSpawned() && coins.GetPlayerCoinsCount(bot->BotPlayer()) > 0; });
  };
  ASSERT_TRUE(Await([&] { return findRich() != Bots().end(); }, 60));
  const auto& owner = *findRich();
  const auto& killer = *std::ranges::find_if(Bots(), [&](const auto& bot) {
    return bot->IsSpawned() && bot->BotPlayer().Team() != owner->BotPlayer().Team();
  });
  planOf(owner).NeedToCheckLastOwnDeathPlace = false;
  const Vec3 place = owner->GetPosition();
  ServersFight().Kill(*ServersFight().Find(owner->BotPlayer().ActorID()),
                      {.attacker = killer->BotPlayer().ActorID(), .type = battle::KillerType::Weapon});
  ASSERT_TRUE(Await([&] { return planOf(owner).NeedToCheckLastOwnDeathPlace; }, 3));
  ASSERT_TRUE(planOf(killer).LastKilledEnemyDeathPlace);
  EXPECT_LT(Distance(*planOf(killer).LastKilledEnemyDeathPlace, place), 1);
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(ClientBotBattleTest, AHundredWhoComeAndGoLeaveNoBrainBehind) {
  Settings().battleKills = Settings().battleSeconds = 10'000;
  Settings().searchMSec = 0;
  Begin(0);
  const auto await = [](const auto& isSo) { return FrameLoop::RunUntil(isSo, 10, 0.05f); };
  for (int visit = 0; visit < 100; ++visit) {
    Other& visitor = Join();
    ASSERT_TRUE(await([&] { return visitor.GetState() == Other::State::InBattle && Bots().size() == 8; })) << visit;
    visitor.Leave();
    ASSERT_TRUE(await([] { return Bots().size() == 9; })) << visit;
  }
  EXPECT_EQ(Battle().BattlePlayers().size(), 10u);
  for (const auto& bot : Bots()) EXPECT_EQ(Battle().GetPlayer(bot->BotPlayer().ActorID()), &bot->BotPlayer());
  EXPECT_THAT(Errors(), IsEmpty());
}

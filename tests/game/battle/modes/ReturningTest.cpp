/*
 * Checks that the client and the server agree on a battle after somebody loses his connection,
 * joins late or leaves. Returning compares the client's mode with the server's fight: the player
 * drops out in one state, comes back in one he has not seen, and the test hurries the server on in
 * between. Leaver lets another player depart while he holds a bomb, a defuse kit or a coin, and
 * waits until the local player gets it.
 */
#include "backend/battle/modes/ModeFlow.h"
#include "game/battle/modes/bomb/CS_BombGameMode.h"
#include "game/battle/modes/coins/CoinView.h"
#include "game/battle/modes/coins/MoneyBagGameMode.h"
#include "game/maps/MapPlaces.h"
#include "game/net/battle/modes/ModeRequests.h"
#include "game/net/battle/modes/ModeStates.h"
#include "game/net/servers/ServerConfigManager.h"
#include "game/uikit/GlobalUIFaderV2.h"
#include "tests/game/battle/ClientBattleTest.h"

using namespace engine;
using namespace battle;
using testing::IsEmpty;

namespace {

// The player loses his connection in every state of a mode, and rejoins in the next one.
class Returning : public ClientBattleTest, public testing::WithParamInterface<GameModeType> {
 protected:
  // The ten minutes allowed for a return let the player stay away while the server goes on to
  // other states.
  Returning() {
    Settings().warmupMSec = 20'000;
    Settings().choosesEquipment = true;
    Settings().returnMSec = 600'000;
  }

  std::set<GameModeState> StatesOfMode() const {
    using enum GameModeState;
    using enum GameModeType;
    switch (GetParam()) {
      case PICK_WEAPON:
      case BOMB:
      case CS_BOMB:
      case CS_BOMB_FAST:
        return {Warmup, EquipmentChoosing, Round, EndRound, TeamSwapping};
      case MONEY_BAG:
        return {Warmup, EquipmentChoosing, Round, EndRound};
      case CS_DEATHMATCH:
      case CS_TEAM_DEATHMATCH:
        return {Warmup, Round};
      default:
        return {Warmup, EquipmentChoosing, Round};
    }
  }
  backend::Fight& ServersFight() const { return RoomOf(*others.front()).GetFight(); }
  backend::ModeFlow& Flow() const { return dynamic_cast<backend::ModeFlow&>(ServersFight().Rules()); }

  // Speeds up the change to the next state: kills the team Terror, or collects coins.
  void EndStateSooner() {
    if (Flow().State() != GameModeState::Round) return;
    if (GetParam() == GameModeType::MONEY_BAG) return GatherCoins();
    // Only modes that swap teams are hurried by kills, and not before 6000 ms of the round have
    // passed, because a round cannot be won while its players may still spawn. In other modes, the
    // round is left to run.
    if (!StatesOfMode().contains(GameModeState::TeamSwapping) || Flow().GetFight().Now() < Flow().StateBeganAt() + 6000)
      return;
    for (backend::Fighter& fighter : ServersFight().Fighters()) {
      if (fighter.team == BattleTeam::Terror && fighter.life) ServersFight().Kill(fighter, {});
    }
  }
  void GatherCoins() {
    GameStateRequestEvent state;
    ServersFight().FillState(state, nullptr);
    const auto coins = ReadRecord<MoneyBagModeStateDataDC>(state.GameModeData.GameModeStateData).FreeCoins;
    backend::Fighter& gatherer = *ServersFight().Find(others.front()->Room().actor);
    // Without a free coin or a living gatherer nothing is done; the caller's loop tries again a
    // quarter of a second later.
    if (coins.empty() || !gatherer.life) return;
    // Puts the gatherer one unit below the coin in the server's record of his movement, so he
    // needs no walk before he asks for it.
    gatherer.life->moveHistory.Begin(coins.front().Position - Vec3{0, 1, 0}, 5, ServersFight().Now());
    others.front()->Send(PickCoinRequest{.CoinID = coins.front().ID});
  }

  void ExpectAsOnTheServer() {
    const BaseGameMode& mode = Battle().GameMode();
    EXPECT_EQ(mode.CurrentState(), Flow().State());
    // Both clocks run on, so a difference of one second is allowed. The server's times are in
    // milliseconds.
    EXPECT_NEAR(mode.SecondsToCurrentStateFinishing(), (Flow().EndsAt() - ServersFight().Now()) / 1000, 1);
    for (const backend::Fighter& fighter : ServersFight().Fighters()) {
      const IBattlePlayer* const player = Battle().GetPlayer(fighter.actor);
      // ASSERT_TRUE leaves only this function, so the caller's loop has to look at HasFailure().
      // The conversion to int prints the actor as a number, not as a character.
      ASSERT_TRUE(player) << int{fighter.actor};
      EXPECT_EQ(ScoreOf(*player).Points, fighter.Points()) << player->UserName();
      EXPECT_EQ(player->IsDead(), !fighter.life) << player->UserName();
      if (player->IsLocalPlayer()) EXPECT_EQ(player->GameModeMoney(), fighter.money);
    }
    for (const auto& [team, points] : ServersFight().teamScores) {
      EXPECT_EQ(mode.GameScore().GetTeamPoints(team), points) << EnumName(team);
    }
    GameStateRequestEvent told;
    ServersFight().FillState(told, nullptr);
    const Dictionary& state = told.GameModeData.GameModeStateData;
    // The cast gives null for modes without a bomb, which skips this part. The check of the coins
    // below works likewise.
    if (const auto* const bombs = dynamic_cast<const BombRoundsGameMode*>(&mode)) {
      EXPECT_EQ(mode.CurrentRound(), ReadRecord<BombModeStateDataDC>(state).CurrentRound);
      const BombState bomb = ReadRecord<BombModeStateDataDC>(state).CurrentBombState.value_or(BombState::None);
      // After an explosion, the client has removed the bomb, so its state is None.
      EXPECT_EQ(bombs->Bomb().BombCurrentState(), bomb == BombState::Exploded ? BombState::None : bomb);
    }
    if (const auto* const coins = dynamic_cast<const MoneyBagGameMode*>(&mode)) {
      EXPECT_EQ(coins->FreeCoins().size(), ReadRecord<MoneyBagModeStateDataDC>(state).FreeCoins.size());
    }
  }
};

}  // namespace

TEST_P(Returning, FindsEachStateAsItIsAndLivesOn) {
  EnterMenu();
  const int map = MapList::GetMap("Harbor")->MapID;
  for (int i = 0; i < 4; ++i) NewPlayer().Search(GetParam(), 0, map);
  ASSERT_TRUE(Await([&] { return !Rooms().All().empty(); }));
  RoomConnectorsFactory::FastJoinRoom(GetParam(), "Harbor");
  AwaitBattle();
  Errors();

  std::set<GameModeState> unseen = StatesOfMode();
  // Each pass does one of three things: it compares and cuts the connection, returns into an
  // unseen state, or waits a quarter of a second. So 2000 passes limit the waiting to 500 seconds.
  // Three states need two cuts, since the check of the third ends the loop.
  for (int steps = 0; steps < 2000 && !Flow().IsOver(); ++steps) {
    if (IsInBattle()) {
      Run(0.5f);
      SCOPED_TRACE(EnumName(Flow().State()));
      unseen.erase(Battle().GameMode().CurrentState());
      ExpectAsOnTheServer();
      EXPECT_THAT(Errors(), IsEmpty());
      // Leaves before the connection is cut, so the checks after the loop find a player who is in
      // the battle.
      if (HasFailure() || unseen.empty()) break;
      LoseConnection();
    } else if (unseen.contains(Flow().State())) {
      Return();
      if (HasFailure()) break;
      // Drops the errors that the broken connection has caused, so that the next check sees only
      // newer ones.
      Errors();
    } else {
      EndStateSooner();
      Run(0.25f);
    }
  }
  EXPECT_THAT(unseen, IsEmpty());
  if (HasFailure()) return;

  ASSERT_TRUE(Await([] { return !Me().IsDead(); }, 30));
  ASSERT_TRUE(Await([&] { return Flow().State() == GameModeState::Round || Flow().IsOver(); }, 20));
  if (Flow().IsOver()) return;  // it was the battle's last state
  Run(1);
  EXPECT_TRUE(Me().WeaponController()->CurrentWeapon());
  EXPECT_EQ(GlobalUIFaderV2::Instance().Value(), 0);
  const Vec3 place = Me().WorldPosition();
  // Going back twice as long as forward leaves about 0.3 seconds of backward movement, where equal
  // times would cancel out. This shows that the keys move him again.
  Hold("w", 0.3f);
  Hold("s", 0.6f);
  EXPECT_GT(Distance(Me().WorldPosition(), place), 0.2f);
  EXPECT_THAT(Errors(), IsEmpty());
}

// Spectators who join late must see the current state, too.
TEST_P(Returning, FindsItAlsoAsAWatcher) {
  EnterMenu();
  const int map = MapList::GetMap("Harbor")->MapID;
  for (int i = 0; i < 4; ++i) NewPlayer().Search(GetParam(), 0, map);
  // The list of rooms is tested first, because Flow() needs the room of the first player.
  ASSERT_TRUE(Await([&] { return !Rooms().All().empty() && Flow().State() == GameModeState::Round; }, 60));
  Run(2);
  RoomConnectorsFactory::JoinRoomAsSpectator(ServerConfigManager::Instance().GetAllBattleServers().at(0),
                                             others.front()->Room().properties.RoomID);
  AwaitBattle();
  Run(0.5f);
  ExpectAsOnTheServer();
  Run(8);
  EXPECT_THAT(Errors(), IsEmpty());
}

INSTANTIATE_TEST_SUITE_P(Mode, Returning, testing::ValuesIn(PlayedModes()), testing::PrintToStringParamName());

namespace {

// A player who carries something that others need leaves the battle, or loses his connection.
class Leaver : public ClientBattleTest, public testing::WithParamInterface<bool> {
 protected:
  // Joins a battle after `before` other players, and before `after` more. The first player of a room gets the team
  // Swat, the second Terror.
  void Enter(GameModeType mode, int before, int after) {
    EnterMenu();
    for (int i = 0; i < before; ++i) Join(mode), Run(0.5f);
    RoomConnectorsFactory::FastJoinRoom(mode, "Harbor");
    // If nobody has joined before him, his own room must exist before the others look for one. The
    // pauses between the joins keep their order, on which the teams depend.
    ASSERT_TRUE(Await([&] { return !Rooms().All().empty(); }));
    for (int i = 0; i < after; ++i) Run(0.5f), Join(mode);
    AwaitBattle();
    AwaitBattles();
    Errors();
  }
  static void Depart(Other& other) { GetParam() ? other.LoseConnection() : other.Leave(); }
  static bool AwaitRound() {
    return Await([] { return Battle().GameMode().CurrentState() == GameModeState::Round; }, 20);
  }
};

}  // namespace

TEST_P(Leaver, LeavesTheBombToHisTeam) {
  constexpr Vec3 kPlace{-13.4f, 0.05f, -18.7f};
  Enter(GameModeType::BOMB, 3, 0);
  BombPlay& bomb = dynamic_cast<BombGameMode&>(Battle().GameMode()).Bomb();
  for (const auto& other : others) Place(other->UserID(), kPlace, 0);
  // One unit from the bearer, he can get the dropped bomb without a step.
  Place(Me().UserID(), kPlace + Vec3{1, 0, 0}, 0);
  ASSERT_TRUE(AwaitRound());
  for (const auto& other : others) other->Spawn();
  ASSERT_TRUE(Await([&] { return bomb.BombBearer() && !Me().IsDead(); }));
  Run(1);
  // The second to join is the first Terror and gets the bomb. The local player, who came fourth,
  // is on his team.
  ASSERT_EQ(bomb.BombBearer(), &BodyOf(*others[1]));
  Depart(*others[1]);
  EXPECT_TRUE(Await([&] { return bomb.BombBearer() == &Me(); }));
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_P(Leaver, LeavesHisDefuseKitBehind) {
  Enter(GameModeType::CS_BOMB, 0, 3);
  const auto& areas = MapPlaces::Of("Harbor")->BuyAreas;
  const Vec3 shop = std::ranges::find(areas, BattleTeam::Swat, &MapPlace::Team)->Position;
  Other& ally = Ally();
  Place(Me().UserID(), shop, 0);
  Place(ally.UserID(), shop + Vec3{0.8f, 0, 0}, 0);
  DefuseKits& kits = dynamic_cast<CS_BombGameMode&>(Battle().GameMode()).Kits();
  for (const auto& other : others) other->Spawn();
  ASSERT_TRUE(Await([&] { return !Me().IsDead() && !BodyOf(ally).IsDead(); }));
  ally.Send(CS_BuyGameModeShopItemRequest{.ShopItemType = CS_ModeShopItemType::EQUIPMENT, .ItemIndex = 5});
  ASSERT_TRUE(Await([&] { return kits.Has(BodyOf(ally)); }));
  ASSERT_TRUE(AwaitRound());
  Depart(ally);
  EXPECT_TRUE(Await([&] { return kits.Has(Me()); }));
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_P(Leaver, LosesHisCoins) {
  Enter(GameModeType::MONEY_BAG, 1, 2);
  auto& mode = dynamic_cast<MoneyBagGameMode&>(Battle().GameMode());
  ASSERT_TRUE(AwaitRound());
  ASSERT_TRUE(Await([&] { return !mode.FreeCoins().empty(); }, 8));
  const uint8_t id = mode.FreeCoins().begin()->first;
  // Looks the coin up anew, since it may lie elsewhere after the holder has gone. at() throws
  // while the coin is not free, so this is called only before it is picked up and after it is
  // back.
  const auto place = [&] { return mode.FreeCoins().at(id)->CoinData().Position - CoinView::kOwnerPosOffset; };
  Other& holder = Enemy();
  Spawn(holder, place());
  holder.Send(PickCoinRequest{.CoinID = id});
  ASSERT_TRUE(Await([&] { return mode.GetPlayerCoinsCount(BodyOf(holder)) == 1; }));
  Depart(holder);
  ASSERT_TRUE(Await([&] { return mode.FreeCoins().contains(id); }));
  // The local player has spawned automatically meanwhile. Let him spawn again at the coin.
  Place(Me().UserID(), place(), 0);
  backend::Fight& fight = Rooms().All().begin()->second->GetFight();
  // The new place counts only from the next spawn, so he has to die first. The 20 seconds below
  // include his wait for the next life.
  fight.Kill(*fight.Find(Me().ActorID()), {});
  EXPECT_TRUE(Await([&] { return mode.GetPlayerCoinsCount(Me()) >= 1; }, 20));
  EXPECT_THAT(Errors(), IsEmpty());
}

INSTANTIATE_TEST_SUITE_P(Connection, Leaver, testing::Bool(), [](const testing::TestParamInfo<bool>& isLost) {
  return std::string(isLost.param ? "Lost" : "Closed");
});

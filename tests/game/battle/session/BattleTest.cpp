/*
 * Plays battles between the real client and a battle server that runs in the same process, with
 * the other fighters as scripted clients. A test first sets Settings(), because the room is
 * created from them. It then joins through Begin, or through EnterMenu and Join, spawns the
 * fighters and lets time pass with Run or Await. After that it compares the client's view with the
 * server's fight or with what another client was told. Some tests wrap the server's request
 * handler or send events directly to the client, to reach states that a normal fight does not
 * produce. Errors() also empties the list of errors, so a bare call discards what was logged
 * before.
 */
#include "backend/battle/fight/Fight.h"
#include "backend/battle/kits/GearBuilder.h"
#include "game/assets/pools/PoolWrapper.h"
#include "game/battle/bots/spectator/BattleManagerSpectator.h"
#include "game/battle/config/BattleServerConfigsController.h"
#include "game/battle/session/LastFinishedBattleDataContainer.h"
#include "game/battle/units/drops/DroppedWeaponController.h"
#include "game/battle/views/items/BaseWeaponViewController.h"
#include "game/battle/world/BaseEnterTrigger.h"
#include "game/core/types/RewardType.h"
#include "game/net/battle/FightRecords.h"
#include "game/net/servers/ServerConfigManager.h"
#include "game/profile/items/Grenade.h"
#include "game/profile/kits/UserKitsController.h"
#include "game/profile/user/LocalUser.h"
#include "game/progression/ladders/LeagueManager.h"
#include "game/ui/battle/popups/respawn/InGameConsumableItemsManager.h"
#include "game/uikit/GameErrorPopupV2.h"
#include "game/uikit/PopupManagerV2.h"
#include "game/uikit/popups/PromptPopupV2.h"
#include "tests/game/battle/ClientBattleTest.h"

using namespace engine;
using namespace battle;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// Fixture that adds ways to step between the client under test and the server, and to compare what
// both sides hold. It replaces handlers of the server's application, so a test that needs one has
// to install it before the request in question is sent.
class WholeBattle : public ClientBattleTest {
 protected:
  // The other players are clients of the same server, so a handler sees their requests too.
  // Parameter 241 of the authentication holds the account id, which tells the client under test
  // from them.
  bool IsMine(const ServerClient& client) const { return client.Authentication()->Get<int>(241) == account->Id(); }
  // Calls `before` for each of the client's requests of this kind. They are then handled as usual.
  void Intercept(OperationCode code, std::function<void(ServerClient&)> before) {
    // The old handler is copied into the new one before it is overwritten. Calling through the
    // reference instead would make the handler call itself without end. Because `before` runs
    // first, whatever it sends leaves the server ahead of the usual answer. A second call wraps
    // the first, so both callbacks run.
    auto& serve = Server().Server().applications["BATTTLE"].onOperation;
    serve = [=, this, usual = serve](ServerClient& client, const OperationRequest& request) {
      if (OperationCode{request.code} == code && IsMine(client)) before(client);
      usual(client, request);
    };
  }
  // Compares the client's state of a fighter with what `witness`, another player, has received from the server.
  static void ExpectServerState(const IBattlePlayer& player, const Other& witness) {
    // The lookup throws if the witness was never told of this actor, so a fighter it does not know
    // fails the test. The values are compared exactly, which means both sides must have handled
    // the last hit before this is called.
    const Other::Fighter& told = witness.Room().fighters.at(player.ActorID());
    EXPECT_EQ(player.IsDead(), !told.isAlive) << player.UserName();
    EXPECT_EQ(player.Health(), told.health) << player.UserName();
    EXPECT_EQ(player.Armor(), told.armour) << player.UserName();
  }
  // Joins a battle that ends before the client receives the game state, as if the map took long to load.
  void FindBattleOver(bool isSpectator) {
    // Five seconds are enough for the other player to join, and short enough for the battle to end
    // while the client's request is held.
    Settings().battleSeconds = 5;
    EnterMenu();
    auto& serve = Server().Server().applications["BATTTLE"].onOperation;
    const auto usual = serve;
    std::optional<OperationRequest> held;
    serve = [&, usual](ServerClient& client, const OperationRequest& request) {
      const OperationCode code{request.code};
      // Players and spectators ask for the state with different codes. Both are held here, so one
      // handler serves both variants.
      const bool asksForState =
          code == OperationCode::GameStateRequest || code == OperationCode::GameStateRequestForSpectator;
      if (!asksForState || !IsMine(client)) return usual(client, request);
      // The request is kept and not answered, which leaves the client waiting as long as the test
      // wants. Requests of other kinds, and those of the other player, still pass.
      held = request;
    };
    // A player joins first and finds his room by mode. A spectator needs the id of an existing
    // room, so in that case the other player has to be in it already.
    if (!isSpectator) RoomConnectorsFactory::FastJoinRoom(kTeams);
    const Other& other = Join();
    if (isSpectator) {
      AwaitBattles();
      RoomConnectorsFactory::JoinRoomAsSpectator(ServerConfigManager::Instance().GetAllBattleServers().at(0),
                                                 other.Room().properties.RoomID);
    }
    // Both conditions matter: the client must have asked, and the server must have announced the
    // end to the other player. If the request were answered earlier, the client would enter a
    // running battle.
    ASSERT_TRUE(Await([&] { return held && other.Room().worldState == WorldStateType::Finish; }, 20));
    ASSERT_FALSE(IsInBattle());
    // Calls the original handler directly, because the installed one would only hold the request
    // again. The answer now describes a battle that is already finished.
    usual(MyClient(), *held);
    ASSERT_TRUE(AwaitMenu());
    using Last = LastFinishedBattleDataContainer;
    EXPECT_EQ(Last::LastBattleLeaveReason, BattleLeaveReasonType::EndOfBattle);
    ASSERT_TRUE(Last::HasValidData());
    // The checks name the other player, since he is in the battle in both variants, while the
    // spectator does not fight.
    EXPECT_TRUE(Last::GameMode->GameScore().HaveBattleResultsData(other.UserID()));
    EXPECT_TRUE(Last::GameMode->GameScore().ContainsPlayer(other.UserID()));
  }
  // Counts components, including inactive ones, in the active scene and under the owner of the
  // pools. An object that moves from the scene back into its pool therefore leaves the sum
  // unchanged, and only what was created or destroyed shows.
  static size_t CountObjects() {
    size_t count = 0;
    for (const SceneObject* root : Scenes::Active().RootObjects())
      count += root->GetComponentsInChildren<Component>(true).size();
    return count + PoolWrapper::Instance().Owner().GetComponentsInChildren<Component>(true).size();
  }
};

// Another player may swap weapons during the whole battle, so each leftover object would add up.
TEST_F(WholeBattle, WeaponsThatAnotherSwapsLeaveNothingBehind) {
  Begin();
  SpawnMe();
  Spawn(Enemy());
  backend::Fight& fight = RoomOf(Enemy()).GetFight();
  backend::Fighter& enemy = *fight.Find(Enemy().Room().actor);
  // The weapon in hand goes to the ground and another takes its place. From then on each pick
  // exchanges the two, so one weapon must still lie there for the next swap.
  fight.GetDroppedWeapons().Drop(enemy, enemy.life->arsenal.InHand().Slot());
  fight.GetDroppedWeapons().Give(enemy, backend::GearBuilder::WeaponOf(130).value());
  const auto countAfter = [&](int swaps) {
    for (; swaps > 0; --swaps) {
      const Dictionary lying = fight.GetDroppedWeapons().ToDictionary();
      // The key of the first entry is the id under which the weapon lies. It is read anew for each
      // swap, since the weapon dropped by the last swap may have another id.
      const PickDroppedWeaponRequest pick{.DropID = lying.begin()->key.Number<uint8_t>()};
      // The request goes straight into the fight under the enemy's actor number, so the scripted
      // client takes no part. The client under test then learns of the swap from the server's
      // events during the following Run.
      fight.Serve(enemy.actor, {static_cast<uint8_t>(pick.Code), Encode(pick)});
      Run(0.12f);
    }
    // The enemy's body is added to the scene's total. Only the equality of two such sums matters,
    // not their size.
    return BodyOf(Enemy()).Body().GetComponentsInChildren<Component>(true).size() + CountObjects();
  };
  // The first ten swaps may fill pools and load models, so the reference is taken after them. If
  // one component were left behind per swap, the second count would be 10 higher.
  const size_t before = countAfter(10);
  EXPECT_EQ(countAfter(10), before);
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(WholeBattle, ADeathmatchIsPlayedFromTheSearchToTheMenu) {
  // Two kills end the battle, so the first kill below leaves it running and the second brings the
  // results.
  Settings().battleKills = 2;
  Begin(1, GameModeType::DEATHMATCH);
  // A fighter is in the battle before he lives: he counts as dead until his first spawn.
  EXPECT_TRUE(Me().IsDead());
  SpawnMe();
  Spawn(Enemy());
  EXPECT_LT(Distance(Me().WorldPosition(), kHome), 0.2f);
  EXPECT_LT(Distance(BodyOf(Enemy()).WorldPosition(), kAhead), 0.2f);

  // Both clients show the other player's movement.
  Hold("w", 0.4f);
  Enemy().WalkTo(kAhead + Vec3{0, 0, 1});
  Run(1.5f);
  EXPECT_GT(Me().WorldPosition().x, kHome.x + 1);
  // Compares the client's own position with the one the enemy's client has received. The Run
  // before it gives the last movement time to arrive there.
  EXPECT_LT(Distance(Enemy().Room().fighters.at(Me().ActorID()).position, Me().WorldPosition()), 0.2f);
  EXPECT_LT(Distance(BodyOf(Enemy()).WorldPosition(), kAhead + Vec3{0, 0, 1}), 0.2f);

  int hits = 0;
  Battle().OnLocalPlayerHitEnemy.Add(this, [&](PlayerHitZone) { ++hits; });
  // Read before the first shot, as this is both the base for counting the shot and the value the
  // reload must reach again.
  const int rounds = MyWeapon().LoadedAmmo;
  LookAt(ChestOf(BodyOf(Enemy())));
  FireOnce();
  EXPECT_EQ(hits, 1);
  EXPECT_EQ(MyWeapon().LoadedAmmo, rounds - 1);
  EXPECT_LT(BodyOf(Enemy()).Health(), BodyOf(Enemy()).MaxHealth());
  ExpectServerState(BodyOf(Enemy()), Enemy());
  ShootDown(BodyOf(Enemy()));
  EXPECT_EQ(ScoreOf(Me()).Kills, 1);
  ASSERT_EQ(Battle().GameMode().GameScore().Frags().size(), 1u);
  EXPECT_TRUE(Battle().GameMode().GameScore().Frags().front().IsKillerALocalPlayer());
  EXPECT_THAT(Battle().AllReceivedRewards(), Contains(RewardType::KillFirstBlood));

  Press("r");
  // A full magazine alone is not enough, since the weapon must also have left its busy state.
  EXPECT_TRUE(Await([&] { return MyWeapon().LoadedAmmo == rounds && !MyWeapon().IsNotReady(); }));

  // The client's player is killed, and spawns again automatically.
  Spawn(Enemy());
  // One shot only wounds, so health can be compared with the server's while the player still
  // lives.
  Enemy().Shoot(Me().ActorID());
  Run(0.3f);
  EXPECT_LT(Me().Health(), Me().MaxHealth());
  ExpectServerState(Me(), Enemy());
  LetKill(Enemy(), Me());
  ASSERT_TRUE(Me().IsDead());
  EXPECT_EQ(ScoreOf(Me()).Deaths, 1);
  // No spawn is requested here. Waiting up to 12 seconds shows that the client comes back without
  // any key.
  ASSERT_TRUE(Await([] { return !Me().IsDead(); }, 12));
  EXPECT_EQ(Me().Health(), Me().MaxHealth());
  Run(1);
  EXPECT_THAT(Errors(), IsEmpty());

  // The id is copied because Me() belongs to the battle, which no longer exists once the menu is
  // reached. The results are then looked up by this id.
  const UserId me = Me().UserID();
  // The second kill reaches the limit set above: 1 + 1 = 2, which is also the number expected in
  // the results.
  ShootDown(BodyOf(Enemy()));
  ASSERT_TRUE(AwaitMenu(30));
  using Last = LastFinishedBattleDataContainer;
  EXPECT_EQ(Last::LastBattleLeaveReason, BattleLeaveReasonType::EndOfBattle);
  ASSERT_TRUE(Last::HasValidData());
  EXPECT_EQ(Last::GameMode->GameScore().GetPlayer(me)->Kills, 2);
  EXPECT_EQ(Last::GameMode->GameScore().GetPlayer(me)->Position, 1);
  EXPECT_THAT(Last::AllReceivedByLocalUserBattleRewards, Contains(RewardType::KillFirstBlood));
  EXPECT_FALSE(Devices::IsMouseLocked());
}

TEST_F(WholeBattle, ThreeModesFollowEachOtherAndLeaveNothingBehind) {
  std::vector<size_t> objects;
  for (const GameModeType mode : {kTeams, GameModeType::DEATHMATCH, GameModeType::SHORT_TEAM_DEATHMATCH}) {
    SCOPED_TRACE(EnumText(mode));
    Begin(1, mode);
    EXPECT_EQ(Battle().GameMode().Type(), mode);
    SpawnMe();
    Spawn(Enemy());
    ShootDown(BodyOf(Enemy()));
    EXPECT_EQ(ScoreOf(Me()).Kills, 1);
    EXPECT_THAT(Errors(), IsEmpty());
    // These references do not keep their objects alive and read as null once the object is
    // destroyed. They are taken while the battle runs, because Me(), BodyOf() and Battle() cannot
    // be asked for them afterwards.
    const Ref<SceneObject> myBody = &Me().Body(), hisBody = &BodyOf(Enemy()).Body();
    const Ref<BattleManager> battle = &Battle();

    Enemy().Leave();
    Connection().LeaveRoomByUser();
    ASSERT_TRUE(AwaitMenu());
    Run(1);
    // One surviving object is enough to make this true and fail the test.
    EXPECT_FALSE(battle || myBody || hisBody);
    objects.push_back(CountObjects());
  }
  // Only the counts after the second and third battles are compared. Pools that outlive a battle
  // may still grow during the first one, so its count is no fair reference.
  EXPECT_EQ(objects[2], objects[1]);
}

// Three players fight before the client joins, so whatever it knows of their places, health and
// lives has to come from the game state and not from events it has seen.
TEST_F(WholeBattle, WhoComesLateFindsTheFightersWhereAndAsTheyAre) {
  EnterMenu();
  Other &ann = Join(), &bob = Join(), &cid = Join();
  AwaitBattles();
  Place(ann.UserID(), kHome, 0);
  Place(bob.UserID(), kAhead, 0);
  ann.Spawn();
  bob.Spawn();
  Run(5);
  ann.Shoot(bob.Room().actor);
  Run(0.3f);

  // Adds no further players: Ann, Bob, Cid and the client make 4. Cid never spawned and must
  // appear dead, while Bob must appear with the wound he got before the client came.
  Begin(0);
  EXPECT_EQ(Battle().BattlePlayers().size(), 4u);
  EXPECT_TRUE(BodyOf(cid).IsDead());
  EXPECT_LT(Distance(BodyOf(bob).WorldPosition(), kAhead), 0.2f);
  EXPECT_LT(BodyOf(bob).Health(), BodyOf(ann).Health());
  ExpectServerState(BodyOf(bob), ann);
  LetKill(ann, BodyOf(bob));
  EXPECT_EQ(ScoreOf(BodyOf(ann)).Kills, 1);

  // Ann leaves, and Dan joins.
  const uint8_t gone = ann.Room().actor;
  ann.Leave();
  Other& dan = Join();
  AwaitBattles();
  // One left and one joined, so 4 - 1 + 1 = 4. The number alone would not show a mix-up, hence the
  // separate check that Ann's score is gone.
  EXPECT_EQ(Battle().BattlePlayers().size(), 4u);
  EXPECT_FALSE(Battle().GameMode().GameScore().ContainsPlayer(ann.UserID())) << gone;
  Spawn(dan);
  EXPECT_EQ(BodyOf(dan).UserID(), dan.UserID());
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(WholeBattle, WhoLosesHisConnectionReturnsToHisScore) {
  Begin();
  SpawnMe();
  Spawn(Enemy());
  ShootDown(BodyOf(Enemy()));
  // Kept for the comparison after the return. The same actor number then means that the server
  // gave him back his old place and did not add a new fighter.
  const ActorId actor = Me().ActorID();
  Hold("g", 0.8f);
  Run(1);
  // The grenade belongs to the user's kit and not to the battle, so this reference can be used
  // again in the second battle.
  const Grenade& grenade = *LocalUser::KitsCtrl().SelectedKit()->GrenadeSlot[GrenadeSlotType::Explosive];
  // The count is 0 here although the grenade was thrown, and 1 after the return. The client thus
  // takes it from the state that the server sends on joining, and a count kept only on the client
  // would fail the later check.
  ASSERT_EQ(InGameConsumableItemsManager(Battle()).GetUsedCount(grenade), 0) << "it has not heard of the throw";
  MyClient().Disconnect();
  const auto popup = [](PopupPriority priority) { return PopupManagerV2::Instance().GetCurrentPopup(priority); };
  // The loss of the connection is shown as a critical popup, and the way back to the menu leads
  // through its button.
  ASSERT_TRUE(Await([&] { return popup(PopupPriority::Critical) != nullptr; }));
  dynamic_cast<GameErrorPopupV2&>(*popup(PopupPriority::Critical)).OnOkBtnClicked();
  ASSERT_TRUE(AwaitMenu());

  // The client remembers the server and the room it was thrown out of. Without both ids there is
  // nothing to reconnect to, so the test stops here if they are lacking.
  const auto lost = BattleServerConnectionController::TryGetLastDisconnectedRoomData();
  ASSERT_TRUE(lost);
  RoomConnectorsFactory::ReconnectToRoom(lost->BattleServerID, lost->RoomID);
  AwaitBattle();
  // Discards what the lost connection and the return have logged, so that the last check covers
  // only the fight that follows.
  Errors();
  EXPECT_EQ(Me().ActorID(), actor);
  EXPECT_EQ(ScoreOf(Me()).Kills, 1);
  EXPECT_EQ(InGameConsumableItemsManager(Battle()).GetUsedCount(grenade), 1);
  SpawnMe();
  Spawn(Enemy());
  ShootDown(BodyOf(Enemy()));
  EXPECT_EQ(ScoreOf(Me()).Kills, 2);
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(WholeBattle, ASpectatorFollowsTheFightToItsEndAndNeverSpawns) {
  // Ann's single kill at the end is enough to finish the battle.
  Settings().battleKills = 1;
  EnterMenu();
  Other &ann = Join(GameModeType::DEATHMATCH), &bob = Join(GameModeType::DEATHMATCH);
  AwaitBattles();
  RoomConnectorsFactory::JoinRoomAsSpectator(ServerConfigManager::Instance().GetAllBattleServers().at(0),
                                             ann.Room().properties.RoomID);
  AwaitBattle();
  Errors();
  // The interceptor fails the test if a spawn request reaches the server by any path, while the
  // next line checks that the client itself declines to send one.
  Intercept(OperationCode::Spawn, [](ServerClient&) { ADD_FAILURE() << "He has asked for a spawn"; });
  EXPECT_FALSE(Battle().SendSpawnRequest(1, {}));
  Spawn(ann, kHome);
  Spawn(bob);

  auto& battle = dynamic_cast<BattleManagerSpectator&>(Battle());
  // The spectator may at first be watching himself. Each press moves on to another player, and
  // three tries are the limit so that a key without effect fails the check below instead of
  // looping forever.
  for (int tries = 0; tries < 3 && battle.SpectatingPlayer().IsLocalPlayer(); ++tries) Press("right");
  ASSERT_FALSE(battle.SpectatingPlayer().IsLocalPlayer());
  Run(3);
  // After three seconds the camera must have come within 6 units of the player being watched.
  EXPECT_LT(Distance(Me().Camera()->Owner().Position(), battle.SpectatingPlayer().WorldPosition()), 6);
  ann.Shoot(bob.Room().actor);
  Run(0.3f);
  ExpectServerState(BodyOf(bob), ann);
  EXPECT_THAT(Errors(), IsEmpty());

  LetKill(ann, BodyOf(bob));
  EXPECT_TRUE(AwaitMenu(30));
}

TEST_F(WholeBattle, OverABadConnectionNothingHonestIsRefusedAndAllEndAlike) {
  Begin();
  // The faults begin only after the client has joined, so loading and joining are not affected.
  // From here on messages arrive late and some are lost.
  Server().Server().Faults() = {.delay = 0.075, .loss = 0.05};
  Run(3);
  SpawnMe();
  // The server's own record of the client's player. The checks after the loop compare the client
  // with it, which shows whether lost and late messages have left the two sides apart.
  const backend::Fighter& me = *RoomOf(Enemy()).GetFight().Find(Me().ActorID());
  for (int life = 0; life < 4; ++life) {
    Spawn(Enemy());
    Enemy().WalkTo(kAhead + Vec3{0, 0, 1.5f});
    // The enemy shoots back only in lives 0 and 1, so in the last two nothing takes the client's
    // health.
    if (life < 2) Enemy().Shoot(Me().ActorID());
    // Lives 0 and 2 step to one side, lives 1 and 3 to the other, so the player does not drift
    // away from his place over the four rounds.
    Hold(life % 2 ? "a" : "d", 0.2f);
    // Holds the trigger for longer than one magazine lasts. The target walks, and then dies.
    HoldTrigger(true);
    // Each pass aims again at the walking target and lets time go by, so the magazine runs empty
    // and is reloaded while the trigger is still down.
    for (int i = 0; i < 80; ++i) LookAt(ChestOf(BodyOf(Enemy())));
    HoldTrigger(false);
    ASSERT_TRUE(BodyOf(Enemy()).IsDead());
    Press("2");
    Run(1);
    FireOnce();
    Press("1");
    // Leaves time for delayed messages to arrive before the next life, and after the last one
    // before both sides are compared.
    Run(4);
  }
  // The server must not have counted any of the client's shots, moves or weapon changes as a foul,
  // although the delay makes them reach it late.
  EXPECT_EQ(me.conduct.Fouls(), 0);
  EXPECT_EQ(Me().Health(), me.life->vitals.health);
  EXPECT_EQ(Me().Armor(), me.life->vitals.armour);
  EXPECT_EQ(MyWeapon().LoadedAmmo, me.life->arsenal.InHand().Rounds().LoadedAmmo);
  EXPECT_EQ(MyWeapon().AmmoReserve, me.life->arsenal.InHand().Rounds().ReservedAmmo);
  // One kill per life makes 4. Points are compared with the server's row, since their sum depends
  // on the rewards.
  EXPECT_EQ(ScoreOf(Me()).Kills, 4);
  EXPECT_EQ(ScoreOf(Me()).Points, me.ScoreRow().Points);
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(WholeBattle, TheAccountIsPaidWhatTheResultsWillShowAlsoInAHighLeague) {
  Settings().battleKills = 1;
  EnterMenu();
  for (const League& league : LeagueManager::Instance().LeaguesList()) {
    EXPECT_EQ(backend::RewardLeagueOf(league.MinTrophies), league.Index);
    // The upper bound is exclusive, so a player with MaxTrophies - 1 is still in this league. A
    // maximum of 0 is skipped, as it gives no bound to test.
    if (league.MaxTrophies > 0) EXPECT_EQ(backend::RewardLeagueOf(league.MaxTrophies - 1), league.Index);
  }
  // Server and client each keep their own number of trophies. Both are set, and before Begin, so
  // that they agree on the league when the battle starts.
  account->info.trop = 2200;
  LocalUser::SetTrophies(2200);
  Begin();
  // Taken before anything is earned. The final balances must be these plus the sums collected
  // below.
  const int credits = LocalUser::VCur(), experience = LocalUser::Exp();
  EXPECT_EQ(BattleServerConfigsController::RewardsConfig().GetReward(RewardType::Kill)->VCur, 19);
  float earnedCredits = 0, earnedExperience = 0;
  int trophies = 0;
  // Runs when the results are shown. It adds up what they would tell the player, independently of
  // what the server has booked.
  LastFinishedBattleDataContainer::OnShowResults.Add(this, [&] {
    using Last = LastFinishedBattleDataContainer;
    const PlayerBattleResultsData& results = *Last::GameMode->GameScore().GetBattleResultsData(account->Id());
    trophies = results.Trophies;
    // The rewards come in two lists: those in the results and those received during the fight.
    // They are joined, and a reward that occurs twice is counted twice, as it is also paid twice.
    std::vector<RewardType> rewards = results.Rewards;
    std::ranges::copy(Last::AllReceivedByLocalUserBattleRewards, std::back_inserter(rewards));
    for (const RewardType reward : rewards) {
      earnedCredits += BattleServerConfigsController::RewardsConfig().GetReward(reward)->VCur;
      earnedExperience += BattleServerConfigsController::RewardsConfig().GetReward(reward)->Exp;
    }
  });
  SpawnMe();
  Spawn(Enemy());
  ShootDown(BodyOf(Enemy()));
  // The outcome of the wait is ignored, because the scene's name is checked again after another
  // second.
  Await([] { return Scenes::Active().name == SceneNames::UnloadBattle; }, 25);  // after the short result and the podium
  Run(1);
  // In the game, a subscriber shows the results and then loads the menu. This test has no such subscriber.
  EXPECT_EQ(Scenes::Active().name, SceneNames::UnloadBattle);
  // If the callback never ran, the sums would stay 0 and the comparisons below would pass for an
  // account that was paid nothing. This check rules that out.
  EXPECT_GT(earnedCredits, 0);
  EXPECT_EQ(LocalUser::VCur(), credits + earnedCredits);
  EXPECT_EQ(LocalUser::Exp(), experience + earnedExperience);
  EXPECT_GT(trophies, 0);
  EXPECT_EQ(LocalUser::Trophies(), 2200 + trophies);
}

TEST_F(WholeBattle, NoDroppedWeaponLiesBeforeThePodium) {
  // Long enough to spawn and drop a weapon, and short enough to see the end within the 20 seconds
  // waited for below.
  Settings().battleSeconds = 8;
  Begin();
  SpawnMe();
  Press("y");
  // Makes sure that a weapon really lies there first. Otherwise the empty list at the end would
  // prove nothing.
  ASSERT_TRUE(Await([] { return !Battle().DroppedWpnCtrl().Drops().empty(); }, 3));
  ASSERT_TRUE(Await([] { return Battle().WorldState() == WorldStateType::Finish; }, 20));
  // Checked as soon as Finish is seen, with no Run in between, so the weapons must be gone by the
  // time the state changes.
  EXPECT_TRUE(Battle().DroppedWpnCtrl().Drops().empty());
}

TEST_F(WholeBattle, AConnectionThatIsLostAfterTheEndCostsNoResults) {
  Settings().battleSeconds = 5;
  Begin();
  ASSERT_TRUE(Await([] { return Battle().WorldState() == WorldStateType::Finish; }, 20));
  // The connection breaks when the battle has already finished. During a fight the same loss
  // raises a critical popup; here none may appear, and the reason for leaving must remain the end
  // of the battle.
  MyClient().Disconnect();
  Run(1);
  EXPECT_EQ(PopupManagerV2::Instance().GetCurrentPopup(PopupPriority::Critical), nullptr);
  ASSERT_TRUE(AwaitMenu(30));
  EXPECT_EQ(LastFinishedBattleDataContainer::LastBattleLeaveReason, BattleLeaveReasonType::EndOfBattle);
}

TEST_F(WholeBattle, WhoFindsTheBattleOverIsShownItsResults) {
  FindBattleOver(false);
}

TEST_F(WholeBattle, ASpectatorWhoFindsTheBattleOverIsShownItsResults) {
  FindBattleOver(true);
}

// Here the server sends other events before the game state. Normally, the game state comes first.
TEST_F(WholeBattle, WhatComesBeforeTheGameStateIsHeldOrDropped) {
  EnterMenu();
  // The callback runs before the usual handling, so these events reach the client ahead of the
  // game state that answers its request.
  Intercept(OperationCode::GameStateRequest, [](ServerClient& client) {
    // Announces a player who is not in the room. Actors 50 and 51 get the ids 950 and 951, which
    // keeps them apart from each other.
    const auto comes = [&](uint8_t actor) {
      client.Send(
          MessageOf(PlayerDataReadyEvent{{.ActorInfo = PlayerInfoDataContract{}, .AuthID = 900 + actor}, actor}));
    };
    client.Send(MessageOf(MapWaypointsEvent{}));
    comes(50);
    comes(51);
    // Actor 51 leaves before the state has come. He must still be set up and then removed, which
    // shows that held events are replayed in their order.
    client.Send(MessageOf(ActorLeaveEvent{51}));
    // This spawn is dropped and not held: actor 50 is expected to exist but to be dead.
    client.Send(MessageOf(SpawnEvent{50, SpawnDC::CreateOffline(BattleTeam::Swat, 100, 0, {})}));
    client.Send(MessageOf(WorldStateEvent{{.StartTime = 0, .WorldState = WorldStateType::Load}}));
  });
  std::vector<std::string> steps;
  // Subscribed before Begin, as the states and players to be recorded appear while the battle is
  // being set up.
  BattleManager::OnBattleCreated.Add(this, [&](BattleManager& battle) {
    battle.OnWorldStateChangedEvent.Add(this, [&](WorldStateType state) { steps.push_back(EnumText(state)); });
    battle.OnPlayerInited.Add(this, [&](IBattlePlayer& player) {
      // Only the invented actors are recorded, so the real fighters do not disturb the expected
      // list.
      if (player.ActorID() >= 50) steps.push_back(player.ActorID().ToString());
    });
    battle.OnBattleIsReadyToPlayEvent.Add(this, [&] { steps.push_back("ready"); });
  });
  Begin();
  // Play comes from the game state. The held Load follows, although it was sent last, then the two
  // held players, and only then is the battle ready.
  EXPECT_THAT(steps, ElementsAre("Play", "Load", "50", "51", "ready"));
  ASSERT_TRUE(Battle().GetPlayer(50));
  EXPECT_TRUE(Battle().GetPlayer(50)->IsDead());
  EXPECT_FALSE(Battle().GetPlayer(51));
  // In the Load state the client declines to send a move. After the Play event below the same call
  // succeeds.
  EXPECT_FALSE(Battle().Requests().SendMoveNew({}, {}, 0, 1));

  SendToClient(WorldStateEvent{{.StartTime = 0, .WorldState = WorldStateType::Play}});
  EXPECT_TRUE(Battle().Requests().SendMoveNew({}, {}, 0, 1));
  // A second game state must be refused with an error and must leave the players as they are.
  SendToClient(GameStateRequestEvent{});
  EXPECT_THAT(Errors(), ElementsAre(HasSubstr("Double game state received!")));
  // The client, his enemy and actor 50 remain; actor 51 has left.
  EXPECT_EQ(Battle().BattlePlayers().size(), 3u);
}

TEST_F(WholeBattle, DamagedAndSenselessMessagesNeverCostTheBattle) {
  Begin();
  SpawnMe();
  Spawn(Enemy());
  const uint8_t me = Me().ActorID(), him = Enemy().Room().actor, nobody = 77;
  // Builds a hit of 10 damage on the given actor. If the client took a faulty shot as valid, his
  // health would fall below the maximum and the check in the loop would notice.
  const auto hit = [](uint8_t actor) {
    return std::vector<ShotTarget>{{.TargetID = actor, .TargetType = ShotTargetType::PLAYER, .HealthDamage = 10}};
  };
  // The messages name unknown actors, slots out of range, missing data or the player's own
  // departure. A target of me + 256 would become `me` again if it were cut to eight bits, and
  // would kill him. The last two are built by hand from a raw code and a single parameter.
  const EventData senseless[] = {
      MessageOf(ShotEvent{.ActorNr = nobody, .Targets = hit(me)}),
      MessageOf(ShotEvent{.ActorNr = him, .WpnSlotIndex = 200, .Targets = hit(me)}),
      MessageOf(ShotEvent{.ActorNr = him, .Targets = hit(nobody)}),
      MessageOf(KillPlayerEvent{.ActorNr = nobody, .TargetID = me}),
      MessageOf(KillPlayerEvent{.ActorNr = him, .TargetID = me + 256}),
      MessageOf(KillPlayerEvent{.ActorNr = him}),
      MessageOf(SpawnEvent{nobody, SpawnDC{}}),
      MessageOf(SwitchWeaponEvent{.ActorID = him, .WpnSlotIndexToSelect = 200}),
      MessageOf(SpecialShotEvent{me, 200}),
      MessageOf(ImpactEvent{.TargetId = him, .ImpactType = 250}),
      MessageOf(PickWeaponEvent{.ActorID = me}),
      MessageOf(PlayerDataReadyEvent{{}, nobody}),
      MessageOf(PlayerDataReadyEvent{{.ActorInfo = PlayerInfoDataContract{}}, me}),
      MessageOf(ActorLeaveEvent{me}),
      MessageOf(ActivateBoosterEvent{nobody}),
      MessageOf(WorldStateEvent{}),
      {.code = static_cast<uint8_t>(EventCode::Shot), .parameters = {{245, "text"}}},
      {.code = static_cast<uint8_t>(EventCode::Snapshot), .parameters = {{0, 5}}},
  };
  for (const EventData& event : senseless) {
    MyClient().Send(event);
    Run(0.1f);
    // One message may log at most one error. Reading the errors empties the list, so the limit
    // applies to each message anew. The pointer difference is the index of the message and names
    // it when a check fails.
    EXPECT_LE(Errors().size(), 1u) << &event - senseless;
    // Stops at the first message that does harm, since later ones would be judged on a battle that
    // is already damaged.
    ASSERT_TRUE(Battle().IsPlayed() && !Me().IsDead() && Me().Health() == Me().MaxHealth()) << &event - senseless;
  }
  // A normal kill at the end shows that the battle still works and not merely that it is still
  // open.
  ShootDown(BodyOf(Enemy()));
  EXPECT_EQ(ScoreOf(Me()).Kills, 1);
}

TEST_F(WholeBattle, AKillBooksItsRewardsAndMarksForWhomTheyConcern) {
  Begin(3);
  const uint8_t me = Me().ActorID(), foe = Enemy().Room().actor, other = Enemy(1).Room().actor;
  const uint8_t ally = Ally().Room().actor;
  // Each role gets a different reward: `earned` for the killer, KillX2 for the victim and
  // KillFirstBlood for the assistant. The returned rewards thus reveal in which role the client
  // booked the kill for its own player.
  const auto kill = [&](uint8_t killer, uint8_t victim, RewardType earned, std::optional<int> assistant = {}) {
    // The list keeps growing during the battle, so its old size marks where the rewards of this
    // kill begin.
    const size_t before = Battle().AllReceivedRewards().size();
    SendToClient(KillPlayerEvent{.ActorNr = killer,
                                 .AssistActorID = assistant,
                                 .KillType = {static_cast<uint8_t>(earned)},
                                 .DeadType = {static_cast<uint8_t>(RewardType::KillX2)},
                                 .AssistType = {static_cast<uint8_t>(RewardType::KillFirstBlood)},
                                 .TargetID = victim,
                                 .KillerType = KillerType::Weapon});
    return std::vector(Battle().AllReceivedRewards().begin() + before, Battle().AllReceivedRewards().end());
  };
  using enum RewardType;
  EXPECT_THAT(kill(me, foe, KillDomination), ElementsAre(KillDomination));
  // Dominating someone marks him as a victim. When he dominates in return, the mark turns into
  // Nemesis, and a revenge removes that as well.
  EXPECT_TRUE(ScoreOf(BodyOf(Enemy())).Victim);
  EXPECT_THAT(kill(foe, me, KillDomination), ElementsAre(KillX2));
  EXPECT_TRUE(ScoreOf(BodyOf(Enemy())).Nemesis && !ScoreOf(BodyOf(Enemy())).Victim);
  EXPECT_THAT(kill(me, foe, KillRevenge), ElementsAre(KillRevenge));
  EXPECT_FALSE(ScoreOf(BodyOf(Enemy())).Nemesis);
  // Whoever kills himself is booked as a victim only and earns nothing as a killer.
  EXPECT_THAT(kill(me, me, KillCabine), ElementsAre(KillX2));
  EXPECT_THAT(kill(ally, other, KillCabine, me), ElementsAre(KillFirstBlood));
  // The client's player has no part in this kill, so nothing is booked although the event carries
  // rewards for three roles.
  EXPECT_THAT(kill(other, ally, KillCabine, foe), IsEmpty());
  SendToClient(ResetPlayersScoresEvent{});
  EXPECT_THAT(Battle().AllReceivedRewards(), IsEmpty());
}

TEST_F(WholeBattle, AWeaponThatIsHandedOutIsInHandUntilDeath) {
  Begin();
  SpawnMe();
  Spawn(Enemy());
  const std::string own = MyWeapon().SystemName;
  LooseWeaponDC given{Enemy().Room().fighters.at(Enemy().Room().actor).kit.Weapons->front().second, 0, "SMG_Ferret"};
  // The second weapon stays in the arsenal when another is handed out, so this reference can be
  // read after the event. Its loaded rounds must then be the 3 from the interrupted reload.
  const BattleWeapon& pistol = *Me().WeaponController()->Item(1);
  for (const uint8_t actor : {static_cast<uint8_t>(Me().ActorID()), Enemy().Room().actor}) {
    SendToClient(PickWeaponEvent{.ActorID = actor,
                                 .WpnData = given.ToDictionary(),
                                 .InterruptedReloadingWpnData = WeaponAmmoData{pistol.WeaponID, 3, 5},
                                 .LoadedAmmo = 7,
                                 .ReservedAmmo = 9});
  }
  Run(1);
  EXPECT_EQ(pistol.LoadedAmmo, 3) << "he was reloading it";
  // Checks the weapon as its owner sees it and as it is seen on another fighter, since both must
  // have a visible model and the 7 rounds that were sent.
  for (const BattleWeapon* held : {&MyWeapon(), BodyOf(Enemy()).WeaponController()->CurrentWeapon()}) {
    EXPECT_EQ(held->SystemName, "SMG_Ferret");
    EXPECT_EQ(held->LoadedAmmo, 7);
    ASSERT_TRUE(held->WeaponView());
    EXPECT_TRUE(held->WeaponView()->Owner().IsActive());
  }
  LetKill(Enemy(), Me());
  Run(6);
  // The player may have come back by himself during the six seconds, so a spawn is asked for only
  // if he is still dead.
  if (Me().IsDead()) SpawnMe();
  EXPECT_EQ(MyWeapon().SystemName, own);
  EXPECT_THAT(Errors(), IsEmpty());
}

TEST_F(WholeBattle, OnlyALivingFighterIsReportedInTheEnemysBase) {
  Begin();
  int reports = 0;
  Intercept(OperationCode::ClientCheat, [&](ServerClient&) { ++reports; });
  // The player has not spawned yet, so this entry must not be reported. SpawnMe then lets time
  // pass, in which a wrongly sent report would have reached the counter.
  BaseEnterTrigger::OnEntered(3);
  SpawnMe();
  EXPECT_EQ(reports, 0);
  BaseEnterTrigger::OnEntered(3);
  Run(0.1f);
  EXPECT_EQ(reports, 1);
}

}  // namespace

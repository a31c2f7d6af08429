/*
 * Plays battles of the different modes and checks the rules twice: in the server's own objects and
 * in what clients would conclude from the events alone. Begin sets up a battle, then SpawnAll,
 * KillWith, Ask and Pass drive it. The fixture receives what the fight sends and hands it to Hear,
 * which decodes it into the Screen of each client that it reaches. What a newcomer would be told
 * is read through Everything and Joining instead. Actors count from 1, and in modes with teams the
 * odd ones start as Swat and the even ones as Terror, which the tests rely on when they name
 * actors by number.
 */
#include "backend/battle/modes/ModeTuning.h"
#include "game/net/battle/modes/BuyRoundEvents.h"
#include "game/net/battle/modes/ControlPointEvents.h"
#include "game/net/battle/modes/DeadlineRushEvents.h"
#include "game/net/battle/modes/ModeRequests.h"
#include "game/net/battle/modes/ModeStates.h"
#include "tests/game/Support.h"
#include "tests/game/backend/fight/ServerFightTest.h"

using namespace engine;
using namespace battle;
using testing::ElementsAre;

namespace {

// A small model of a client: its state after all events that it has received.
struct Screen {
  // Keeps the whole history, because one test compares the order of the states and not just the
  // latest one.
  std::vector<GameModeState> states;
  // Counts the EquipmentChoosing states heard, not the Round states, so it goes up before a round
  // begins.
  int round = 0, money = 0;
  std::optional<BattleTeam> winner;
  std::map<int, int> points;
  std::map<BattleTeam, int> teamPoints;
  std::map<uint8_t, uint8_t> coins;  // owner by coin; 0: nobody
  std::map<uint8_t, int> weapons;    // the last weapon that each fighter was given
  // Set only when a CS_BOMB_FAST round starts, where the bomb is already in place.
  Vec3 bomb;
  // Whoever had the bomb when the round started. Later drops and pickups do not change it.
  std::optional<uint8_t> bearer;
  int16_t kit = 0;  // unit id of the defuse kit that was dropped last
  std::set<uint8_t> rushing;
  std::map<uint8_t, std::pair<ControlPointState, BattleTeam>> held;
};

// Battles of all modes, with a Screen for each fighter.
class Modes : public ServerFightTest {
 protected:
  static constexpr int kRoundsInHalf = 5;
  static constexpr BattleTeam kSwat = BattleTeam::Swat, kTerror = BattleTeam::Terror;

  // Starts a battle with `perSide` fighters in each team, or twice as many in modes without teams.
  void Begin(GameModeType mode, int perSide = 1, int warmupMSec = 0) {
    this->mode = mode;
    const bool areTeams = GameModeFacts::Of(mode).sides == GameModeFacts::Sides::Teams;
    // Looks the place up at the time of the spawn, so a test may fill or clear places after Begin.
    // Without an entry it returns nullopt and names no place of its own.
    settings.spawnPlace = [this](int user) -> std::optional<SpawnTransform> {
      if (!places.contains(user)) return std::nullopt;
      return SpawnTransform{places[user].x, places[user].y, places[user].z};
    };
    const RoomProperties room{
        .GameMode = mode,
        .FragLimit = GameModeFacts::Of(mode).limit,
        .MapSystemName = "Harbor",
        .MaxPlayers = 10,
        .GameParam = GameParameterDataContract{.RESPAWN_SHIELD = 4, .RESPAWN_SHIELD_DEATHMATCH = 2}};
    // Replaces the fight of an earlier Begin, so one test can play several battles. The length is
    // in milliseconds: 10 minutes become 600'000.
    fight.emplace(room, 60'000 * GameModeFacts::Of(mode).minutes, settings, *this, clock);
    fight->Begin();
    for (int index = 0; index < 2 * perSide; ++index) {
      Join(!areTeams ? BattleTeam::None : index % 2 == 0 ? kSwat : kTerror, kSky + Vec3{0, 0, 5.f * index});
      // Starts this client's view afresh, without anything heard before this point. Entries with
      // higher actor numbers from an earlier battle stay, so a test with latecomers has to clear
      // the map itself.
      screens[static_cast<uint8_t>(index + 1)] = {};
    }
    fight->Rules().Open(warmupMSec);
    // The rules learn that every client has received its game state. A test that lets somebody
    // join later has to do the same for him.
    for (Fighter& fighter : fight->Fighters()) fight->Rules().OnGameStateSent(fighter);
  }
  Fighter& F(uint8_t actor) { return *fight->Find(actor); }
  // The state as actor 1 knows it from events, which is None until he has heard the first one.
  GameModeState State() const {
    return screens.at(1).states.empty() ? GameModeState::None : screens.at(1).states.back();
  }
  // Lets time pass in steps of 50 ms until actor 1 hears of the state, the battle is over or the
  // time is used up. If the state is already current, it returns at once and no time passes. A
  // limit of 100 therefore allows two steps.
  bool Await(GameModeState state, int milliseconds = 200'000) {
    for (; milliseconds > 0 && State() != state && !fight->Rules().IsOver(); milliseconds -= 50) Pass(50);
    return State() == state;
  }
  void SpawnAll() {
    for (Fighter& fighter : fight->Fighters()) {
      // Fighters who are still alive are skipped, so this can be called at any time to bring back
      // just the dead.
      if (!fighter.life) Send(fighter, SpawnRequest{.BotActorID = fighter.BotNumber()});
    }
  }
  // Reports the death directly to the fight, so nobody has to aim or fire. The weapon and its type
  // are what the modes judge the kill by.
  void KillWith(uint8_t killer, uint8_t victim, int weapon = kBadger, WeaponType type = WeaponType::MACHINE_GUN) {
    fight->Kill(F(victim), {.attacker = killer, .type = KillerType::Weapon, .weaponType = type, .weapon = weapon});
  }
  // Reads the newest answer as a Response. Use it only for requests that the server answers,
  // because otherwise the newest answer belongs to an earlier request. The caller must also name
  // the response type that fits the request.
  template <class Response, class Request>
  Response Ask(uint8_t actor, const Request& request) {
    Send(F(actor), request);
    return ReadRecord<Response>(answers.back().parameters);
  }

  void SendToAll(const EventData& event, Delivery delivery) override {
    ServerFightTest::SendToAll(event, delivery);
    for (auto& [actor, screen] : screens) Hear(actor, screen, event);
  }
  void SendToOthers(uint8_t client, const EventData& event, Delivery delivery) override {
    ServerFightTest::SendToOthers(client, event, delivery);
    for (auto& [actor, screen] : screens) {
      // The client left out learns the result from the answer to his own request, so his Screen
      // does not show it. Tests that follow a coin therefore look at somebody else's Screen.
      if (actor != client) Hear(actor, screen, event);
    }
  }
  void SendTo(uint8_t client, const EventData& event) override {
    ServerFightTest::SendTo(client, event);
    // Indexing the map without this check would create a Screen for a latecomer before the test
    // has set one up for him.
    if (screens.contains(client)) Hear(client, screens[client], event);
  }
  void Hear(uint8_t me, Screen& screen, const EventData& event);
  void HearUnique(uint8_t me, Screen& screen, const BaseGameModeUniqueEvent& event);
  // Begins a new movement history at the place instead of moving there, so the server sees neither
  // a jump nor a path. The fighter must be alive.
  void PutTo(uint8_t actor, const Vec3& place) { F(actor).life->moveHistory.Begin(place, 5, fight->Now()); }
  PickCoinResponse TakeCoin(uint8_t actor, uint8_t coin) {
    // Stands the actor 1.02 below the coin, so that the distance is no reason to refuse him.
    PutTo(actor, CoinPosition(coin) - Vec3{0, 1.02f, 0});
    return Ask<PickCoinResponse>(actor, PickCoinRequest{.CoinID = coin});
  }
  // The latest position at which the coin was created or dropped.
  Vec3 CoinPosition(uint8_t coin) const {
    // Goes through the sent events from the oldest to the newest and lets later ones overwrite
    // earlier ones. After sent has been cleared, a coin is known again only once a new event
    // mentions it. Until then the result is a default Vec3.
    Vec3 place;
    for (const EventData& event : sent) {
      if (EventCode{event.code} != EventCode::GameModeUniqueEvent) continue;
      const auto unique = BaseGameModeUniqueEvent::Deserialize(event.parameters);
      const auto* created = dynamic_cast<const CoinCreatedEvent*>(unique.get());
      const auto* dropped = dynamic_cast<const DropCoinsEvent*>(unique.get());
      if (created && created->Coin->ID == coin) place = created->Coin->Position;
      if (dropped && dropped->CoinsDropPositions.contains(coin)) place = dropped->CoinsDropPositions.at(coin);
    }
    return place;
  }
  CS_ModeActionResult Buy(uint8_t actor, CS_ModeShopItemType group, uint8_t index) {
    const CS_BuyGameModeShopItemRequest request{.ShopItemType = group, .ItemIndex = index};
    return Ask<CS_BuyGameModeShopItemResponse>(actor, request).Result;
  }
  // Returns the game state that a player who joins now would receive. Joining() returns only the mode's part of it.
  GameStateRequestEvent Everything() const {
    GameStateRequestEvent state;
    // The second argument is the fighter for whom the state is meant. The test of the open battle
    // passes one to read his money.
    fight->FillState(state, nullptr);
    return state;
  }
  // The data does not say which record it holds, so the caller must name the one of the current
  // mode. CONTROL_POINTS, for example, has a record of its own.
  template <class Record>
  Record Joining() const {
    return ReadRecord<Record>(Everything().GameModeData.GameModeStateData);
  }
  // Returns the last GameModeUniqueEvent of this type that was sent. Nullopt if there was none.
  template <class Event>
  std::optional<Event> Last() const {
    std::optional<Event> last;
    for (const EventData& event : sent) {
      if (EventCode{event.code} != EventCode::GameModeUniqueEvent) continue;
      const auto unique = BaseGameModeUniqueEvent::Deserialize(event.parameters);
      // Copies the event, because the decoded object is gone at the end of each pass through the
      // loop.
      if (const auto* one = dynamic_cast<const Event*>(unique.get())) last = *one;
    }
    return last;
  }
  // Lets actor 1 do something that helps him to win.
  void Act();

  GameModeType mode = GameModeType::NONE;
  std::map<uint8_t, Screen> screens;

 private:
  int CostOf(CS_ModeShopItemType group, uint8_t index) const {
    for (const auto& [type, items] : backend::ModeTuning::GoodsOf(mode).Shop) {
      if (type == group)
        return std::ranges::find(items, index, &GameModeConfigs::InGameShopConfig::ShopItemData::Index)->Cost;
    }
    return 0;
  }
};

// Applies one event to the view of client `me`, using nothing but the event and the tuning tables.
// Any difference from the server's own count then means that an event was missing, doubled or
// wrong.
void Modes::Hear(uint8_t me, Screen& screen, const EventData& event) {
  const Dictionary& parameters = event.parameters;
  // Adds the money for a list of rewards if they went to this client. An empty actor, such as a
  // kill without an assistant, never equals `me` and earns nothing.
  const auto earn = [&](std::optional<int> actor, const auto& rewards) {
    if (actor != me) return;
    for (const auto reward : rewards) {
      screen.money += static_cast<int>(backend::ModeTuning::RewardsOf(mode).at(RewardType{reward}).GMMoney);
    }
  };
  const auto enter = [&](GameModeState state) { screen.states.push_back(state); };
  switch (EventCode{event.code}) {
    case EventCode::GameMode_EquipmentChoosing:
      // The count before the increment is 0 in the first round and 5 in the sixth, so both halves
      // of CS_BOMB begin with 1000. The increment stands first in the condition so that rounds are
      // counted in every mode.
      if (screen.round++ % kRoundsInHalf == 0 && mode == GameModeType::CS_BOMB) screen.money = 1000;
      return enter(GameModeState::EquipmentChoosing);
    case EventCode::GameMode_Warmup:
      return enter(GameModeState::Warmup);
    case EventCode::GameMode_Round: {
      const auto round = StartRoundStateEvent::Deserialize(parameters);
      if (const auto* bomb = dynamic_cast<const BombStartRoundStateEvent*>(round.get())) {
        screen.bearer = bomb->BombBearerActorID;
      }
      if (const auto* placed = dynamic_cast<const CS_BombFastStartRoundStateEvent*>(round.get())) {
        screen.bomb = placed->BombBattleUnitData->Position.value();
      }
      return enter(GameModeState::Round);
    }
    case EventCode::GameMode_EndRound: {
      const auto end = StartEndRoundStateEvent::Deserialize(parameters);
      const auto* won = dynamic_cast<const WonRoundStateEvent*>(end.get());
      // The winner is in WonRoundStateEvent if the event is of that type, otherwise in the field
      // of the general event.
      screen.winner = won ? won->RoundWinnerTeam : end->RoundWinnerTeam_OLD;
      return enter(GameModeState::EndRound);
    }
    case EventCode::GameMode_TeamSwapping:
      return enter(GameModeState::TeamSwapping);
    case EventCode::ResetPlayersScores:
      // Only the money is reset here. Points arrive separately with UpdateScore.
      screen.money = 0;
      return;
    case EventCode::KillPlayer: {
      const auto kill = Decode<KillPlayerEvent>(parameters);
      // One death can pay three people: the killer, the victim and the assistant. Each client
      // picks out the part that concerns him.
      earn(kill.ActorNr, kill.KillType);
      earn(kill.TargetID, kill.DeadType);
      return earn(kill.AssistActorID, kill.AssistType);
    }
    case EventCode::ApplyRewards:
      return earn(me, Decode<ApplyRewardsEvent>(parameters).RewardsTypes);
    case EventCode::UpdateScore: {
      const auto scores = Decode<UpdateScoreEvent>(parameters);
      // Rows are merged into what is known, so players missing from the event keep their points.
      // Team scores are replaced as a whole.
      for (const auto& [actor, row] : scores.PlayerScores) screen.points[actor] = row.Points;
      if (scores.TeamScores) screen.teamPoints = scores.TeamScores->Scores;
      return;
    }
    case EventCode::PickWeapon: {
      const auto pick = Decode<PickWeaponEvent>(parameters);
      screen.weapons[pick.ActorID] = LooseWeaponDC::From(pick.WpnData).WeaponID;
      return;
    }
    case EventCode::GameModeUniqueEvent:
      // The decoded event lives until HearUnique returns, so that method must copy whatever it
      // wants to keep.
      return HearUnique(me, screen, *BaseGameModeUniqueEvent::Deserialize(parameters));
    default:
      return;
  }
}

void Modes::HearUnique(uint8_t me, Screen& screen, const BaseGameModeUniqueEvent& event) {
  // Everybody hears of a purchase, but only the buyer's own money goes down.
  if (const auto* bought = dynamic_cast<const CS_BuyGameModeShopItemEvent*>(&event); bought && bought->ActorID == me) {
    screen.money -= CostOf(bought->ShopItemType, bought->ItemIndex);
  }
  if (const auto* created = dynamic_cast<const CoinCreatedEvent*>(&event)) screen.coins[created->Coin->ID] = 0;
  if (const auto* picked = dynamic_cast<const CoinPickedEvent*>(&event)) {
    screen.coins[picked->CoinID] = picked->CoinOwnerActorID;
  }
  if (const auto* drop = dynamic_cast<const DropCoinsEvent*>(&event)) {
    for (const auto& [coin, place] : drop->CoinsDropPositions) screen.coins[coin] = 0;
  }
  if (const auto* kit = dynamic_cast<const CS_DropDefuseKitEvent*>(&event)) screen.kit = kit->DefuseKitBattleUnitID;
  if (const auto* rush = dynamic_cast<const UpdatePlayerRushStateEvent*>(&event)) {
    // A finishing time means that the rush is on, and no time means that it has ended. The casts
    // to void give both branches the same type, since insert and erase return different ones.
    rush->WhenRushingWillFinish ? void(screen.rushing.insert(rush->ActorID))
                                : void(screen.rushing.erase(rush->ActorID));
  }
  if (const auto* point = dynamic_cast<const PointStateEvent*>(&event)) {
    screen.held[point->PointIndex] = {point->PointState, point->PointOwnerTeam};
  }
}

// Does one thing per call that brings actor 1 closer to victory: he collects the free coins, tries
// to defuse the bomb, or kills one living enemy. If he is dead or no enemy is alive, the last case
// does nothing.
void Modes::Act() {
  if (mode == GameModeType::MONEY_BAG) {
    // Looks at the Screen of actor 2, because actor 1 gets answers instead of events for his own
    // coins. The loop runs over a copy, since each coin taken changes the original.
    for (const auto& [coin, owner] : std::map(screens[2].coins)) {
      if (owner == 0) EXPECT_TRUE(TakeCoin(1, coin).IsSuccessful());
    }
    return;
  }
  if (mode == GameModeType::CS_BOMB_FAST && F(1).team == kSwat && F(1).life) {
    PutTo(1, screens[1].bomb);
    // Neither answer is checked. The long test calls Act every second, so an attempt that comes to
    // nothing is repeated.
    Ask<StartBombDefusingResponse>(1, StartBombDefusingRequest{});
    Ask<FinishBombDefusingResponse>(1, FinishBombDefusingRequest{});
    return;
  }
  for (Fighter& fighter : fight->Fighters()) {
    if (F(1).life && fighter.life && fight->Rules().AreEnemies(F(1), fighter)) {
      // Uses the weapon in his hand, because a gun game counts only kills with the weapon of the
      // current step.
      return KillWith(1, fighter.actor, F(1).life->arsenal.InHand().stats.sent.WeaponID);
    }
  }
}

// The states of a battle in their order, until they repeat.
std::vector<GameModeState> StatesOf(GameModeType mode) {
  using enum GameModeState;
  using enum GameModeType;
  switch (mode) {
    case MONEY_BAG:
      // Ends here because the way on from EndRound depends on the players: a death in the
      // countdown leads back to Round, as a test below shows.
      return {Warmup, EquipmentChoosing, Round, EndRound};
    case CS_TEAM_DEATHMATCH:
    case CS_DEATHMATCH:
      // The open battles have no time for choosing equipment before the fight.
      return {Warmup, Round};
    case PICK_WEAPON:
    case BOMB:
    case CS_BOMB:
    case CS_BOMB_FAST:
      // Lists the second round as well, to show that the cycle starts again with
      // EquipmentChoosing.
      return {Warmup, EquipmentChoosing, Round, EndRound, EquipmentChoosing, Round};
    default:
      return {Warmup, EquipmentChoosing, Round};
  }
}

}  // namespace

// A player joins in each state and must get it in the game state. All clients must count the same scores and money as
// the server.
TEST_F(Modes, EachGoesFromItsFirstStateToItsResult) {
  for (const GameModeType type : PlayedModes()) {
    const std::vector<GameModeState> states = StatesOf(type);
    SCOPED_TRACE(EnumName(type));
    // Latecomers, places and events of the previous mode must not leak into this one.
    screens.clear();
    places.clear();
    sent.clear();
    Begin(type, 2, 2000);
    // Actor 1 takes this point simply by standing on it, in addition to the kills that Act gives
    // him.
    if (type == GameModeType::CONTROL_POINTS) places[1] = fight->Places()->ControlPoints.at(1).Position;
    size_t seen = 0;
    // An hour of battle time is the limit, so a mode that never ends fails at IsOver below instead
    // of hanging.
    for (int seconds = 0; seconds < 3600 && !fight->Rules().IsOver(); ++seconds) {
      // True once for each newly heard state, and only for as many states as the list has, because
      // seen goes up only if the first half is true. The longest lists have six states, so four
      // starters and six latecomers just fill the room of ten.
      if (const auto& heard = screens[1].states; heard.size() > seen && seen++ < states.size()) {
        const Fighter& late = Join(fight->Rules().ChooseTeam(1).value(), kSky);
        EXPECT_EQ(type == GameModeType::CONTROL_POINTS ? Joining<ControlPointsModeStateDataDC>().CurrentGameModeState
                                                       : Joining<ModeStateDataDC>().CurrentGameModeState,
                  heard.back());
        fight->Rules().OnGameStateSent(F(late.actor));
        // He has not heard the earlier rounds, so he takes over the count from actor 1. Otherwise
        // his money would be reset in the wrong round.
        screens[late.actor] = {.round = screens[1].round};
      }
      SpawnAll();
      if (!fight->Rules().IsWarmingUp()) Act();
      Pass(1000);
      for (const Fighter& fighter : fight->Fighters()) {
        // Compared every second and not just at the end, so a failure names the moment at which
        // client and server parted.
        EXPECT_EQ(screens[fighter.actor].money, fighter.money) << seconds << " " << int{fighter.actor};
        if (fighter.actor <= 4) EXPECT_EQ(screens[2].points[fighter.actor], fighter.Points());
      }
      if (!fight->teamScores.empty()) EXPECT_EQ(screens[2].teamPoints, fight->teamScores);
      // A wrong sum would be reported again for every following second, so the test stops at the
      // first one.
      if (HasFailure()) return;
    }
    const auto& heard = screens[1].states;
    // Compares only the listed beginning, since the rounds go on repeating. The minimum prevents
    // reading past the end if the battle heard fewer states.
    EXPECT_EQ(std::vector(heard.begin(), heard.begin() + std::min(heard.size(), states.size())), states);
    EXPECT_TRUE(fight->Rules().IsOver());
    EXPECT_TRUE(fight->Rules().OutcomeFor(F(1)).hasWon);
    EXPECT_FALSE(fight->Rules().OutcomeFor(F(2)).hasWon);
  }
}

// The clients' scoreboards show it like this, because they keep the order of players with equal points.
TEST_F(Modes, OfTwoWithEqualPointsTheOneWhoHadThemFirstIsAhead) {
  Begin(GameModeType::DEATHMATCH);
  ASSERT_TRUE(Await(GameModeState::Round));
  // Actor 2 scores first and actor 1 draws level afterwards. The time between the two kills lets
  // the scores settle in that order.
  for (const auto& [killer, victim] : {std::pair<uint8_t, uint8_t>{2, 1}, {1, 2}}) {
    SpawnAll();
    KillWith(killer, victim);
    Pass(50);
  }
  ASSERT_EQ(F(1).Points(), F(2).Points());
  EXPECT_TRUE(fight->Rules().OutcomeFor(F(2)).hasWon);
  EXPECT_TRUE(fight->Rules().OutcomeFor(F(1)).hasLost);
  fight->End();
  // The quests must see the same order as the scoreboard: despite equal points, actor 1 is
  // recorded with a defeat and second place.
  const PlayerAction second{.Type = QuestType::GameMode,
                            .GameMode = GameModeType::DEATHMATCH,
                            .GameType = QuestGameType::Lose,
                            .PlaceInTeam = 2};
  EXPECT_TRUE(F(1).ledger.actions.contains(second.Code()));
}

// Clients can store a kit with an empty slot. A fighter without any weapon would crash the server.
TEST_F(Modes, WhoseKitHasNoBladeGetsOneForABattleWithKnives) {
  Begin(GameModeType::DEATHMATCH_KNIVES);
  F(1).dossier.ownedGear.kits.at(1).weapons.at(kBladeSlot) = 0;
  ASSERT_TRUE(Await(GameModeState::Round));
  SpawnAll();
  // The knife battle leaves him the blade and none of the other weapons from his kit.
  ASSERT_EQ(F(1).life->arsenal.Weapons().size(), 1u);
  EXPECT_TRUE(F(1).life->arsenal.WithID(kFang));
}

TEST_F(Modes, AGunGameGoesUpTheLadderAndItsTopWins) {
  Begin(GameModeType::GUN_GAME);
  ASSERT_TRUE(Await(GameModeState::Round));
  const auto ladder = backend::ModeTuning::Read<GameModeConfigs::GunGameModeConfig>(mode);
  for (size_t step = 0; step < ladder.WeaponsIDs.size(); ++step) {
    for (int kill = 0; kill < ladder.KillsToChangeWeapon[step]; ++kill) {
      SpawnAll();
      EXPECT_TRUE(F(1).life->arsenal.WithID(ladder.WeaponsIDs[step])) << step;
      // A kill with a weapon that is not his current step must not count. If it did, he would
      // reach the next step one kill too early and the check of his weapon would fail.
      KillWith(1, 2, 999);
      SpawnAll();
      KillWith(1, 2, ladder.WeaponsIDs[step]);
      Pass(50);
      // Whoever picked up a victim's weapon would lose his own, and his kills would no longer count.
      EXPECT_TRUE(fight->GetDroppedWeapons().State().DroppedWeaponsData.Empty());
      // Each step is worth 100 points and each kill within it one more: the first kill on the
      // third step gives 201. The last kill of a step is left out, because it moves him to the
      // next one.
      if (kill + 1 < ladder.KillsToChangeWeapon[step]) EXPECT_EQ(screens[2].points[1], 100 * step + kill + 1);
    }
  }
  EXPECT_TRUE(fight->Rules().IsOver());
  EXPECT_TRUE(fight->Rules().OutcomeFor(F(1)).hasWon);
  F(2).ledger.Earn(RewardType::KillAssist);
  EXPECT_EQ(F(2).Points(), 0) << "an assist is no step";

  // The winner is the best also for goals, although somebody else has more points from rewards.
  F(2).ledger.stats.Points = F(1).ledger.stats.Points + 1;
  fight->End(true);
  const PlayerAction victory{.Type = QuestType::GameMode,
                             .GameMode = GameModeType::GUN_GAME,
                             .GameType = QuestGameType::Win,
                             .PlaceInTeam = 1};
  EXPECT_TRUE(F(1).ledger.actions.contains(victory.Code()));
}

TEST_F(Modes, ABladeInHisBackTakesAFighterDownAndANewcomerLearnsWhereAllStand) {
  Begin(GameModeType::GUN_GAME);
  ASSERT_TRUE(Await(GameModeState::Round));
  for (int kill = 0; kill < 4; ++kill) {
    SpawnAll();
    // Two kills with 130 and two with 120 finish the first two steps, so he should now hold 110.
    KillWith(1, 2, kill < 2 ? 130 : 120);
  }
  EXPECT_EQ(screens[2].weapons[1], 110);
  SpawnAll();
  // The weapon type is what matters here: a blade throws the victim back one step, from 110 to
  // 120.
  KillWith(2, 1, 410, WeaponType::ONE_HANDED_COLD_ARMS);
  EXPECT_EQ(screens[1].weapons[1], 120);
  SpawnAll();
  EXPECT_TRUE(F(1).life->arsenal.WithID(120));

  // Steps count from 0, so 120 is step 1. The newcomer below starts at the bottom with 130,
  // whatever the others have reached.
  EXPECT_EQ(Joining<GunGameModeStateDataDC>().WeaponIndices.at(1), 1);
  Fighter& late = Join(BattleTeam::None, kSky);
  Send(late, SpawnRequest{});
  EXPECT_TRUE(late.life->arsenal.WithID(130));
}

TEST_F(Modes, APointFallsBeforeItIsTakenAndPaysWhoeverHoldsIt) {
  Begin(GameModeType::CONTROL_POINTS, 2);
  ASSERT_TRUE(Await(GameModeState::Round));
  const Vec3 point = fight->Places()->ControlPoints.at(1).Position;
  places[1] = point;
  Pass(500);
  Send(F(1), SpawnRequest{});
  // The point needs about eight seconds: after 7.9 it is still being captured, after 8.1 it is
  // taken.
  Pass(7900);
  EXPECT_EQ(screens[2].held[1], std::pair(ControlPointState::Capture, kSwat));
  Pass(200);
  EXPECT_EQ(screens[2].held[1], std::pair(ControlPointState::Captured, kSwat));
  Pass(2000);
  EXPECT_EQ(screens[2].teamPoints[kSwat], 6);

  places[2] = places[4] = point;
  Send(F(2), SpawnRequest{});
  // With one fighter of each team on the point nothing may change, however long they stand there.
  Pass(3000);
  EXPECT_EQ(screens[1].held[1], std::pair(ControlPointState::Captured, kSwat)) << "it is contested";
  fight->Kill(F(1), {});
  Send(F(4), SpawnRequest{});
  // Two of Terror are now alone on it. The point first loses its old owner and then goes over to
  // them, so by now it is no more than half taken.
  Pass(6100);
  EXPECT_EQ(screens[1].held[1], std::pair(ControlPointState::Capture, kTerror)) << "it fell first";
  fight->Kill(F(2), {});
  fight->Kill(F(4), {});
  // When nobody is left on the point, the unfinished capture lapses. The newcomer's state must
  // show that it belongs to no one.
  Pass(2000);

  const auto common = ReadRecord<PlacesCommonDataDC>(Everything().GameModeData.GameModeCommonData);
  EXPECT_EQ(common.Places.at(1).Position, point);
  const auto now = Joining<ControlPointsModeStateDataDC>();
  EXPECT_EQ(std::tuple(now.CurrentGameModeState, now.ControlPointsState.at(1).CurrentState),
            std::tuple(GameModeState::Round, ControlPointState::None));
}

TEST_F(Modes, ARushDoublesAndKillsWhoeverStopsKilling) {
  Begin(GameModeType::DEADLINE_RUSH);
  ASSERT_TRUE(Await(GameModeState::Round));
  for (int kill = 0; kill < 3; ++kill) {
    SpawnAll();
    // The first kill pays 50 and starts the rush, and the next two pay double.
    KillWith(1, 2);
  }
  Pass(50);
  EXPECT_EQ(screens[2].teamPoints[kSwat], 50 + 100 + 100);
  EXPECT_THAT(screens[2].rushing, ElementsAre(1));
  // No time passed between the kills, so the last one is 25,150 ms ago after this line, and he
  // still lives. At 25,550 ms he must be dead.
  Pass(25'100);
  EXPECT_TRUE(F(1).life) << "a shot that he has fired in time may still arrive";
  Pass(400);
  EXPECT_FALSE(F(1).life);
  EXPECT_THAT(screens[2].rushing, ElementsAre());
}

TEST_F(Modes, ADeathInTheCountdownScattersTheCoinsAndTheRoundGoesOn) {
  Begin(GameModeType::MONEY_BAG);
  ASSERT_TRUE(Await(GameModeState::Round));
  SpawnAll();
  Pass(8100);
  ASSERT_THAT(screens[1].coins, ElementsAre(std::pair(1, 0)));
  EXPECT_FALSE(Ask<PickCoinResponse>(1, PickCoinRequest{.CoinID = 1}).IsSuccessful()) << "he is far away";
  EXPECT_TRUE(TakeCoin(1, 1).IsSuccessful());
  EXPECT_EQ(screens[2].coins[1], 1);
  EXPECT_EQ(screens[1].coins[1], 0) << "who has asked hears the answer alone";
  EXPECT_FALSE(TakeCoin(2, 1).IsSuccessful());
  for (uint8_t coin = 2; coin <= 10; ++coin) {
    Pass(8000);
    // One coin appears about every eight seconds. Actor 1 takes each at once, and the tenth starts
    // the countdown.
    EXPECT_TRUE(TakeCoin(1, coin).IsSuccessful());
  }
  ASSERT_TRUE(Await(GameModeState::EndRound, 100));
  EXPECT_EQ(std::tuple(screens[2].points[1], screens[2].teamPoints[kSwat]), std::tuple(10, 10));
  auto now = Joining<MoneyBagModeStateDataDC>();
  EXPECT_EQ(std::tuple(now.CandidateTeamForVictory, now.PickedCoinsOwners.size()), std::tuple(kSwat, 10u));

  Pass(5000);
  // Must be read before the kill, because the place is gone together with his life.
  const Vec3 grave = F(1).life->moveHistory.Place();
  KillWith(2, 1);
  const auto asked = Last<RequestCoinsDropPositionsEvent>();
  ASSERT_TRUE(asked);
  EXPECT_EQ(asked->CoinsCount, 10);
  // The client reports a single place for ten coins. Coin 7 must lie there too, so a short list
  // has to serve for the remaining coins.
  Send(F(1), CoinsDropPositionsRequest{.CoinsOwnerActorID = 1, .CoinsPositions = {grave + Vec3{1, 1, 0}}});
  EXPECT_EQ(CoinPosition(7), grave + Vec3(1, 1, 0));
  ASSERT_TRUE(Await(GameModeState::Round, 100));
  now = Joining<MoneyBagModeStateDataDC>();
  EXPECT_EQ(std::tuple(now.CurrentRound, now.FreeCoins.size()), std::tuple(2, 10u));
  // A request for a coin that arrives after the end of the battle is ignored. Whoever leaves then drops no coins.
  EXPECT_TRUE(TakeCoin(2, 1).IsSuccessful());
  fight->End();
  answers.clear();
  sent.clear();
  Send(F(1), PickCoinRequest{.CoinID = 1});
  EXPECT_TRUE(answers.empty());
  fight->Remove(2);
  EXPECT_FALSE(Last<DropCoinsEvent>());
}

TEST_F(Modes, NobodyTossesCoinsOrTheBombOutOfTheWorld) {
  Begin(GameModeType::MONEY_BAG);
  ASSERT_TRUE(Await(GameModeState::Round));
  SpawnAll();
  Pass(8100);
  EXPECT_TRUE(TakeCoin(1, 1).IsSuccessful());
  const Vec3 grave = F(1).life->moveHistory.Place();
  KillWith(2, 1);
  ASSERT_TRUE(Last<RequestCoinsDropPositionsEvent>());
  // The reported place lies 3 below the grave. The coin must end up above the height of the grave,
  // so the report may not be taken as it is.
  Send(F(1), CoinsDropPositionsRequest{.CoinsOwnerActorID = 1, .CoinsPositions = {grave + Vec3{1, -3, 0}}});
  EXPECT_GT(CoinPosition(1).y, grave.y);

  // If no client reports where the dead player's coins fell, the server spreads them along the path that he has run.
  SpawnAll();
  Pass(8000);
  EXPECT_TRUE(TakeCoin(1, 1).IsSuccessful() && TakeCoin(1, 2).IsSuccessful());
  PutTo(1, kSky);
  // Sixteen steps of 0.25 in 50 ms each, which is a run at 5 units per second and leaves a path
  // behind him.
  for (float metres = 0; metres < 4; metres += 0.25f) {
    Pass(50);
    MoveTo(F(1), kSky + Vec3{metres, 0, 0});
  }
  KillWith(2, 1);
  // No report is sent this time. The wait is long enough for the server to give up on it and
  // spread the coins itself.
  Pass(1100);
  EXPECT_GT(Distance(CoinPosition(1), CoinPosition(2)), 0.9f);

  // If the dead player stood still, the coins lie in a circle round him.
  SpawnAll();
  EXPECT_TRUE(TakeCoin(1, 1).IsSuccessful() && TakeCoin(1, 2).IsSuccessful());
  // PutTo starts a new history, so there is no path to spread the coins along.
  PutTo(1, {-3, 0, -7});  // an open square
  KillWith(2, 1);
  Pass(1100);
  EXPECT_GT(Distance(CoinPosition(1), CoinPosition(2)), 0.9f);

  Begin(GameModeType::BOMB);
  ASSERT_TRUE(Await(GameModeState::Round));
  SpawnAll();
  const uint8_t bearer = screens[1].bearer.value();
  const auto dropped = Ask<DropBombResponse>(
      bearer, DropBombRequest{.DropDirection = {F(bearer).life->moveHistory.Place(), {NAN, 0, 1e38f}}});
  ASSERT_TRUE(dropped.DropDirection);
  EXPECT_EQ(dropped.DropDirection->Rotation.Length(), 1);
}

TEST_F(Modes, ABombIsPlantedDefusedAndCarriedByTurns) {
  Begin(GameModeType::BOMB, 2);
  ASSERT_TRUE(Await(GameModeState::Round));
  const Vec3 site = fight->Places()->BombSites.at(0).Position;
  for (uint8_t actor = 1; actor <= 4; ++actor) places[actor] = site;
  const uint8_t bearer = screens[1].bearer.value();
  EXPECT_EQ(F(bearer).team, kTerror);
  SpawnAll();
  Pass(5000);

  const auto state = [&] { return Joining<BombModeStateDataDC>().CurrentBombState; };
  EXPECT_EQ(state(), BombState::Picked);
  const StartBombPlantingRequest start{.PlantingPointIndex = 0, .ClientTimestamp = clock.msec};
  EXPECT_EQ(Ask<StartBombPlantingResponse>(1, start).Result, BombModeActionResult::WrongTeam);
  EXPECT_EQ(Ask<StartBombPlantingResponse>(bearer, start).Result, BombModeActionResult::OK);
  EXPECT_EQ(state(), BombState::Planting);
  // Takes him 9 away and back again within 100 ms. He stands on the site again when the state is
  // checked, so the attempt must have ended when he left and must not resume on his return.
  const auto takeAWalk = [&](uint8_t actor) {
    for (const Vec3& place : {site + Vec3{9, 0, 0}, site}) {
      F(actor).life->moveHistory.Begin(place, 6, fight->Now());
      Pass(50);
    }
  };
  takeAWalk(bearer);
  EXPECT_EQ(state(), BombState::Picked) << "he has left the site";
  EXPECT_EQ(Ask<StartBombPlantingResponse>(bearer, start).Result, BombModeActionResult::OK);
  const FinishBombPlantingRequest finish{.PlantingPointIndex = 0, .PlantingPosition = site};
  // Planting takes three seconds and none have passed yet, so finishing is refused. The attempt
  // itself goes on, because the same request succeeds after the wait.
  EXPECT_EQ(Ask<FinishBombPlantingResponse>(bearer, finish).Result, BombModeActionResult::OldRequest);
  Pass(3000);
  FinishBombPlantingRequest nowhere = finish;
  nowhere.PlantingPosition.y = NAN;  // no distance to it is too large
  EXPECT_EQ(Ask<FinishBombPlantingResponse>(bearer, nowhere).Result,
            BombModeActionResult::WrongDistanceFromPlantingPositionToPlantArea);
  const auto planted = Ask<FinishBombPlantingResponse>(bearer, finish);
  EXPECT_EQ(planted.WhenBombWillExplodeMSec, clock.After(35'000).msec);
  const auto joining = Joining<BombModeStateDataDC>();
  EXPECT_EQ(joining.CurrentBombState, BombState::Planted);
  EXPECT_EQ(ReadRecord<PlantedBombStateData>(joining.BombCurrentStateData).PlantedBombPosition, site);

  EXPECT_TRUE(Ask<StartBombDefusingResponse>(1, StartBombDefusingRequest{}).IsSuccessful());
  EXPECT_EQ(state(), BombState::Defusing);
  takeAWalk(1);
  EXPECT_EQ(state(), BombState::Planted);
  EXPECT_TRUE(Ask<StartBombDefusingResponse>(1, StartBombDefusingRequest{}).IsSuccessful());
  // The defuser is killed, and his teammate has to be able to start at once with the full six
  // seconds.
  KillWith(bearer, 1);
  EXPECT_TRUE(Ask<StartBombDefusingResponse>(3, StartBombDefusingRequest{}).IsSuccessful()) << "his death ends it";
  Pass(6000);
  EXPECT_TRUE(Ask<FinishBombDefusingResponse>(3, FinishBombDefusingRequest{}).IsSuccessful());
  Pass(50);
  EXPECT_EQ(state(), BombState::Defused);
  EXPECT_EQ(std::tuple(State(), screens[1].winner), std::tuple(GameModeState::EndRound, kSwat));
  // Winning the round with a defusal must not be counted as kills.
  EXPECT_EQ(F(3).ledger.stats.Kills, 0);

  ASSERT_TRUE(Await(GameModeState::Round));
  // The bomb goes round among Terror, so the other one of the two carries it now.
  EXPECT_NE(screens[1].bearer, bearer);
  SpawnAll();
  Pass(100'000);
  // The first point came from the defusal, the second from the round that ran out.
  EXPECT_EQ(screens[1].teamPoints[kSwat], 2) << "Terror has let the time pass";
}

// The client requests to finish when the time has passed, so the request arrives a little later.
TEST_F(Modes, ABombCanBePlantedAndDefusedAtTheLastMoment) {
  Begin(GameModeType::BOMB);
  ASSERT_TRUE(Await(GameModeState::Round));
  const Vec3 site = fight->Places()->BombSites.at(0).Position;
  places[1] = places[2] = site;
  SpawnAll();
  // Lets time pass until exactly this much is left. It asks for the end anew each time, because
  // planting the bomb replaces the end of the round with the explosion.
  const auto passUntilLast = [&](int milliseconds) { Pass(fight->Rules().EndsAt() - fight->Now() - milliseconds); };
  passUntilLast(3000);
  ASSERT_TRUE(Ask<StartBombPlantingResponse>(2, StartBombPlantingRequest{}).IsSuccessful());
  // He started with 3000 ms left and waits 3200, so his request to finish arrives 200 ms after the
  // round's time was up. The defusal below does the same with 6000 and 6200.
  Pass(3200);
  ASSERT_TRUE(Ask<FinishBombPlantingResponse>(2, FinishBombPlantingRequest{.PlantingPosition = site}).IsSuccessful());
  passUntilLast(6000);
  ASSERT_TRUE(Ask<StartBombDefusingResponse>(1, StartBombDefusingRequest{}).IsSuccessful());
  Pass(6200);
  EXPECT_TRUE(Ask<FinishBombDefusingResponse>(1, FinishBombDefusingRequest{}).IsSuccessful());
  Pass(50);
  EXPECT_EQ(screens[1].winner, kSwat);
}

// The first round begins before any client runs the bots.
TEST_F(Modes, ABotCarriesTheBombFromTheFirstRoundOn) {
  Begin(GameModeType::CS_BOMB, 1, 1000);
  // No client runs actor 2 now. He is the only one of Terror, so the bomb cannot go to anybody
  // else.
  F(2).clientActor = 0;
  ASSERT_TRUE(Await(GameModeState::EquipmentChoosing));
  EXPECT_EQ(Joining<BombModeStateDataDC>().CurrentBombState, BombState::Picked);
}

TEST_F(Modes, WhoeverIsAwayIsGivenNoBomb) {
  Begin(GameModeType::BOMB, 2);
  // This leaves actor 4 as the only one of Terror who can be given the bomb.
  F(2).isAway = true;
  ASSERT_TRUE(Await(GameModeState::Round));
  EXPECT_EQ(screens[1].bearer, 4);
}

TEST_F(Modes, TheSidesChangeAfterFiveRoundsAndTheSixthVictoryIsTheLast) {
  Begin(GameModeType::PICK_WEAPON, 2);
  for (int round = 1; round <= 6; ++round) {
    ASSERT_TRUE(Await(GameModeState::EquipmentChoosing));
    SpawnAll();
    // Works because sent is cleared in every round after the spawns, so just the four of this
    // round are counted.
    EXPECT_EQ(Sent<SpawnEvent>().size(), 4u);
    const auto weapons = fight->GetDroppedWeapons().State().DroppedWeaponsData;
    EXPECT_EQ(weapons.Size(), fight->Places()->WeaponPlaces.size());
    ASSERT_TRUE(Await(GameModeState::Round));
    sent.clear();
    // One kill per call, so two calls take out both enemies and end the round.
    Act();
    Act();
    Pass(50);
    // The points move with the players when the sides change. Actor 1 has his five victories as
    // Terror then, and the sixth is added to them.
    EXPECT_EQ(screens[2].teamPoints[F(1).team], round);
    if (round != 5) continue;
    ASSERT_TRUE(Await(GameModeState::TeamSwapping));
    Pass(50);
    EXPECT_EQ(std::tuple(F(1).team, F(2).team), std::tuple(kTerror, kSwat));
    EXPECT_EQ(screens[2].teamPoints, (std::map<BattleTeam, int>{{kSwat, 0}, {kTerror, 5}}));
    EXPECT_EQ(Sent<ChangePlayerTeamEvent>().size(), 4u);
  }
  // With two halves of five rounds, the other side could reach four victories at most after the
  // sixth.
  Pass(8000);
  EXPECT_TRUE(fight->Rules().IsOver());
}

TEST_F(Modes, TheHelmetOfTheHeavyVestProtectsTheHeadUntilItsWearerDies) {
  constexpr uint8_t kHeavyVest = 1;
  Begin(GameModeType::CS_BOMB);
  places.clear();
  ASSERT_TRUE(Await(GameModeState::EquipmentChoosing));
  SpawnAll();
  const float before = F(1).gear.protection.head;
  EXPECT_EQ(Buy(1, CS_ModeShopItemType::EQUIPMENT, kHeavyVest), CS_ModeActionResult::OK);
  // A client takes armour without its points for damaged armour, which can be bought again.
  EXPECT_THAT(SentCodes(), testing::Contains(UpdatePlayerHealthEvent::Code));
  EXPECT_FLOAT_EQ(F(1).gear.protection.head, before + 0.1f);
  // In the first pass actor 1 survives the round and keeps the helmet. In the second he dies and
  // is back to the protection that he had before the purchase.
  for (const float expected : {before + 0.1f, before}) {
    ASSERT_TRUE(Await(GameModeState::Round));
    Pass(12'500);
    expected > before ? KillWith(1, 2) : KillWith(2, 1);
    ASSERT_TRUE(Await(GameModeState::EquipmentChoosing));
    SpawnAll();
    EXPECT_FLOAT_EQ(F(1).gear.protection.head, expected);
  }
}

TEST_F(Modes, WhoeverOutlivesARoundKeepsWhatHeHasBought) {
  using enum CS_ModeShopItemType;
  using enum CS_ModeActionResult;
  constexpr int kPistol = 320;
  constexpr uint8_t kDefuseKit = 5;
  Begin(GameModeType::CS_BOMB, 2);
  places.clear();
  ASSERT_TRUE(Await(GameModeState::EquipmentChoosing));
  SpawnAll();
  EXPECT_EQ(Buy(1, RIFLES, 0), NotEnoughMoney);
  EXPECT_EQ(Buy(1, EQUIPMENT, 0), OK);
  EXPECT_EQ(Buy(1, EQUIPMENT, 0), LightArmorIsFull);
  EXPECT_EQ(Buy(1, EQUIPMENT, 2), OK);
  EXPECT_EQ(Buy(3, PISTOLS, 0), OK);
  EXPECT_EQ(Buy(4, EQUIPMENT, 2), OK);
  EXPECT_EQ(F(4).life->arsenal.GrenadeInSlot(0)->left, 1);
  ASSERT_TRUE(Await(GameModeState::Round));
  Pass(12'500);
  EXPECT_EQ(Buy(4, PISTOLS, 0), PurchasingPeriodHasBeenFinished);
  KillWith(2, 3);
  KillWith(1, 2);
  KillWith(1, 4);

  ASSERT_TRUE(Await(GameModeState::EquipmentChoosing));
  // The loop below must see just the spawns of the new round.
  sent.clear();
  SpawnAll();
  // Actor 1 has survived the last round. His client still has his kits, so his spawn event does not contain them.
  for (const SpawnEvent& spawn : Sent<SpawnEvent>()) {
    EXPECT_EQ(spawn.Data->UserKits.has_value(), spawn.ActorID != 1) << int{spawn.ActorID};
  }
  EXPECT_EQ(F(1).life->arsenal.Weapons().size(), 2u);
  EXPECT_FALSE(F(3).life->arsenal.WithID(kPistol));
  EXPECT_GT(F(1).life->vitals.armour, F(3).life->vitals.armour);
  EXPECT_EQ(F(1).life->arsenal.GrenadeInSlot(0)->left, 1);
  // Two purchases for 750 in total, two kills at 250 and 2500 for the victory: 3250.
  EXPECT_EQ(F(1).money, 1000 - 500 - 250 + 2 * 250 + 2500);
  // One kill, and 1200 for the round that was lost: 2450.
  EXPECT_EQ(F(2).money, 1000 + 250 + 1200);
  EXPECT_EQ(Buy(1, RIFLES, 0), OK);
  EXPECT_EQ(Buy(1, EQUIPMENT, kDefuseKit), OK);

  // A survivor does not get back a weapon that he dropped in the last round, because his client no longer has it
  // either.
  constexpr uint8_t kPistolSlot = 1;
  ASSERT_TRUE(Await(GameModeState::Round));
  ASSERT_TRUE(fight->GetDroppedWeapons().Drop(F(1), kPistolSlot));
  KillWith(1, 2);
  KillWith(1, 4);
  ASSERT_TRUE(Await(GameModeState::EquipmentChoosing));
  SpawnAll();
  EXPECT_FALSE(F(1).life->arsenal.InSlot(kPistolSlot));
  EXPECT_EQ(F(1).life->arsenal.Weapons().size(), 2u);
  EXPECT_EQ(Buy(1, EQUIPMENT, kDefuseKit), AlreadyHasDefuseKit);
  F(1).money = 0;
  // He has no money at all, but the answer names the weapon. What he already has must be checked
  // before the price.
  EXPECT_EQ(Buy(1, RIFLES, 0), AlreadyHasWeapon);
  F(1).money = 10'000;
  // Succeeds because the slot is still empty since he dropped the pistol.
  EXPECT_EQ(Buy(1, PISTOLS, 0), OK);
  EXPECT_EQ(Buy(1, PISTOLS, 0), AlreadyHasWeapon);
}

TEST_F(Modes, EverybodySpawnsWhereHeMayBuyInBothHalves) {
  for (const auto type : {GameModeType::CS_BOMB, GameModeType::CS_BOMB_FAST}) {
    SCOPED_TRACE(EnumName(type));
    Begin(type, 5);
    places.clear();
    for (int round = 1; round <= 6; ++round) {
      ASSERT_TRUE(Await(GameModeState::EquipmentChoosing));
      SpawnAll();
      for (const Fighter& fighter : fight->Fighters()) {
        // Rounds 1 and 6 are the first of each half, so everybody tries it once on either side of
        // the map.
        if (round % 5 == 1) EXPECT_EQ(Buy(fighter.actor, CS_ModeShopItemType::PISTOLS, 0), CS_ModeActionResult::OK);
      }
      // Nobody fights here, so the round ends when its time is up, which has to happen within the
      // default limit of Await.
      ASSERT_TRUE(Await(GameModeState::EndRound));
    }
  }
}

TEST_F(Modes, InAnOpenBattleOneBuysWhileShielded) {
  Begin(GameModeType::CS_DEATHMATCH);
  for (int kill = 0; kill < 3; ++kill) {
    SpawnAll();
    KillWith(1, 2);
  }
  SpawnAll();
  EXPECT_EQ(F(1).money, 750);
  // By now his protection after the spawn has run out, and the right to buy with it.
  Pass(10'500);
  EXPECT_EQ(Buy(1, CS_ModeShopItemType::PISTOLS, 0), CS_ModeActionResult::PlayerIsVulnerable);
  for (const bool isNext : {false, true}) {
    KillWith(2, 1);
    Send(F(1), SpawnRequest{});
    // Bought only in the first of the two lives. In the second the pistol must come back without a
    // purchase.
    if (!isNext) EXPECT_EQ(Buy(1, CS_ModeShopItemType::PISTOLS, 0), CS_ModeActionResult::OK);
    EXPECT_TRUE(F(1).life->arsenal.WithID(320));
    EXPECT_EQ(F(1).life->arsenal.Weapons().size(), 3u) << "with the blade and any other weapon";
  }
  F(1).money += 1200;
  EXPECT_EQ(Buy(1, CS_ModeShopItemType::SUBMACHINE_GUN, 0), CS_ModeActionResult::OK);
  for (int life = 0; life < 2; ++life) {
    KillWith(2, 1);
    Send(F(1), SpawnRequest{});
    EXPECT_TRUE(F(1).life->arsenal.WithID(140) && F(1).life->arsenal.WithID(320));
  }
  F(1).money += 1200;
  EXPECT_EQ(Buy(1, CS_ModeShopItemType::SUBMACHINE_GUN, 0), CS_ModeActionResult::AlreadyHasWeapon);
  // With a random weapon switched on he no longer counts as having the gun, so the same purchase
  // that was just refused goes through.
  Ask<CS_ToggleRandomWeaponStateResponse>(1, CS_ToggleRandomWeaponStateRequest{});
  EXPECT_EQ(Buy(1, CS_ModeShopItemType::SUBMACHINE_GUN, 0), CS_ModeActionResult::OK) << "for his next life";
  // He has lost his connection, but the state that is filled for him must still contain what is
  // left of his money.
  fight->Retire(F(1));
  GameStateRequestEvent state;
  fight->FillState(state, &F(1));
  EXPECT_EQ(ReadRecord<ModeStateDataDC>(state.GameModeData.GameModeStateData).Money, 150);
}

TEST_F(Modes, NobodyGainsGroundBeforeARound) {
  Begin(GameModeType::CS_BOMB);
  ASSERT_TRUE(Await(GameModeState::EquipmentChoosing));
  SpawnAll();
  // Eighty steps of 50 ms carry him 20 away within four seconds. When the round starts, the server
  // must have him back where he spawned.
  for (float metres = 0; metres < 20; metres += 0.25f) {
    Pass(50);
    MoveTo(F(1), kSky + Vec3{metres, 0, 0});
  }
  ASSERT_TRUE(Await(GameModeState::Round));
  EXPECT_EQ(F(1).life->moveHistory.Place(), kSky);
}

TEST_F(Modes, WhateverALeaverCarriesFallsBeforeHeDies) {
  for (const bool isLost : {false, true}) {
    // Lets the actor leave or lose his connection. What he carries must be dropped before the event of his death.
    const auto depart = [&](uint8_t actor) {
      sent.clear();
      isLost ? fight->Retire(F(actor)) : fight->Remove(actor);
      const auto codes = SentCodes();
      // If nothing was dropped, the first search reaches the end of the list and cannot be smaller
      // than the second, so a missing drop fails here too.
      EXPECT_LT(std::ranges::find(codes, EventCode::GameModeUniqueEvent),
                std::ranges::find(codes, EventCode::KillPlayer));
      Pass(1100);
    };
    Begin(GameModeType::BOMB, 2);
    ASSERT_TRUE(Await(GameModeState::Round));
    SpawnAll();
    // The two of Terror are actors 2 and 4, so subtracting one from 6 gives the other.
    const uint8_t bearer = screens[1].bearer.value(), heir = 6 - bearer;
    PutTo(heir, F(bearer).life->moveHistory.Place());
    depart(bearer);
    EXPECT_TRUE(Ask<PickBombResponse>(heir, PickBombRequest{}).IsSuccessful());

    Begin(GameModeType::CS_BOMB, 2);
    places.clear();
    Pass(50);
    SpawnAll();
    EXPECT_EQ(Buy(3, CS_ModeShopItemType::EQUIPMENT, 5), CS_ModeActionResult::OK);
    PutTo(1, F(3).life->moveHistory.Place());
    depart(3);
    const CS_PickDroppedDefuseKitRequest pick{.DefuseKitBattleUnitID = screens[1].kit};
    EXPECT_TRUE(Ask<CS_PickDroppedDefuseKitResponse>(1, pick).IsSuccessful());

    Begin(GameModeType::MONEY_BAG, 2);
    ASSERT_TRUE(Await(GameModeState::Round));
    SpawnAll();
    Pass(8100);
    EXPECT_TRUE(TakeCoin(3, 1).IsSuccessful());
    depart(3);
    // Actor 2 is of the other team. He can take the coin only if it is really free again.
    EXPECT_TRUE(TakeCoin(2, 1).IsSuccessful());
  }
}

// The server replies Overtaken if the request was possible until a moment ago, because the client may not know of the
// change yet. Any other refusal is a normal response without success.
TEST_F(Modes, WhoeverAsksBeforeHeHearsOfAChangeIsToldThatItWasFaster) {
  // Looks at the return code instead of the response, because that is where the two kinds of
  // refusal differ.
  const auto verdict = [this](uint8_t actor, const auto& request) {
    Send(F(actor), request);
    return ReturnCode{answers.back().returnCode};
  };
  Begin(GameModeType::CS_BOMB, 3);
  places.clear();
  ASSERT_TRUE(Await(GameModeState::EquipmentChoosing));
  SpawnAll();
  for (const uint8_t swat : {1, 3}) EXPECT_EQ(Buy(swat, CS_ModeShopItemType::EQUIPMENT, 5), CS_ModeActionResult::OK);
  ASSERT_TRUE(Await(GameModeState::Round));
  const Vec3 site = fight->Places()->BombSites.at(0).Position;
  for (uint8_t actor = 1; actor <= 6; ++actor) PutTo(actor, site);
  // Lets the last changes become old news, so that the first refusal below is not mistaken for one
  // of them.
  Pass(backend::BattleTime::kMaxEventDelayMSec);
  const uint8_t bearer = 2;
  EXPECT_EQ(verdict(bearer, StartBombDefusingRequest{}), ReturnCode::Ok) << "he never could";

  EXPECT_TRUE(Ask<DropBombResponse>(bearer, DropBombRequest{.DropDirection = {site, {}}}).IsSuccessful());
  EXPECT_TRUE(Ask<PickBombResponse>(4, PickBombRequest{}).IsSuccessful());
  EXPECT_EQ(verdict(6, PickBombRequest{}), ReturnCode::Overtaken) << "by another one";
  EXPECT_EQ(verdict(4, PickBombRequest{}), ReturnCode::Ok) << "who has it knows";
  Pass(backend::BattleTime::kMaxEventDelayMSec);
  EXPECT_EQ(verdict(6, PickBombRequest{}), ReturnCode::Ok) << "by now he has heard of it";

  KillWith(2, 1);
  const CS_PickDroppedDefuseKitRequest kit{.DefuseKitBattleUnitID = screens[2].kit};
  // He carried the kit himself until he died a moment ago, so he cannot know yet that it is no
  // longer his to pick up.
  EXPECT_EQ(verdict(1, kit), ReturnCode::Overtaken) << "by his death";
  EXPECT_TRUE(Ask<CS_PickDroppedDefuseKitResponse>(5, kit).IsSuccessful());
  Pass(backend::BattleTime::kMaxEventDelayMSec);
  EXPECT_EQ(verdict(1, kit), ReturnCode::Ok);

  // Actor 1 is already dead, so these two kills wipe out Swat and end the round.
  for (const uint8_t swat : {3, 5}) KillWith(2, swat);
  ASSERT_TRUE(Await(GameModeState::EndRound, 100));
  EXPECT_EQ(verdict(4, StartBombPlantingRequest{}), ReturnCode::Overtaken) << "by the round's end";
  EXPECT_EQ(verdict(4, CS_BuyGameModeShopItemRequest{.ShopItemType = CS_ModeShopItemType::PISTOLS}),
            ReturnCode::Overtaken);
}

TEST_F(Modes, ARefusalChangesNothing) {
  Begin(GameModeType::CS_BOMB, 2);
  ASSERT_TRUE(Await(GameModeState::EquipmentChoosing));
  SpawnAll();
  ASSERT_TRUE(Await(GameModeState::Round));
  Pass(100);
  const uint8_t bearer = 2, other = 4;
  // Every request here must be refused, whether for the wrong team, the wrong place or a wrong
  // number. They run one after another on the same fight, so each depends on the earlier ones
  // having changed nothing.
  const std::function<bool()> requests[] = {
      [&] { return Ask<PickBombResponse>(other, PickBombRequest{}).IsSuccessful(); },
      [&] { return Ask<DropBombResponse>(other, DropBombRequest{}).IsSuccessful(); },
      [&] { return Ask<StartBombPlantingResponse>(bearer, StartBombPlantingRequest{}).IsSuccessful(); },
      [&] {
        return Ask<StartBombPlantingResponse>(bearer, StartBombPlantingRequest{.PlantingPointIndex = 9}).IsSuccessful();
      },
      [&] { return Ask<FinishBombPlantingResponse>(bearer, FinishBombPlantingRequest{}).IsSuccessful(); },
      [&] { return Ask<InterruptBombPlantingResponse>(bearer, InterruptBombPlantingRequest{}).IsSuccessful(); },
      [&] { return Ask<StartBombDefusingResponse>(1, StartBombDefusingRequest{}).IsSuccessful(); },
      [&] { return Ask<FinishBombDefusingResponse>(1, FinishBombDefusingRequest{}).IsSuccessful(); },
      [&] { return Ask<StartBombDefusingResponse>(1, StartBombDefusingRequest{.BotActorID = 3}).IsSuccessful(); },
      [&] { return Ask<CS_PickDroppedDefuseKitResponse>(1, CS_PickDroppedDefuseKitRequest{}).IsSuccessful(); },
      [&] { return Buy(1, CS_ModeShopItemType::PISTOLS, 0) == CS_ModeActionResult::OK; },
      [&] { return Buy(1, CS_ModeShopItemType::EQUIPMENT, 99) == CS_ModeActionResult::OK; }};
  // The state for a newcomer serves as a picture of the whole battle. No time passes in the loop,
  // so even the times in it must stay equal.
  const Dictionary before = Encode(Everything());
  sent.clear();
  for (size_t index = 0; index < std::size(requests); ++index) {
    EXPECT_FALSE(requests[index]()) << index;
    // Sent is cleared just once, so one stray event also fails all later requests. The first
    // failing index is the one to look at.
    EXPECT_TRUE(Encode(Everything()) == before && sent.empty()) << index;
  }
  EXPECT_EQ(F(1).money, 1000);
}

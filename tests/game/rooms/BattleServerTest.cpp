/*
 * Checks the rooms of the battle server with simulated players, in one process and mostly on one
 * frame loop. A typical test lets some players search, waits for their battles, changes something
 * through a client or directly in the server's room, lets time run, and compares what the clients
 * have been told with what the server holds. State is shared through the fixture: the players in
 * `others`, the server's settings and the backend's accounts. The last part instead starts the
 * battle servers in a process of their own and talks to them over real ports.
 */
#include <unistd.h>

#include <csignal>
#include <fstream>

#include "backend/battle/BattleProcess.h"
#include "game/core/types/GameModes.h"
#include "game/net/battle/BattleListener.h"
#include "game/net/battle/operations/FightOperations.h"
#include "game/net/battle/operations/RoomOperations.h"
#include "tests/game/rooms/MultiplayerTest.h"

using namespace engine;
using namespace battle;
using testing::ElementsAre;

namespace {

// Adds raw connections to the simulated players of the base fixture. Such a connection logs in
// with a player's id and session key, so one account can act from two places at once.
class BattleServer : public MultiplayerTest {
 protected:
  // Opens another connection of the same account.
  std::unique_ptr<BattleListener> Connect(const Other& player, int server = 0, const char* application = "BATTTLE") {
    auto line = std::make_unique<BattleListener>(PeerProtocol::Udp);
    // The player must have signed in before, because the id and the session key are taken from
    // him. The address is the one that the chosen server gives out in its own description.
    line->Connect(Format("{0}:{1}", Server(server).Item().h, Server(server).Item().udp), application,
                  Dictionary{{ParameterKey::AuthID, player.UserID()}, {ParameterKey::AuthKey, player.SessionKey()}});
    // The wait below runs the frame loop, so the line has to be attached to it first. Otherwise
    // nothing would process the answers of the server.
    FrameLoop::OnInput.Add(line.get(), &BattleListener::Update);
    // ASSERT macros need a function that returns void, so a failed connection is reported here and
    // the line is returned all the same.
    EXPECT_TRUE(FrameLoop::RunUntil([&] { return line->Peer().State() == PeerState::Connected; }));
    return line;
  }
  // Does not tell whether the server let the line in. It only leaves time for the answer, and the
  // caller looks at the room or at the peer.
  static void Join(BattleListener& line, int room) {
    line.SendJoinRoom("", 1, "", room);
    FrameLoop::Run(0.1f);
  }
  // Starts a custom game of two players, in different teams or in the same one. Returns the one who does not lead it.
  const Other& StartCustomGame(GameModeType mode, bool areOpponents = true) {
    Other &leader = NewPlayer(), &guest = NewPlayer();
    leader.SignIn();
    guest.SignIn();
    AwaitBattles();
    // The ticket runs out nine seconds from now, counted in whole seconds. Without opponents both
    // ids end up in `team1` and `team2` stays empty.
    backend::Ticket ticket{.until = static_cast<int>(Time::UtcMilliseconds() / 1000) + 9, .team1 = {leader.UserID()}};
    (areOpponents ? ticket.team2 : ticket.team1).push_back(guest.UserID());
    leaders.push_back(Connect(leader));
    // The ticket is signed for the leader's id and for this very operation. The server compares
    // both, as AsksForASessionAndATicket shows for a search.
    leaders.back()->SendMakeCustomBattleSquad(
        "", 0, backend.BattleTickets().Sign(leader.UserID(), OperationCode::MakeCustomBattleSquad, ticket),
        {{ParameterKey::GameMode, mode},
         {ParameterKey::Map, "Harbor"},
         {ParameterKey::MaxUsers, int16_t{8}},
         {ParameterKey::FragLimit, int16_t{2000}},
         {ParameterKey::FriendlyFire, false}});
    FrameLoop::Run(0.1f);
    // The server numbers its squads from 1, so the first game of a test is joined as 1 and the
    // second as 2. This holds as long as the test makes no squads by other means.
    guest.JoinSquad(static_cast<int>(leaders.size()));
    EXPECT_TRUE(FrameLoop::RunUntil([&] { return guest.GetState() == Other::State::InBattle; }, 10));
    return guest;
  }

  // Owns the connections until the test ends, so that leaders stay in their games. Its size also
  // gives the id of the newest squad, so no entry may be removed during a test.
  std::vector<std::unique_ptr<BattleListener>> leaders;  // the leaders' connections
};

// Counts by the list of fighters that the viewer has received, not by the server's own, so it also
// checks that the viewer was told who owns the bots.
int CountBots(const backend::SimulatedPlayer& viewer, int owner) {
  return std::ranges::count_if(viewer.Room().fighters,
                               [&](const auto& fighter) { return fighter.second.owner == owner; });
}

}  // namespace

TEST_F(BattleServer, RoomsRunSideBySideAndHearOnlyThemselves) {
  // Twelve players fill one room of ten, and the remaining two get a second room.
  Search(12);
  AwaitBattles();
  ASSERT_EQ(Rooms().All().size(), 2u);
  // Players are put into the teams by turns: Ann and Cid (0 and 2) are on the same side and Bob
  // (1) is against them. The last of the twelve is in the second room.
  Other &ann = *others[0], &bob = *others[1], &cid = *others[2], &late = *others[11];
  EXPECT_EQ(ann.Room().fighters.size(), 10u);
  EXPECT_EQ(late.Room().fighters.size(), 2u);
  EXPECT_EQ(RoomOf(ann).CountPlayers(BattleTeam::Swat), 5);

  const std::string name = ann.Room().fighters.at(ann.Room().actor).name;
  ann.Chat("all");
  ann.Chat("ours", BattleTeam::Terror);  // the server replaces this team by the sender's own
  FrameLoop::Run(0.2f);
  EXPECT_THAT(cid.Room().chat, ElementsAre(name + ": all", name + ": ours"));
  EXPECT_THAT(bob.Room().chat, ElementsAre(name + ": all"));
  // The player in the second room must not hear a word of the first.
  EXPECT_THAT(late.Room().chat, ElementsAre());

  // The server sends twenty snapshots a second at any frame rate.
  for (const float frame : {1 / 144.0f, 1 / 7.0f}) {
    const int snapshots = bob.Room().snapshots;
    // A copy, because the entry in the room is overwritten by the snapshots that arrive during the
    // next two seconds.
    const auto place = bob.Room().fighters.at(ann.Room().actor).move;
    FrameLoop::Run(2, frame);
    // Two seconds at twenty a second make 40. At 1/144 that is one snapshot in about seven frames.
    // At 1/7 there are only some 14 frames, so the server has to send about three in each.
    EXPECT_NEAR(bob.Room().snapshots - snapshots, 40, 3);
    EXPECT_NE(bob.Room().fighters.at(ann.Room().actor).move, place);
  }
  EXPECT_FALSE(bob.Room().fighters.at(bob.Room().actor).move) << "he knows best where he is";
}

TEST_F(BattleServer, TakesLatecomersForAMinuteAndEndsByTimeOrScore) {
  Search(1);
  AwaitBattles();
  // The room is about 50 seconds old when the second player comes, which is still within its first
  // minute. After ten more seconds the third player is too late and gets a room of his own.
  Pass(50);
  Search(1);
  AwaitBattles();
  EXPECT_EQ(others[0]->Room().fighters.size(), 2u);
  Pass(10);
  Search(1);
  AwaitBattles();
  ASSERT_EQ(Rooms().All().size(), 2u);

  // Sets the score directly in the server's fight. Only the room of the third player reaches its
  // limit; the first room has to go on.
  RoomOf(*others[2]).GetFight().teamScores[BattleTeam::Swat] = others[2]->Room().properties.FragLimit;
  Pass(1);
  EXPECT_EQ(others[2]->Room().worldState, WorldStateType::Finish);
  // The first room has now run for about 50 + 10 + 1 + 410 = 471 seconds and must still be
  // playing. Ten seconds later, at about 481, its time is up.
  Pass(410);
  EXPECT_EQ(others[0]->Room().worldState, WorldStateType::Play);
  // The room that ended by score has meanwhile closed and sent its player away.
  EXPECT_EQ(others[2]->GetState(), Other::State::Idle);
  Pass(10);
  EXPECT_EQ(others[0]->Room().worldState, WorldStateType::Finish);
  // A finished room stays for a while to show its result, and is then removed without anybody
  // having to leave.
  Pass(31);
  EXPECT_TRUE(Rooms().All().empty());
}

TEST_F(BattleServer, KeepsALostPlayersPlaceAndThenFreesIt) {
  Search(2);
  AwaitBattles();
  Other &ann = *others[0], &bob = *others[1];
  // Noted before the loss, to prove later that the player got the same fighter back and not a new
  // one.
  const uint8_t actor = ann.Room().actor;
  ann.LoseConnection();
  Pass(70);
  ann.Return();
  AwaitBattles();
  ASSERT_EQ(ann.GetState(), Other::State::InBattle);
  EXPECT_EQ(ann.Room().actor, actor);

  ann.LoseConnection();
  // The return has started the waiting time afresh. If the first 70 seconds still counted, the
  // place would be gone already at the next check.
  Pass(70);
  EXPECT_EQ(bob.Room().fighters.size(), 2u);
  // Together 80 seconds without a connection, which is more than the server waits.
  Pass(10);
  EXPECT_EQ(bob.Room().fighters.size(), 1u);
  ann.Return();
  AwaitBattles();
  EXPECT_EQ(ann.lastRefusal, ReturnCode::CannotReconnect);

  // With Bob gone too, the room holds nobody. It must not outlive the place that it keeps for him.
  bob.LoseConnection();
  Pass(80);
  EXPECT_TRUE(Rooms().All().empty());
}

// The server notices the loss only after a minute of silence.
TEST_F(BattleServer, APlayerWhoseComputerHasCrashedKeepsHisPlaceNoLongerThanOthers) {
  Search(2);
  AwaitBattles();
  const Other& bob = *others[1];
  const int room = bob.Room().properties.RoomID;
  const uint8_t actor = others[0]->Room().actor;
  // The client is no longer updated, so it falls silent without saying goodbye. `LoseConnection`
  // would not do here, because the test is about a loss that the server has to find out by itself.
  FrameLoop::OnInput.RemoveReceiver(*others[0]);
  Pass(75);
  // A new client with the same device name must come out as the same account. The comparison of
  // the actors below depends on it.
  Other restarted("http://web.inproc/", "phone 0");
  // The restarted client remembers no battle, so it is given the number of the room.
  restarted.Return(room);
  FrameLoop::Run(1);
  ASSERT_EQ(restarted.GetState(), Other::State::InBattle);
  EXPECT_EQ(restarted.Room().actor, actor);

  FrameLoop::OnInput.RemoveReceiver(restarted);
  // Counted from the last sign of life, the place is kept for 80 seconds and is gone after 90. If
  // the usual wait of more than 70 seconds began only when the server notices the loss, after a
  // minute, the place would be held for over 130.
  Pass(80);
  EXPECT_EQ(bob.Room().fighters.size(), 2u);
  Pass(10);
  EXPECT_EQ(bob.Room().fighters.size(), 1u);
}

TEST_F(BattleServer, BotsObeyTheirOwnerAloneAndOutliveHim) {
  Settings().bots = BattleAIMode::MultiPlayerAI;
  runBots = true;
  Search(2);
  AwaitBattles();
  Other &ann = *others[0], &bob = *others[1];
  // Two players leave eight of the ten seats to bots, and the two clients share them equally.
  EXPECT_EQ(CountBots(ann, ann.Room().actor), 4);
  EXPECT_EQ(CountBots(bob, bob.Room().actor), 4);

  // Bob sends messages for one of Ann's bots, and for Ann.
  const auto annsBot = std::ranges::find(ann.Room().fighters, ann.Room().actor, [](const auto& entry) {
                         // Compares the owner of each fighter with Ann's actor. The count above
                         // has shown that she owns four bots, so the search finds one.
                         return entry.second.owner;
                       })->first;
  for (int frame = 0; frame < 12; ++frame) {
    for (const uint8_t victim : {annsBot, ann.Room().actor}) {
      // Starts from the position that the server holds and changes nothing but the height. The
      // message is refused for its sender then, and not for some other oddity.
      MoveData hop = RoomOf(ann).GetFight().Find(victim)->life.value().move;
      hop.PosY = 30;
      bob.Send(MoveNewRequest{.Move = hop, .BotActorID = victim});
    }
    FrameLoop::Step();
    // Checked after each frame, so that a false position which is corrected a moment later would
    // be noticed too.
    for (const backend::Fighter& fighter : RoomOf(ann).GetFight().Fighters()) EXPECT_EQ(fighter.life->move.PosY, 0);
  }

  // A newcomer replaces a bot, and a bot replaces a player who leaves.
  Search(1);
  AwaitBattles();
  Other& cid = *others[2];
  // Three players and seven bots: the newcomer has taken the seat of one bot, and the size of the
  // room is unchanged.
  EXPECT_EQ(cid.Room().fighters.size(), 10u);
  ann.Leave();
  // A lost player keeps his seat but cannot run bots. So Cid sees himself, Bob's fighter and eight
  // bots, and all eight must now be his.
  bob.LoseConnection();
  FrameLoop::Run(0.3f);
  EXPECT_EQ(cid.Room().fighters.size(), 10u);
  EXPECT_EQ(CountBots(cid, cid.Room().actor), 8);
  // Looks at the fighter with the highest actor number in Cid's list, and reads its position from
  // the server.
  const auto placeOfBot = [&] {
    return RoomOf(cid).GetFight().Find(cid.Room().fighters.rbegin()->first)->life.value().move;
  };
  const auto place = placeOfBot();
  FrameLoop::Run(0.3f);
  // It is not enough that the bots have changed hands on paper. They must also move under their
  // new owner.
  EXPECT_NE(placeOfBot(), place);
}

TEST_F(BattleServer, AsksForASessionAndATicket) {
  Search(1);
  AwaitBattles();
  Other& ann = *others[0];
  const int now = static_cast<int>(Time::UtcMilliseconds() / 1000);
  // Uses the backend's real signer. So every case except the first carries a true signature and
  // differs from a good request in one point: the user, the time, the operation, the map or the
  // mode.
  const auto sign = [&](int user, OperationCode operation, const backend::Ticket& ticket) {
    return backend.BattleTickets().Sign(user, operation, ticket);
  };
  const std::pair<std::string, ReturnCode> cases[] = {
      {"forged", ReturnCode::SignatureInvalid},
      {sign(ann.UserID() + 1, OperationCode::MatchMaker, {.until = now + 9}), ReturnCode::SignatureInvalid},
      {sign(ann.UserID(), OperationCode::MatchMaker, {.until = now - 1}), ReturnCode::SignatureInvalid},
      {sign(ann.UserID(), OperationCode::JoinRoom, {.until = now + 9}), ReturnCode::SignatureInvalid},
      {sign(ann.UserID(), OperationCode::MatchMaker, {.until = now + 9, .map = 77}), ReturnCode::MapNotAllowed},
      {sign(ann.UserID(), OperationCode::MatchMaker, {.until = now + 9, .mode = GameModeType::ZOMBIE}),
       ReturnCode::CannotCreateRoom}};
  for (const auto& [signature, refusal] : cases) {
    // Without the reset, the refusal of the previous case could pass for the answer to this one.
    ann.lastRefusal = ReturnCode::Ok;
    ann.Send(MatchMakerRequest{.Signature = signature});
    FrameLoop::Run(0.1f);
    EXPECT_EQ(ann.lastRefusal, refusal);
  }

  // Opens a newer session for the account, while Ann's client goes on with the key of the old one.
  backend.accounts.OpenSession(*backend.accounts.Find(ann.UserID()));
  ann.LoseConnection();
  ann.Return();
  // The wait is expected to fail, so it takes the full two seconds. The comparison relies on the
  // order of the states: those after `Connecting` mean that the login was accepted.
  EXPECT_FALSE(FrameLoop::RunUntil([&] { return ann.GetState() > Other::State::Connecting; }, 2));
  EXPECT_EQ(ann.GetState(), Other::State::Idle);
}

TEST_F(BattleServer, NonsenseCostsOneLineEachAndInTheEndTheConnection) {
  Search(2);
  AwaitBattles();
  Other &ann = *others[0], &bob = *others[1];
  std::vector<std::string> lines;
  // The receiver refers to the local `lines`, so it has to be removed before this function
  // returns.
  Log::OnLine.Add(this, [&](const LogLine& line) { lines.push_back(line.text); });
  // The data of a chat message should be text, not a number. One such mistake costs a line in the
  // log but not the connection.
  ann.Send(OperationCode::ChatMessage, {{ParameterKey::Data, 5}});
  FrameLoop::Run(0.2f);
  ASSERT_EQ(lines.size(), 1u);
  EXPECT_EQ(lines[0].find('\n'), std::string::npos);
  EXPECT_EQ(ann.GetState(), Other::State::InBattle);

  for (int i = 0; i < 1000; ++i) ann.Send(OperationCode{7});
  FrameLoop::Run(0.2f);
  // A thousand unknown messages must not become a thousand lines. The log stays short because the
  // sender is cut off early.
  EXPECT_LT(lines.size(), 20u);
  EXPECT_EQ(ann.GetState(), Other::State::Idle);
  EXPECT_EQ(bob.GetState(), Other::State::InBattle);
  Log::OnLine.RemoveReceiver(*this);

  // The server limits chat. Otherwise a flood would disconnect players who read too slowly.
  FrameLoop::Run(2);
  ann.Return();
  AwaitBattles();
  // Well-formed messages this time, about three million characters in all. Their number alone
  // costs Ann the connection, while Bob, who would have to receive them, stays.
  for (int i = 0; i < 3000; ++i) ann.Chat(std::string(1000, 'x'));
  FrameLoop::Run(0.2f);
  EXPECT_EQ(ann.GetState(), Other::State::Idle);
  EXPECT_EQ(bob.GetState(), Other::State::InBattle);
}

TEST_F(BattleServer, NoFloodIsServedForLong) {
  Search(2);
  AwaitBattles();
  Other &ann = *others[0], &bob = *others[1];
  // Three floods: unknown messages mixed with valid ones, valid moves, and shots without any
  // content.
  const std::function<void()> floods[] = {[&] {
                                            ann.Send(OperationCode{7});
                                            ann.Send(MoveNewRequest{});  // valid messages in between make no difference
                                          },
                                          [&] { ann.Send(MoveNewRequest{}); }, [&] { ann.Send(OperationCode::Shot); }};
  int lines = 0;
  Log::OnLine.Add(this, [&](const LogLine&) { ++lines; });
  for (const auto& flood : floods) {
    // The loop takes the entries by reference, so the difference of the addresses is the index of
    // the flood.
    SCOPED_TRACE(&flood - floods);
    lines = 0;
    // Up to 50 frames with 500 calls, at most 25,000 calls. The loop stops as soon as the server
    // has thrown Ann out.
    for (int frame = 0; frame < 50 && ann.GetState() == Other::State::InBattle; ++frame) {
      for (int i = 0; i < 500; ++i) flood();
      FrameLoop::Step();
    }
    EXPECT_LT(lines, 20);
    // Stops the test here, because the next flood needs a player who has lost her connection and
    // can return.
    ASSERT_EQ(ann.GetState(), Other::State::Idle);
    EXPECT_EQ(bob.GetState(), Other::State::InBattle);
    FrameLoop::Run(2);
    ann.Return();
    AwaitBattles();
  }
  Log::OnLine.RemoveReceiver(*this);
}

TEST_F(BattleServer, AReturnThatIsAskedForTwiceKeepsThePlace) {
  Search(2);
  AwaitBattles();
  Other& ann = *others[0];
  // Ann is still in the room on this same connection. The request must neither be refused nor give
  // her a second seat.
  ann.Send(ReconnectRequest{ann.Room().properties.RoomID});
  FrameLoop::Run(0.2f);
  EXPECT_EQ(ann.lastRefusal, ReturnCode::Ok);
  EXPECT_EQ(RoomOf(ann).CountPlayers(), 2);
}

TEST_F(BattleServer, OneUserTakesNeitherAllSeatsNorTheListAgainAndAgain) {
  Search(1);
  Other& greedy = NewPlayer();
  greedy.SignIn();
  AwaitBattles();
  // Three connections of one account: two to the battles and one to the application that lists the
  // rooms.
  const auto first = Connect(greedy), second = Connect(greedy), list = Connect(greedy, 0, "ROOMS");
  // The second connection asks after the first has become a spectator. The server lets the newer
  // one in and drops the older.
  for (BattleListener* watcher : {first.get(), second.get()}) {
    watcher->SendJoinRoomAsSpectator(others[0]->Room().properties.RoomID);
    FrameLoop::Run(0.2f);
  }
  EXPECT_EQ(first->Peer().State(), PeerState::Disconnected);
  EXPECT_EQ(second->Peer().State(), PeerState::Connected);

  // All hundred requests leave in one go. The server answers such a burst by closing the
  // connection.
  for (int i = 0; i < 100; ++i) list->SendJoinLobby();
  FrameLoop::Run(0.2f);
  EXPECT_EQ(list->Peer().State(), PeerState::Disconnected);
}

TEST_F(BattleServer, ANewConnectionBringsNoNewAllowance) {
  Search(2);
  AwaitBattles();
  Other &ann = *others[0], &bob = *others[1];
  const int room = ann.Room().properties.RoomID;
  // Holds the actor numbers that Bob has seen, his own among them. A repeated number counts once.
  std::set<uint8_t> arrivals;
  for (int i = 0; i < 30; ++i) {
    // The line is destroyed at the end of each round, so the next round comes with a fresh
    // connection of the same account.
    const auto line = Connect(ann);
    Join(*line, room);
    for (const auto& [actor, fighter] : bob.Room().fighters) arrivals.insert(actor);
    line->SendLeaveRoom();
    FrameLoop::Run(0.1f);
  }
  // The lower bound shows that returning works at first, so the test does not pass merely because
  // nobody got in. The upper bound shows that the limit belongs to the account: 30 new connections
  // do not bring 30 new arrivals.
  EXPECT_GT(arrivals.size(), 4u);
  EXPECT_LE(arrivals.size(), 10u);
}

TEST_F(BattleServer, AnAccountIsInOnePlace) {
  Search(2);
  Search(1, 1);
  AwaitBattles();
  Other &ann = *others[0], &bob = *others[1];
  // Bob keeps the first room in play and the third player the second one, so both references stay
  // valid while Ann moves between them.
  backend::Room &here = RoomOf(ann), &there = RoomOf(*others[2], 1);

  // A player who joins the same room again keeps the fighter and its state.
  const auto again = Connect(ann);
  Join(*again, here.Properties().RoomID);
  // Her older client has lost its connection to the newer one, although her fighter stayed.
  EXPECT_EQ(ann.GetState(), Other::State::Idle);
  ASSERT_TRUE(here.FindUser(ann.UserID()));
  EXPECT_EQ(here.FindUser(ann.UserID())->actor, ann.Room().actor);

  // The rule holds across servers: joining on the second one takes her out of the room on the
  // first.
  const auto elsewhere = Connect(ann, 1);
  Join(*elsewhere, there.Properties().RoomID);
  EXPECT_TRUE(there.FindUser(ann.UserID()));
  EXPECT_FALSE(here.FindUser(ann.UserID()));
  EXPECT_EQ(again->Peer().State(), PeerState::Disconnected);

  const auto watcher = Connect(bob);
  // Watching counts as being somewhere as well, so Bob's seat as a player is given up for it.
  watcher->SendJoinRoomAsSpectator(here.Properties().RoomID);
  FrameLoop::Run(0.1f);
  EXPECT_EQ(bob.GetState(), Other::State::Idle);
  EXPECT_EQ(watcher->Peer().State(), PeerState::Connected);
}

TEST_F(BattleServer, OnlyTestersChooseARoomOrWatchIt) {
  Search(2);
  AwaitBattles();
  // Switched on after both players have got into their battle, so it affects only the requests
  // below.
  Settings().checksRights = true;
  Other &ann = *others[0], &bob = *others[1];
  const int room = ann.Room().properties.RoomID;
  // Works for any type of request. It forgets the last refusal first, so an unanswered request
  // would show as `Ok`.
  const auto answer = [&](const auto& request) {
    bob.lastRefusal = ReturnCode::Ok;
    bob.Send(request);
    FrameLoop::Run(0.1f);
    return bob.lastRefusal;
  };
  EXPECT_EQ(answer(JoinRoomAsSpectatorRequest{room}), ReturnCode::InvalidOperation);
  EXPECT_EQ(answer(GetUsersRoomIDRequest{ann.UserID()}), ReturnCode::InvalidOperation);
  EXPECT_EQ(answer(JoinRoomRequest{.GameId = room}), ReturnCode::InvalidOperation);
  // A player with the right to create rooms may also join late.
  backend.accounts.Find(bob.UserID())->rights.cm = 1;
  bob.Leave();
  // Longer than the minute in which a room takes latecomers, so it must be the right that lets Bob
  // in.
  Pass(70);
  const auto again = Connect(bob);
  Join(*again, room);
  EXPECT_TRUE(RoomOf(ann).FindUser(bob.UserID()));
}

TEST_F(BattleServer, ASquadTakesNobodyIntoAModeAboveHisLevel) {
  Other &leader = NewPlayer(), &novice = NewPlayer();
  leader.SignIn();
  novice.SignIn();
  AwaitBattles();
  // The check is off while the squad is made, since the leader may be below the needed level as
  // well. It is on again before the novice joins, so the refusal can only come from his joining.
  Settings().checksLevels = false;
  const backend::Ticket ticket{.until = static_cast<int>(Time::UtcMilliseconds() / 1000) + 9,
                               .team1 = {leader.UserID(), novice.UserID()}};
  const auto line = Connect(leader);
  line->SendMakeSquad("", 0, backend.BattleTickets().Sign(leader.UserID(), OperationCode::MakeSquad, ticket),
                      {{ParameterKey::GameMode, GameModeType::DEATHMATCH}, {ParameterKey::Map, "Harbor"}});
  FrameLoop::Run(0.1f);
  Settings().checksLevels = true;
  // The novice is named in a valid ticket, and this is the first squad on the server. So neither
  // the ticket nor the number is the reason for the refusal.
  novice.JoinSquad(1);
  FrameLoop::Run(0.5f);
  EXPECT_EQ(novice.lastRefusal, ReturnCode::MapNotAllowed);
}

TEST_F(BattleServer, ACustomGameEndsByTheSameRulesAsOthers) {
  const Other& guest = StartCustomGame(GameModeType::SHORT_TEAM_DEATHMATCH);
  // `StartCustomGame` has asked for a limit of 2000. The server must replace it by the rule of the
  // mode.
  EXPECT_EQ(guest.Room().properties.FragLimit, 0) << "this mode only ends by time";
}

TEST_F(BattleServer, ACustomGameWithoutOpponentsPaysNothingForItsEnd) {
  for (const bool areOpponents : {true, false}) {
    const Other& guest = StartCustomGame(kTeams, areOpponents);
    // The game ends by score at once, in the same way both times, so the rewards can only differ
    // because of the opponents.
    RoomOf(guest).GetFight().teamScores[BattleTeam::Swat] = guest.Room().properties.FragLimit;
    ASSERT_TRUE(FrameLoop::RunUntil([&] { return guest.Room().worldState == WorldStateType::Finish; }, 10));
    EXPECT_EQ(guest.Room().rewards.empty(), !areOpponents);
  }
}

TEST_F(BattleServer, WhoeverAsksForAnyModeGetsOneThatHisLevelOpens) {
  constexpr int kLevelOfNewcomers = 5;
  // With the check off, nothing would stop a mode of a higher level. So the choice itself has to
  // respect the level of the players.
  Settings().checksLevels = false;
  Search(12, 0, GameModeType::NONE);
  AwaitBattles();
  for (const auto& [id, room] : Rooms().All()) {
    const GameModeFacts& facts = GameModeFacts::Of(room->Properties().GameMode);
    EXPECT_TRUE(facts.isInLobby && facts.neededLevel <= kLevelOfNewcomers && !facts.isExcludedFromAnyModeSearch)
        << EnumName(facts.mode);
  }
}

TEST_F(BattleServer, WhoeverAsksForAnyModeFindsHisFriends) {
  Settings().checksLevels = false;
  // The five ask shortly after each other, or spread over about twenty seconds. If the mode were
  // chosen anew for each request, they would end up in different rooms.
  for (const float pause : {0.1f, 4.f}) {
    for (int friends = 0; friends < 5; ++friends) {
      NewPlayer().Search(GameModeType::NONE, 0);
      FrameLoop::Run(pause);
    }
    AwaitBattles();
    EXPECT_EQ(Rooms().All().size(), 1u);
    // The room must be gone before the next round, which again expects exactly one.
    for (const auto& other : others) other->Leave();
    FrameLoop::Run(1);
    others.clear();
  }
}

TEST_F(BattleServer, ItsClockBeginsAnewBeforeItWraps) {
  // Fifteen milliseconds below the largest signed 32-bit number, 0x7fffffff. No battle is running,
  // so the server can start its clock anew for this search.
  Server().Server().SetTimeInMilliseconds(0x7ffffff0);
  Search(1);
  AwaitBattles();
  EXPECT_LT(others[0]->ServerTime(), 60'000);

  // The clock can only restart when no battle is running. Shortly before it would wrap, the server refuses new players
  // until its last battles have ended.
  Server().Server().SetTimeInMilliseconds(0x7fffffff - 3'600'000);
  // The clock is one hour (3,600,000 ms) before its end, and the first player is still in battle.
  // It cannot be restarted under him, so the newcomer has to wait.
  Search(1);
  FrameLoop::Run(1);
  EXPECT_EQ(others[1]->lastRefusal, ReturnCode::ServerNotAvailable);
  // Ends the last battle. From then on the clock may restart, and the same player who was refused
  // is let in.
  others[0]->Leave();
  FrameLoop::Run(1);
  others[1]->Search(kTeams, 0);
  AwaitBattles();
  EXPECT_LT(others[1]->ServerTime(), 60'000);
}

TEST_F(BattleServer, EveryModeThatIsPlayedBringsItsPlayersToLife) {
  Settings().checksLevels = false;
  for (const GameModeFacts& facts : GameModeFacts::All()) {
    if (!facts.IsPlayed()) continue;
    SCOPED_TRACE(EnumName(facts.mode));
    // Removes the clients of the previous mode, so that the checks below see only the four who
    // play this one.
    others.clear();
    Search(4, 0, facts.mode);
    AwaitBattles();
    // Enough time for latecomers to join, and for players to choose their equipment.
    Pass(20);
    for (const auto& other : others) {
      EXPECT_EQ(other->Room().properties.GameMode, facts.mode);
      EXPECT_TRUE(other->Room().fighters.at(other->Room().actor).isAlive);
    }
  }
}

// --- over the network

// The test below runs this one in a process of its own.
TEST(BattleProcess, DISABLED_Runs) {
  // Disabled, so that an ordinary run of the tests does not start a server here. The arguments in
  // the next test select it and allow it to run.
  backend::BattleProcess::Run();
}

TEST(BattleProcess, KeepsItsOwnTimeAndItsPorts) {
  const backend::Hosting hosting{
      .battleProcess = {"--gtest_filter=BattleProcess.DISABLED_Runs", "--gtest_also_run_disabled_tests"}};
  // Uses ports below those that the system assigns.
  auto servers = std::make_unique<backend::Backend>();
  // Spreads test runs that go on at the same time over 500 ranges of 20 ports. Process 1234, for
  // example, gets 20,000 + 234 * 20 = 24,680.
  int port = 20'000 + getpid() % 500 * 20;
  // `Listen` returns 0 if it cannot have its ports. Each further attempt takes a fresh backend and
  // a range 20 ports higher.
  for (int attempt = 0; servers->Listen(port, hosting) == 0; ++attempt, port += 20) {
    ASSERT_LT(attempt, 10);
    servers = std::make_unique<backend::Backend>();
  }
  // The ports are held by `servers` at this moment, so a second backend must fail instead of
  // sharing them.
  EXPECT_EQ(backend::Backend().Listen(port), 0);
  const int battlePort = servers->web.servers.back().udp;
  // The old backend has to be gone before the new one listens, because both want the same ports.
  // Clients that know the address of the battle server must find it there again.
  servers.reset();
  servers = std::make_unique<backend::Backend>();
  ASSERT_EQ(servers->Listen(port, hosting), port);
  EXPECT_EQ(servers->web.servers.back().udp, battlePort);

  backend::SimulatedPlayer ann(Format("http://127.0.0.1:{0}/", port), "phone");
  const auto runUntil = [&](bool isServing, const std::function<bool()>& isDone) {
    // Measured in real time, since the other process does not follow this frame loop. The pause of
    // 2000 microseconds matches the step of 0.002 seconds, and the wait is given up after 30
    // seconds.
    for (const double end = Time::RealSinceStart() + 30; !isDone() && Time::RealSinceStart() < end; usleep(2000)) {
      if (isServing) servers->Service();
      FrameLoop::Step(0.002f);
    }
    return isDone();
  };
  // Set before the first battle. 170 seconds are a little less than three minutes, and the room
  // reports them rounded up as 3.
  ASSERT_TRUE(Console::Run("BackendBattleSeconds = 170"));
  ann.Search(GameModeType::TEAM_DEATHMATCH);
  ASSERT_TRUE(runUntil(true, [&] { return ann.GetState() == backend::SimulatedPlayer::State::Searching; }));
  // From here on, only the battle servers run.
  EXPECT_TRUE(runUntil(false, [&] { return ann.Room().snapshots >= 10; }));
  EXPECT_EQ(ann.Room().properties.TimeLimit, 3) << "the console reaches into the other process";

  // Reads the first child of the main thread from Linux's process files. The result is 0 while
  // there is no child.
  const auto process = [] {
    pid_t id = 0;
    std::ifstream(Format("/proc/{0}/task/{0}/children", getpid())) >> id;
    return id;
  };
  const pid_t first = process();
  // SIGKILL cannot be caught, so the process gets no chance to clean up or say goodbye.
  ASSERT_EQ(kill(first, SIGKILL), 0);
  // The backend has to be serviced meanwhile, because it starts the replacement. Between the two
  // processes there is a moment without a child, so 0 must not count as a new one.
  ASSERT_TRUE(runUntil(true, [&] { return process() != 0 && process() != first; }));
  backend::SimulatedPlayer bob(Format("http://127.0.0.1:{0}/", port), "tablet");
  bob.Search(GameModeType::TEAM_DEATHMATCH);
  ASSERT_TRUE(runUntil(true, [&] { return bob.Room().snapshots >= 1; }));
  // The value was set before this process existed, so the backend has to hand it on to the
  // replacement.
  EXPECT_EQ(bob.Room().properties.TimeLimit, 3) << "and into the one that has taken its place";
}

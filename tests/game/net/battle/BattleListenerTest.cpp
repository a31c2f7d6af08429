/*
 * Connects a BattleListener to a server in the same process and checks both directions: the
 * operations that it sends, and the callbacks and log lines that it makes of incoming messages.
 * Nothing moves until Pass runs frames and updates the listener, which Tell and Answer do after
 * sending. Requests collect in sent and callbacks in heard. Heard() empties its list, so each
 * check sees only what happened since the last one.
 */
#include "game/net/battle/BattleListener.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/base/Time.h"
#include "engine/net/Server.h"
#include "engine/scene/FrameLoop.h"
#include "game/net/battle/RoomRecords.h"
#include "game/net/battle/events/RoomEvents.h"
#include "game/net/battle/events/WeaponEvents.h"
#include "game/net/battle/operations/FightOperations.h"
#include "game/net/battle/operations/RoomOperations.h"
#include "tests/game/Support.h"

using namespace engine;
using namespace battle;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// A listener connected to a server that is controlled by the test.
class BattleListening : public testing::Test {
 protected:
  static constexpr const char* kHost = "battle.inproc:5055";

  // The server listens and both handlers are noted before Connect, so the first event cannot be
  // missed. The check at the end also empties the list, and tests start with nothing heard. The
  // application name must be spelled as the listener asks for it.
  BattleListening() {
    Time::UseManualClock();
    server.ListenInProcess(kHost);
    server.applications["BATTTLE"].onOperation = [this](ServerClient&, const OperationRequest& request) {
      sent.push_back(request);
    };
    Note(listener.OnConnectedEvent, "connected");
    Note(listener.OnDisconnectedEvent, "disconnected");
    listener.Connect(kHost);
    Pass();
    EXPECT_THAT(Heard(), ElementsAre("connected"));
  }

  // Both calls are needed: the frame step moves the engine on, and Update lets the listener work.
  // Ten rounds leave time for a message to travel and for what follows from it.
  void Pass() {
    for (int i = 0; i < 10; ++i) {
      FrameLoop::Step();
      listener.Update();
    }
  }
  // All messages are sent before any frame runs, so a test can put a damaged one directly ahead of
  // a good one.
  void Tell(const auto&... messages) {
    (server.Clients("BATTTLE").at(0)->Send(messages), ...);
    Pass();
  }
  // Every answer carries the text "why", which lets a test see whether that text reaches the
  // handler.
  void Answer(OperationCode code, ReturnCode returnCode, const Dictionary& parameters = {}) {
    Tell(OperationResponse{static_cast<uint8_t>(code), static_cast<int16_t>(returnCode), "why", parameters});
  }
  template <class... Args>
  void Note(Event<Args...>& event, const char* name) {
    // Joins the name and all arguments with spaces. A chat event with 3, "hi", 2 and 0 becomes
    // "chat 3 hi 2 0".
    event.Add(&listener,
              [this, name](Args... args) { heard.push_back((std::string(name) + ... + (" " + ToText(args)))); });
  }
  std::vector<std::string> Heard() { return std::exchange(heard, {}); }

  // Declared before the listener, so it is destroyed after it.
  Server server;
  BattleListener listener{PeerProtocol::Udp};
  LoggedLines log;
  std::vector<OperationRequest> sent;
  std::vector<std::string> heard;
};

}  // namespace

TEST_F(BattleListening, OperationsOnTheWayIntoARoom) {
  listener.SendMatchMakerSignature(600, "sig", 2);
  listener.SendMatchMakerDevSignature(600, "sig", 2, 10, {}, 1, false);
  // The members of the squad are written as plain entries beside the named fields: user 8 appears
  // below as key 8 with the value 2.
  listener.SendMakeCustomBattleSquad("gm", 7, "sig", {{8, 2}});
  // No room is given here, and the request says so with -1 under key 230.
  listener.SendSquadJoin("gm", 7, 12);
  listener.SendJoinRoom("key", 12, "gm", 55);
  listener.SendReconnectRoom(55);
  listener.SendJoinRoomAsSpectator(55);
  listener.SendGetUsersRoomID(9);
  // The two zeros are left out of the message. In the next call 2 travels under key 99 and 3 under
  // key 253, each as one byte.
  listener.SendChatMessage("hi", 0, 0);
  listener.SendChatMessage("hi", 2, 3);
  listener.Send(ClientCheatRequest{3});
  listener.Send(MoveNewRequest{});
  listener.SendLeaveRoom();
  Pass();

  // The expected values are written with the types used on the wire: the level is an int16_t,
  // while user ids and rooms are int.
  const int16_t level = 12;
  const OperationRequest expected[] = {
      {234, {{0, "sig"}, {1, 600}, {10, 2}}},
      {233, {{0, "sig"}, {1, 600}, {10, 2}, {20, int16_t{10}}, {22, uint8_t{1}}, {23, false}}},
      {51, {{8, 2}, {31, "gm"}, {30, "sig"}, {29, 7}}},
      {49, {{31, "gm"}, {13, level}, {230, -1}, {29, 7}}},
      {229, {{240, "key"}, {13, level}, {31, "gm"}, {230, 55}}},
      {252, {{230, 55}}},
      {231, {{230, 55}}},
      {232, {{0, 9}}},
      {247, {{245, "hi"}}},
      {247, {{245, "hi"}, {253, uint8_t{3}}, {99, uint8_t{2}}}},
      {139, {{1, uint8_t{3}}}},
      {160, {{0, Array::Bytes(std::string(10, 0))}}},
      {254, {}}};
  // Must stop the test on a mismatch, because the loop uses the same index for both lists.
  ASSERT_EQ(sent.size(), std::size(expected));
  for (size_t i = 0; i < sent.size(); ++i) {
    EXPECT_TRUE(sent[i].code == expected[i].code && sent[i].parameters == expected[i].parameters) << sent[i].ToString();
  }
}

TEST_F(BattleListening, ADamagedMessageCostsOneLineAndTheNextIsRead) {
  // Holds the same keys and numbers as the good event below, but as plain int values, which the
  // record does not accept for its first field.
  const EventData damaged{113, {{0, 3}, {1, 110}}};
  Tell(damaged);
  EXPECT_THAT(log.Take(LogLevel::Exception), IsEmpty()) << "nobody listens, so nothing is decoded";

  Note(listener.OnReloadWeaponEvent, "reload");
  Tell(damaged, MessageOf(ReloadWeaponEvent{3, 110}));
  EXPECT_THAT(Heard(), ElementsAre("reload [ReloadWeaponEvent] ActorID=3, WeaponID=110"));
  EXPECT_THAT(log.Take(LogLevel::Exception), ElementsAre(HasSubstr("[ReloadWeaponEvent] ActorID (0)")));
  EXPECT_THAT(log.Take(LogLevel::Error), IsEmpty());
}

TEST_F(BattleListening, AHandlerThatFailsDoesNotStopTheOthers) {
  // Added before the other chat handler, so it throws first. Both the second handler and the next
  // event must still get their turn.
  listener.OnChatMessageEvent.Add(&listener, [](auto...) { throw std::runtime_error("broken"); });
  Note(listener.OnChatMessageEvent, "chat");
  Note(listener.OnActorLeaveRoomEvent, "left");
  Tell(MessageOf(ChatEvent{3, "hi", 2, 0}), EventData{254});
  // The leave event has no parameters, and its actor is then reported as 0.
  EXPECT_THAT(Heard(), ElementsAre("chat 3 hi 2 0", "left 0"));
  EXPECT_THAT(log.Take(LogLevel::Exception), ElementsAre(HasSubstr("broken")));
}

TEST_F(BattleListening, AJoinThatCannotBeHandledIsAFailure) {
  Note(listener.OnJoinRoomFailedEvent, "failed");
  listener.OnJoinRoomEvent.Add(&listener, [](const JoinRoomResponse&) { throw std::runtime_error("no such map"); });
  // Two ways to fail after a positive return code: first the parameters cannot be read as a join,
  // then the join is read but its handler throws. Both end as the same failure with an empty text,
  // even though the first answer carried "why".
  Answer(OperationCode::JoinRoom, ReturnCode::Ok, {{254, uint8_t{1}}});
  Tell(ResponseOf(JoinRoomResponse{.CurrentGameProperties = RoomProperties{}}));
  EXPECT_THAT(Heard(), ElementsAre("failed UnkownError ", "failed UnkownError "));
}

TEST_F(BattleListening, AnErrorOfTheGameLogicServerFollowsTheAnswersOwnEvent) {
  Note(listener.OnJoinRoomFailedEvent, "failed");
  Note(listener.OnJoinSquadFailedEvent, "no squad");
  Note(listener.OnGameLogicServerErrorEvent, "logic");
  // The value under key 14 is 256 + 21 = 277, which is reported as GLPlayerMultijoinError. The
  // next answer has no such value and gives None. A failed squad join raises only its own event.
  Answer(OperationCode::JoinRoom, ReturnCode::GameLogicError, {{14, int16_t{256 + 21}}});
  Answer(OperationCode::Shot, ReturnCode::GameLogicError);
  Answer(OperationCode::JoinSquad, ReturnCode::GameLogicError, {{1, 1}});
  EXPECT_THAT(Heard(), ElementsAre("failed GameLogicError why", "logic JoinRoom GameLogicError GLPlayerMultijoinError",
                                   "logic Shot GameLogicError None", "no squad GameLogicError"));
}

TEST_F(BattleListening, SecretsReachNoText) {
  EXPECT_THAT(Format("{0} {1} {2}", JoinRoomRequest{.AuthKey = "hush"}, MatchMakerDevRequest{{"hush"}},
                     MakeSquadRequest{.Signature = "hush"}),
              testing::Not(HasSubstr("hush")));
  // The keys 30, 240 and 0 are those under which the requests in the first test carry their
  // signature or key. An answer that repeats them must not bring the secret into the log.
  Answer(OperationCode::JoinSquad, ReturnCode::SquadError, {{30, "hush"}});
  Answer(OperationCode::Ping, ReturnCode::Ok, {{240, "hush"}});
  Answer(OperationCode::MatchMaker, ReturnCode::GameLogicError, {{0, "hush"}, {1, 600}});
  EXPECT_THAT(log.Take(LogLevel::Error),
              testing::AllOf(testing::SizeIs(3), testing::Each(testing::Not(HasSubstr("hush")))));
}

TEST_F(BattleListening, ASecondConnectionWaitsForTheEndOfTheFirst) {
  EXPECT_FALSE(listener.Connect("other.inproc:5055"));
  // The refused call leaves the first connection as it was.
  EXPECT_THAT(log.Take(LogLevel::Error), ElementsAre(HasSubstr("Already connected to server battle.inproc:5055")));

  listener.Disconnect();
  // Accepted before any frame has run since Disconnect. The listener still has to report the end
  // of the old connection before the start of the new one.
  EXPECT_TRUE(listener.Connect(kHost));
  Pass();
  EXPECT_THAT(Heard(), ElementsAre("disconnected [BL.OnStatusChanged] Disconnect", "connected"));
  EXPECT_TRUE(listener.IsPeerConnected());
}

/*
 * Checks the client of the game-logic server against a server in the same process. The fixture
 * publishes a server list and subscribes the manager, but nothing listens until a test calls
 * Connect or ListenInProcess. Requests that arrive are stored in asked and answered at once with
 * the current returnCode. Messages and timeouts need frames, so tests run the frame loop between
 * an action and its check.
 */
#include <gmock/gmock.h>

#include "engine/base/Time.h"
#include "engine/net/Server.h"
#include "engine/scene/FrameLoop.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/net/servers/ServerConfigManager.h"
#include "game/startup/Auth.h"
#include "game/startup/ConnectionManager.h"

using namespace engine;
using testing::ElementsAre;
using Key = gamelogic::GameLogicClientParameterCode;

namespace {

// The game-logic servers in the list of the login. None is running at first; the test starts them.
class GameLogic : public testing::Test {
 protected:
  GameLogic() {
    Time::UseManualClock();
    List(1);
    // The answer repeats the code of the request and reads returnCode on arrival, so a test sets
    // the value before it runs the frames that deliver the request.
    server.applications["GM"].onOperation = [this](ServerClient& client, const OperationRequest& request) {
      asked.push_back(request);
      client.Send(OperationResponse{.code = request.code, .returnCode = returnCode});
    };
    gm.Subscribe();
  }

  // Server 2, for example, becomes host gm2.inproc with TCP port 1, which a test starts by
  // listening on "gm2.inproc:1".
  void List(int count) {
    std::vector<JSON_SrvItem> items;
    for (int id = 1; id <= count; ++id) items.push_back({.i = id, .t = 1, .h = Format("gm{0}.inproc", id), .tcp = 1});
    ServerConfigManager::Instance().Update(items, "eu");
  }
  void Connect() {
    // The server has to listen before the client tries, or the first attempt fails and uses up
    // part of the time limit.
    server.ListenInProcess("gm1.inproc:1");
    gm.Connect();
    ASSERT_TRUE(FrameLoop::RunUntil([this] { return gm.Connected(); }, 4));
  }
  // Returns the signed texts that the server has received.
  std::vector<std::string> Signatures() {
    std::vector<std::string> signatures;
    for (const OperationRequest& request : asked)
      signatures.push_back(request.parameters.Get<std::string>(Key::Signature));
    // Emptied so that the next call returns only newer requests.
    asked.clear();
    return signatures;
  }

  Server server;
  std::vector<OperationRequest> asked;
  int16_t returnCode = 0;
  GMNetworkManager& gm = ConnectionManager::GMNetworkManager();
  // Owner of the handlers that the tests add. As the last member it is destroyed first.
  const Object listener;
};

}  // namespace

TEST_F(GameLogic, OperationsWaitForAConnectionOfTheirAccount) {
  Auth::SetSession(7, "key");
  // This purchase belongs to account 7. It is dropped when the session changes to account 8, so
  // its text is missing from the result below.
  EXPECT_FALSE(gm.BuyWear("somebody else's"));
  Auth::SetSession(8, "key");
  // False covers two cases: an empty signature is refused for good, while the next two operations
  // are kept until there is a connection.
  EXPECT_FALSE(gm.BuyWear(""));
  EXPECT_FALSE(gm.BuyWear("first"));
  EXPECT_FALSE(gm.BuyWeapon("second"));
  // Sends from inside the connection event. The kept operations must still come out first, in the
  // order in which they were asked for.
  gm.OnChangeConnectionState.Add(&listener, [this] { gm.OpenChest("third"); });
  Connect();
  FrameLoop::Run(0.1f);
  EXPECT_THAT(Signatures(), ElementsAre("first", "second", "third"));
}

TEST_F(GameLogic, SendsWhatEachOperationNeeds) {
  Connect();
  gm.SetPremium("a", false);
  gm.SetPremium("b", true);
  for (int i = 0; i < 300; ++i) gm.GachaSpin("c");
  FrameLoop::Run(0.1f);
  ASSERT_EQ(asked.size(), 302u);
  // The flag is sent only when it is true. Key 239 holds the signature.
  EXPECT_EQ(asked[0].parameters, (Dictionary{{239, "a"}}));
  EXPECT_EQ(asked[1].parameters, (Dictionary{{213, true}, {239, "b"}}));
  // Two SetPremium requests come first, so spin 1 is asked[2].
  const auto id = [&](int spin) { return asked[1 + spin].parameters.Get<uint8_t>(Key::RequestId); };
  // Ids run from 1 to 254 and then start again at 1, so 0 and 255 do not occur. Spin 300 gets 300
  // - 254 = 46.
  EXPECT_EQ(id(1), 1);
  EXPECT_EQ(id(254), 254);
  EXPECT_EQ(id(255), 1);
  EXPECT_EQ(id(300), 46);
}

TEST_F(GameLogic, TellsWhatTheServerSays) {
  std::vector<std::string> heard;
  gm.OnBuyGrenadeDoneEvent.Add(&listener, [&] { heard.push_back("grenade"); });
  gm.OnErrorEvent.Add(&listener, [&](GameLogicErrorType type, const std::string& message) {
    heard.push_back(Format("{0} {1}", type, message));
  });
  Connect();
  // The two return codes differ only in their low byte, and just one of the two answers may raise
  // the event. Frames run in between so that each request meets its own code.
  returnCode = 0x0301;
  gm.BuyGrenade("a");
  FrameLoop::Run(0.1f);
  returnCode = 0x0300;
  gm.BuyGrenade("b");
  FrameLoop::Run(0.1f);
  EXPECT_THAT(heard, ElementsAre("grenade"));

  // An invalid event is ignored, but the others are processed.
  const auto tell = [this](gamelogic::GameLogicEventCode code, const Dictionary& data) {
    server.Clients("GM")[0]->Send(
        EventData{.code = static_cast<uint8_t>(code), .parameters = {{Key::AuthID, 7}, {Key::Data, data}}});
  };
  // Without an error type the event is invalid and leaves no entry. The next one lacks only the
  // message, which is then empty, and a save event that carries an error type is reported as an
  // error too.
  tell(gamelogic::GameLogicEventCode::OnError, {});
  tell(gamelogic::GameLogicEventCode::OnError, {{Key::ErrorType, GameLogicErrorType::SaveError}});
  tell(gamelogic::GameLogicEventCode::OnSave,
       {{Key::ErrorType, GameLogicErrorType::DataReadError}, {Key::ErrorMessage, "why"}});
  FrameLoop::Run(0.1f);
  EXPECT_THAT(heard, ElementsAre("grenade", "SaveError ", "DataReadError why"));
}

TEST_F(GameLogic, FetchesTheProfileAgainWhereItMayHaveMissedASaveOrCountedItTwice) {
  int fetched = 0;
  // The event is static and may hold handlers from elsewhere. They are removed so that only the
  // counter answers.
  GMNetworkManager::OnProfileWanted.RemoveAll();
  GMNetworkManager::OnProfileWanted.Add(&listener, [&](const Callback<bool>& done) {
    ++fetched;
    done(true);
  });
  // Returns the fetches since the last call and sets the counter back to zero.
  const auto fetchedIn = [&](float seconds) {
    FrameLoop::Run(seconds);
    return std::exchange(fetched, 0);
  };
  const auto save = [this] {
    server.Clients("GM")[0]->Send(EventData{.code = static_cast<uint8_t>(gamelogic::GameLogicEventCode::OnSave),
                                            .parameters = {{Key::AuthID, 7}, {Key::Data, Dictionary()}}});
  };
  Connect();
  EXPECT_EQ(fetchedIn(1), 1);
  save();
  // The profile is loaded again, because the one that was just loaded may already contain this change.
  EXPECT_EQ(fetchedIn(20), 1);
  // The last load is now many seconds old, so it cannot contain this save, and no new fetch is
  // needed.
  save();
  EXPECT_EQ(fetchedIn(20), 0);
}

TEST_F(GameLogic, MovesOnFromDeadServersAndSaysWhenAllAreDead) {
  List(2);
  // Records the server id after each disconnection, and "!" when all servers have failed.
  std::string tried;
  gm.OnConnectionFailed.Add(&listener, [&] { tried += '!'; });
  gm.OnChangeConnectionState.Add(&listener, [&] { tried += std::to_string(gm.CurrentServerInfo->ID); });
  gm.Connect();
  FrameLoop::Run(8 * ServerConnection::CONNECT_TIMEOUT);
  // Eight timeouts give eight digits. The first five are 1 and the sixth is 2, then "!" reports
  // that all have failed, and the list starts over with one digit for each server.
  EXPECT_EQ(tried, "111112!12");

  // After SwitchServer, the client stays with the new server until that one cannot be reached either.
  tried.clear();
  gm.SwitchServer();
  FrameLoop::Run(5 * ServerConnection::CONNECT_TIMEOUT);
  EXPECT_EQ(tried, "21!122");
  // Only server 2 is started. Two timeouts leave room for one failed attempt before it is reached.
  server.ListenInProcess("gm2.inproc:1");
  EXPECT_TRUE(FrameLoop::RunUntil([this] { return gm.Connected(); }, 2 * ServerConnection::CONNECT_TIMEOUT));
}

/*
 * Records the whole log while a client logs in, chats, joins battles and meets failures, then
 * searches it for every secret gathered on the way. The secrets come from the web server's
 * replies, together with the device's id and a chat message. Handler and recorder must be in place
 * before StartGame, or the login would go unwatched.
 */
#include <gmock/gmock.h>

#include "engine/device/Device.h"
#include "game/battle/connection/BattleServerConnectionController.h"
#include "game/core/diagnostics/ExceptionAnalytic.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/net/protocol/WebUrls.h"
#include "game/rooms/RoomConnectorsFactory.h"
#include "game/social/Squad.h"
#include "game/social/net/SocialNetworkManager.h"
#include "game/social/net/clan/ClanNetworkManager.h"
#include "game/startup/ConnectionManager.h"
#include "tests/game/backend/LocalBackendTest.h"

using namespace engine;

namespace {

// Collects the secrets that the servers send to the client.
void GatherSecrets(const Json& reply, std::set<std::string>& secrets) {
  for (const char* name : {"key", "regtoken", "gmreq", "req", "s"}) {
    // Empty texts are left out: a search for one succeeds in any log and would fail the test.
    if (reply[name].GetKind() == Json::Kind::Text && !reply[name].Text().empty()) secrets.insert(reply[name].Text());
  }
}

}  // namespace

// Sends and receives everything that contains a secret, with and without failures.
TEST_F(LocalBackendTest, TheLogTellsNoSecrets) {
  const std::string kPrivate = "meet me at the old bridge";
  std::set<std::string> secrets = {kPrivate, Device().uniqueId};
  Http::SetLocalHandler([&](const std::string&, const std::string& url, const std::string& body) {
    const HttpReply reply = backend.web.Answer(url.substr(url.find('/', 8)), body);
    // A truncated reply is no longer complete JSON, so it is passed on without being read.
    if (backend.faults.truncateReplies.Get() == 0) GatherSecrets(Json::Parse(reply.body), secrets);
    return reply;
  });
  std::string log;
  // Stacks are searched too, as a secret could appear in either part.
  Log::OnLine.Add(this, [&](const LogLine& line) { log += line.text + line.stack + "\n"; });

  backend::Account& player = StartGame();
  backend::Account& bob = backend.accounts.Create("Bob");
  player.friends = {bob.Id()};
  bob.friends = {player.Id()};
  // The friends were entered on the server only, and the client learns of them by loading
  // everything again.
  CustomSceneManager::RestartGame(CustomSceneManager::RestartType::Full, "test");
  ASSERT_TRUE(FrameLoop::RunUntil(&ConnectionManager::IsOnline));

  GMNetworkManager& gm = ConnectionManager::GMNetworkManager();
  const auto reward = [&] {
    player.reward = gamelogic::MainStat{.VCur = 1};
    player.adverts = {};  // resets the limit of adverts
    return Ask(WebUrls::GetUrl(UrlType::ADS_BATLLE_X2))["gmreq"].Text();
  };
  gm.BattleRewardX2(reward());
  gm.OpenChest(reward());  // refused: signed for another operation
  backend.DropClients();
  FrameLoop::Run(1);
  gm.BattleRewardX2(reward());  // not sent until the connection is back
  ASSERT_TRUE(FrameLoop::RunUntil(&ConnectionManager::IsOnline));

  SocialNetworkManager& social = ConnectionManager::SocialNetworkManager();
  FrameLoop::Run(0.1f);
  EXPECT_TRUE(social.SendOpSendPrivateChatMessageRequest(bob.Id(), kPrivate));
  player.friends.clear();
  social.SendOpSendPrivateChatMessageRequest(bob.Id(), kPrivate);  // refused: Bob is no longer a friend
  player.friends = {bob.Id()};
  SquadEvents ignored;
  // Bob writes back through a connection of his own, so that the game also handles the private
  // text as a receiver.
  SocialListener other(PeerProtocol::Udp, ignored);
  Connect(other, bob, *backend.Servers(ServerNetworkType::Social)[0], "Social");
  other.OperationPrivateChatMsgRequest(player.Id(), kPrivate);
  FrameLoop::Run(0.1f);

  RoomConnectorsFactory::FastJoinRoom(GameModeType::NONE);
  BattleServerConnectionController& battle = ConnectionManager::BattleServerConnectionController();
  ASSERT_TRUE(FrameLoop::RunUntil([&] { return battle.Battle(); }));
  battle.MakeSquad("gm", Squad(1, player.Id(), Squad::LobbyType::Open), reward(), {.Map = Map::GetDefaultMap()});
  battle.JoinRoomDEV(1);
  FrameLoop::Run(0.1f);

  // At this rate some of the twenty requests should arrive damaged and others whole, which takes
  // the client through both paths.
  backend.faults.corruptionRate.Set(0.5f);
  for (int i = 0; i < 20; ++i) gm.BattleRewardX2(reward());
  FrameLoop::Run(20);
  backend.faults.corruptionRate.Set(0);
  // From here on even the login's replies are cut short, so the errors of a failed start are
  // logged as well.
  backend.faults.truncateReplies.Set(100);
  CustomSceneManager::RestartGame(CustomSceneManager::RestartType::Full, "test");
  FrameLoop::Run(20);

  // The search proves something only if there were secrets to find and requests were logged. These
  // two checks make sure of both.
  EXPECT_GT(secrets.size(), 25u);
  EXPECT_NE(log.find("cckey=***"), std::string::npos);
  for (const std::string& secret : secrets) {
    const size_t at = log.find(secret);
    // On failure this shows the line with the secret, up to 300 characters. In the first line
    // rfind finds nothing, and adding 1 to npos gives 0, the start of the log.
    EXPECT_EQ(at, std::string::npos) << log.substr(log.rfind('\n', at) + 1, 300);
  }
}

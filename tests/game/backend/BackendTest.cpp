#include "backend/Backend.h"

#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include <gtest/gtest.h>

#include <thread>

#include "game/core/config/Configuration.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/net/protocol/Deployment.h"
#include "game/net/protocol/WebUrls.h"
#include "game/profile/ChangeNameManager.h"
#include "game/profile/data/DataManager.h"
#include "game/records/SettingRecords.h"
#include "game/social/FriendsManager.h"
#include "game/startup/ConnectionManager.h"
#include "game/uikit/GameErrorPopupV2.h"
#include "game/uikit/PopupManagerV2.h"
#include "tests/TestFolder.h"
#include "tests/game/backend/LocalBackendTest.h"

using namespace engine;

namespace {

class BackendTest : public LocalBackendTest {
 protected:
  void ConnectGameLogic() {
    gm.Subscribe();
    gm.Connect();
    ASSERT_TRUE(FrameLoop::RunUntil([&] { return gm.Connected(); }));
  }

  GMNetworkManager& gm = ConnectionManager::GMNetworkManager();
};

}  // namespace

TEST_F(BackendTest, ASignedReplyChangesABalanceOnce) {
  backend::Account& player = SignIn();
  ConnectGameLogic();
  const int before = LocalUser::VCur(), exp = LocalUser::Exp();
  player.reward = gamelogic::MainStat{.Exp = 20, .VCur = 50};
  const std::string sig = Ask(WebUrls::GetUrl(UrlType::ADS_BATLLE_X2, "&ads={0}&adsT={1}", 6, "iS"))["gmreq"].Text();

  EXPECT_TRUE(gm.OpenChest(sig));  // sent, but refused by the server: `sig` was signed for another operation
  EXPECT_TRUE(gm.BattleRewardX2("0" + sig));
  EXPECT_TRUE(gm.BattleRewardX2(sig));
  EXPECT_TRUE(gm.BattleRewardX2(sig));
  FrameLoop::Run(1);
  EXPECT_EQ(LocalUser::VCur(), before + 50);
  EXPECT_EQ(LocalUser::Exp(), exp + 20);
  EXPECT_EQ(player.info.vcur, LocalUser::VCur());
}

TEST_F(BackendTest, AnotherPlayersSignedReplyIsWorthless) {
  backend::Account& ann = backend.accounts.Create("Ann");
  const std::string sig = backend.gameLogic.Approve(ann, gamelogic::OperationCode::BattleRewardX2,
                                                    {.gain = gamelogic::MainStat{.VCur = 50}});
  const int before = SignIn().info.vcur;
  ConnectGameLogic();
  gm.BattleRewardX2(sig);
  FrameLoop::Run(1);
  EXPECT_EQ(LocalUser::VCur(), before);
  EXPECT_EQ(ann.info.vcur, before);
}

TEST_F(BackendTest, ANewNameIsPaidForOnce) {
  backend::Account& player = SignIn();
  LocalUser::SetRCur(player.info.rcur = 1000);
  ConnectGameLogic();
  backend.accounts.Create("Ann");
  Configuration::Update(FromJson<JSON_SETTING>(DataManager::Instance().GetData(CRCType::SETTING)).d.value());
  std::string verdicts;
  ChangeNameManager& names = ChangeNameManager::Instance();
  names.OnCheckCallback.Add(this, [&](ChangeNameManager::NameState, const std::string& name, const auto& proposals) {
    verdicts += Format("{0}:{1}:{2} ", name, names.CurrentLastError(), proposals.size());
  });
  const auto change = [&](const std::string& name, bool isPaid) {
    ChangeNameManager::ChangeName(name, isPaid);
    FrameLoop::RunUntil([&] { return names.CurrentNameState() != ChangeNameManager::NameState::Checking; });
    FrameLoop::Run(0.1f);
  };
  change("Ann", false);
  change("Bo", false);
  change("Bob", false);
  change("Bobby", false);
  change("Cid", true);
  EXPECT_EQ(verdicts, "Ann:USER_NAME_EXISTS:1 Bo:USER_NAME_LEN:0 Bob:NONE:0 Bobby:MISSING_MONEY:0 Cid:NONE:0 ");
  EXPECT_EQ(player.info.un, "Cid");
  EXPECT_EQ(player.info.rcur, 1000 - 150);
  EXPECT_EQ(LocalUser::RCur(), player.info.rcur);
}

TEST_F(BackendTest, AWebRequestSucceedsAtTheSixthSend) {
  SignIn();
  backend.faults.dropRequests.Set(2);
  backend.faults.answerBusy.Set(3);
  const float start = Time::Now();
  EXPECT_TRUE(Ask(WebUrls::GetUrl(UrlType::USER_INFO_URL))["result"].Bool());
  EXPECT_NEAR(Time::Now() - start, 10, 0.5);

  EXPECT_EQ(Ask(WebUrls::GetUrl(UrlType::AUTH_CONNECT_HUAWEI)).GetKind(), Json::Kind::Null);  // no such endpoint
}

TEST_F(BackendTest, TheConnectionMovesToTheServerThatLives) {
  SignIn();
  ConnectGameLogic();
  const auto servers = backend.Servers(ServerNetworkType::GameLogic);
  const auto isOn = [&](int server) { return gm.Connected() && gm.CurrentServerInfo->ID == servers[server]->Item().i; };
  EXPECT_TRUE(isOn(1));
  servers[1]->isRunning.Set(false);
  EXPECT_TRUE(FrameLoop::RunUntil([&] { return isOn(2); }));
  servers[2]->isRunning.Set(false);
  EXPECT_TRUE(FrameLoop::RunUntil([&] { return isOn(0); }));
  servers[0]->isRunning.Set(false);
  servers[1]->isRunning.Set(true);
  EXPECT_TRUE(FrameLoop::RunUntil([&] { return isOn(1); }));

  backend.DropClients();
  FrameLoop::Run(1);
  EXPECT_FALSE(gm.Connected());
  EXPECT_TRUE(FrameLoop::RunUntil([&] { return isOn(1); }, 3));
}

TEST_F(BackendTest, DeadServersAreToldOfOnceAndUntilTheyAreBack) {
  StartGame();
  const auto servers = backend.Servers(ServerNetworkType::GameLogic);
  for (backend::RealtimeServer* server : servers) server->isRunning.Set(false);
  FrameLoop::Run(100);
  EXPECT_EQ(PopupManagerV2::Instance().Popups().size(), 1);
  for (backend::RealtimeServer* server : servers) server->isRunning.Set(true);
  EXPECT_TRUE(FrameLoop::RunUntil(&ConnectionManager::IsOnline));
  EXPECT_TRUE(PopupManagerV2::Instance().Popups().empty());
}

TEST_F(BackendTest, NobodyGetsInWithAWrongKey) {
  const backend::Account& player = SignIn();
  const std::string key = Auth::Key();
  Auth::SetSession(player.Id(), "wrong");
  EXPECT_EQ(Ask(WebUrls::GetUrl(UrlType::USER_INFO_URL))["code"].Int(), 97);
  gm.Subscribe();
  gm.Connect();
  EXPECT_FALSE(FrameLoop::RunUntil([&] { return gm.Connected(); }, 10));
  Auth::SetSession(player.Id(), key);
  EXPECT_TRUE(FrameLoop::RunUntil([&] { return gm.Connected(); }, 5));
}

TEST_F(BackendTest, AFriendWhoseRecordIsDamagedIsMissedAlone) {
  constexpr int kDamaged = 4242;
  backend::Account& player = SignIn();
  const backend::Account& friendly = backend.accounts.Create("Ann");
  player.friends = {kDamaged, friendly.Id()};
  backend::Clan& clan = backend.accounts.CreateClan("Owls", "OWL", player);
  clan.applicants = {{kDamaged, 0}, {friendly.Id(), 0}};
  StartGame();
  EXPECT_EQ(Ask(WebUrls::GetUrl(UrlType::CLAN_GET_CLAN_INFO_URL, "&cid={0}", clan.id))["inv"].Size(), 1u);
  EXPECT_TRUE(FrameLoop::RunUntil([] { return FriendsManager::Instance().Friends().size() == 1; }));
}

TEST(Accounts, ANewcomerGetsNoNameThatIsTaken) {
  backend::Accounts accounts(":memory:");
  accounts.Create("player1001");
  EXPECT_EQ(accounts.CreateForDevice("new").info.un, "Player1001_2");
}

TEST(Accounts, OneThatIsDamagedIsLostAlone) {
  const TestFolder folder;
  const std::string file = folder / "accounts.db";
  {
    backend::Accounts accounts(file);
    accounts.CreateClan("Orphans", "ORP", accounts.Create("Founder"));
    accounts.Create("Other");
    SettingsFile damaged;
    damaged.Open(file);
    damaged.Set("account.1000", R"({"info":)");
    damaged.Set("account.1003", 5);
  }
  backend::Accounts accounts(file);
  EXPECT_FALSE(accounts.Find(1000));
  EXPECT_TRUE(accounts.FindClan(1));  // stays for its members
  EXPECT_TRUE(accounts.FindByName("Other"));
}

TEST_F(BackendTest, ErrorsOfTheGameLogicServerAreShownAndHaveTheirConsequence) {
  backend::Account& player = StartGame();
  const auto report = [&](GameLogicErrorType type) {
    backend.gameLogic.ReportError(player, type, "why");
    FrameLoop::Run(0.1f);
    return PopupManagerV2::Instance().GetCurrentPopup(PopupPriority::Critical);
  };
  PopupInfoV2* const isUnsaved = report(GameLogicErrorType::SaveError);
  ASSERT_TRUE(isUnsaved);
  isUnsaved->OnCloseBtnClicked();
  FrameLoop::Run(1);
  PopupInfoV2* const isElsewhere = report(GameLogicErrorType::MultijoinError);
  ASSERT_TRUE(isElsewhere);
  EXPECT_FALSE(FrameLoop::IsQuitting());
  isElsewhere->OnCloseBtnClicked();
  EXPECT_TRUE(FrameLoop::RunUntil(&FrameLoop::IsQuitting, 2.5f));
}

// A computer that was asleep misses the event. Without it, the game would only say that the servers cannot be reached.
TEST_F(BackendTest, AClientLearnsOnItsReturnThatThePlayerHasSignedInElsewhere) {
  backend::Account& player = StartGame();
  backend.DropClients();
  backend.accounts.OpenSession(player);
  const auto error = [] {
    return dynamic_cast<GameErrorPopupV2*>(PopupManagerV2::Instance().GetCurrentPopup(PopupPriority::Critical));
  };
  ASSERT_TRUE(FrameLoop::RunUntil([&] { return error() != nullptr; }, 10));
  EXPECT_NE(error()->Message().find("another device"), std::string::npos) << error()->Message();
}

TEST(LoopbackBackend, ServesAClientOnTheNetwork) {
  backend::Backend backend;
  const int port = backend.Listen(0);
  ASSERT_NE(port, 0);
  Deployment::Current().regions = {{"DEV", Format("http://127.0.0.1:{0}/", port)}};
  const auto waitFor = [&](const std::function<bool()>& condition) {
    for (int i = 0; i < 5000 && !condition(); ++i) {
      FrameLoop::Step(0.001f);
      backend.Service();
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return condition();
  };
  Auth::Check();
  ASSERT_TRUE(waitFor([] { return Auth::UserID() != 0; }));
  GMNetworkManager& gm = ConnectionManager::GMNetworkManager();
  gm.Connect();
  EXPECT_TRUE(waitFor([&] { return gm.Connected(); }));
}

TEST(LoopbackBackend, DoesNotWaitForABodyThatMayBeHuge) {
  backend::Backend backend;
  const sockaddr_in address{.sin_family = AF_INET,
                            .sin_port = htons(static_cast<uint16_t>(backend.Listen(0))),
                            .sin_addr = {htonl(INADDR_LOOPBACK)},
                            .sin_zero = {}};
  for (const char* header : {"Content-Length: 2000000000", "Transfer-Encoding: chunked", "Accept: */*",
                             "Content-Length: 100\r\nContent-Encoding: gzip"}) {
    const int client = socket(AF_INET, SOCK_STREAM, 0);
    ASSERT_EQ(connect(client, reinterpret_cast<const sockaddr*>(&address), sizeof address), 0);
    const std::string request = Format("POST /region/ HTTP/1.1\r\n{0}\r\n\r\n", header);
    send(client, request.data(), request.size(), 0);
    backend.Service();
    const timeval timeout{.tv_sec = 4, .tv_usec = 0};
    setsockopt(client, SOL_SOCKET, SO_RCVTIMEO, &timeout, sizeof timeout);
    std::string status(12, ' ');
    recv(client, status.data(), status.size(), MSG_WAITALL);
    close(client);
    EXPECT_EQ(status, "HTTP/1.1 413") << header;
  }
}

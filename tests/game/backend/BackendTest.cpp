#include "backend/Backend.h"

#include <gmock/gmock.h>

#include "engine/json/Json.h"
#include "game/core/config/Configuration.h"
#include "game/core/services/ChangeNameManager.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/net/realtime/ConnectionManager.h"
#include "game/net/web/Ajax.h"
#include "game/net/web/WebUrls.h"
#include "game/profile/DataManager.h"
#include "tests/game/backend/LocalBackend.h"

using namespace engine;

namespace {

class BackendTest : public LocalBackend {
 protected:
  // Asks the web server and waits for the reply.
  Json Ask(const std::string& address) {
    Json reply;
    const auto request = Ajax::GetRequest(address);
    request->OnComplete.Add(this, [&](const std::string& body, AjaxRequest&) { reply = Json::Parse(body); });
    Ajax::Request(request);
    FrameLoop::RunUntil([] { return Ajax::Complete(); });
    return reply;
  }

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
  const int before = LocalUser::VCur();
  player.reward = gamelogic::MainStat{.Exp = 20, .VCur = 50};
  const std::string sig = Ask(WebUrls::GetUrl(UrlType::ADS_BATLLE_X2, "&ads={0}&adsT={1}", 6, "iS"))["gmreq"].Text();

  EXPECT_TRUE(gm.OpenChest(sig));  // good for another operation only
  EXPECT_TRUE(gm.BattleRewardX2("0" + sig));
  EXPECT_TRUE(gm.BattleRewardX2(sig));
  EXPECT_TRUE(gm.BattleRewardX2(sig));
  FrameLoop::Run(1);
  EXPECT_EQ(LocalUser::VCur(), before + 50);
  EXPECT_EQ(LocalUser::Exp(), 20);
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

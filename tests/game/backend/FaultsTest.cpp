#include <gtest/gtest.h>

#include <random>

#include "backend/battle/results/BattleReport.h"
#include "game/battle/connection/BattleServerConnectionController.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/profile/catalogue/ShopManager.h"
#include "game/rooms/RoomConnectorsFactory.h"
#include "game/social/ClanExtended.h"
#include "game/social/ClansAjaxManager.h"
#include "game/social/LocalUserClan.h"
#include "game/social/net/clan/ClanNetworkManager.h"
#include "game/startup/ConnectionManager.h"
#include "game/ui/menu/profile/AchievementViews.h"
#include "game/uikit/PopupManagerV2.h"
#include "tests/game/backend/LocalBackendTest.h"

using namespace engine;

namespace {

class Faults : public LocalBackendTest {
 protected:
  // Returns a signed text with a reward of one credit.
  std::string Reward() {
    return backend.gameLogic.Approve(player, gamelogic::OperationCode::CompleteGameEvent,
                                     {.gain = gamelogic::MainStat{.VCur = 1}});
  }

  backend::Account& player = StartGame();
  GMNetworkManager& gm = ConnectionManager::GMNetworkManager();
};

class QuarterOfAnHour : public Faults, public testing::WithParamInterface<uint32_t> {};
INSTANTIATE_TEST_SUITE_P(Faults, QuarterOfAnHour, testing::Range(7u, 11u));

// Tests in which an account changes while its client cannot be notified.
class MissedNews : public LocalBackendTest {
 protected:
  void SetRunning(ServerNetworkType type, bool isRunning) {
    for (backend::RealtimeServer* server : backend.Servers(type)) server->isRunning.Set(isRunning);
  }
  void Settle() {
    EXPECT_TRUE(
        FrameLoop::RunUntil([] { return Ajax::Complete() && ConnectionManager::GMNetworkManager().IsSettled(); }, 60));
  }
};

}  // namespace

TEST_F(Faults, WhatWasSavedWhileTheConnectionBrokeIsMadeUpFor) {
  backend.faults.roundTripSeconds.Set(0.4f);
  gm.CompleteGameEvent(Reward());
  FrameLoop::Run(0.3f);
  const int saved = player.info.vcur;
  EXPECT_EQ(saved, LocalUser::VCur() + 1);

  // The connection breaks while the notification is in transit.
  NetworkFaults& line = backend.Servers(ServerNetworkType::GameLogic)[player.Id() % 3]->Server().Faults();
  line.isCut = true;
  EXPECT_TRUE(FrameLoop::RunUntil([&] { return !gm.Connected(); }));
  line.isCut = false;
  EXPECT_TRUE(FrameLoop::RunUntil([&] { return LocalUser::VCur() == saved; }));
  EXPECT_EQ(player.info.vcur, saved);
}

TEST_F(MissedNews, WhatABattleHasPaidSinceTheProfileWasLoadedComesWithTheFirstConnection) {
  SetRunning(ServerNetworkType::GameLogic, false);
  CustomSceneManager::LoadScene(SceneNames::FirstLoadingPerfomance);
  ASSERT_TRUE(FrameLoop::RunUntil(&CustomSceneManager::IsCurrentSceneIsMenu));
  backend::Account& player = *backend.accounts.Find(LocalUser::UserID());
  const int before = LocalUser::VCur();
  ApplyReport(backend::BattleReport::New(player.Id(), {.MainStat = gamelogic::MainStat{.VCur = 170}}), backend.accounts,
              backend.gameLogic);
  SetRunning(ServerNetworkType::GameLogic, true);
  EXPECT_TRUE(FrameLoop::RunUntil([&] { return LocalUser::VCur() == before + 170; }, 20));
  EXPECT_EQ(player.info.vcur, before + 170);
}

TEST_F(MissedNews, CopiesThatChangeHandsWhileTheClanIsOutOfReachCountOnce) {
  constexpr int kGivenBlueprint = 320, kWishedBlueprint = 120;
  backend::Account &player = SignIn(), &bob = backend.accounts.Create("Bob");
  for (backend::Account* member : {&player, &bob}) {
    for (const int plan : {kGivenBlueprint, kWishedBlueprint}) member->AddCopies(plan, 10);
  }
  backend::Clan& clan = backend.accounts.CreateClan("Bears", "BRS", bob);
  player.clan = bob.clan = clan.id;
  clan.wishes = {{.id = 1, .user = bob.Id(), .blueprint = kGivenBlueprint, .most = 10},
                 {.id = 2, .user = player.Id(), .blueprint = kWishedBlueprint, .most = 10}};
  StartGame();
  Settle();
  SetRunning(ServerNetworkType::Clan, false);
  ASSERT_TRUE(FrameLoop::RunUntil([] { return !ConnectionManager::ClanNetworkManager().Connected(); }));

  // The reply is lost once, so the client repeats the request.
  backend.faults.loseReplies.Set(1);
  ClanExtended& own = *LocalUserClan::Clan();
  ClansAjaxManager::Instance().DonateBlueprints(own, *own.BlueprintsRequests.at(bob.Id()), 1, {});
  Settle();
  backend.web.Answer(
      Format("/clan/dbp/&cid={0}&rid=2&cnt=2&ccid={1}&cckey={2}", clan.id, bob.Id(), backend.accounts.OpenSession(bob)),
      "");
  ConnectionManager::GMNetworkManager().ReloadProfile();
  Settle();
  SetRunning(ServerNetworkType::Clan, true);
  ASSERT_TRUE(FrameLoop::RunUntil([] { return ConnectionManager::ClanNetworkManager().Connected(); }, 20));
  FrameLoop::Run(1);
  Settle();
  EXPECT_EQ(player.CopiesOf(kGivenBlueprint), 9);
  EXPECT_EQ(player.CopiesOf(kWishedBlueprint), 12);
  auto& plans = ShopManager::Instance().Blueprint;
  EXPECT_EQ(plans.at(kGivenBlueprint).CurrentCount(), 9);
  EXPECT_EQ(plans.at(kWishedBlueprint).CurrentCount(), 12);
}

TEST_F(MissedNews, WhoIsLetIntoAClanOrPutOutMeanwhileLearnsOfIt) {
  backend::Account& player = StartGame();
  backend::Account& bob = backend.accounts.Create("Bob");
  const int clan = backend.accounts.CreateClan("Bears", "BRS", bob).id;
  for (const int next : {clan, 0}) {
    SetRunning(ServerNetworkType::Clan, false);
    ASSERT_TRUE(FrameLoop::RunUntil([] { return !ConnectionManager::ClanNetworkManager().Connected(); }));
    player.clan = next;
    SetRunning(ServerNetworkType::Clan, true);
    const auto isKnown = [&] { return (LocalUserClan::Clan() ? LocalUserClan::Clan()->ClanID : 0) == next; };
    EXPECT_TRUE(FrameLoop::RunUntil(isKnown, 20)) << next;
    Settle();
  }
}

TEST_F(Faults, TheProfileIsAskedForAgainWhereARestartHasGivenTheRequestUp) {
  EXPECT_TRUE(FrameLoop::RunUntil([this] { return gm.IsSettled(); }, 20));
  backend.faults.roundTripSeconds.Set(1);
  gm.ReloadProfile();
  FrameLoop::Run(0.5f);
  Ajax::CancelAll();
  EXPECT_TRUE(FrameLoop::RunUntil([this] { return gm.IsSettled(); }, 20));
}

TEST_F(Faults, AMedalThatWasTakenMeanwhileHoldsNobodyUp) {
  const std::vector<JSON_BaseDataAchievement> reached{{.i = 11, .v = 50, .c = true}, {.i = 12, .v = 500, .c = true}};
  player.achievements = reached;
  const auto catchUp = [this] {
    gm.ReloadProfile();
    EXPECT_TRUE(FrameLoop::RunUntil([this] { return gm.IsSettled(); }, 20));
  };
  catchUp();
  NewMedalPopupV2& popup = *PopupManagerV2::Instance().Show<NewMedalPopupV2>();
  player.achievements[0].r = true;
  catchUp();
  for (int i = 0; i < 2; ++i) {
    EXPECT_FALSE(popup.IsDestroyed());
    popup.OnContinueBtnClicked();
    FrameLoop::Run(0.1f);
  }
  EXPECT_NE(PopupManagerV2::Instance().TopPopup(), &popup);
  EXPECT_TRUE(player.achievements[1].r);
}

// Each run lasts a quarter of an hour, with different random faults.
TEST_P(QuarterOfAnHour, OfFaultsLosesNoOperation) {
  constexpr int kQuarterSeconds = 900;
  constexpr float kFrameSeconds = 0.05f;
  Log::SetConsole(false);
  const int before = player.info.vcur;
  std::mt19937 random{GetParam()};
  const auto happens = [&](int oneIn) { return random() % oneIn == 0; };
  const auto part = [&](float most) { return std::uniform_real_distribution<float>(0, most)(random); };
  int connections = 0;
  gm.OnChangeConnectionState.Add(this, [&] { connections += gm.Connected(); });
  for (int second = 0; second < kQuarterSeconds; ++second) {
    gm.CompleteGameEvent(Reward());
    const float moment = part(1);
    FrameLoop::Run(moment, kFrameSeconds);
    if (second % 10 == 0) {
      backend.faults.roundTripSeconds.Set(part(0.4f));
      backend.faults.corruptionRate.Set(happens(3) ? 0.05f : 0);
      backend.faults.dropRequests.Set(static_cast<int>(random() % 4));
      backend.faults.truncateReplies.Set(happens(4));
      for (const auto type : {ServerNetworkType::GameLogic, ServerNetworkType::Clan, ServerNetworkType::Social}) {
        for (backend::RealtimeServer* server : backend.Servers(type)) {
          server->isRunning.Set(!happens(3));
          server->Server().Faults().isCut = happens(4);
          if (happens(4)) server->DropClients();
        }
      }
    }
    FrameLoop::Run(1 - moment, kFrameSeconds);
  }
  EXPECT_GT(connections, 12);

  backend.faults.corruptionRate.Set(0);
  for (const auto type : {ServerNetworkType::GameLogic, ServerNetworkType::Clan, ServerNetworkType::Social}) {
    for (backend::RealtimeServer* server : backend.Servers(type)) {
      server->isRunning.Set(true);
      server->Server().Faults().isCut = false;
    }
  }
  EXPECT_TRUE(FrameLoop::RunUntil(&ConnectionManager::IsOnline, 60));
  EXPECT_TRUE(FrameLoop::RunUntil([&] { return LocalUser::VCur() == before + kQuarterSeconds; }, 60));
  EXPECT_EQ(player.info.vcur, before + kQuarterSeconds);
  RoomConnectorsFactory::FastJoinRoom(GameModeType::NONE);
  EXPECT_TRUE(FrameLoop::RunUntil([] { return ConnectionManager::BattleServerConnectionController().Battle(); }));
}

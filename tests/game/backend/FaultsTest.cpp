#include <gtest/gtest.h>

#include <random>

#include "game/net/clan/ClanNetworkManager.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/net/realtime/ConnectionManager.h"
#include "game/net/social/SocialNetworkManager.h"
#include "tests/game/backend/LocalBackend.h"

using namespace engine;

namespace {

class Faults : public LocalBackend {
 protected:
  // The web server's word for one coin more.
  std::string Reward(const backend::Account& player) const {
    return backend.gameLogic.Approve(player, gamelogic::OperationCode::BattleRewardX2,
                                     {.gain = gamelogic::MainStat{.VCur = 1}});
  }
};

}  // namespace

TEST_F(Faults, WhatWasSavedWhileTheConnectionBrokeIsMadeUpFor) {
  backend::Account& player = SignIn();
  GMNetworkManager& gm = ConnectionManager::GMNetworkManager();
  gm.Subscribe();
  gm.Connect();
  FrameLoop::Run(1);
  backend.faults.delay.Set(0.4f);
  gm.BattleRewardX2(Reward(player));
  FrameLoop::Run(0.3f);
  const int saved = player.info.vcur;
  EXPECT_EQ(saved, LocalUser::VCur() + 1);

  // The news is still on its way when the line goes dead.
  NetworkFaults& line = backend.Servers(ServerNetworkType::GameLogic)[player.Id() % 3]->Server().Faults();
  line.isCut = true;
  EXPECT_TRUE(FrameLoop::RunUntil([&] { return !gm.Connected(); }));
  line.isCut = false;
  EXPECT_TRUE(FrameLoop::RunUntil([&] { return LocalUser::VCur() == saved; }));
  EXPECT_EQ(player.info.vcur, saved);
}

TEST_F(Faults, AnHourOfFaultsLosesNoOperation) {
  backend::Account& player = SignIn();
  GMNetworkManager& gm = ConnectionManager::GMNetworkManager();
  ClanNetworkManager& clan = ConnectionManager::ClanNetworkManager();
  SocialNetworkManager& social = ConnectionManager::SocialNetworkManager();
  gm.Subscribe();
  gm.Connect();
  clan.Restart();
  clan.Connect();
  social.Restart();
  social.Connect();
  Log::SetConsole(false);
  const int before = player.info.vcur;
  std::mt19937 random{7};
  std::vector<backend::RealtimeServer*> servers;
  for (const auto type : {ServerNetworkType::GameLogic, ServerNetworkType::Clan, ServerNetworkType::Social}) {
    std::ranges::copy(backend.Servers(type), std::back_inserter(servers));
  }
  int sent = 0;
  for (int second = 0; second < 3600; ++second) {
    gm.BattleRewardX2(Reward(player));
    ++sent;
    const float part = static_cast<float>(random() % 10) / 10;
    FrameLoop::Run(part, 0.05f);
    if (second % 10 == 0) {
      backend.faults.delay.Set(static_cast<float>(random() % 40) / 100);
      backend.faults.refused.Set(static_cast<int>(random() % 4));
      for (backend::RealtimeServer* server : servers) {
        server->isRunning.Set(random() % 3 != 0);
        server->Server().Faults().isCut = random() % 4 == 0;
        if (random() % 4 == 0) server->DropClients();
      }
    }
    FrameLoop::Run(1 - part, 0.05f);
  }
  for (backend::RealtimeServer* server : servers) {
    server->isRunning.Set(true);
    server->Server().Faults().isCut = false;
  }
  EXPECT_TRUE(FrameLoop::RunUntil([&] { return gm.Connected() && clan.Connected() && social.Connected(); }, 60));
  FrameLoop::Run(5);
  EXPECT_EQ(player.info.vcur, before + sent);
}

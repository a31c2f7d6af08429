#include <gtest/gtest.h>

#include <random>

#include "game/battle/connection/BattleServerConnectionController.h"
#include "game/net/gamelogic/GMNetworkManager.h"
#include "game/rooms/RoomConnectorsFactory.h"
#include "game/startup/ConnectionManager.h"
#include "tests/game/backend/LocalBackend.h"

using namespace engine;

namespace {

class Faults : public LocalBackend {
 protected:
  // The web server's word for one coin more.
  std::string Reward() {
    return backend.gameLogic.Approve(player, gamelogic::OperationCode::CompleteGameEvent,
                                     {.gain = gamelogic::MainStat{.VCur = 1}});
  }

  backend::Account& player = StartGame();
  GMNetworkManager& gm = ConnectionManager::GMNetworkManager();
};

}  // namespace

TEST_F(Faults, WhatWasSavedWhileTheConnectionBrokeIsMadeUpFor) {
  backend.faults.delay.Set(0.4f);
  gm.CompleteGameEvent(Reward());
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
  constexpr int kHour = 3600;
  constexpr float kFrame = 0.05f;
  Log::SetConsole(false);
  const int before = player.info.vcur;
  std::mt19937 random{7};
  const auto happens = [&](int oneIn) { return random() % oneIn == 0; };
  const auto part = [&](float most) { return std::uniform_real_distribution<float>(0, most)(random); };
  int connections = 0;
  gm.OnChangeConnectionState.Add(this, [&] { connections += gm.Connected(); });
  for (int second = 0; second < kHour; ++second) {
    gm.CompleteGameEvent(Reward());
    const float moment = part(1);
    FrameLoop::Run(moment, kFrame);
    if (second % 10 == 0) {
      backend.faults.delay.Set(part(0.4f));
      backend.faults.damage.Set(happens(3) ? 0.05f : 0);
      backend.faults.refused.Set(static_cast<int>(random() % 4));
      backend.faults.cutShort.Set(happens(4));
      for (const auto type : {ServerNetworkType::GameLogic, ServerNetworkType::Clan, ServerNetworkType::Social}) {
        for (backend::RealtimeServer* server : backend.Servers(type)) {
          server->isRunning.Set(!happens(3));
          server->Server().Faults().isCut = happens(4);
          if (happens(4)) server->DropClients();
        }
      }
    }
    FrameLoop::Run(1 - moment, kFrame);
  }
  EXPECT_GT(connections, 50);

  backend.faults.damage.Set(0);
  for (const auto type : {ServerNetworkType::GameLogic, ServerNetworkType::Clan, ServerNetworkType::Social}) {
    for (backend::RealtimeServer* server : backend.Servers(type)) {
      server->isRunning.Set(true);
      server->Server().Faults().isCut = false;
    }
  }
  EXPECT_TRUE(FrameLoop::RunUntil(&ConnectionManager::IsOnline, 60));
  EXPECT_TRUE(FrameLoop::RunUntil([&] { return LocalUser::VCur() == before + kHour; }, 60));
  EXPECT_EQ(player.info.vcur, before + kHour);
  RoomConnectorsFactory::FastJoinRoom(GameModeType::NONE);
  EXPECT_TRUE(FrameLoop::RunUntil([] { return ConnectionManager::BattleServerConnectionController().Battle(); }));
}

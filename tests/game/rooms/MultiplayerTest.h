#pragma once

#include <gmock/gmock.h>

#include "backend/battle/BattleServer.h"
#include "backend/simulation/SimulatedPlayer.h"
#include "game/battle/session/loading/PreloadingControllersManager.h"
#include "tests/game/backend/LocalBackendTest.h"

// The local back end with other players on its battle servers.
class MultiplayerTest : public LocalBackendTest {
 protected:
  using Other = backend::SimulatedPlayer;
  static constexpr GameModeType kTeams = GameModeType::TEAM_DEATHMATCH;

  // Disables the warm-up, because simulated players are ready at once, and it would pass while the game loads its map.
  MultiplayerTest() {
    for (int server = 0; server < 3; ++server) {
      Settings(server).warmupMSec = 0;
      Settings(server).checksRights = false;
      Settings(server).choosesEquipment = false;
    }
    PreloadingControllersManager::PreloadsEquipment = false;
  }

  Other& NewPlayer() {
    others.push_back(std::make_unique<Other>("http://web.inproc/", engine::Format("phone {0}", others.size())));
    others.back()->runsBots = runBots;
    return *others.back();
  }
  // Adds `count` players who search on this server.
  void Search(int count, int server = 0, GameModeType mode = kTeams) {
    while (count-- > 0) NewPlayer().Search(mode, server);
  }
  // Waits until all players who have not left are in battles and know of each other.
  void AwaitBattles() {
    const auto isThere = [](const auto& other) {
      return other->GetState() == Other::State::InBattle || other->GetState() == Other::State::Idle;
    };
    EXPECT_TRUE(engine::FrameLoop::RunUntil([&] { return std::ranges::all_of(others, isThere); }, 10));
    engine::FrameLoop::Run(0.2f);
  }
  // Advances the time in long frames, which makes waits of several minutes fast.
  static void Pass(float seconds) { engine::FrameLoop::Run(seconds, 0.25f); }

  const backend::Rooms& Rooms(int server = 0) const { return backend.Battles(server).AllRooms(); }
  backend::Room& RoomOf(const Other& other, int server = 0) const {
    return *Rooms(server).All().at(other.Room().properties.RoomID);
  }
  backend::BattleSettings& Settings(int server = 0) const { return backend.Battles(server).settings; }
  backend::RealtimeServer& Server(int index = 0) const { return *backend.Servers(ServerNetworkType::Battle).at(index); }

  std::vector<std::unique_ptr<Other>> others;
  bool runBots = false;  // whether players who are added from now on run bots
};

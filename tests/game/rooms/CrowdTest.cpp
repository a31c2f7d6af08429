/*
 * Checks that a simulated crowd is offline while nobody searches, fills a room to ten fighters
 * once a player does, in either of two modes, and goes away again after she leaves.
 */
#include "backend/simulation/SimulatedCrowd.h"
#include "tests/game/rooms/MultiplayerTest.h"

using namespace engine;

TEST_F(MultiplayerTest, ACrowdFollowsWhoeverSearchesAndGoesHomeAfterHim) {
  const backend::SimulatedCrowd crowd(backend, "http://web.inproc/", 9);
  Pass(5);
  EXPECT_TRUE(crowd.IsOffline());
  EXPECT_EQ(backend.accounts.Find(1000), nullptr);

  Other& ann = NewPlayer();
  for (const auto& [mode, server] : {std::pair{kTeams, 1}, {GameModeType::DEATHMATCH, 0}}) {
    ann.Search(mode, server);
    AwaitBattles();
    EXPECT_FALSE(crowd.IsOffline());
    Pass(40);
    EXPECT_EQ(ann.Room().fighters.size(), 10u);
    ann.Leave();
    FrameLoop::Run(0.1f);
  }
  Pass(40);
  // The loop used both servers, so both are counted.
  EXPECT_EQ(Rooms(0).CountPlayers() + Rooms(1).CountPlayers(), 0);
  EXPECT_TRUE(crowd.IsOffline());  // from here on, the server may sleep
}

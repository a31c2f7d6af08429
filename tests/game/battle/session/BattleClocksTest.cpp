/*
 * Checks the values that a client derives from the server's numbers and timing: weapon spread, the
 * share of late moves, and the estimate of the server's clock with its packet loss. The clock is
 * set by hand, and the singletons are restarted before each measurement, so no case inherits the
 * state of another.
 */
#include <gmock/gmock.h>

#include "engine/base/Time.h"
#include "engine/scene/FrameLoop.h"
#include "game/battle/config/BattleServerConfigsController.h"
#include "game/battle/session/WeaponSpreadRandom.h"
#include "game/battle/world/Lagometer.h"
#include "game/battle/world/ServerNetworkSyncMonitor.h"
#include "game/net/battle/events/MoveEvents.h"

using namespace engine;

namespace {

TEST(WeaponSpreadRandom, DrawsWhatTheServerDraws) {
  EXPECT_THAT(DrawWeaponSpreadRandomArray(0, 3),
              testing::ElementsAre(0.7262432699679598f, 0.8173253595909687f, 0.7680226893946634f));
  EXPECT_THAT(DrawWeaponSpreadRandomArray(-1, 2), testing::ElementsAre(0.24866858415709278f, 0.11074397718102856f));
  // The lowest int has no positive counterpart, so a seed that is simply negated would overflow.
  // The draws must still lie between 0 and 1.
  EXPECT_THAT(DrawWeaponSpreadRandomArray(std::numeric_limits<int>::min(), 1000),
              testing::Each(testing::AllOf(testing::Ge(0), testing::Le(1))));
}

TEST(Lagometer, TellsTheShareOfLateMovesOnceThereAreEnough) {
  Time::UseManualClock();
  const auto measure = [](int punctual, int late, int ping) {
    Lagometer::Restart();
    while (punctual-- > 0) Lagometer::Report(200, ping);
    while (late-- > 0) Lagometer::Report(201, ping);
    // Ends the measuring interval, and the report after it brings LagValue up to date. A delay of
    // 200 still counts as punctual and 201 as late. The value stays -1 with fewer than 100 moves
    // or a ping of 150.
    Time::AdvanceReal(5.01);
    Lagometer::Report(0, 0);
    return Lagometer::LagValue;
  };
  EXPECT_EQ(measure(110, 10, 149), 9);
  EXPECT_EQ(measure(110, 10, 150), -1);
  EXPECT_EQ(measure(99, 0, 0), -1);
  EXPECT_EQ(measure(100, 0, 0), 0);
}

struct SyncMonitor : testing::Test {
  SyncMonitor() {
    Time::UseManualClock();
    const BattleServerConfig config{.SimulationConfig =
                                        SimulationConfig{.TickIntervalMSec = 50,
                                                         .PosQuantScale = 50,
                                                         .PacketLossCalcIntervalMSec = 10'000,
                                                         .DelayedPacketCalcIntervalMSec = 10'000,
                                                         .DelayedPacketDelayLimit = 100,
                                                         .DelayedPacketMaxRTT = 150,
                                                         .DelayedPacketMinPacketsCountPerInterval = 500}};
    BattleServerConfigsController::AddConfig("server", config.Serialize(), true);
  }
  void Take(int tick) { monitor.UpdateServerTickID({.TickID = static_cast<uint16_t>(tick)}, 100); }

  ServerNetworkSyncMonitor& monitor = ServerNetworkSyncMonitor::Instance();
};

TEST_F(SyncMonitor, PullsItsEstimateHarderTheFurtherItIsOff) {
  // The first tick, 1000, gives an estimate of 50'050 ms, one tick of 50 ms ahead. If tick 1001
  // comes 20 ms later, the estimate is about 30 ms short of 50'100 and gains 3. An error of 400 ms
  // gains 50, and larger ones stop at 100 either way. An older tick changes nothing.
  const struct {
    int ticksLater;
    float secondsLater;
    int correction;
  } cases[] = {{1, 0.02f, 3}, {8, 0, 50}, {100, 0, 100}, {0, 5, -100}, {-1, 0, 0}};
  for (const auto& each : cases) {
    monitor.StartWork();
    Take(1000);
    EXPECT_EQ(monitor.EstimatedServerSimTime(), 50'050);
    EXPECT_EQ(monitor.EstimatedServerTickID(), 1001);
    if (each.secondsLater > 0) FrameLoop::Run(each.secondsLater, 0.02f);
    const int before = monitor.EstimatedServerSimTime();
    Take(1000 + each.ticksLater);
    EXPECT_NEAR(monitor.EstimatedServerSimTime() - before, each.correction, 1) << each.ticksLater;
  }
}

TEST_F(SyncMonitor, BeginsAtAnyTickAndGoesOnWhereTheNumbersWrap) {
  monitor.StartWork();
  Take(65'530);
  // 65'530 + 10 is 65'540, which wraps at 65'536 to tick 4, while the time goes on from the
  // unwrapped number. Tick 65'535 then counts as older and is refused, although its number is
  // greater.
  monitor.UpdateServerTickID({.TickIDDelta = 10}, 100);
  EXPECT_EQ(monitor.LastServerTickID(), 4);
  EXPECT_EQ(monitor.LastServerSimTime(), 65'540 * 50);
  EXPECT_FALSE(monitor.UpdateServerTickID({.TickID = 65'535}, 100));
  EXPECT_EQ(monitor.LastServerTickID(), 4);
}

TEST_F(SyncMonitor, CountsTheSnapshotsThatAreLost) {
  monitor.StartWork();
  for (int tick = 0; tick < 202; ++tick) {
    // One tick in four is left out, 50 of the 200 that fill the 10 s interval. The last two frames
    // carry the clock past its end. The 150 that arrive are below the 500 needed for a share of
    // delayed packets, hence -1.
    if (tick % 4 != 3 && tick < 200) Take(tick);
    FrameLoop::Step(0.05f);
  }
  EXPECT_FLOAT_EQ(monitor.PacketLossPercent(), 25);
  EXPECT_EQ(monitor.DelayedPacketPercent(), -1);
}

}  // namespace

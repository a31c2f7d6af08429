/*
 * Runs the loading step that tries out the battle server, and reads from the shared server
 * configuration which address family and UDP port it has chosen. A single test changes the server
 * list, the listeners and the device's IPv6 support between the runs. These changes add up, so the
 * order of the checks matters.
 */
#include "game/startup/steps/NetworkTypeCheckerLoadManager.h"

#include <gtest/gtest.h>

#include "engine/base/Time.h"
#include "engine/device/LocalNetwork.h"
#include "engine/net/Server.h"
#include "engine/scene/Scenes.h"
#include "game/net/servers/ServerConfigManager.h"

using namespace engine;

TEST(NetworkTypeChecker, TakesThePortAndTheAddressFamilyThatAnswer) {
  Time::UseManualClock();
  Server server;
  // Naming the application is enough to create its entry, with which the server answers pings.
  server.applications["PING"];
  BaseServersConfig& servers = ServerConfigManager::Instance();
  const JSON_SrvItem item{.i = 1,
                          .t = static_cast<int>(ServerNetworkType::Battle),
                          .h = "four.inproc",
                          .h6 = "six.inproc",
                          .uP = {"5055", "5056"}};
  LocalNetwork& network = Network::Install(std::make_unique<LocalNetwork>());
  network.hasIpv6 = true;
  // Uses a new checker for each run, waits at most 3 seconds for its completion and returns the
  // stored choice.
  const auto check = [&] {
    NetworkTypeCheckerLoadManager checker;
    const Object listener;
    bool isDone = false;
    checker.OnComplete.Add(&listener, [&] { isDone = true; });
    checker.Load();
    EXPECT_TRUE(FrameLoop::RunUntil([&] { return isDone; }, 3));
    return servers.AvailableIPType;
  };

  EXPECT_EQ(check(), IPType::IPV4);  // the default, because there is no server yet
  servers.Update({&item, 1}, "eu");
  EXPECT_EQ(check(), IPType::IPV4);  // also the default if the server does not reply
  EXPECT_EQ(servers.GetServer(ServerNetworkType::Battle)->GetUdpPort(), 5055);
  server.ListenInProcess("six.inproc:5056");
  EXPECT_EQ(check(), IPType::IPV6);
  // The first port, 5055, has no listener on this address, so the step moved on to the second one.
  EXPECT_EQ(servers.GetServer(ServerNetworkType::Battle)->GetUdpPort(), 5056);
  network.hasIpv6 = false;
  // The IPv6 listener still runs, but the device cannot reach it, which leaves the default.
  EXPECT_EQ(check(), IPType::IPV4);
  network.hasIpv6 = true;
  server.ListenInProcess("four.inproc:5055");
  // Both families answer now, and IPv4 is preferred.
  EXPECT_EQ(check(), IPType::IPV4);

  // A server without UDP is tested with TCP, because a battle would use that, too.
  const JSON_SrvItem tcpOnly{.i = 2, .t = item.t, .h = "other.inproc", .h6 = "six.inproc", .tP = {"5056"}};
  servers.Update({&tcpOnly, 1}, "eu");
  // Nothing listens at the IPv4 host of this entry, so the answer over IPv6 decides.
  EXPECT_EQ(check(), IPType::IPV6);
}

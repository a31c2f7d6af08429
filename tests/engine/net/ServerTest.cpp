#include "engine/net/Server.h"

#include <enet/enet.h>
#include <gtest/gtest.h>

#include <chrono>
#include <thread>

#include "engine/base/Format.h"
#include "engine/base/Time.h"
#include "engine/net/Link.h"
#include "engine/net/Message.h"
#include "engine/net/Socket.h"

using namespace engine;

namespace {

struct Reader : PeerListener {
  void DebugReturn(PeerDebugLevel, const std::string&) override {}
  void OnOperationResponse(const OperationResponse&) override {}
  void OnEvent(const EventData&) override { ++events; }
  void OnStatusChanged(StatusCode) override {}
  int events = 0;
};

bool Within(double seconds, const std::function<bool()>& step) {
  for (const double end = Time::RealSinceStart() + seconds; Time::RealSinceStart() < end;) {
    if (step()) return true;
  }
  return false;
}

}  // namespace

TEST(Server, CutsOffWhoNeverReadsAndKeepsWhoDoes) {
  Server server;
  server.applications["A"];
  server.ListenInProcess("a.inproc:1");
  const std::pair<PeerProtocol, std::string> ways[] = {
      {PeerProtocol::Udp, "a.inproc:1"},
      {PeerProtocol::Udp, Format("127.0.0.1:{0}", server.Listen(PeerProtocol::Udp))},
      {PeerProtocol::Tcp, Format("127.0.0.1:{0}", server.Listen(PeerProtocol::Tcp))}};
  const EncodedEvent news({.code = 1, .parameters = {{1, std::string(20'000, 'x')}}});
  for (const auto& [protocol, address] : ways) {
    SCOPED_TRACE(Format("{0} {1}", protocol, address));
    Reader reader, sleeper;
    Peer reading(&reader, protocol), sleeping(&sleeper, protocol);
    reading.Connect(address, "A");
    sleeping.Connect(address, "A");
    ASSERT_TRUE(Within(10, [&] {
      server.Service();
      reading.Service();
      sleeping.Service();
      return reading.State() == PeerState::Connected && sleeping.State() == PeerState::Connected &&
             server.Clients("A").size() == 2;
    }));
    for (int sent = 1; server.Clients("A").size() == 2; ++sent) {
      ASSERT_LT(sent, 2000);
      for (ServerClient* client : server.Clients("A")) client->Send(news);
      ASSERT_TRUE(Within(10, [&] {
        server.Service();
        reading.Service();
        return reader.events == sent;
      }));
    }
    EXPECT_EQ(server.Clients("A").size(), 1u);
    EXPECT_EQ(reading.State(), PeerState::Connected);
  }
}

TEST(Server, DoesNotKeepWhoNeverSaysHello) {
  Time::UseManualClock();
  Server server;
  server.ListenInProcess("a.inproc:1");
  const std::unique_ptr<Link> link = OpenLocalLink("a.inproc:1");
  for (int second = 0; second < 20; ++second) {
    link->Send(MakeMessage(MessageKind::Ping, uint32_t{0}), true, 0);
    link->Poll();
    EXPECT_EQ(server.IsEmpty(), second > 15) << second;
    Time::AdvanceReal(1);
  }
}

namespace {

sockaddr_in LoopbackPort(int port) {
  return {.sin_family = AF_INET, .sin_port = htons(port), .sin_addr = {htonl(INADDR_LOOPBACK)}};
}

// Tests the limits for clients of an application that does not require identification.
struct AnonymousClientsTest : testing::Test {
  AnonymousClientsTest() {
    server.applications["PING"] = {.onOperation = [this](ServerClient&, const OperationRequest&) { ++served; },
                                   .isForAnonymousClients = true};
  }
  bool GetsIn(Peer& peer, int port, std::optional<Dictionary> greeting = {}) {
    peer.Connect(Format("127.0.0.1:{0}", port), "PING", greeting);
    Within(1.5, [&] { return Step(peer) == PeerState::Connected || peer.State() == PeerState::Disconnected; });
    return peer.State() == PeerState::Connected;
  }
  PeerState Step(Peer& peer) {
    server.Service();
    peer.Service();
    return peer.State();
  }
  Server server;
  Reader reader;
  int served = 0;
};

}  // namespace

TEST_F(AnonymousClientsTest, SayLittleAndAreAnsweredAFewTimes) {
  for (const PeerProtocol protocol : {PeerProtocol::Udp, PeerProtocol::Tcp}) {
    SCOPED_TRACE(ToText(protocol));
    const int port = server.Listen(protocol);
    Peer talker(&reader, protocol), heavy(&reader, protocol), asker(&reader, protocol);
    EXPECT_FALSE(GetsIn(talker, port, Dictionary{{1, std::string(8000, 'x')}}));
    served = 0;
    ASSERT_TRUE(GetsIn(heavy, port));
    heavy.OpCustom(1, {{1, std::string(2 * kMaxClientMessageSize, 'x')}}, true);
    Within(0.3, [&] { return Step(heavy), false; });
    EXPECT_EQ(served, 0);
    ASSERT_TRUE(GetsIn(asker, port));
    for (int i = 0; i < 100; ++i) asker.OpCustom(1, {}, true);
    EXPECT_TRUE(Within(5, [&] { return Step(asker) == PeerState::Disconnected; }));
    EXPECT_LT(served, 10);
  }
}

TEST_F(AnonymousClientsTest, WhoPingWithoutPauseAreCutOff) {
  Peer pinger(&reader, PeerProtocol::Tcp);
  ASSERT_TRUE(GetsIn(pinger, server.Listen(PeerProtocol::Tcp)));
  EXPECT_TRUE(Within(5, [&] { return pinger.FetchServerTimestamp(), Step(pinger) == PeerState::Disconnected; }));
}

TEST_F(AnonymousClientsTest, WhoOnlyConnectKeepNobodyOut) {
  const int tcpPort = server.Listen(PeerProtocol::Tcp), udpPort = server.Listen(PeerProtocol::Udp);
  std::vector<Socket> idlers;
  for (int i = 0; i < 400; ++i) {
    idlers.emplace_back(AF_INET, SOCK_STREAM).Connect(LoopbackPort(tcpPort));
    server.Service();
  }
  EXPECT_LT(server.ClientCount(), 200u);

  // More connection requests than there are slots, from a socket that never completes them.
  ENetHost* const flood = enet_host_create(nullptr, 2 * server.maxUdpClients, kLinkChannels, 0, 0);
  flood->checksum = enet_crc32;
  const ENetAddress address{htonl(INADDR_LOOPBACK), static_cast<enet_uint16>(udpPort)};
  while (enet_host_connect(flood, &address, kLinkChannels, 0)) {
    enet_host_flush(flood);
    server.Service();
  }
  Peer byUdp(&reader, PeerProtocol::Udp), byTcp(&reader, PeerProtocol::Tcp);
  EXPECT_TRUE(GetsIn(byUdp, udpPort));
  EXPECT_TRUE(GetsIn(byTcp, tcpPort));
  enet_host_destroy(flood);
}

// Unreliable messages must not be dropped only because the connection has become slower.
TEST(UdpLink, ASlowerLineStillCarriesEverything) {
  uint16_t port = 0;
  const std::unique_ptr<LinkListener> listener = OpenUdpListener("127.0.0.1", port, 1);
  const std::unique_ptr<Link> client = OpenUdpLink("127.0.0.1", port);
  std::unique_ptr<Link> server;
  ASSERT_TRUE(Within(10, [&] {
    client->Poll();
    if (!server) server = listener->Accept();
    return server && client->GetState() == Link::State::Open;
  }));
  const auto exchange = [&](int times, int delayMSec) {
    for (int i = 0; i < times; ++i) {
      client->Send("reliable", true, 0);
      client->Flush();
      std::this_thread::sleep_for(std::chrono::milliseconds(delayMSec));
      listener->Accept();
      listener->Flush();
      client->Poll();
    }
  };
  for (int period = 0; period < 2; ++period) {
    exchange(20, 5);
    enet_time_set(enet_time_get() + 6000);  // ends the library's measuring period, which lasts some seconds
  }
  exchange(1, 5);
  exchange(25, 30);

  constexpr int kMoves = 50;
  for (int i = 0; i < kMoves; ++i) client->Send("move", false, 1);
  client->Flush();
  int moves = 0;
  EXPECT_TRUE(Within(2, [&] {
    listener->Accept();
    for (std::string message; server->Receive(message);) moves += message == "move";
    return moves == kMoves;
  })) << moves;
}

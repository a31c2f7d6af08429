#include "engine/net/Server.h"

#include <gtest/gtest.h>

#include "engine/base/Format.h"
#include "engine/base/Time.h"
#include "engine/net/Link.h"
#include "engine/net/Message.h"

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

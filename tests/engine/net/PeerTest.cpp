#include "engine/net/Peer.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <netinet/in.h>
#include <sys/resource.h>

#include <chrono>
#include <random>
#include <ranges>
#include <thread>

#include "engine/base/Format.h"
#include "engine/base/Time.h"
#include "engine/net/Server.h"
#include "engine/net/Socket.h"

using namespace engine;
using testing::ElementsAre;

namespace {

constexpr const char* kAddress = "gm.inproc:4530";

// Records what the peer reports, and then runs `then`.
struct Recorder : PeerListener {
  std::vector<std::string> heard;
  std::function<void()> then;

  void Hear(std::string text) {
    heard.push_back(std::move(text));
    if (then) then();
  }
  void DebugReturn(PeerDebugLevel, const std::string& message) override { heard.push_back("debug: " + message); }
  void OnOperationResponse(const OperationResponse& response) override { Hear(response.ToString()); }
  void OnEvent(const EventData& event) override { Hear(Format("event {0} {1}", event.code, event.parameters)); }
  void OnStatusChanged(StatusCode status) override { Hear(Format("{0:D}", status)); }
  std::vector<std::string> Take() { return std::exchange(heard, {}); }
};

// A UDP line that delivers datagrams in the wrong order.
class UnorderedLine {
 public:
  explicit UnorderedLine(int serverPort) {
    _client.address = _server.address = {.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof _client.address;
    bind(_client.socket.Handle(), reinterpret_cast<sockaddr*>(&_client.address), size);
    getsockname(_client.socket.Handle(), reinterpret_cast<sockaddr*>(&_client.address), &size);
    _port = ntohs(_client.address.sin_port);
    _server.address.sin_port = htons(serverPort);
  }
  int Port() const { return _port; }
  // Delivers everything that was sent since the last call, the latest first.
  void Deliver() {
    Pass(_client, _server);
    Pass(_server, _client);
  }

 private:
  struct End {
    Socket socket{AF_INET, SOCK_DGRAM};
    sockaddr_in address{};
  };
  static void Pass(End& from, End& to) {
    std::vector<std::string> datagrams;
    char bytes[2048];
    socklen_t size = sizeof from.address;
    for (ssize_t count; (count = recvfrom(from.socket.Handle(), bytes, sizeof bytes, 0,
                                          reinterpret_cast<sockaddr*>(&from.address), &size)) >= 0;) {
      datagrams.emplace_back(bytes, count);
    }
    for (const std::string& datagram : datagrams | std::views::reverse) {
      sendto(to.socket.Handle(), datagram.data(), datagram.size(), 0, reinterpret_cast<sockaddr*>(&to.address),
             sizeof to.address);
    }
  }
  End _client, _server;
  int _port;
};

class PeerTest : public testing::Test {
 protected:
  PeerTest() {
    Time::UseManualClock();
    server.applications["GM"].onOperation = [](ServerClient& client, const OperationRequest& request) {
      client.Send(OperationResponse{.code = request.code, .parameters = request.parameters});
    };
    server.ListenInProcess(kAddress);
  }

  void Connect() {
    ASSERT_TRUE(peer->Connect(kAddress, "GM"));
    peer->Service();
    ASSERT_EQ(peer->State(), PeerState::Connected);
    listener.Take();
  }
  // Runs in steps of simulated time.
  void Run(double seconds) {
    for (; seconds > 0; seconds -= 0.05) {
      Time::AdvanceReal(0.05);
      peer->Service();
    }
  }
  int ClockError() const {
    return std::abs(static_cast<int>(static_cast<uint32_t>(peer->ServerTimeInMilliseconds()) -
                                     static_cast<uint32_t>(server.TimeInMilliseconds())));
  }
  void SendEvent(uint8_t code) {
    for (ServerClient* client : server.Clients("GM")) client->Send(EventData{.code = code});
  }

  Server server;
  Recorder listener;
  std::unique_ptr<Peer> peer = std::make_unique<Peer>(&listener, PeerProtocol::Udp);
};

}  // namespace

TEST_F(PeerTest, TalksOverEveryWay) {
  std::string authentication;
  ServerApplication& application = server.applications["GM"];
  application.onConnect = [&](ServerClient& client) {
    authentication = client.Authentication()->ToString();
    client.Send(EventData{.code = 1});
    return StatusCode::Connect;
  };
  int left = 0;
  application.onDisconnect = [&](ServerClient&) { ++left; };
  const int udp = server.Listen(PeerProtocol::Udp);
  const int tcp = server.Listen(PeerProtocol::Tcp);
  const std::pair<PeerProtocol, std::string> ways[] = {
      {PeerProtocol::Udp, kAddress},
      {PeerProtocol::Udp, Format("127.0.0.1:{0}", udp)},
      {PeerProtocol::Tcp, Format("localhost:{0}", tcp)},
  };
  for (const auto& [protocol, address] : ways) {
    SCOPED_TRACE(address);
    const auto waitFor = [&](size_t count) {
      for (int i = 0; i < 2000 && listener.heard.size() < count; ++i) {
        peer->Service();
        server.Service();
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
      }
      return listener.Take();
    };
    peer->SetProtocol(protocol);
    ASSERT_TRUE(peer->Connect(address, "GM", Dictionary{{241, 5}, {240, "key"}}));
    EXPECT_FALSE(peer->Connect(address, "GM"));
    EXPECT_FALSE(peer->OpCustom(7, {}, true));
    EXPECT_THAT(waitFor(2), ElementsAre("1024", "event 1 {}"));
    EXPECT_EQ(authentication, "{241=5, 240=key}");

    const std::string large(15'000, 'x');
    EXPECT_TRUE(peer->OpCustom(7, {{1, large}}, true));
    EXPECT_TRUE(peer->OpCustom(8, {{1, uint8_t{2}}}, false, 1, true));
    std::vector<std::string> answers = waitFor(2);
    // Sorted by length, because the channels are independent and the replies may arrive in any order.
    std::ranges::sort(answers, {}, &std::string::size);
    EXPECT_THAT(answers,
                ElementsAre("[OperationResponse] Code=8, ReturnCode=0, DebugMessage=, Parameters={1=2}",
                            "[OperationResponse] Code=7, ReturnCode=0, DebugMessage=, Parameters={1=" + large + "}"));
    peer->Disconnect();
    EXPECT_EQ(peer->State(), PeerState::Disconnecting);
    EXPECT_THAT(waitFor(1), ElementsAre("1025"));
    EXPECT_EQ(peer->State(), PeerState::Disconnected);
  }
  EXPECT_EQ(left, 3);
}

TEST_F(PeerTest, TellsWhyAConnectionEnds) {
  Connect();
  server.Clients("GM")[0]->Disconnect(StatusCode::DisconnectByServerUserLimit);
  listener.then = [&] {
    const bool isLast = listener.heard.size() == 2;
    EXPECT_EQ(peer->State(), isLast ? PeerState::Disconnected : PeerState::Disconnecting);
  };
  Run(0.1);
  EXPECT_THAT(listener.Take(), ElementsAre("1042", "1025"));
  listener.then = nullptr;

  Connect();
  server.Faults().isCut = true;
  Run(9);
  EXPECT_THAT(listener.Take(), ElementsAre());
  Run(3);
  EXPECT_THAT(listener.Take(), ElementsAre("1040", "1025"));
  server.Faults().isCut = false;

  server.applications["GM"].onConnect = [](ServerClient&) { return StatusCode::DisconnectByServerLogic; };
  peer->Connect(kAddress, "GM");
  Run(0.1);
  EXPECT_THAT(listener.Take(), ElementsAre("1043", "1025"));
  server.applications["GM"].onConnect = nullptr;

  Connect();
  server.Stop();
  Run(0.1);
  EXPECT_THAT(listener.Take(), ElementsAre("1026", "1025"));
  peer->Connect(kAddress, "GM");
  Run(0.1);
  EXPECT_THAT(listener.Take(), ElementsAre("1023", "1025"));

  peer->SetProtocol(PeerProtocol::Tcp);
  peer->Connect("127.0.0.1:1", "GM");
  Run(0.1);
  EXPECT_THAT(listener.Take(), ElementsAre("1023", "1025"));
  EXPECT_FALSE(peer->Connect("nowhere", "GM"));
}

TEST_F(PeerTest, AQuietLineHearsAtOnceWhatComesAndInTimeThatNothingDoes) {
  const int port = server.Listen(PeerProtocol::Tcp);
  peer->SetProtocol(PeerProtocol::Tcp);
  // The simulated clock stands still, so the connection is only served when data arrives.
  const auto waitFor = [&](size_t count) {
    for (int i = 0; i < 2000 && listener.heard.size() < count; ++i) {
      server.Service();
      peer->Service();
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return listener.Take();
  };
  for (const bool isKilled : {false, true}) {
    ASSERT_TRUE(peer->Connect(Format("127.0.0.1:{0}", port), "GM"));
    EXPECT_THAT(waitFor(1), ElementsAre("1024"));
    SendEvent(5);
    EXPECT_THAT(waitFor(1), ElementsAre("event 5 {}"));
    if (isKilled) {
      server.Stop();
      EXPECT_THAT(waitFor(2), ElementsAre("1026", "1025"));
    } else {
      Run(9);
      EXPECT_THAT(listener.Take(), ElementsAre());
      Run(4);
      EXPECT_THAT(listener.Take(), ElementsAre("1040", "1025"));
    }
  }
}

TEST_F(PeerTest, LetsACallbackDoAnything) {
  Connect();
  // Connects again inside the callback that reports the disconnection.
  listener.then = [&] {
    if (listener.heard.back() == "1025") peer->Connect(kAddress, "GM");
  };
  peer->Disconnect();
  Run(0.2);
  EXPECT_THAT(listener.Take(), ElementsAre("1025", "1024"));

  // Disconnects while more messages are waiting.
  listener.then = [&] { peer->Disconnect(); };
  SendEvent(1);
  SendEvent(2);
  Run(0.1);
  EXPECT_THAT(listener.Take(), ElementsAre("event 1 {}", "1025"));

  // The second of three messages causes an exception, and the third one is still delivered.
  listener.then = nullptr;
  Connect();
  listener.then = [&] {
    if (listener.heard.back() == "event 2 {}") throw WireError("not what I expected");
  };
  for (const uint8_t code : {1, 2, 3}) SendEvent(code);
  peer->Service();
  EXPECT_THAT(listener.Take(), ElementsAre("event 1 {}", "event 2 {}", "event 3 {}"));

  // Destroys the peer while more messages are waiting.
  listener.then = [&] { peer = nullptr; };
  SendEvent(1);
  SendEvent(2);
  peer->Service();
  EXPECT_THAT(listener.Take(), ElementsAre("event 1 {}"));
}

TEST_F(PeerTest, StaysConnectedIfLaterMessagesOvertakeItsPings) {
  UnorderedLine line(server.Listen(PeerProtocol::Udp));
  ASSERT_TRUE(peer->Connect(Format("127.0.0.1:{0}", line.Port()), "GM"));
  for (int i = 0; i < 2000 && peer->State() != PeerState::Connected; ++i) {
    peer->Service();
    line.Deliver();
    server.Service();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  for (int second = 0; second < 15; ++second) {
    Time::AdvanceReal(1);
    peer->Service();  // sends a ping
    peer->OpCustom(7, {}, false, 1);
    peer->Service();
    line.Deliver();
    server.Service();  // sends the pong
    for (ServerClient* client : server.Clients("GM")) client->Send(EventData{.code = 1}, false, 1);
    server.Flush();
    line.Deliver();
  }
  EXPECT_EQ(peer->State(), PeerState::Connected);
}

TEST_F(PeerTest, ADamagedMessageEndsTheConnection) {
  Connect();
  SendEvent(1);
  server.Faults().damage = 1;
  SendEvent(2);
  server.Faults().damage = 0;
  SendEvent(3);
  Run(0.1);
  EXPECT_THAT(listener.Take(), ElementsAre("event 1 {}", "1026", "1025"));

  Connect();
  server.Faults().damage = 1;
  peer->OpCustom(1, {}, true);
  peer->SendOutgoingCommands();
  server.Faults().damage = 0;
  peer->OpCustom(2, {}, true);
  Run(0.1);
  EXPECT_THAT(listener.Take(), ElementsAre("1026", "1025"));
}

TEST_F(PeerTest, DispatchesOneAtATime) {
  Connect();
  SendEvent(1);
  SendEvent(2);
  EXPECT_TRUE(peer->DispatchIncomingCommands());
  EXPECT_THAT(listener.Take(), ElementsAre("event 1 {}"));
  EXPECT_FALSE(peer->DispatchIncomingCommands());
  EXPECT_THAT(listener.Take(), ElementsAre("event 2 {}"));
  EXPECT_FALSE(peer->DispatchIncomingCommands());

  peer->OpCustom(1, {}, true);
  peer->OpCustom(2, {}, true);
  EXPECT_TRUE(peer->SendOutgoingCommands());
  EXPECT_FALSE(peer->SendOutgoingCommands());
}

TEST_F(PeerTest, FollowsTheServersClock) {
  server.Faults().delay = 0.1;
  server.SetTimeInMilliseconds(std::numeric_limits<int>::max() - 1000);
  peer->Connect(kAddress, "GM");
  Run(2);
  EXPECT_NEAR(peer->RoundTripTime(), 200, 50);
  EXPECT_LT(ClockError(), 60);
  EXPECT_NEAR(peer->ConnectionTime(), 1800, 60);

  server.SetTimeInMilliseconds(5);
  peer->FetchServerTimestamp();
  Run(0.3);
  EXPECT_LT(ClockError(), 60);

  // One of the two machines was suspended. The clock must be corrected automatically.
  server.SetTimeInMilliseconds(20'000);
  Run(2);
  EXPECT_LT(ClockError(), 60);
}

TEST_F(PeerTest, TheRoundTripGrowsWhileTheServerIsSilent) {
  server.Faults().delay = 0.1;
  peer->Connect(kAddress, "GM");
  Run(2);
  server.Faults().isCut = true;
  Run(4);
  EXPECT_NEAR(peer->RoundTripTime(), 3500, 600);
  server.Faults().isCut = false;
  Run(1.5);
  EXPECT_NEAR(peer->RoundTripTime(), 200, 50);
  EXPECT_LT(ClockError(), 60);

  // A lost ping does not count once another message has arrived.
  server.Faults().isCut = true;
  Run(1.05);
  server.Faults().isCut = false;
  SendEvent(1);
  Run(0.15);
  EXPECT_NEAR(peer->RoundTripTime(), 200, 50);

  // Nor does a ping to which the client has not awaited the reply.
  server.Faults().isCut = true;
  Run(1.05);
  peer->Disconnect();
  EXPECT_NEAR(peer->RoundTripTime(), 200, 50);
}

TEST_F(PeerTest, AGreetingThatCameLateSetsTheClockWrongForAMomentOnly) {
  server.Faults().delay = 0.5;
  peer->Connect(kAddress, "GM");
  peer->Service();
  server.Faults().delay = 0.05;
  Run(0.8);
  EXPECT_GT(ClockError(), 150);
  Run(1.5);
  EXPECT_LT(ClockError(), 60);
}

TEST_F(PeerTest, KeepsItsWordThroughAnHourOfFaults) {
  std::set<int> arrived;
  server.applications["GM"].onOperation = [&](ServerClient& client, const OperationRequest& request) {
    const int number = request.parameters.Get<int>(1);
    EXPECT_TRUE(arrived.insert(number).second) << number << " came twice";
    const int* last = std::any_cast<int>(&client.state);
    EXPECT_TRUE(!last || *last < number) << number << " came after " << *last;
    client.state = number;
  };
  int attempts = 0, ends = 0;
  const auto connect = [&] { attempts += peer->Connect(kAddress, "GM"); };
  listener.then = [&] {
    if (listener.heard.back() != "1025") return;
    ++ends;
    connect();
  };
  connect();
  std::mt19937 random{7};
  for (int step = 0; step < 72'000; ++step) {
    if (step % 400 == 0) {
      const bool isCalm = step % 800 == 0;
      server.Faults() = {.delay = isCalm ? 0.02 : random() % 300 / 1000.0,
                         .loss = isCalm ? 0 : random() % 50 / 100.0,
                         .damage = isCalm ? 0 : random() % 5 / 100.0,
                         .isCut = !isCalm && random() % 4 == 0};
      if (random() % 8 == 0) peer->Disconnect();
      if (random() % 8 == 0) {
        server.Stop();
        server.ListenInProcess(kAddress);
      }
    }
    peer->OpCustom(1, {{1, step}}, true);
    Run(0.05);
  }
  EXPECT_EQ(peer->State(), PeerState::Connected);
  EXPECT_GT(ends, 20);
  EXPECT_EQ(attempts, ends + 1);
  EXPECT_GT(arrived.size(), 30'000u);
}

TEST_F(PeerTest, TheNextConnectionBeginsWhenTheLastHasEnded) {
  Connect();
  peer->Disconnect();
  EXPECT_TRUE(peer->Connect(kAddress, "GM"));
  Run(0.2);
  EXPECT_THAT(listener.Take(), ElementsAre("1025", "1024"));

  peer->Disconnect();
  peer->Connect(kAddress, "GM");
  peer->Disconnect();
  Run(0.2);
  EXPECT_THAT(listener.Take(), ElementsAre("1025"));
  EXPECT_EQ(peer->State(), PeerState::Disconnected);
}

TEST_F(PeerTest, WhoMovesOnHearsNoMoreOfAServerThatHasSaidGoodbye) {
  Connect();
  SendEvent(1);
  SendEvent(2);
  server.Clients("GM").front()->Disconnect();
  listener.then = [&] {
    if (listener.heard.size() > 1) return;
    peer->Disconnect();
    EXPECT_TRUE(peer->Connect(kAddress, "GM"));
  };
  Run(0.2);
  EXPECT_THAT(listener.Take(), ElementsAre(testing::StartsWith("event 1"), "1025", "1024"));
}

TEST_F(PeerTest, FailsWithoutAFreeSocket) {
  for (const PeerProtocol protocol : {PeerProtocol::Udp, PeerProtocol::Tcp}) {
    peer->SetProtocol(protocol);
    // With sanitizers, the first connection opens files. So make one before the test forbids new files.
    peer->Connect("127.0.0.1:9", "GM");
    peer->Disconnect();
    Run(2);
    listener.Take();
    rlimit usual;
    getrlimit(RLIMIT_NOFILE, &usual);
    const rlimit none{0, usual.rlim_max};
    setrlimit(RLIMIT_NOFILE, &none);
    peer->Connect("127.0.0.1:9", "GM");
    setrlimit(RLIMIT_NOFILE, &usual);
    for (int i = 0; i < 1000 && listener.heard.size() < 2; ++i) peer->Service();
    EXPECT_THAT(listener.Take(), ElementsAre("1023", "1025"));
  }
}

TEST_F(PeerTest, ReachesIPv6OverTcp) {
  const Socket door(AF_INET6, SOCK_STREAM);
  sockaddr_in6 address{.sin6_family = AF_INET6, .sin6_addr = in6addr_loopback};
  socklen_t size = sizeof address;
  if (bind(door.Handle(), reinterpret_cast<sockaddr*>(&address), size) != 0) GTEST_SKIP() << "no IPv6 on this machine";
  listen(door.Handle(), 1);
  getsockname(door.Handle(), reinterpret_cast<sockaddr*>(&address), &size);
  peer->SetProtocol(PeerProtocol::Tcp);
  ASSERT_TRUE(peer->Connect(Format("[::1]:{0}", ntohs(address.sin6_port)), "GM"));
  Run(0.2);
  const Socket client(accept(door.Handle(), nullptr, nullptr));
  char hello[64];
  EXPECT_GT(recv(client.Handle(), hello, sizeof hello, 0), 0);
}

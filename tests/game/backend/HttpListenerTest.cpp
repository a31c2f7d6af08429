/*
 * Talks to an HTTP listener over real loopback sockets on the test's own thread, so the helpers
 * call its Service whenever they connect, send or wait. The handler counts its calls and echoes
 * target and body: the reply shows what was parsed, and the count shows whether a request got
 * through at all. The tests cover callers that stall, requests that are refused and a body that
 * arrives in pieces.
 */
#include "backend/HttpListener.h"

#include <gmock/gmock.h>

#include <thread>

#include "engine/net/Socket.h"

using namespace engine;

namespace {

struct WebDoor : testing::Test {
  Socket Call(std::string_view words) {
    Socket caller(AF_INET, SOCK_STREAM);
    caller.Connect(sockaddr_in{AF_INET, htons(listener.Port()), {htonl(INADDR_LOOPBACK)}});
    while (!caller.ConnectResult()) listener.Service();
    Say(caller, words);
    return caller;
  }
  void Say(const Socket& caller, std::string_view words) {
    send(caller.Handle(), words.data(), words.size(), MSG_NOSIGNAL);
    listener.Service();
  }
  // Everything received until the connection closes, or "open" if it stays open.
  std::string ReceiveAll(const Socket& caller) {
    std::string heard;
    for (int i = 0; i < 200; ++i) {
      listener.Service();
      char part[1024];
      const ssize_t count = recv(caller.Handle(), part, sizeof part, 0);
      if (count > 0) heard.append(part, count);
      // A count of 0 is an orderly close. EAGAIN just means that nothing has arrived yet, while
      // another error ends the wait like a close, with the text so far.
      if (count == 0 || (count < 0 && errno != EAGAIN)) return heard;
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return "open";
  }

  int answered = 0;
  // Port 0 lets the system pick a free port, which Call reads back through Port().
  backend::HttpListener listener{"127.0.0.1", 0,
                                 [this](const std::string& target, const std::string& body, const std::string&) {
                                   ++answered;
                                   return HttpReply{.body = target + " " + body};
                                 }};
};

}  // namespace

TEST_F(WebDoor, SlowCallersHoldNobodyUp) {
  std::vector<Socket> slow;
  for (int i = 0; i < 300; ++i) slow.push_back(Call("GET / HTTP/1.1\r\nHost: a\r\n"));
  EXPECT_THAT(ReceiveAll(Call("GET /pl/i/ HTTP/1.1\r\n\r\n")), testing::EndsWith("/pl/i/ "));
  // The first of the stalled callers is closed without a single byte in reply.
  EXPECT_EQ(ReceiveAll(slow.front()), "");
}

TEST_F(WebDoor, RequestsThatTheGameNeverSendsAreRefusedWithAStatus) {
  const std::string post = "POST / HTTP/1.1\r\n";
  std::string tinyChunks = post + "Transfer-Encoding: chunked\r\n\r\n";
  // Each chunk takes 6 bytes to carry 1, so 120,000 bytes arrive for a body of 20,000.
  for (int i = 0; i < 20'000; ++i) tinyChunks += "1\r\na\r\n";
  const std::pair<std::string, std::string> cases[] = {
      {"nonsense\r\n\r\n", "400"},
      {"DELETE /a HTTP/1.1\r\n\r\n", "405"},
      {"GET /" + std::string(20'000, 'a'), "431"},
      {post + "Content-Length: 70000\r\n\r\n", "413"},
      {tinyChunks, "413"},
      {post + "Transfer-Encoding: chunked\r\n\r\n0\r\nA: " + std::string(70'000, 'a') + "\r\n\r\n", "413"},
      {post + "Content-Encoding: gzip\r\nContent-Length: 1\r\n\r\na", "413"}};
  for (const auto& [request, status] : cases) {
    EXPECT_THAT(ReceiveAll(Call(request)), testing::StartsWith("HTTP/1.1 " + status)) << request.substr(0, 80);
  }
  EXPECT_EQ(answered, 0);
}

TEST_F(WebDoor, ARequestThatComesInPiecesIsAnsweredOnce) {
  const Socket caller = Call("POST /a HTTP/1.1\r\nContent-Le");
  Say(caller, "ngth: 5\r\n\r\nab");
  // Only 2 of the 5 announced bytes have arrived, so no reply may come yet.
  EXPECT_EQ(ReceiveAll(caller), "open");
  Say(caller, "cde");
  EXPECT_THAT(ReceiveAll(caller), testing::EndsWith("/a abcde"));
  EXPECT_EQ(answered, 1);
}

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
      if (count == 0 || (count < 0 && errno != EAGAIN)) return heard;
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    return "open";
  }

  int answered = 0;
  backend::HttpListener listener{"127.0.0.1", 0,
                                 [this](const std::string& target, const std::string& body, const std::string&) {
                                   ++answered;
                                   return HttpReply{.body = target + " " + body};
                                 }};
};

}  // namespace

TEST_F(WebDoor, SlowCallersHoldNobodyUpAndAnEndlessHeadIsCutOff) {
  std::vector<Socket> slow;
  for (int i = 0; i < 300; ++i) slow.push_back(Call("GET / HTTP/1.1\r\nHost: a\r\n"));
  EXPECT_THAT(ReceiveAll(Call("GET /pl/i/ HTTP/1.1\r\n\r\n")), testing::EndsWith("/pl/i/ "));
  EXPECT_EQ(ReceiveAll(slow.front()), "");
  EXPECT_EQ(ReceiveAll(Call("GET /" + std::string(20'000, 'a'))), "");
}

TEST_F(WebDoor, ManyRangesMakeNoLongReply) {
  std::string ranges = "0-";
  for (int i = 0; i < 2700; ++i) ranges += ",0-";
  const Socket caller = Call("GET /" + std::string(1000, 'a') + " HTTP/1.1\r\nRange: bytes=" + ranges + "\r\n\r\n");
  EXPECT_LT(ReceiveAll(caller).size(), 1000u);
}

TEST_F(WebDoor, ARequestThatComesInPiecesIsAnsweredOnce) {
  const Socket caller = Call("POST /a HTTP/1.1\r\nContent-Le");
  Say(caller, "ngth: 5\r\n\r\nab");
  EXPECT_EQ(ReceiveAll(caller), "open");
  Say(caller, "cde");
  EXPECT_THAT(ReceiveAll(caller), testing::EndsWith("/a abcde"));
  EXPECT_EQ(answered, 1);
}

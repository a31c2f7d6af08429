#include "game/battle/connection/MatchmakerSignature.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/base/Format.h"
#include "engine/scene/FrameLoop.h"
#include "engine/web/Http.h"
#include "game/core/config/UnixTime.h"
#include "tests/game/Support.h"

using namespace engine;
using testing::Contains;
using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;
using testing::Not;

TEST(MatchmakerSignature, IsReusedWhileItHolds) {
  Time::UseManualClock();
  const int now = static_cast<int>(UnixTime::CurrentPHPTime());
  std::string reply = Format(R"({{"r":1,"s":"signed","t":{0}}})", now + 60);
  std::vector<std::string> urls, heard;
  Http::SetLocalHandler([&](const std::string&, const std::string& url, const std::string&) {
    urls.push_back(url);
    return HttpReply{.body = reply};
  });
  LoggedLines lines;
  const Object listener;
  MatchmakerSignature& signature = MatchmakerSignature::Instance();
  signature.OnReadySignature.Add(&listener, [&](int tms, const std::string& text) {
    heard.push_back(Format("{0} {1}", text, tms == 0 ? 0 : tms - now));
  });
  const auto ask = [&](GameModeType mode, int map) {
    signature.GetSignature(mode, map);
    FrameLoop::Run(0.5f);
  };

  ask(GameModeType::BOMB, 12);
  signature.GetSignature(GameModeType::BOMB, 12);
  EXPECT_THAT(heard, ElementsAre("signed 60", "signed 60"));
  ask(GameModeType::BOMB, 13);
  EXPECT_THAT(urls, ElementsAre(EndsWith("&m=256&mi=12"), EndsWith("&m=256&mi=13")));
  FrameLoop::Run(59);
  ask(GameModeType::BOMB, 13);  // a signature in its last second is not used again
  EXPECT_EQ(urls.size(), 3u);

  heard.clear();
  reply = R"({"r":0})";
  ask(GameModeType::BOMB, 12);
  reply = R"({"r":)";
  ask(GameModeType::BOMB, 12);
  EXPECT_THAT(heard, ElementsAre(" 60", " 60"));
  EXPECT_EQ(urls.size(), 5u);

  // After a developer has requested a signature, signatures are not reused until Clear().
  reply = Format(R"({{"r":1,"s":"signed","t":{0}}})", now + 900);
  signature.GetSignatureDevJoinRoom(5, GameModeType::BOMB, 12);
  FrameLoop::Run(0.5f);
  EXPECT_THAT(urls.back(), EndsWith("&t=6&i=5&m=256&mi=12"));
  ask(GameModeType::BOMB, 12);
  EXPECT_EQ(urls.size(), 7u);
  signature.Clear();
  ask(GameModeType::BOMB, 12);
  ask(GameModeType::BOMB, 12);
  EXPECT_EQ(urls.size(), 8u);
  EXPECT_THAT(lines.Take(LogLevel::Log), Not(Contains(HasSubstr("signed"))));
  Http::SetLocalHandler(nullptr);
}

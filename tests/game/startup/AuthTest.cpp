#include "game/startup/Auth.h"

#include <gmock/gmock.h>

#include "game/net/servers/ServerConfigManager.h"
#include "game/net/web/WebUrls.h"
#include "tests/game/backend/LocalBackend.h"

using namespace engine;
using testing::ElementsAre;

TEST_F(LocalBackend, ADeviceGetsItsAccountBack) {
  std::vector<std::string> asked;
  Http::SetLocalHandler([&](const std::string&, const std::string& url, const std::string& body) {
    const std::string target = url.substr(url.find('/', 8));
    asked.push_back(target.substr(0, target.find('&')));
    return backend.web.Answer(target, body);
  });
  int signedIn = 0;
  Auth::OnValid.Add(this, [&] { ++signedIn; });
  const auto signIn = [&] {
    Auth::Check();
    FrameLoop::RunUntil([&, before = signedIn] { return signedIn > before; });
    return Auth::UserID();
  };
  const uint32_t id = signIn();
  EXPECT_NE(id, 0u);
  const std::string firstKey = Auth::Key();
  EXPECT_EQ(signIn(), id);
  EXPECT_NE(Auth::Key(), firstKey);
  EXPECT_EQ(ServerConfigManager::Instance().GetServerCount(ServerNetworkType::GameLogic), 3);
  EXPECT_THAT(std::exchange(asked, {}), ElementsAre("/auth/reg/", "/auth/au/"));

  // A registration that the server does not answer to is given up.
  backend.faults.refused.Set(6);
  EXPECT_EQ(signIn(), id);
  EXPECT_EQ(asked.size(), 7u);
  EXPECT_EQ(asked.back(), "/auth/reg/");
}

TEST(Auth, SaysWhyNobodyIsSignedIn) {
  const std::string server = R"("srvs":[{"i":1,"t":1,"h":"10.0.0.1"}])";
  const std::pair<std::string, ErrorInfo::CODE> replies[] = {
      {"no JSON", ErrorInfo::CODE::SERVER_UNKNOWN_ERROR},
      {R"({"result":false,"error":97})", ErrorInfo::CODE::SYSTEM_ERROR},
      {R"({"result":true,"user_id":5,"key":"secret","srvs":[]})", ErrorInfo::CODE::SYSTEM_ERROR},
      {R"({"result":true,"user_id":5,"key":"secret","v":"999.0",)" + server + "}", ErrorInfo::CODE::NEED_UPDATE},
      {R"({"result":true,"error":302,)" + server + "}", ErrorInfo::CODE::USER_NAME_EXISTS},
      {R"({"result":true,)" + server + "}", ErrorInfo::CODE::SERVER_UNKNOWN_ERROR},
  };
  Time::UseManualClock();
  std::string reply;
  Http::SetLocalHandler(
      [&](const std::string&, const std::string&, const std::string&) { return HttpReply{.body = reply}; });
  const Object listener;
  std::optional<ErrorInfo::CODE> error;
  Auth::OnError.Add(&listener, [&](ErrorInfo::CODE code) { error = code; });
  for (const auto& [text, code] : replies) {
    reply = text;
    error.reset();
    Auth::Check();
    FrameLoop::RunUntil([&] { return error.has_value(); }, 1);
    EXPECT_EQ(error, code) << text;
  }
  EXPECT_EQ(Auth::UserID(), 0u);
  Http::SetLocalHandler(nullptr);
}

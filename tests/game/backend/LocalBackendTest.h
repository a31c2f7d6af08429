#pragma once

#include <gtest/gtest.h>

#include "backend/Backend.h"
#include "backend/battle/BattleServer.h"
#include "backend/progression/Progression.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/device/LocalNetwork.h"
#include "engine/json/Json.h"
#include "engine/scene/FrameLoop.h"
#include "engine/storage/Preferences.h"
#include "engine/text/Unicode.h"
#include "game/core/SceneNames.h"
#include "game/core/scenes/CustomSceneManager.h"
#include "game/net/realtime/Listener.h"
#include "game/net/web/Ajax.h"
#include "game/profile/user/LocalUser.h"
#include "game/startup/Auth.h"
#include "game/startup/ConnectionManager.h"
#include "game/startup/scenes/FirstLoadingPerfomanceManager.h"

// A client with all servers in its own process, and a clock that the test controls.
//
//   TEST_F(LocalBackendTest, ...) {
//     backend::Account& player = SignIn();
//     ConnectionManager::GMNetworkManager()...
class LocalBackendTest : public testing::Test, public engine::Object {
 protected:
  LocalBackendTest() {
    engine::Time::UseManualClock();
    engine::Preferences::Open(":memory:");
    engine::Credentials::Open(":memory:");
    backend.accounts.beginning = backend::Account::kTrained;
    backend.hasTestStore = true;  // as in the servers that the game itself starts
    backend.ServeInProcess();
    for (int index = 0; index < 3; ++index) backend.Battles(index).settings.map = "Harbor";
    FirstLoadingPerfomanceManager::UseDefaultAnswers();
    engine::Log::OnLine.Add(this, [](const engine::LogLine& line) {
      // Signed texts and session keys must not reach the log.
      static const engine::Regex signedText("[0-9a-f]{40}");
      EXPECT_FALSE(signedText.Matches(line.text)) << line.text;
      EXPECT_TRUE(Auth::Key().empty() || line.text.find(Auth::Key()) == std::string::npos) << line.text;
    });
  }

  // Signs in and loads the player's profile.
  backend::Account& SignIn() {
    Auth::Check();
    EXPECT_TRUE(engine::FrameLoop::RunUntil([] { return Auth::UserID() != 0; }));
    LocalUser::RequestRefreshLite();
    EXPECT_TRUE(engine::FrameLoop::RunUntil([] { return LocalUser::UserID() > 0; }));
    return *backend.accounts.Find(LocalUser::UserID());
  }

  // Starts the game up to the menu, with all connections open.
  backend::Account& StartGame() {
    CustomSceneManager::LoadScene(SceneNames::FirstLoadingPerfomance);
    EXPECT_TRUE(engine::FrameLoop::RunUntil(&ConnectionManager::IsOnline));
    return *backend.accounts.Find(LocalUser::UserID());
  }

  // For an account's seasons: the next daily bonus is due in two days, so until then no popup opens for it.
  static JSON_LocalUserTotalInfo::JSON_UserSeason ClaimedDailyBonus() {
    const int64_t due = engine::Time::UtcMilliseconds() / 1000 + 2 * 86'400;
    return {.sid = backend::kDailyBonus, .s = 2, .d = engine::ToText(due)};
  }

  // Sends a request to the web server and waits for the reply. Returns null if none arrived.
  engine::Json Ask(const std::string& address) {
    engine::Json reply;
    const auto request = Ajax::GetRequest(address);
    request->OnComplete.Add(this, [&](const std::string& body, AjaxRequest&) { reply = engine::Json::Parse(body); });
    Ajax::Ask(request);
    engine::FrameLoop::RunUntil([] { return Ajax::Complete(); });
    return reply;
  }

  // Connects another player's client to this server, and services it in every frame.
  void Connect(Listener& listener, backend::Account& account, const backend::RealtimeServer& server,
               const char* application) {
    listener.Connect(engine::Format("{0}:{1}", server.Item().h, server.Item().udp), application,
                     engine::Dictionary{{241, account.Id()}, {240, backend.accounts.OpenSession(account)}, {235, 100}});
    engine::FrameLoop::OnInput.Add(&listener, [&listener] { listener.Service(); });
    EXPECT_TRUE(engine::FrameLoop::RunUntil([&] { return listener.IsPeerConnected(); }));
  }

  backend::Backend backend;
  engine::LocalNetwork& network = engine::Network::Install(std::make_unique<engine::LocalNetwork>());
};

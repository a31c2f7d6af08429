#pragma once

#include <gmock/gmock.h>

#include "engine/scene/Scenes.h"
#include "engine/ui/Button.h"
#include "engine/ui/Text.h"
#include "game/startup/steps/MainLoadManager.h"
#include "game/uikit/PopupManagerV2.h"
#include "tests/game/backend/LocalBackendTest.h"

// A start of the game. Records its web requests, and the reasons for restarts.
class StartupTest : public LocalBackendTest {
 protected:
  StartupTest() {
    engine::Http::SetLocalHandler([this](const std::string&, const std::string& url, const std::string& body) {
      const std::string target = url.substr(url.find('/', 8));
      const std::string path = target.substr(1, target.find('&') - 1);
      asked.push_back(path);
      last[path] = url + "\n" + body;
      engine::HttpReply reply = backend.web.Answer(target, body);
      if (const auto change = changes.find(path); change != changes.end()) change->second(reply);
      return reply;
    });
    CustomSceneManager::OnRestart.Add(this, [this](CustomSceneManager::RestartType type, const std::string& reason) {
      restarts.push_back(engine::Format("{0}: {1}", type, reason));
    });
  }

  // Replaces the next `times` replies for this path by `body`.
  void Answer(const std::string& path, const std::string& body, int times = 1000) {
    changes[path] = [body, times](engine::HttpReply& reply) mutable {
      if (times-- > 0) reply = {.body = body};
    };
  }
  int TimesAsked(const std::string& path) const { return static_cast<int>(std::ranges::count(asked, path)); }

  static void Begin() { CustomSceneManager::LoadScene(SceneNames::FirstLoadingPerfomance); }
  static bool ReachesMenu(float seconds = 30) {
    return engine::FrameLoop::RunUntil(&CustomSceneManager::IsCurrentSceneIsMenu, seconds);
  }
  // Restarts the game within the same process, because a test cannot restart its process.
  static void StartAgain() {
    CustomSceneManager::RestartGame(CustomSceneManager::RestartType::Full, "again");
    EXPECT_TRUE(ReachesMenu());
  }

  static bool IsShown(const char* object) { return engine::Scenes::FindObject(object); }
  static std::string TextOf(const char* object) {
    return IsShown(object) ? engine::Scenes::FindObject(object)->GetComponent<engine::Text>()->GetText() : "(hidden)";
  }
  static void Click(const char* button) {
    ASSERT_TRUE(IsShown(button)) << button;
    engine::Scenes::FindObject(button)->GetComponent<engine::Button>()->Click();
  }
  static PopupInfoV2* Popup(PopupPriority layer) { return PopupManagerV2::Instance().GetCurrentPopup(layer); }

  std::vector<std::string> asked;           // paths of all requests
  std::map<std::string, std::string> last;  // the last request for each path: address and form
  std::map<std::string, std::function<void(engine::HttpReply&)>> changes;
  std::vector<std::string> restarts;
};

/*
 * Starts the game from its first loading scene against a local back end with adjustable faults,
 * and answers popups by clicking their buttons. A test sets a fault, loads the scene, lets some
 * seconds pass and then checks the open popups, the connection or the current scene.
 */
#include "engine/device/Desk.h"
#include "engine/ui/Button.h"
#include "game/ui/kit/PopupManagerV2.h"
#include "tests/game/backend/LocalBackend.h"

using namespace engine;

namespace {

// A failed assertion ends this function but not the test that called it.
void Press(PopupPriority layer) {
  PopupInfoV2* const popup = PopupManagerV2::Instance().GetCurrentPopup(layer);
  ASSERT_TRUE(popup);
  popup->Owner().GetComponentInChildren<Button>()->Click();
}

}  // namespace

TEST_F(LocalBackend, WhoCannotSignInMayTryAgain) {
  // Nobody answers; the reply is damaged.
  for (ConsoleVariable<int>* fault : {&backend.faults.refused, &backend.faults.cutShort}) {
    fault->Set(1000);
    CustomSceneManager::LoadScene(SceneNames::FirstLoadingMain);
    FrameLoop::Run(7);
    EXPECT_EQ(PopupManagerV2::Instance().OpenedPopupsCount(), 1);
    // The fault ends before the click, so that the new attempt can succeed.
    fault->Set(0);
    Press(PopupPriority::Critical);
    EXPECT_TRUE(FrameLoop::RunUntil(&GameStart::IsConnected));
    EXPECT_FALSE(PopupManagerV2::Instance().HaveAnyOpenedPopup());
  }
}

TEST_F(LocalBackend, ImpatienceDoesNotHoldUpASlowStart) {
  backend.faults.delay.Set(8);
  CustomSceneManager::LoadScene(SceneNames::FirstLoadingMain);
  // Four rounds of 7 seconds give the slow start 28 seconds. A round that ends in the menu has no
  // popup to press.
  for (int i = 0; i < 4; ++i) {
    FrameLoop::Run(7);
    if (!CustomSceneManager::IsCurrentSceneIsMenu()) Press(PopupPriority::Critical);
  }
  EXPECT_TRUE(CustomSceneManager::IsCurrentSceneIsMenu());
}

TEST_F(LocalBackend, AnOldVersionLeadsToTheStore) {
  class Opened : public Links {
   public:
    explicit Opened(int& times) : _times(times) {}
    // The raised count is above zero, so it converts to true and the launch counts as successful.
    bool Launch(const std::string&) override { return ++_times; }

   private:
    int& _times;
  };
  int times = 0;
  Links::Install(std::make_unique<Opened>(times));
  backend.faults.wantsUpdate.Set(true);
  CustomSceneManager::LoadScene(SceneNames::FirstLoadingMain);
  FrameLoop::Run(7);
  Press(PopupPriority::Low);
  // This click works only if the popup is still open after the first one.
  Press(PopupPriority::Low);
  EXPECT_EQ(times, 2);
  EXPECT_EQ(PopupManagerV2::Instance().OpenedPopupsCount(), 1);
}

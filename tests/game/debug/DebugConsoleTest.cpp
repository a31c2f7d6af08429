#include "game/debug/DebugConsole.h"

#include <gtest/gtest.h>

#include "engine/base/Time.h"
#include "engine/input/Devices.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Scenes.h"
#include "game/core/config/Configuration.h"
#include "game/core/diagnostics/FPSDisplay.h"
#include "tests/game/Support.h"

using namespace engine;

namespace {

// Clicks a point of the screen, given as fractions of its width and height.
void Tap(float x, float y) {
  Devices::SimulateMouse({Renderer::Width() * x, Renderer::Height() * y});
  Devices::SimulateMouseButton(MouseButton::Left, true);
  FrameLoop::Step(0.1f);
  Devices::SimulateMouseButton(MouseButton::Left, false);
  FrameLoop::Step(0.1f);
}

void TapSequence() {
  Tap(0.5f, 0.25f);
  for (int i = 0; i < 2; ++i) Tap(0.5f, 0.75f);
  for (int i = 0; i < 3; ++i) Tap(0.5f, 0.5f);
}

}  // namespace

TEST(DebugConsole, OpensAfterSixHiddenTapsInTime) {
  Time::UseManualClock();
  SceneObject::Create("DebugConsole").AddComponent<DebugConsole>();
  Tap(0.5f, 0.25f);
  Tap(0.5f, 0.75f);
  FrameLoop::Run(2);  // more time than is allowed between two taps
  Tap(0.5f, 0.75f);
  for (int i = 0; i < 3; ++i) Tap(0.5f, 0.5f);
  EXPECT_FALSE(Console::IsOpen());
  TapSequence();
  EXPECT_TRUE(Console::IsOpen());
}

TEST(DebugConsole, IgnoresShotsWhileTheMouseIsLocked) {
  Time::UseManualClock();
  SceneObject::Create("DebugConsole").AddComponent<DebugConsole>();
  Devices::LockMouse(true);
  TapSequence();
  EXPECT_FALSE(Console::IsOpen());
  Devices::LockMouse(false);
  TapSequence();
  EXPECT_TRUE(Console::IsOpen());
}

TEST(DebugConsole, ChangesTheGamesSwitchesWhenItCloses) {
  SceneObject::Create("DebugConsole").AddComponent<DebugConsole>();
  FrameLoop::Step();
  ASSERT_TRUE(Console::Run("ShowLineRendererForGrenadeLaunchers = true"));
  // Lines of a script also work while the console is closed.
  EXPECT_TRUE(Configuration::ShowLineRendererForGrenadeLaunchers);
  Console::Open();
  ASSERT_TRUE(Console::Run("ForceUseOldNavMeshForBots = true"));
  EXPECT_FALSE(Configuration::ForceUseOldNavMeshForBots);
  ASSERT_TRUE(Console::Run("Enable FPSDisplay stats = true"));
  // Most variables change when the console closes, but those that show statistics change at once.
  EXPECT_TRUE(FPSDisplay::Instance().EnableStats());
  Console::Close();
  EXPECT_TRUE(Configuration::ForceUseOldNavMeshForBots);
}

TEST(DebugConsole, TellsOfAdvertsWithoutStartingThem) {
  SceneObject::Create("DebugConsole").AddComponent<DebugConsole>();
  FrameLoop::Step();
  LoggedLines log;
  ASSERT_TRUE(Console::Run("Ads Debug"));
  EXPECT_EQ(log.Take(LogLevel::Log), std::vector<std::string>{"[ADSManager] instance is null"});
}

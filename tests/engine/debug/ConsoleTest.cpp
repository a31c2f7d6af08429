/*
 * Checks the console's text commands, its open and close events, and that it holds back clicks
 * from the screens behind it. Run takes the name of an action, or the name of a variable with a
 * value, and returns false when the text fits neither. Clicks and keys are simulated, with a frame
 * stepped after each change.
 */
#include "engine/debug/Console.h"

#include <gmock/gmock.h>

#include "engine/input/Devices.h"
#include "engine/scene/FrameLoop.h"
#include "engine/ui/Widgets.h"

using namespace engine;
using testing::ElementsAre;

TEST(Console, RunsWhatATesterTypes) {
  ConsoleVariable<bool> fog("Enable fog", false);
  ConsoleVariable<int> count("Count", 1);
  ConsoleVariable<std::string> name("Name", "");
  std::vector<std::string> calls;
  fog.OnChanged.Add(&fog, [&](const bool& isOn) { calls.push_back(isOn ? "fog" : "clear"); });
  auto owner = std::make_unique<Object>();
  Console::AddAction(owner.get(), "Ads Debug", [&] { calls.push_back("old"); });
  // The second action of the same name and owner replaces the first, so "old" is not called.
  Console::AddAction(owner.get(), "Ads Debug", [&] { calls.push_back("ads"); });

  EXPECT_TRUE(Console::Run(" Ads Debug "));
  EXPECT_TRUE(Console::Run("Enable fog = true"));
  // The value is already true, so OnChanged stays silent.
  EXPECT_TRUE(Console::Run("Enable fog=true"));
  // Only the first equals sign separates the name from the value.
  EXPECT_TRUE(Console::Run("Name = a = b"));
  EXPECT_THAT(calls, ElementsAre("ads", "fog"));
  EXPECT_EQ(name.Get(), "a = b");
  for (const char* wrong : {"", "Ads", "Enable fog", "Fog = true", "Count = 1x", "Count = ", "Enable fog = maybe"}) {
    EXPECT_FALSE(Console::Run(wrong)) << wrong;
  }
  EXPECT_EQ(count.Get(), 1);
  // An action ends with its owner.
  owner.reset();
  EXPECT_FALSE(Console::Run("Ads Debug"));
}

TEST(Console, TellsOnceThatItOpensAndCloses) {
  const Object listener;
  std::string events;
  Console::OnOpened.Add(&listener, [&] { events += "o"; });
  Console::OnClosed.Add(&listener, [&] { events += "c"; });
  Console::Close();
  Console::Open();
  Console::Open();
  Console::Close();
  EXPECT_EQ(events, "oc");
}

TEST(Console, KeepsTheHandFromTheScreensBehindIt) {
  Button& button = widgets::AddButton(widgets::AddCanvas("Shop").Owner(), "Buy", "Buy");
  int clicks = 0;
  button.OnClick.Add(&button, [&] { ++clicks; });
  const auto click = [&] {
    // A frame runs before the button's rectangle is read, so that the layout can place it. The
    // click itself is a press and a release in separate frames.
    FrameLoop::Step();
    Devices::SimulateMouse(button.Rectangle().ScreenRect().Center());
    for (const bool isDown : {true, false}) {
      Devices::SimulateMouseButton(MouseButton::Left, isDown);
      FrameLoop::Step();
    }
  };
  click();
  EXPECT_EQ(clicks, 1);
  Console::Open();
  click();
  EXPECT_EQ(clicks, 1);
  Devices::SimulateKey("escape", true);
  FrameLoop::Step();
  EXPECT_FALSE(Console::IsOpen());
  click();
  EXPECT_EQ(clicks, 2);
}

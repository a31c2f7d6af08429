#include "engine/debug/Console.h"

#include <gmock/gmock.h>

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
  Console::AddAction(owner.get(), "Ads Debug", [&] { calls.push_back("ads"); });

  EXPECT_TRUE(Console::Run(" Ads Debug "));
  EXPECT_TRUE(Console::Run("Enable fog = true"));
  EXPECT_TRUE(Console::Run("Enable fog=true"));
  EXPECT_TRUE(Console::Run("Name = a = b"));
  EXPECT_THAT(calls, ElementsAre("ads", "fog"));
  EXPECT_EQ(name.Get(), "a = b");
  for (const char* wrong : {"", "Ads", "Enable fog", "Fog = true", "Count = 1x", "Count = ", "Enable fog = maybe"}) {
    EXPECT_FALSE(Console::Run(wrong)) << wrong;
  }
  EXPECT_EQ(count.Get(), 1);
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

/*
 * Runs frames of chosen lengths and looks for pieces of text in the debug overlay, where the
 * displays write. The displays are reached through static accessors, so what a test enables or
 * adds stays in the shared object for its later steps.
 */
#include <gtest/gtest.h>

#include "engine/scene/Scenes.h"
#include "game/core/diagnostics/FPSDisplay.h"
#include "game/core/diagnostics/RenderDisplay.h"
#include "game/debug/ListerensStatesDebugUI.h"
#include "game/startup/ConnectionManager.h"

using namespace engine;

namespace {

bool Shows(std::string_view part) {
  for (const std::string& text : Overlay::Texts()) {
    if (text.find(part) != std::string::npos) return true;
  }
  return false;
}

}  // namespace

TEST(FPSDisplay, ColoursTheRateAndCollectsStatisticsOnlyWhenTold) {
  FPSDisplay& display = FPSDisplay::Instance();
  FrameLoop::Run(1);
  EXPECT_FALSE(Shows("fps"));  // hidden at first

  display.Enable();
  FrameLoop::Run(3, 1 / 45.0f);
  // A frame of 1/45 second lasts 22.2 ms. The colour goes with the rate: yellow at 45, red at 20.
  EXPECT_TRUE(Shows("<color=#FFFF00>45</color></b></size> fps (22.2 ms)"));
  FrameLoop::Run(3, 1 / 20.0f);
  EXPECT_TRUE(Shows("#FF0000"));

  display.SetEnableStats(true);
  // 300 frames of 1/60 second make five seconds, which is not yet enough; the next frame brings
  // the statistics. Cleaning them starts the wait again.
  for (int frame = 0; frame < 300; ++frame) FrameLoop::Step(1 / 60.0f);
  EXPECT_FALSE(Shows("ave"));
  FrameLoop::Step(1 / 60.0f);
  EXPECT_TRUE(Shows("% low)"));
  display.CleanStats();
  FrameLoop::Run(5.1f);
  EXPECT_TRUE(Shows("(60 ave)"));
  display.SetEnableStats(false);
  EXPECT_FALSE(Shows("ave"));
}

TEST(FPSDisplay, ShowsTheLastPings) {
  FPSDisplay& display = FPSDisplay::Instance();
  display.Enable();
  for (int ping = 1; ping <= 4; ++ping) display.AddPing(ping);
  // Pings stay hidden until there are five; they are then listed from the oldest on.
  EXPECT_FALSE(Shows("Ping:"));
  display.AddPing(5);
  EXPECT_TRUE(Shows("Ping: 1 2 3 4 5"));
}

TEST(FrameSamples, KeepTheLatestAndAverageAll) {
  FrameSamples samples;
  for (int i = 1; i <= 7200; ++i) samples.Add(1);
  for (int i = 1; i <= 7200; ++i) samples.Add(3);
  samples.Sort();
  // The average covers all 14400 samples, (1 + 3) / 2 = 2, while percentiles come from the latest
  // ones, which are all 3.
  EXPECT_EQ(samples.Average(), 2);
  EXPECT_EQ(samples.Percentile(0), 3);
}

TEST(ListerensStatesDebugUI, NamesTheConnectionsThatThereAre) {
  ListerensStatesDebugUI& shown = ListerensStatesDebugUI::Show();
  EXPECT_FALSE(Shows("Logic="));
  // The display was already open; creating the manager is enough for the names to appear.
  ConnectionManager::Instance();
  for (const char* name : {"Logic=", "Clan=", "Social=", "Battle="}) EXPECT_TRUE(Shows(name)) << name;
  EXPECT_EQ(&ListerensStatesDebugUI::Show(), &shown);
  ListerensStatesDebugUI::Hide();
  EXPECT_FALSE(ListerensStatesDebugUI::IsDebugUIActive() || Shows("Logic="));
}

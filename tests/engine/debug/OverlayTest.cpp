/*
 * Checks the layout, texts and buttons of the debug overlay without a window. Texts() runs the
 * OnDraw listeners, so the rectangles they store can be read only after that call.
 */
#include "engine/debug/Overlay.h"

#include <gmock/gmock.h>

#include "engine/input/Devices.h"
#include "engine/scene/FrameLoop.h"

using namespace engine;

TEST(Overlay, MeasuresAndTellsItsTextsWithoutAWindow) {
  const Object owner;
  Rect small, large, two, graph;
  Overlay::OnDraw.Add(&owner, [&] {
    Overlay::Begin({.topLeft = {10, 20}, .scale = 2, .fontSize = 10, .padding = 3});
    small = Overlay::Box("60 fps");
    large = Overlay::Box("<size=30><b><color=#00FF00>60</color></b></size> fps");
    two = Overlay::Box("a\n<no mark>");
    graph = Overlay::Graph(std::vector<float>{1, 2, 5}, 2, {50, 20});
  });
  EXPECT_THAT(Overlay::Texts(),
              testing::ElementsAre("60 fps", "<size=30><b><color=#00FF00>60</color></b></size> fps", "a\n<no mark>"));
  EXPECT_EQ(small.x, 10);
  EXPECT_EQ(small.y, 20);
  // One line takes (10 + 2 * 3) * 2 = 32, so the next box starts at 20 + 32 = 52. Size 30 gives
  // (30 + 6) * 2 = 72, and two lines give (20 + 6) * 2 = 52.
  EXPECT_EQ(small.height, 32);
  EXPECT_EQ(large.y, 52);
  EXPECT_EQ(large.height, 72);
  EXPECT_GT(large.width, small.width);
  EXPECT_EQ(two.height, 52);
  EXPECT_EQ(graph, (Rect{10, 176, 112, 52}));
}

TEST(Overlay, ButtonsAnswerInTheFrameOfTheClick) {
  const Object owner;
  std::string clicks;
  Overlay::OnDraw.Add(&owner, [&] {
    Overlay::Begin({});
    clicks += Overlay::Button({100, 0, 50, 20}, "Finished") ? 'f' : '-';
    clicks += Overlay::Button({200, 0, 50, 20}, "Failed") ? 'x' : '-';
  });
  // The mouse counts Y from the bottom and the overlay from the top, so this is 10 below the top
  // edge.
  Devices::SimulateMouse({120, Overlay::Height() - 10});
  for (const bool isDown : {false, true, true, false}) {
    Devices::SimulateMouseButton(MouseButton::Left, isDown);
    FrameLoop::Step();
    Overlay::Texts();
  }
  // Each frame adds two characters. Only the frame in which the mouse button goes down answers,
  // not the holding or the release.
  EXPECT_EQ(clicks, "--f-----");
}

// The processor time per frame of a screen full of widgets.

#include <benchmark/benchmark.h>

#include <cstdlib>

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Scenes.h"
#include "engine/ui/Widgets.h"

using namespace engine;

namespace {

struct Board {
  std::vector<Text*> names;
  std::vector<Image*> icons;
};

// Creates 500 widgets: five lists of 33 rows, each with an image and a text.
Board MakeBoard(SceneObject& root) {
  Board board;
  for (int column = 0; column < 5; ++column) {
    UiRect& list = widgets::AddArea(root, "List").Place({0, 1}, {320.0f * static_cast<float>(column), 0}, {310, 900});
    VerticalLayout& rows = list.Owner().AddComponent<VerticalLayout>();
    rows.SetControls(true, true);
    rows.SetExpands(true, false);
    for (int i = 0; i < 33; ++i) {
      SceneObject& row = widgets::AddImage(list.Owner(), "Row", Shape::Card, {0.2f, 0.3f, 0.4f}).Owner();
      row.AddComponent<HorizontalLayout>().SetControls(true, true);
      row.AddComponent<LayoutElement>().SetPreferredSize({-1, 26});
      board.icons.push_back(&widgets::AddImage(row, "Icon", Shape::Round));
      board.icons.back()->Owner().AddComponent<LayoutElement>().SetPreferredSize({20, 20});
      board.names.push_back(&widgets::AddText(row, "Name", "Fighter"));
      board.names.back()->SetFontSize(16);
    }
  }
  return board;
}

// Measures the layout, the drawing, and passing the data to the renderer. In each frame, one row in `state.range(0)`
// changes. The graphics driver is disabled, because a software driver would distort the result.
void DrawWidgets(benchmark::State& state) {
  setenv("GALLIUM_NOOP", "1", 1);
  Log::SetConsole(false);
  if (!Renderer::Open({.isOffscreen = true})) return state.SkipWithError("no graphics driver");
  const Board board = MakeBoard(widgets::AddCanvas("Canvas").Owner());
  const size_t step = static_cast<size_t>(state.range(0));
  FrameLoop::Step();
  size_t frame = 0;
  for (auto _ : state) {
    ++frame;
    for (size_t i = frame % step; i < board.names.size(); i += step) {
      board.names[i]->SetText(Format("Fighter {0} kills", (frame * 7 + i * 13) % 1000));
      board.icons[i]->SetAlpha(static_cast<float>(frame % 10) / 10);
    }
    Renderer::DrawFrame();
  }
  FrameLoop::Shutdown();
  Renderer::Close();
}
BENCHMARK(DrawWidgets)->ArgName("one_in")->Arg(10)->Arg(1)->Unit(benchmark::kMicrosecond);

}  // namespace

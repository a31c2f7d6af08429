#include "engine/render/Renderer.h"
#include "tests/engine/ui/UiTest.h"

using namespace engine;

namespace {

void ExpectNear(Vec2 a, Vec2 b) {
  EXPECT_NEAR(a.x, b.x, 0.01f);
  EXPECT_NEAR(a.y, b.y, 0.01f);
}

}  // namespace

TEST_F(UiTest, AnchorsPlaceARectangleInItsParent) {
  UiRect& parent = widgets::AddArea(root, "Parent").Place({0, 0}, {100, 50}, {400, 200});
  struct Case {
    Vec2 anchorMin, anchorMax, pivot, position, sizeDelta;
    Rect expected;  // from the parent's lower left
  };
  const Case cases[] = {
      {{0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, 0.5f}, {0, 0}, {100, 40}, {150, 80, 100, 40}},
      {{0, 1}, {0, 1}, {0, 1}, {10, -10}, {50, 20}, {10, 170, 50, 20}},
      {{0, 0}, {1, 1}, {0.5f, 0.5f}, {0, 0}, {-20, -10}, {10, 5, 380, 190}},
      {{0.25f, 0}, {0.75f, 0}, {0, 0}, {0, 5}, {0, 30}, {100, 5, 200, 30}},
  };
  for (const Case& c : cases) {
    UiRect& rect = widgets::AddArea(parent.Owner(), "Child");
    rect.SetAnchors(c.anchorMin, c.anchorMax);
    rect.SetPivot(c.pivot);
    rect.SetSizeDelta(c.sizeDelta);
    rect.SetAnchoredPosition(c.position);
    const Rect onScreen = rect.ScreenRect();
    ExpectNear({onScreen.x - 100, onScreen.y - 50}, {c.expected.x, c.expected.y});
    ExpectNear(onScreen.Size(), c.expected.Size());
  }
}

TEST_F(UiTest, WhoMovesTheObjectMovesTheRectangle) {
  UiRect& rect = widgets::AddArea(root, "Item").Place({0, 0}, {10, 10}, {50, 50});
  rect.Owner().SetPosition({300, 200, 0});
  ExpectNear(rect.AnchoredPosition(), {300, 200});
  FrameLoop::Step();
  ExpectNear({rect.Owner().Position().x, rect.Owner().Position().y}, {300, 200});
  // A copy stays where its source lies, and a rectangle that stretches follows its parent.
  UiRect& copy = SceneObject::Clone(rect, &root);
  FrameLoop::Step();
  ExpectNear(copy.AnchoredPosition(), {300, 200});
}

TEST_F(UiTest, TheScalerFitsTheReferenceIntoTheWindow) {
  CanvasScaler& scaler = *root.GetComponent<CanvasScaler>();
  scaler.SetReferenceResolution({800, 600});
  const Vec2 screen{static_cast<float>(Renderer::Width()), static_cast<float>(Renderer::Height())};
  for (const float match : {0.0f, 1.0f}) {
    scaler.SetMatch(match);
    FrameLoop::Step();
    const Vec2 size = UiRect::Of(root).SizeDelta();
    EXPECT_NEAR(match == 0 ? size.x : size.y, match == 0 ? 800 : 600, 0.01f);
    ExpectNear(size * root.LocalScale().x, screen);
  }
}

TEST_F(UiTest, LayoutsArrangeTheirActiveChildren) {
  UiRect& list = widgets::AddArea(root, "List").Place({0, 1}, {0, 0}, {200, 100});
  VerticalLayout& layout = list.Owner().AddComponent<VerticalLayout>();
  layout.SetPadding({5, 10, 5, 10});
  layout.SetSpacing(4);
  layout.SetControls(true, true);
  layout.SetExpands(true, false);
  list.Owner().AddComponent<ContentFitter>();
  std::vector<UiRect*> rows;
  for (const float height : {20.0f, 30.0f, 40.0f}) {
    rows.push_back(&widgets::AddArea(list.Owner(), "Row"));
    rows.back()->Owner().AddComponent<LayoutElement>().SetPreferredSize({-1, height});
  }
  rows[1]->Owner().SetActive(false);
  list.RebuildLayout();
  EXPECT_EQ(list.Height(), 20 + 4 + 40 + 20);
  EXPECT_EQ(rows[2]->Width(), 190);
  EXPECT_EQ(rows[2]->OffsetMax().y, -10 - 20 - 4);

  UiRect& grid = widgets::AddArea(root, "Grid").Place({0, 1}, {0, 0}, {250, 100});
  GridLayout& cells = grid.Owner().AddComponent<GridLayout>();
  cells.SetCellSize({100, 50});
  cells.SetSpacing({10, 10});
  grid.Owner().AddComponent<ContentFitter>();
  for (int i = 0; i < 5; ++i) widgets::AddArea(grid.Owner(), "Cell");
  grid.RebuildLayout();
  EXPECT_EQ(grid.Height(), 3 * 50 + 2 * 10);
  EXPECT_EQ(UiRect::Of(grid.Owner().Child(3)).OffsetMin(), (Vec2{110, -110}));
}

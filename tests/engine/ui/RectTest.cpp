#include <array>
#include <functional>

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
    Rect expected;  // relative to the parent's lower left corner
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
  // A copy has the position of its source, and a stretched rectangle follows its parent.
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

TEST_F(UiTest, AListClosesUpWhateverBecomesOfItsRows) {
  const auto addList = [&] {
    UiRect& list = widgets::AddArea(root, "List").Place({0, 1}, {0, 0}, {200, 500});
    list.Owner().AddComponent<VerticalLayout>();
    return &list.Owner();
  };
  SceneObject& list = *addList();
  std::vector<SceneObject*> rows;
  for (int i = 0; i < 4; ++i) rows.push_back(&widgets::AddArea(list, "Row").Place({0, 1}, {}, {200, 100}).Owner());
  const auto expect = [&](const std::vector<SceneObject*>& shown) {
    FrameLoop::Step();
    for (size_t i = 0; i < shown.size(); ++i) {
      EXPECT_EQ(UiRect::Of(*shown[i]).OffsetMax().y, -100.0f * static_cast<float>(i)) << i;
    }
  };
  expect(rows);
  rows[3]->SetAsFirstSibling();
  expect({rows[3], rows[0], rows[1], rows[2]});
  rows[0]->SetActive(false);
  expect({rows[3], rows[1], rows[2]});
  rows[3]->SetParent(addList());
  expect({rows[1], rows[2]});
  rows[0]->SetActive(true);
  SceneObject::Destroy(rows[1]);
  expect({rows[0], rows[2]});
  SceneObject::DestroyNow(rows[2]->GetComponent<UiRect>());
  FrameLoop::Step();
  EXPECT_TRUE(rows[2]->GetComponent<UiRect>());
  rows[2]->SetActive(false);
  expect({rows[0], &SceneObject::Clone(*rows[0], &list)});
}

TEST_F(UiTest, OneWhoLooksRoundAsHeIsDestroyedIsForgottenAllTheSame) {
  struct Looker : Component {
    void OnDisable() override { Pointer::ObjectAt({50, 50}); }
  };
  SceneObject& object = widgets::AddArea(root, "Looker").Fill().Owner();
  object.AddComponent<Looker>();
  object.AddComponent<Image>();
  EXPECT_EQ(Pointer::ObjectAt({50, 50}), &object);
  SceneObject::Destroy(&object);
  FrameLoop::Step();
  UiRect::Of(root).MarkLayoutDirty();
  EXPECT_EQ(Pointer::ObjectAt({50, 50}), nullptr);
}

TEST_F(UiTest, WhateverChangesAtRestIsLaidOutInTheNextFrame) {
  SceneObject& list = widgets::AddArea(root, "List").Place({0, 1}, {0, 0}, {200, 100}).Owner();
  VerticalLayout& layout = list.AddComponent<VerticalLayout>();
  layout.SetControls(true, true);
  ContentFitter& fitter = list.AddComponent<ContentFitter>();
  fitter.SetFits(true, true);
  Text& text = widgets::AddArea(list, "Text").Owner().AddComponent<Text>();
  text.SetText("Ready");
  LayoutElement& element = widgets::AddArea(list, "Last").Owner().AddComponent<LayoutElement>();
  RawImage& picture = widgets::AddArea(list, "Picture").Owner().AddComponent<RawImage>();
  const auto large = Texture::Clear(400, 300);
  UiRect &rect = UiRect::Of(list), &last = UiRect::Of(element.Owner());
  const auto look = [&] {
    const Vec3& place = last.Owner().LocalPosition();
    return std::array{rect.Size(), last.Size(), Vec2{place.x, place.y}, MiddleOf(last)};
  };
  const std::pair<const char*, std::function<void()>> changes[] = {
      {"text", [&] { text.SetText("Ready for all that may come"); }},
      {"font", [&] { text.SetFontSize(40); }},
      {"picture", [&] { picture.SetTexture(large.get()); }},
      {"wish", [&] { element.SetPreferredSize(Vec2(900, 30)); }},
      {"padding", [&] { layout.SetPadding(Padding(5, 10, 5, 10)); }},
      {"spacing", [&] { layout.SetSpacing(7); }},
      {"a part that sleeps", [&] { element.SetEnabled(false); }},
      {"a graphic that sleeps", [&] { text.SetEnabled(false); }},
      {"no layout", [&] { layout.SetEnabled(false), fitter.SetEnabled(false), last.SetSizeDelta(Vec2(50, 60)); }},
      {"place", [&] { last.SetAnchoredPosition(Vec2(3, 4)); }},
      {"anchors", [&] { last.SetAnchors(Vec2(0, 0), Vec2(1, 1)); }},
      {"the parent's size", [&] { rect.SetSizeDelta(Vec2(300, 400)); }},
      {"the object's place", [&] { last.Owner().SetLocalPosition(Vec3(11, 12, 0)); }},
      {"pivot", [&] { last.SetPivot(Vec2(1, 1)); }}};
  for (const auto& [what, change] : changes) {
    FrameLoop::Run(0.2f);
    const auto before = look();
    change();
    FrameLoop::Step();
    const auto after = look();
    EXPECT_NE(after, before) << what;
    UiRect::Of(root).RebuildLayout();
    EXPECT_EQ(look(), after) << what;
  }
}

TEST_F(UiTest, WhatTakesASecondLookComesToRest) {
  SceneObject& list = widgets::AddArea(root, "List").Place({0, 1}, {0, 0}, {200, 900}).Owner();
  list.AddComponent<VerticalLayout>().SetControls(true, true);
  LayoutElement& row = widgets::AddArea(list, "Row").Owner().AddComponent<LayoutElement>();
  // The image is as wide as the row is high. The height is only known after all widths.
  UiRect& picture = widgets::AddArea(row.Owner(), "Picture");
  picture.SetAnchors({0, 0}, {0, 1});
  picture.SetSizeDelta({0, 0});
  picture.Owner().AddComponent<AspectFitter>().SetMode(AspectMode::HeightControlsWidth);
  // Another pivot must move neither the row nor the image.
  for (UiRect* const rect : {&UiRect::Of(row.Owner()), &picture}) rect->SetPivot({0, 1});
  for (const float height : {100.0f, 300.0f}) {
    row.SetPreferredSize({100, height});
    FrameLoop::Run(0.2f);
    EXPECT_EQ(picture.Size(), (Vec2{height, height}));
  }
}

TEST_F(UiTest, ACanvasLaysOutItsOwnWhileTheOneAboveItSleeps) {
  SceneObject& below = widgets::AddArea(root, "Below").Fill().Owner();
  below.AddComponent<Canvas>();
  below.AddComponent<VerticalLayout>();
  UiRect &first = widgets::AddArea(below, "First"), &second = widgets::AddArea(below, "Second");
  for (int i = 1; i <= 4; ++i) {
    root.GetComponent<Canvas>()->SetEnabled(i % 2 == 0);
    FrameLoop::Run(0.2f);
    first.SetHeight(i * 100.0f);
    FrameLoop::Step();
    EXPECT_EQ(second.OffsetMax().y, i * -100.0f);
  }
}

TEST_F(UiTest, ACanvasWithAnOwnOrderLiesAmongAllCanvases) {
  const auto addImage = [](SceneObject& parent, const char* name) -> SceneObject& {
    UiRect& rect = widgets::AddArea(parent, name).Fill();
    rect.Owner().AddComponent<Image>();
    return rect.Owner();
  };
  SceneObject& below = widgets::AddArea(root, "Below").Fill().Owner();
  Canvas& nested = below.AddComponent<Canvas>();
  nested.SetOrder(5);
  SceneObject& inside = addImage(below, "Inside");
  SceneObject& after = addImage(root, "After");
  Canvas& window = widgets::AddCanvas("Window");
  window.SetOrder(3);
  SceneObject& other = addImage(window.Owner(), "Other");
  FrameLoop::Step();
  EXPECT_EQ(Pointer::ObjectAt({50, 50}), &other);
  nested.SetOwnOrder(true);
  EXPECT_EQ(Pointer::ObjectAt({50, 50}), &inside);
  // If a parent lets the pointer through, so do its children.
  root.AddComponent<CanvasGroup>().SetBlocksPointer(false);
  EXPECT_EQ(Pointer::ObjectAt({50, 50}), &other);
  window.Owner().SetActive(false);
  EXPECT_EQ(Pointer::ObjectAt({50, 50}), nullptr);
  root.GetComponent<CanvasGroup>()->SetBlocksPointer(true);
  nested.SetOrder(-1);
  EXPECT_EQ(Pointer::ObjectAt({50, 50}), &after);
}

TEST_F(UiTest, ACanvasFillsItsCamerasPartOfTheScreen) {
  const Vec2 screen{static_cast<float>(Renderer::Width()), static_cast<float>(Renderer::Height())};
  Camera& camera = SceneObject::Create("Camera").AddComponent<Camera>();
  camera.viewport = {0.5f, 0, 0.5f, 1};
  Canvas& canvas = widgets::AddCanvas("Damage");
  canvas.SetCamera(&camera);
  canvas.SetOrder(100);
  FrameLoop::Step();
  const Rect area = canvas.Rectangle().ScreenRect();
  ExpectNear({area.x, area.width}, {screen.x / 2, screen.x / 2});
  EXPECT_EQ(Canvas::Layers(), (std::vector<Canvas*>{&canvas, root.GetComponent<Canvas>()}));
  camera.SetEnabled(false);
  EXPECT_EQ(Canvas::Layers().size(), 1u);
}

TEST_F(UiTest, AMaterialTintsAnImage) {
  ASSERT_TRUE(Renderer::Open({.width = 100, .height = 100, .isOffscreen = true}));
  const auto pixel = [](int x, int y) {
    FrameLoop::Step();
    return Renderer::Capture()->Pixels()[static_cast<size_t>(y) * 100 + static_cast<size_t>(x)];
  };
  UiRect& rect = widgets::AddArea(root, "Medal").Fill();
  Image& image = rect.Owner().AddComponent<Image>();
  Material material;
  image.SetSharedMaterial(&material);
  EXPECT_EQ(pixel(50, 50), 0xffffffff);
  material.SetMainColor({0, 1, 0});
  EXPECT_EQ(pixel(50, 50), 0xff00ff00);
  material.SetMainColor({});
  material.SetColor("_Color1", {1, 0, 0});
  material.SetFloat("_LeftColorPower", 1);
  EXPECT_LT(pixel(2, 50) >> 8 & 255, 20u);
  EXPECT_GT(pixel(97, 50) >> 8 & 255, 235u);
  image.OwnMaterial().SetFloat("_Progress", 0.5f);  // the right half of the circle
  EXPECT_EQ(pixel(20, 50), 0xff000000);
  EXPECT_NE(pixel(80, 50), 0xff000000);
  Renderer::Close();
}

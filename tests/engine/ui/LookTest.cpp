#include <filesystem>

#include "engine/debug/Overlay.h"
#include "engine/render/Renderer.h"
#include "engine/render/Texture.h"
#include "engine/scene/Template.h"
#include "engine/ui/Fonts.h"
#include "engine/ui/Signs.h"
#include "tests/TestFolder.h"
#include "tests/engine/ui/UiTest.h"

using namespace engine;

namespace {

class Counter : public Component {
 public:
  int sum = 0;
  Ref<Text> label;
  void Add(int amount) { sum += amount; }
  static void Describe(ClassBuilder<Counter>& is);
};
ENGINE_DESCRIBE(Counter) {
  is.Fields<&Counter::label>();
  is.Methods<&Counter::Add>();
}

class LookTest : public UiTest {
 protected:
  static Rect AreaOf(const SceneObject& screen, std::string_view part) {
    return UiRect::Of(*Ref(Templates::FindPart(screen, part))).ScreenRect();
  }
};

}  // namespace

TEST_F(LookTest, TheShortFormPlacesThings) {
  Renderer::Resize(1600, 900);
  const std::pair<const char*, Rect> cases[] = {
      {R"("fill": [10, 20, 30, 40])", {10, 40, 1560, 840}},
      {R"("pin": "TopRight", "size": [100, 50], "margin": 8)", {1492, 842, 100, 50}},
      {R"("pin": "Bottom", "height": 60, "margin": [20, 5])", {20, 5, 1560, 60}},
      {R"("pin": "Left", "size": 100)", {0, 400, 100, 100}},
      {R"("pin": "Center", "size": "fit", "row": 10, "padding": 5, "children": [{ "size": 40 }, { "size": [20, 90] }])",
       {760, 400, 80, 100}},
  };
  for (const auto& [members, area] : cases) {
    EXPECT_EQ(UiRect::Of(Show(std::string("{") + members + "}")).ScreenRect(), area) << members;
  }
  const SceneObject& row = Show(R"({ "pin": "BottomLeft", "size": [430, 50], "row": 10, "children": [
    { "name": "Fixed", "size": 30 }, { "name": "One", "grow": 1, "text": "a text that is far too long for the room that it gets" },
    { "name": "Three", "grow": 3 }, { "pin": "TopLeft", "size": 500 }] })");
  EXPECT_EQ(AreaOf(row, "Fixed"), (Rect{0, 10, 30, 30}));
  EXPECT_EQ(AreaOf(row, "Three"), (Rect{145, 0, 285, 50}));
}

TEST_F(LookTest, PartsAreFoundByNameAndClicksGoUpwards) {
  SceneObject& screen = Show(R"({ "Counter": { "label": "Add/Label" }, "children": [
    { "name": "Label", "text": "another" },
    { "template": "Widgets/ScrollView", "children": [{ "name": "Add", "template": "Widgets/Button", "text": "Go", "click": "Add 3" }] }] })");
  const Counter& counter = *screen.GetComponent<Counter>();
  EXPECT_EQ(counter.label->GetText(), "Go");
  EXPECT_EQ(Templates::FindPart(screen, "Add")->Parent()->Name(), "Content");
  screen.GetComponentInChildren<Button>()->Click();
  EXPECT_EQ(counter.sum, 3);

  for (const char* wrong : {R"({ "pin": "Middle" })", R"({ "color": "acent" })", R"({ "padding": 4 })",
                            R"({ "margin": 4 })", R"({ "shape": "Card", "text": "x" })"}) {
    EXPECT_EQ(Templates::Read(wrong, "Wrong"), nullptr) << wrong;
  }
  // These unknown names are accepted, because the file may be from a newer version.
  for (const char* newer : {R"({ "sign": "Nothing" })", R"({ "with": { "Nobody": {} } })", R"({ "Countr": {} })"}) {
    EXPECT_NE(Templates::Read(newer, "Newer"), nullptr) << newer;
  }
}

TEST_F(LookTest, ExactlyOneTabIsOn) {
  const auto states = [](const SceneObject& tabs) {
    std::string text;
    for (const Toggle* tab : tabs.GetComponentsInChildren<Toggle>(true)) text += tab->IsOn() ? '1' : '0';
    return text;
  };
  EXPECT_EQ(states(Show(R"({ "ToggleGroup": {}, "children": [{ "Toggle": {} }, { "Toggle": {} }] })")), "10");
  SceneObject& tabs = Show(
      R"({ "ToggleGroup": {}, "children": [{ "Toggle": {} }, { "Toggle": { "isOn": true } }, { "Toggle": { "isOn": true } }] })");
  EXPECT_EQ(states(tabs), "010");
  tabs.Child(1).SetActive(false);
  tabs.Child(0).GetComponent<Toggle>()->SetOn(true);
  tabs.Child(1).SetActive(true);
  SceneObject::Clone(tabs.Child(0), &tabs);
  EXPECT_EQ(states(tabs), "1000");
}

TEST_F(LookTest, AllOfTheReferenceIsSeenOnAnyScreen) {
  CanvasScaler& scaler = *root.GetComponent<CanvasScaler>();
  EXPECT_EQ(scaler.MatchFor({1024, 768}), 0);
  EXPECT_EQ(scaler.MatchFor({1920, 1080}), 1);
  EXPECT_EQ(scaler.MatchFor({2340, 1080}), 1);
  scaler.SetMode(ScaleMode::Cover);
  EXPECT_EQ(scaler.MatchFor({1024, 768}), 1);
  EXPECT_EQ(scaler.MatchFor({2340, 1080}), 0);
}

TEST_F(LookTest, AParameterCannotBringMarks) {
  const SceneObject& screen = Show(
      R"({ "children": [{ "term": "Hi {[NAME]}" }, { "style": "Name", "text": "Hi <size=90><lt>", "Text": { "face": "Regular" } }] })");
  screen.GetComponentInChildren<LocalisedText>()->SetParameter("NAME", "<size=90><lt>");
  const std::vector<Text*> texts = screen.GetComponentsInChildren<Text>();
  EXPECT_EQ(texts[0]->PreferredSize(1000), texts[1]->PreferredSize(1000));
}

TEST_F(LookTest, WithoutATermATextIsEmptyUnlessItIsSetItself) {
  const SceneObject& screen = Show(R"({ "children": [{ "term": "Hi" }] })");
  LocalisedText& localised = *screen.GetComponentInChildren<LocalisedText>();
  Text& text = *localised.GetComponent<Text>();
  localised.SetTerm("");
  EXPECT_EQ(text.GetText(), "");
  text.SetText("Ho");
  localised.SetTerm("");
  EXPECT_EQ(text.GetText(), "Ho");
}

TEST_F(LookTest, AnAdditiveImageAddsItsLightAndWhatFollowsCoversAgain) {
  Show(R"({ "fill": 0, "color": "#400000", "children": [
    { "fill": 0, "color": "#408000", "Image": { "isAdditive": true } },
    { "pin": "Center", "size": 100, "color": "#0000ff" }] })");
  ASSERT_TRUE(Renderer::Open({.width = 1600, .height = 900, .isOffscreen = true}));
  FrameLoop::Step();
  const auto picture = Renderer::Capture();
  Renderer::Close();
  EXPECT_EQ(picture->Pixels()[100 * 1600 + 100], 0xff008080);
  EXPECT_EQ(picture->Pixels()[450 * 1600 + 800], 0xffff0000);
}

TEST_F(LookTest, AnOutlineDoesNotDarkenWhatIsHalfSeen) {
  Show(R"({ "fill": 0, "color": "white", "children": [
    { "pin": "Center", "size": 100, "color": "white", "Outline": { "color": "black" }, "CanvasGroup": { "alpha": 0.5 } }] })");
  ASSERT_TRUE(Renderer::Open({.width = 1600, .height = 900, .isOffscreen = true}));
  FrameLoop::Step();
  const auto picture = Renderer::Capture();
  Renderer::Close();
  EXPECT_GT(picture->Pixels()[450 * 1600 + 800] & 255, 190u);
}

TEST_F(LookTest, AnOutlineRunsAroundEachLetter) {
  Show(R"({ "fill": 0, "color": "#00ff00", "children": [
    { "style": "Number", "text": "47", "fontSize": 60, "pin": "Center", "size": [200, 80], "color": "white",
      "Outline": { "color": "black", "distance": [3, -3] } }] })");
  ASSERT_TRUE(Renderer::Open({.width = 1600, .height = 900, .isOffscreen = true}));
  FrameLoop::Step();
  const auto picture = Renderer::Capture();
  Renderer::Close();
  const auto at = [&](int x, int y) { return picture->Pixels()[y * 1600 + x]; };
  int inside = 0, bare = 0, dark = 0;
  for (int y = 400; y < 500; ++y) {
    for (int x = 700; x < 900; ++x) {
      if (at(x, y) == 0xff000000) ++dark;
      if (at(x, y) != 0xffffffff) continue;
      ++inside;
      for (const int away : {-3, 3}) bare += (at(x + away, y) == 0xff00ff00) + (at(x, y + away) == 0xff00ff00);
    }
  }
  EXPECT_GT(inside, 200);
  EXPECT_EQ(bare, 0);
  EXPECT_GT(dark, 200);
  EXPECT_LT(dark, 3 * inside);
}

TEST_F(LookTest, ARingThatFillsStaysARing) {
  Show(R"({ "fill": 0, "color": "black", "children": [
    { "shape": "Ring", "pin": "Center", "size": 400, "Image": { "fillKind": "Radial", "fillAmount": 0.6 } }] })");
  ASSERT_TRUE(Renderer::Open({.width = 1600, .height = 900, .isOffscreen = true}));
  FrameLoop::Step();
  FrameLoop::Step();
  const auto picture = Renderer::Capture();
  Renderer::Close();
  const auto isLit = [&](float degrees, float radius) {
    const int x = 800 + RoundToInt(std::sin(degrees * kPi / 180) * radius),
              y = 450 - RoundToInt(std::cos(degrees * kPi / 180) * radius);
    return (picture->Pixels()[y * 1600 + x] & 255) > 100;
  };
  EXPECT_TRUE(isLit(90, 198) && isLit(180, 198) && isLit(210, 198.5f));
  EXPECT_FALSE(isLit(222, 198.5f) || isLit(270, 198) || isLit(90, 100) || isLit(45, 260));
}

TEST(Signs, AreShapesInText) {
  SpriteAtlas atlas;
  Signs::Read(
      "Window Pane\n  size 4 2\n  #ff0000 box 0 0 2.5 2  // half a pixel\n  cut box 0 0 1 1\n"
      "Broken\n  white circle 1 x 2\n"
      "Moved\n  size 4 2\n  use Pane 2 0 1 #0000ff\n",
      "test", atlas);
  EXPECT_EQ(atlas.Count(), 3);
  const auto pixels = [&](const char* name) { return dynamic_cast<const Sign&>(*atlas.Find(name)).ToPixels(4, 2); };
  constexpr uint32_t none = 0x00ffffff, red = 0xff0000ff, half = 0x7f0000ff, blue = 0xffff0000;
  EXPECT_EQ(pixels("Window"), (std::vector{none, red, half, none, red, red, half, none}));
  EXPECT_EQ(pixels("Moved"), (std::vector{none, none, none, blue, none, none, blue, blue}));
}

// A death test, because fonts are only opened once per process.
TEST(FontsDeathTest, ThatAreDamagedAreNamedAndAnotherStandsIn) {
  GTEST_FLAG_SET(death_test_style, "threadsafe");
  const auto play = [] {
    namespace fs = std::filesystem;
    const TestFolder folder;
    const fs::path sound = fs::read_symlink("/proc/self/exe").parent_path() / "fonts";
    folder.Write("RobotoCondensed-Medium.ttf", "no font");
    fs::copy_file(sound / "RobotoCondensed-Bold.ttf", folder / "RobotoCondensed-Bold.ttf");
    Fonts::SetFolder(folder.path);
    Overlay::Attach();
    Renderer::Open({.width = 64, .height = 64, .isOffscreen = true});
    FrameLoop::Step();
    const std::string& damage = Fonts::Damage();
    const bool isTold = damage.find("Medium") != std::string::npos && damage.find("BoldItalic") != std::string::npos;
    const bool isReplaced = Fonts::FileOf(FontFace::Regular).empty() && Fonts::Advance(FontFace::Regular, U'A') > 0;
    fs::remove_all(folder.path);
    std::_Exit(isTold && isReplaced ? 0 : 1);
  };
  EXPECT_EXIT(play(), testing::ExitedWithCode(0), "");
}

#include "engine/base/Time.h"
#include "engine/device/SystemActions.h"
#include "engine/scene/Template.h"
#include "engine/ui/Theme.h"
#include "tests/engine/ui/UiTest.h"

using namespace engine;

namespace {

struct Shelf : Component {
  int chosen = 0;
  void Choose(int number) { chosen = number; }
  static void Describe(ClassBuilder<Shelf>& is);
};

}  // namespace

ENGINE_DESCRIBE(Shelf) {
  is.Methods<&Shelf::Choose>();
}

TEST_F(UiTest, AButtonHearsTheClicksThatReachIt) {
  Button& button = widgets::AddButton(root, "Button", "Battle");
  int clicks = 0;
  button.OnClick.Add(&button, [&] { ++clicks; });
  Click(button);
  EXPECT_EQ(clicks, 1);

  button.SetInteractable(false);
  Click(button);
  button.SetInteractable(true);
  CanvasGroup& group = root.AddComponent<CanvasGroup>();
  group.SetInteractable(false);
  Click(button);
  group.SetInteractable(true);
  Image& cover = widgets::AddImage(root, "Cover", Shape::Plain);
  Click(button);
  EXPECT_EQ(clicks, 1);
  cover.SetPointerTarget(false);
  Click(button);
  EXPECT_EQ(clicks, 2);

  // Pressing on the button and releasing beside it is not a click.
  MoveTo(MiddleOf(button));
  Press(true);
  MoveTo({1, 1});
  Press(false);
  EXPECT_EQ(clicks, 2);
}

TEST_F(UiTest, ADoubleClickThatClosesAPopupDoesNotPressWhatLiesBehind) {
  int clicksBehind = 0;
  Button& behind = widgets::AddButton(root, "Behind", "Buy");
  behind.OnClick.Add(&behind, [&] { ++clicksBehind; });
  Button& close = widgets::AddButton(root, "Close", "Close");
  close.OnClick.Add(&close, [&] { close.Owner().SetActive(false); });
  FrameLoop::Step();
  const Vec2 point = MiddleOf(close);
  const auto click = [&] {
    MoveTo(point);
    Press(true);
    Press(false);
  };
  const auto tap = [&] {
    static int finger = 0;
    Devices::SimulateTouch(++finger, TouchPhase::Began, point);
    FrameLoop::Step();
    Devices::SimulateTouch(finger, TouchPhase::Ended, point);
    FrameLoop::Step();
  };
  for (const std::function<void()>& press : {std::function<void()>(click), std::function<void()>(tap)}) {
    close.Owner().SetActive(true);
    clicksBehind = 0;
    press();
    EXPECT_FALSE(close.Owner().IsActive());
    press();
    EXPECT_EQ(clicksBehind, 0);
    FrameLoop::Run(0.5f);
    press();
    press();  // both presses count, because the first one does not hide the button
    EXPECT_EQ(clicksBehind, 2);
    FrameLoop::Run(0.5f);
  }
}

TEST_F(UiTest, ADoubleClickThatOpensAQuestionDoesNotAnswerIt) {
  int purchases = 0;
  Button& card = widgets::AddButton(root, "Card", "30 days");
  Button& pay = widgets::AddButton(root, "Pay", "600");
  pay.Owner().SetActive(false);
  card.OnClick.Add(&card, [&] { pay.Owner().SetActive(true); });
  pay.OnClick.Add(&pay, [&] { ++purchases; });
  FrameLoop::Step();
  const Vec2 point = MiddleOf(card);
  for (const float aside : {0.f, 10.f, 0.f}) {  // three quick clicks, moved by some pixels
    MoveTo(point + Vec2{aside, 0});
    Press(true);
    Press(false);
    FrameLoop::Run(0.25f);
  }
  EXPECT_TRUE(pay.Owner().IsActive());
  EXPECT_EQ(purchases, 0);
  FrameLoop::Run(0.5f);
  Click(pay);
  EXPECT_EQ(purchases, 1);
}

TEST_F(UiTest, AListFollowsItsBarAndTheWheel) {
  const ScrollView& list = *Show(R"({ "pin": "Center", "size": [300, 200],
    "ScrollView": { "content": "Content", "viewport": "Viewport", "bar": "Thumb" }, "color": "white", "children": [
      { "name": "Viewport", "fill": 0, "Mask": {}, "children": [{ "name": "Content", "pin": "Top", "height": 800 }] },
      { "pin": "Right", "width": 6, "children": [{ "name": "Thumb", "fill": 0 }] }] })")
                                .GetComponent<ScrollView>();
  const Vec2 thumb = MiddleOf(list) + Vec2{146, 80};
  MoveTo(thumb);
  Press(true);
  MoveTo(thumb - Vec2{0, 75});
  EXPECT_NEAR(list.VerticalPosition(), 0.5f, 0.01f);
  MoveTo(thumb - Vec2{0, 500});
  EXPECT_EQ(list.VerticalPosition(), 0);
  Press(false);

  MoveTo(thumb);
  Devices::SimulateWheel({0, 1});
  FrameLoop::Run(0.3f);
  EXPECT_NEAR(list.VerticalPosition(), 0.2f, 0.01f);
}

TEST_F(UiTest, DraggingAListByItsButtonScrollsAndDoesNotClick) {
  ScrollView& view = widgets::AddScrollView(root, "List");
  int clicks = 0;
  for (int i = 0; i < 20; ++i) {
    Button& row = widgets::AddButton(view.Content()->Owner(), "Row", "Row");
    row.OnClick.Add(&row, [&] { ++clicks; });
  }
  FrameLoop::Step();
  EXPECT_EQ(view.VerticalPosition(), 1);
  const Vec2 start = MiddleOf(view);
  MoveTo(start);
  Press(true);
  for (int i = 1; i <= 5; ++i) MoveTo(start + Vec2{0, 20.0f * static_cast<float>(i)});
  const float dragged = view.VerticalPosition();
  EXPECT_LT(dragged, 1);
  Press(false);
  EXPECT_EQ(clicks, 0);
  FrameLoop::Run(0.3f);
  EXPECT_LT(view.VerticalPosition(), dragged);  // the content keeps moving after the drag
  view.SetVerticalPosition(0);
  EXPECT_EQ(view.VerticalPosition(), 0);
  FrameLoop::Run(1);
  EXPECT_EQ(view.VerticalPosition(), 0);

  // A tap may move by a few pixels.
  const auto touchAndMove = [&](float pixels) {
    constexpr int kFinger = 1;
    Devices::SimulateTouch(kFinger, TouchPhase::Began, start);
    FrameLoop::Step();
    Devices::SimulateTouch(kFinger, TouchPhase::Moved, start + Vec2{0, pixels});
    FrameLoop::Step();
    Devices::SimulateTouch(kFinger, TouchPhase::Ended, start + Vec2{0, pixels});
    FrameLoop::Step();
    return clicks;
  };
  EXPECT_EQ(touchAndMove(12), 1);
  EXPECT_EQ(touchAndMove(-40), 1);
}

TEST_F(UiTest, ASliderFollowsThePointerWithinItsRange) {
  Slider& slider = widgets::AddSlider(root, "Volume");
  slider.SetRange(0, 10);
  slider.SetWholeNumbers(true);
  std::vector<float> heard;
  slider.OnChanged.Add(&slider, [&](float value) { heard.push_back(value); });
  MoveTo(MiddleOf(slider));
  Press(true);
  MoveTo(MiddleOf(slider) + Vec2{5000, 0});
  Press(false);
  EXPECT_EQ(heard, (std::vector<float>{5, 10}));
  slider.SetValueQuietly(3);
  slider.SetValue(3);
  EXPECT_EQ(heard.size(), 2u);
}

TEST_F(UiTest, OneToggleOfAGroupIsOn) {
  ToggleGroup& group = root.AddComponent<ToggleGroup>();
  Toggle* toggles[3];
  for (int i = 0; i < 3; ++i) {
    toggles[i] = &widgets::AddToggle(root, "Toggle", "Quality");
    toggles[i]->Rectangle().Place({0, 0}, {0, 100.0f * static_cast<float>(i)}, {300, 60});
    toggles[i]->SetGroup(&group);
  }
  toggles[0]->SetOn(true);
  Click(*toggles[1]);
  EXPECT_FALSE(toggles[0]->IsOn());
  Click(*toggles[1]);  // the active toggle cannot be switched off
  EXPECT_EQ(group.Active(), toggles[1]);
  group.SetAllowsNone(true);
  Click(*toggles[1]);
  EXPECT_EQ(group.Active(), nullptr);
}

TEST_F(UiTest, AnInputFieldTakesWhatIsTypedUpToItsLimit) {
  struct Memory : Clipboard {
    std::string held;
    bool SetText(const std::string& text) override { return held = text, true; }
    std::string Text() const override { return held; }
  };
  Clipboard::Install(std::make_unique<Memory>());
  InputField& field = widgets::AddInputField(root, "Name", "Your name");
  field.SetCharacterLimit(8);
  std::string submitted, ended;
  field.OnSubmit.Add(&field, [&](const std::string& text) { submitted = text; });
  field.OnEndEdit.Add(&field, [&](const std::string& text) { ended = text; });
  const auto type = [](std::string_view text) {
    Devices::SimulateText(text);
    FrameLoop::Step();
  };
  type("lost");
  Click(field);
  type("Игрок");
  Key("left");
  type("😀ab");  // the emoji is two UTF-16 units
  EXPECT_EQ(field.GetText(), "Игро😀aк");
  Key("backspace");
  EXPECT_EQ(field.GetText(), "Игро😀к");
  Devices::SimulateKey("left ctrl", true);
  Key("a");
  Key("x");
  EXPECT_EQ(field.GetText(), "");
  Devices::SimulateKey("v", true);  // both keys are released within one frame
  Devices::SimulateKey("v", false);
  Devices::SimulateKey("left ctrl", false);
  FrameLoop::Step();
  Key("return");
  EXPECT_EQ(submitted, "Игро😀к");
  EXPECT_EQ(ended, submitted);
  EXPECT_FALSE(field.IsFocused());
}

TEST_F(UiTest, ALineIsSubmittedWithALetterThatWasTypedInTheSameFrameAsReturn) {
  InputField& field = widgets::AddInputField(root, "Line", "Your line");
  std::string submitted;
  field.OnSubmit.Add(&field, [&](const std::string& text) { submitted = text; });
  Click(field);
  Devices::SimulateText("g");
  FrameLoop::Step();
  Devices::SimulateText("o");
  Devices::SimulateKey("return", true);
  Devices::SimulateKey("return", false);
  FrameLoop::Step();
  EXPECT_EQ(submitted, "go");
}

TEST_F(UiTest, ADefaultInputFieldHasTheKeyboardWhileItsScreenIsOpen) {
  InputField& field = *Show(R"({ "children": [
      { "template": "Widgets/InputField", "InputField": { "text": "Old name", "isDefault": true } }] })")
                           .GetComponentInChildren<InputField>();
  FrameLoop::Step();
  Devices::SimulateText("New");
  FrameLoop::Step();
  EXPECT_EQ(field.GetText(), "New");
  int cancelled = 0;
  Pointer::OnCancel.Add(&field, [&] { ++cancelled; });
  Key("escape");
  EXPECT_EQ(cancelled, 1);
  EXPECT_FALSE(field.IsFocused());
}

TEST_F(UiTest, TheCaretOfALongTextStaysInTheField) {
  InputField& field = *Show(R"({ "children": [{ "template": "Widgets/InputField", "size": [300, 90],
      "InputField": { "isMultiline": true, "isDefault": true }, "with": { "Text": { "align": "TopLeft" } } }] })")
                           .GetComponentInChildren<InputField>();
  FrameLoop::Step();
  const Rect area = field.Rectangle().ScreenRect();
  const auto expectCaretIn = [&] {
    FrameLoop::Step();
    const Vec2 caret = UiRect::Of(*field.TextPart()->Owner().Find("Caret")).ScreenRect().Center();
    EXPECT_TRUE(area.Contains(caret)) << caret.x << ", " << caret.y;
  };
  for (int i = 0; i < 20; ++i) {
    Devices::SimulateText("everybody is welcome ");
    expectCaretIn();
  }
  Key("home");
  expectCaretIn();
}

TEST_F(UiTest, TheBackKeyAsksTheTopmostFirst) {
  struct Window : Component, BackHandler {
    bool takes = true;
    int asked = 0;
    bool OnBack() override { return ++asked, takes; }
  };
  Window& below = SceneObject::Create("Below", &root).AddComponent<Window>();
  Window& above = SceneObject::Create("Above", &root).AddComponent<Window>();
  int cancelled = 0;
  Pointer::OnCancel.Add(&below, [&] { ++cancelled; });
  Key("escape");
  EXPECT_EQ(above.asked, 1);
  EXPECT_EQ(below.asked, 0);
  above.takes = below.takes = false;
  Key("escape");
  EXPECT_EQ(below.asked, 1);
  EXPECT_EQ(cancelled, 1);
}

TEST_F(UiTest, ADropdownOpensAListAndTakesTheChoice) {
  Dropdown& dropdown = widgets::AddDropdown(root, "Region");
  dropdown.SetOptions({"EU", "NA", "SA"});
  Click(dropdown);
  ASSERT_TRUE(dropdown.IsOpen());
  FrameLoop::Step();
  Key("escape");
  EXPECT_FALSE(dropdown.IsOpen());
  Click(dropdown);
  FrameLoop::Step();
  const std::vector<Button*> options = root.Find("DropdownList")->GetComponentsInChildren<Button>();
  Click(*options.back());
  EXPECT_EQ(dropdown.Value(), 2);
  EXPECT_FALSE(dropdown.IsOpen());
}

TEST_F(UiTest, TemplatesKnowTheWidgets) {
  EXPECT_TRUE(Templates::Instantiate("Widgets/ScrollView", &root)->GetComponent<ScrollView>()->Content());
  const Toggle* const tab = Templates::Instantiate("Widgets/Tab", &root)->GetComponent<Toggle>();
  EXPECT_TRUE(tab->Mark() && !tab->Group());
}

TEST_F(UiTest, AButtonCallsMethodsWithWhatFits) {
  Shelf& shelf = root.AddComponent<Shelf>();
  Button& button = widgets::AddButton(root, "Button", "Third");
  for (const char* argument : {"3", "many", "4.5"}) {
    button.Bindings = {{&shelf, "Choose", argument}};
    button.Click();
    EXPECT_EQ(shelf.chosen, 3) << argument;
  }
}

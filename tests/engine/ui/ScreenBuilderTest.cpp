/*
 * Instantiates a window under the test canvas and checks that the fields and click handlers
 * described by its class are connected to real widgets. The describe blocks list those fields and
 * methods. The test reads the fields, clicks through the simulated mouse and looks at the counters
 * that the handlers raise. List rows are components of their own, each with its own counter.
 */
#include "engine/ui/ScreenBuilder.h"

#include "engine/scene/Template.h"
#include "engine/ui/List.h"
#include "tests/engine/ui/UiTest.h"

using namespace engine;

namespace {

struct RoomRow : Component {
  Ref<Text> name;
  int clicks = 0;
  void OnItemClicked() { ++clicks; }
  static void Describe(ClassBuilder<RoomRow>& is);
};

struct Map : Graphic {
  void Draw(Painter&) override {}
  static void Describe(ClassBuilder<Map>& is);
};

struct RoomsWindow : Component {
  Ref<Button> joinBtn;
  Ref<Text> joinBtnLabel, volumeText;
  Ref<LocalisedText> titleLocLabel;
  Ref<Slider> volumeSlider;
  Ref<Toggle> friendsTab, clanTab;
  Ref<SceneObject> volumePanel, mapPanel;
  Ref<Map> map;
  std::vector<Ref<Image>> stars;
  ListOf<RoomRow> rooms;
  int count = 7;
  int joined = 0, closed = 0;
  void OnJoinBtnClicked() { ++joined; }
  void OnCloseBtnClicked() { ++closed; }
  static void Describe(ClassBuilder<RoomsWindow>& is);
};

}  // namespace

ENGINE_DESCRIBE(RoomRow) {
  is.Fields<&RoomRow::name>();
  is.Methods<&RoomRow::OnItemClicked>();
}
ENGINE_DESCRIBE(Map) {
  is.Base<Graphic>();
}
ENGINE_DESCRIBE(RoomsWindow) {
  is.Fields<&RoomsWindow::joinBtn, &RoomsWindow::joinBtnLabel, &RoomsWindow::volumeText, &RoomsWindow::titleLocLabel,
            &RoomsWindow::volumeSlider, &RoomsWindow::volumePanel, &RoomsWindow::friendsTab, &RoomsWindow::clanTab,
            &RoomsWindow::mapPanel, &RoomsWindow::map, &RoomsWindow::stars, &RoomsWindow::rooms, &RoomsWindow::count>();
  is.Methods<&RoomsWindow::OnJoinBtnClicked, &RoomsWindow::OnCloseBtnClicked>();
}

TEST_F(UiTest, AScreenIsBuiltFromItsClass) {
  RoomsWindow& window = *Templates::Instantiate("Gui/RoomsWindow", &root)->GetComponent<RoomsWindow>();
  // Fields whose names differ only in the widget type belong to one widget: a button and its label, or a panel with a
  // slider and its value.
  ASSERT_TRUE(window.joinBtn && window.joinBtnLabel && window.volumeSlider && window.volumeText && window.volumePanel);
  EXPECT_EQ(window.joinBtnLabel->GetText(), "JOIN");
  EXPECT_TRUE(window.joinBtnLabel->Owner().IsChildOf(window.joinBtn->Owner()));
  EXPECT_TRUE(window.volumeSlider->Owner().IsChildOf(*window.volumePanel));
  EXPECT_TRUE(window.volumeText->Owner().IsChildOf(*window.volumePanel));
  EXPECT_TRUE(window.titleLocLabel);
  ASSERT_TRUE(window.map);
  // The map field holds a component and mapPanel holds an object. Both must lead to the same
  // object, since the names differ only in the suffix.
  EXPECT_EQ(&window.map->Owner(), window.mapPanel.Get());
  ASSERT_EQ(window.stars.size(), 3u);
  EXPECT_TRUE(window.stars[2] && window.stars[2] != window.stars[0]);
  // No widget stands for this number, so the initial value 7 must survive the building of the
  // window.
  EXPECT_EQ(window.count, 7);

  Click(*window.joinBtn);
  EXPECT_EQ(window.joined, 1);
  Click(*window.friendsTab);
  Click(*window.clanTab);
  EXPECT_TRUE(window.clanTab->IsOn() && !window.friendsTab->IsOn());
  // The window has a handler for the close button but no field for it, so the button is looked up
  // by the name of its object.
  for (Button* button : window.Owner().GetComponentsInChildren<Button>()) {
    if (button->Owner().Name() == "close") Click(*button);
  }
  EXPECT_EQ(window.closed, 1);

  std::vector<RoomRow*> rows;
  // Keeps the row pointers, so that one row can be clicked and the counter of the other can show
  // that the click did not reach both.
  FillList(window.rooms, 2, [&](int, RoomRow& row) {
    row.name->SetText("Harbour");
    rows.push_back(&row);
  });
  ASSERT_EQ(rows.size(), 2u);
  Click(*rows[1]);
  EXPECT_EQ(rows[1]->clicks, 1);
  EXPECT_EQ(rows[0]->clicks, 0);
}

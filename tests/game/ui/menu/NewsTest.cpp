/*
 * Checks the shortened text of news rows, the order and unread count of news, and the layout and
 * links of a long story. The first test calls the text function alone. The others start the menu,
 * feed items to the news manager and then look at the news window, which shows what the manager
 * holds.
 */
#include "engine/device/SystemActions.h"
#include "engine/ui/ScrollView.h"
#include "game/social/news/NewsManager.h"
#include "game/ui/menu/news/NewsWindow.h"
#include "tests/game/ui/menu/MenuTest.h"

using namespace engine;

// A single line of 121 characters is cut to 120, but a second line of 60 is cut to 50. A link that
// does not fit is dropped from its opening tag on, so no half of a tag is shown.
TEST(NewsRows, ShowTheBeginningOfTheText) {
  const struct {
    std::string text, shown;
  } cases[] = {
      {"One line", "One line"},
      {"One\nTwo", "One\nTwo"},
      {"One\nTwo\nThree", "One\nTwo..."},
      {std::string(121, 'a'), std::string(120, 'a') + "..."},
      {"One\n" + std::string(60, 'b') + "\nThree", "One\n" + std::string(50, 'b') + "..."},
      {std::string(110, 'a') + "<link=https://game.example>b</link>", std::string(110, 'a') + "..."},
  };
  for (const auto& [text, shown] : cases) EXPECT_EQ(NewsManager::GetShortDescription(text), shown);
}

TEST_F(MenuTest, NewsIsReadOnceTheLatestFirst) {
  Start();
  NewsManager& news = NewsManager::Instance();
  const JSON_NEWS_ITEM old{.i = 1, .d = 1'700'000'000, .ten = "Old", .en = "Long ago"};
  const JSON_NEWS_ITEM latest{.i = 2, .d = 1'760'000'000, .ten = "New", .en = "Today"};
  // The older item comes first here, so the order of the rows cannot simply be that of the input.
  news.Init({{.d = {old, latest}}});
  Windows().ShowInstantly(WindowType::NewsWindow);
  FrameLoop::Step();
  const std::vector<NewsItemView*> rows = Part("NewsWindow").GetComponentsInChildren<NewsItemView>(false);
  ASSERT_EQ(rows.size(), 2u);
  EXPECT_EQ(rows[0]->Item().ten, "New");
  // Opening the window leaves only one of the two items unread, and clicking the second row brings
  // the count to 0.
  EXPECT_EQ(news.GetUnreadNews(), 1);

  Click(rows[1]->Owner());
  EXPECT_EQ(TextOf("NewsWindow/Info/Title"), "Old");
  EXPECT_EQ(news.GetUnreadNews(), 0);
  // An edited item counts as unread again.
  news.Init({{.d = {{.i = 1, .d = 1'770'000'000, .ten = "Old", .en = "Corrected"}}}});
  EXPECT_EQ(news.GetUnreadNews(), 1);
}

TEST_F(MenuTest, ALongNewsTextStaysInItsPanelAndItsLinksOpen) {
  struct Browser : Links {
    // Stores the address and reports success unless it is empty, so no real browser is started.
    bool Launch(const std::string& opened) override { return !(address = opened).empty(); }
    std::string address;
  };
  const Browser& browser = Links::Install(std::make_unique<Browser>());
  Start();
  std::string text = "<link=\"https://a.example\">Read everything there</link>";
  for (int i = 0; i < 40; ++i) text += "\n\nAnother paragraph.";
  NewsManager::Instance().Init({{.d = {{.i = 1, .d = 1'760'000'000, .ten = "Long", .en = text}}}});
  Windows().ShowInstantly(WindowType::NewsWindow);
  AwaitFade();
  const Rect panel = UiRect::Of(Part("NewsWindow/Story")).ScreenRect();
  const Rect words = UiRect::Of(Part("NewsWindow/Words")).ScreenRect();
  // Both sums are upper edges, since y grows upwards: the text has to begin at the top of its
  // panel.
  EXPECT_NEAR(words.y + words.height, panel.y + panel.height, 1);
  EXPECT_LT(words.y, panel.y);  // the text is longer than the panel, so the player must scroll
  // The link is the first line, so the pointer goes just inside the upper left corner. Click would
  // aim at the centre of the whole text.
  Devices::SimulateMouse({words.x + 20, words.y + words.height - 10});
  for (const bool isDown : {false, true, false}) {
    Devices::SimulateMouseButton(MouseButton::Left, isDown);
    FrameLoop::Step();
  }
  EXPECT_EQ(browser.address, "https://a.example");
}

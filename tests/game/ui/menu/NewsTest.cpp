#include "game/social/news/NewsManager.h"
#include "game/ui/menu/news/NewsWindow.h"
#include "tests/game/ui/menu/MenuTest.h"

using namespace engine;

TEST(NewsRows, ShowTheBeginningOfTheText) {
  const struct {
    std::string text, shown;
  } cases[] = {
      {"One line", "One line"},
      {"One\nTwo", "One\nTwo"},
      {"One\nTwo\nThree", "One\nTwo..."},
      {std::string(121, 'a'), std::string(120, 'a') + "..."},
      {"One\n" + std::string(60, 'b') + "\nThree", "One\n" + std::string(50, 'b') + "..."},
  };
  for (const auto& [text, shown] : cases) EXPECT_EQ(NewsManager::GetShortDescription(text), shown);
}

TEST_F(MenuTest, NewsIsReadOnceTheLatestFirst) {
  Start();
  NewsManager& news = NewsManager::Instance();
  const JSON_NEWS_ITEM old{.i = 1, .d = 1'700'000'000, .ten = "Old", .en = "Long ago"};
  const JSON_NEWS_ITEM latest{.i = 2, .d = 1'760'000'000, .ten = "New", .en = "Today"};
  news.Init({{.d = {old, latest}}});
  Windows().ShowInstantly(WindowType::NewsWindow);
  FrameLoop::Step();
  const std::vector<NewsItemView*> rows = Part("NewsWindow").GetComponentsInChildren<NewsItemView>(false);
  ASSERT_EQ(rows.size(), 2u);
  EXPECT_EQ(rows[0]->Item().ten, "New");
  EXPECT_EQ(news.GetUnreadNews(), 1);

  Click(rows[1]->Owner());
  EXPECT_EQ(TextOf("NewsWindow/Info/Title"), "Old");
  EXPECT_EQ(news.GetUnreadNews(), 0);
  // An item that is written anew is news again.
  news.Init({{.d = {{.i = 1, .d = 1'770'000'000, .ten = "Old", .en = "Corrected"}}}});
  EXPECT_EQ(news.GetUnreadNews(), 1);
}

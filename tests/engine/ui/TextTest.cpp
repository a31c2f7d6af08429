/*
 * Measures text through its preferred size and finds links by points on the screen. The tests
 * compare sizes with each other instead of fixed pixel values, so they depend little on the font.
 * A huge width of 1e9 stands for text that is not wrapped.
 */
#include "engine/ui/Text.h"

#include "tests/engine/ui/UiTest.h"

using namespace engine;

TEST_F(UiTest, ATextWrapsAndTellsLayoutsItsSize) {
  Text& text = widgets::AddText(root, "Text", "Сбор отряда у ворот");
  const Vec2 line = text.PreferredSize(1e9f);
  EXPECT_GT(line.x, 100);
  // At three quarters of the full width the text no longer fits on one line but does fit on two,
  // hence the doubled height.
  const Vec2 wrapped = text.PreferredSize(line.x * 0.75f);
  EXPECT_LE(wrapped.x, line.x * 0.75f + 1);
  EXPECT_NEAR(wrapped.y, 2 * line.y, 1);
  text.SetText("Сбор\nотряда");
  EXPECT_NEAR(text.PreferredSize(1e9f).y, 2 * line.y, 1);
}

TEST_F(UiTest, MarksChangeAPartAndStrangeOnesStay) {
  Text& text = widgets::AddText(root, "Text", "ab");
  const float plain = text.PreferredSize(1e9f).x;
  struct Case {
    const char* text;
    bool isAsWideAsPlain;
  };
  // Colours and links leave the width alone, while size and italics change it. An unmatched
  // closing mark or a lone "<" stays visible as text, which makes the line wider than "ab".
  const Case cases[] = {{"<color=#ff0000>a</color>b", true},
                        {"<color=#ff000080>a<color=red>b</color></color>", true},
                        {"<link=x>ab</link>", true},
                        {"<size=60>a</size>b", false},
                        {"<i>ab</i>", false},
                        {"ab</color>", false},
                        {"a<b", false},
                        {"<size=0>ab</size>", false}};
  for (const Case& c : cases) {
    text.SetText(c.text);
    EXPECT_EQ(text.PreferredSize(1e9f).x == plain, c.isAsWideAsPlain) << c.text;
  }
  text.SetRich(false);
  text.SetText("<color=red>ab</color>");
  EXPECT_GT(text.PreferredSize(1e9f).x, 3 * plain);
}

TEST_F(UiTest, ALinkIsFoundUnderThePointer) {
  Text& text = widgets::AddText(root, "Text", "See <link=\"https://a.example\">the news</link>");
  text.Rectangle().Place({0, 0}, {100, 100}, {400, 40});
  const Rect area = text.Rectangle().ScreenRect();
  // The link is the last part of the line, so 5 units before the end is inside it and 5 units
  // after the start is in "See".
  const float end = text.PreferredSize(1e9f).x;
  EXPECT_EQ(text.LinkAt({area.x + end - 5, area.Center().y}), "https://a.example");
  EXPECT_EQ(text.LinkAt({area.x + 5, area.Center().y}), "");
  EXPECT_EQ(text.LinkAt({area.x + end - 5, area.y + area.height + 5}), "");
}

TEST_F(UiTest, AWordShrinksBeforeItBreaks) {
  Text& text = widgets::AddText(root, "Text", "<link=x>Doppelabschuss</link>");
  const Vec2 line = text.PreferredSize(1e9f);
  text.SetAlign(TextAlign::TopLeft);
  text.Rectangle().Place({0, 0}, {100, 100}, {line.x * 0.7f, line.y * 3});
  const Rect area = text.Rectangle().ScreenRect();
  const auto linkInLine = [&](float number) {
    return text.LinkAt({area.x + 5, area.y + area.height - line.y * (number - 0.5f)});
  };
  EXPECT_EQ(linkInLine(2), "x");
  text.SetBestFitMinSize(text.FontSize() / 2);
  EXPECT_EQ(linkInLine(2), "");
  EXPECT_EQ(linkInLine(1), "x");
}

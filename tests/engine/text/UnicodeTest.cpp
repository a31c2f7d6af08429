#include "engine/text/Unicode.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(Unicode, ChangesCaseInEveryScript) {
  const std::pair<const char*, const char*> cases[] = {{"Straße für 1 €", "STRAßE FÜR 1 €"},
                                                       {"привет, Ёжик", "ПРИВЕТ, ЁЖИК"},
                                                       {"ωμέγα", "ΩΜΈΓΑ"},
                                                       {"ağ ñ ł", "AĞ Ñ Ł"},
                                                       {"日本 😀", "日本 😀"},
                                                       {"a\xff\xd0", "A\xff\xd0"}};
  for (const auto& [lower, upper] : cases) {
    EXPECT_EQ(ToUpper(lower), upper);
    EXPECT_EQ(ToLower(ToUpper(lower)), ToLower(lower));
  }
  EXPECT_EQ(ToLower("ПРИВЕТ Ω"), "привет ω");
}

TEST(Unicode, CountsAsTheLimitsDo) {
  EXPECT_EQ(CountUtf16("aя€😀"), 5u);
  EXPECT_EQ(CountUtf16("\xff\xe2\x82 \xed\xa0\x80"), 7u);  // invalid, incomplete, and half of a surrogate pair
  EXPECT_EQ(CutUtf16("aя😀b", 3), "aя");
  EXPECT_EQ(CutUtf16("aя😀b", 4), "aя😀");
  EXPECT_EQ(CutUtf16("ab", 9), "ab");
}

TEST(Regex, KnowsLettersOfEveryScript) {
  EXPECT_TRUE(Regex("^[а-яё’]+$", true).Matches("ЁЖ’ик"));
  EXPECT_FALSE(Regex(R"(\W)").Matches("слово_1"));
  const auto found = Regex(R"((\w)(\d)?)").FindAll("я1,ж");
  ASSERT_EQ(found.size(), 2u);
  EXPECT_EQ(found[0].groups, (std::vector<std::string>{"я", "1"}));
  EXPECT_EQ(found[1].position, 4u);
  EXPECT_EQ(found[1].groups, (std::vector<std::string>{"ж", ""}));
  EXPECT_THROW(Regex("(a"), std::invalid_argument);
}

TEST(Regex, ReplacesEveryMatch) {
  // An expression like those in the chat filter: each letter in either case, with any other characters in between.
  const Regex word(R"(([б|Б][\W]*[а|А][\W]*[д|Д][\W]*))");
  EXPECT_EQ(word.Replace("ой, б.А-д! бад", "#$!%"), "ой, #$!%#$!%");
  EXPECT_EQ(Regex(R"(\[(\w+)\])").Replace("[a] \xff [b]", "<$1$2>"), "<a$2> \xff <b$2>");
  EXPECT_EQ(Regex("x*").Replace("яxx", "-"), "-я--");
}

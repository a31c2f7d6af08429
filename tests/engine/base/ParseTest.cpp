/*
 * Requires that a number fills the whole text, so blanks, a leading plus and 2147483648, one above
 * the int range, give nullopt.
 */
#include "engine/base/Parse.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(Parse, TakesWholeNumbersAndNothingElse) {
  EXPECT_EQ(ParseNumber<int>("-42"), -42);
  EXPECT_EQ(ParseNumber<float>("0.5"), 0.5f);
  for (const char* bad : {"", " 1", "1 ", "1.5", "1x", "2147483648", "+1"}) {
    EXPECT_EQ(ParseNumber<int>(bad), std::nullopt) << bad;
  }
  EXPECT_EQ(Trim(" \t a b\r\n"), "a b");
  EXPECT_EQ(Trim(" \n"), "");
}

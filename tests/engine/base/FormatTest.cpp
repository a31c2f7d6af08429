/*
 * Compares formatted values with the exact texts that the game shows, and turns enum values into
 * names and back.
 */
#include "engine/base/Format.h"

#include <gtest/gtest.h>

using namespace engine;

// Values without a number count on from the one before, so Terror is 2 and Both is 3. `auto_` has
// its underscore because `auto` is a keyword; its name is shown without it.
ENGINE_ENUM(Team, uint8_t, None, Swat = 1, Terror, Both = Swat | Terror, UNKOWN = 200, auto_ = 7);

TEST(Format, ShowsValuesAsTheGameTextsDo) {
  // Some rules that are easy to break: halves are rounded away from zero (0.25 becomes 0.3), a
  // result that rounds to zero loses its minus sign, and widths count letters, not bytes, with
  // negative ones aligning to the left. An enum value without a name is shown as its number.
  const struct {
    std::string shown, expected;
  } cases[] = {
      {Format("{0} {1}", true, "x"), "True x"},
      {Format("{1}{0}{{}}", 1, 2), "21{}"},
      {Format("{0} {1:000} {2:000}", 1, 2, 34), "1 002 034"},
      {Format("{0:00}:{1:00}", 25, 0), "25:00"},
      {Format("[{0, -3}|{0,3}|{1,3}]", 7, "Ян"), "[7  |  7| Ян]"},
      {Format("{0:F1} {1:F3} {2:F2}", 0.25, 2.0f, -0.001), "0.3 2.000 0.00"},
      {Format("{0} {1} {2} {3}", 12.5f, 13.0f, 0.1, 1e10f), "12.5 13 0.1 1E+10"},
      {Format("{0:0.##} {1:0.#} {2:0.0}", 1.5, 2.0, 3), "1.5 2 3.0"},
      {Format("{0:#%} {1:P} {2:P0}", 0.256, 0.5, 1), "26% 50.00 % 100 %"},
      {Format("{0:X2} {0:D4} {1:X}", 10, -1), "0A 0010 FFFFFFFF"},
      {Format("{0:#,0} {1:N0}", 1234567, -1000), "1,234,567 -1,000"},
      {Format("{0} {0:D} {1}", Team::Terror, static_cast<Team>(9)), "Terror 2 9"},
      {Format("{0:0000} {1:0.}", 99999, 59.6), "99999 60"},
      // Without a valid placeholder, the text is unchanged.
      {Format("{2} {x} {", 1), "{2} {x} {"},
      {Format("100% {0}"), "100% {0}"},
  };
  for (const auto& c : cases) EXPECT_EQ(c.shown, c.expected);
}

TEST(Enum, KnowsItsNamesBothWays) {
  EXPECT_EQ(EnumName(Team::Both), "Both");
  EXPECT_EQ(ParseEnum<Team>("UNKOWN"), static_cast<Team>(200));
  EXPECT_EQ(EnumName(Team::auto_), "auto");
  EXPECT_EQ(ParseEnum<Team>("Nobody"), std::nullopt);
  // Here, unlike in Format, a value without a name gives an empty text.
  EXPECT_EQ(EnumName(static_cast<Team>(99)), "");
}

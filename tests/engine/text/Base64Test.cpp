/*
 * Checks Base64 in both directions, including padding, bytes that are not text, and input that
 * must be refused.
 */
#include "engine/text/Base64.h"

#include <gtest/gtest.h>

#include <stdexcept>

using namespace engine;

TEST(Base64, GoesThereAndBack) {
  for (const auto& [bytes, text] : std::initializer_list<std::pair<std::string, std::string>>{
           {"", ""}, {"f", "Zg=="}, {"fo", "Zm8="}, {"foo", "Zm9v"}, {std::string("\xff\0\xfe\x01", 4), "/wD+AQ=="}}) {
    EXPECT_EQ(ToBase64(bytes), text);
    EXPECT_EQ(FromBase64(text), bytes);
  }
  // Line breaks and spaces are skipped, and the last group may lack its padding: "Zm9v" gives
  // "foo" and "Zg" gives "f".
  EXPECT_EQ(FromBase64("Zm\r\n9v Zg"), "foof");
  EXPECT_THROW(FromBase64("Zm-v"), std::invalid_argument);
}

/*
 * Converts bytes to Base64 text and back, using the position of a letter in one table as its
 * six-bit value.
 */
#include "engine/text/Base64.h"

#include <cstdint>
#include <stdexcept>

namespace engine {

namespace {

constexpr std::string_view kLetters = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789+/";

}  // namespace

std::string ToBase64(std::string_view bytes) {
  std::string text;
  for (size_t i = 0; i < bytes.size(); i += 3) {
    const auto byte = [&](size_t k) -> uint32_t {
      return i + k < bytes.size() ? static_cast<unsigned char>(bytes[i + k]) : 0;
    };
    const uint32_t three = byte(0) << 16 | byte(1) << 8 | byte(2);
    // One byte left over gives two letters and "==": for "M" (0x4D), `three` is 0x4D0000, and the
    // letters are numbers 19 and 16, "TQ==".
    for (size_t k = 0; k < 4; ++k) text += i + k <= bytes.size() ? kLetters[three >> (18 - 6 * k) & 63] : '=';
  }
  return text;
}

std::string FromBase64(std::string_view text) {
  std::string bytes;
  uint32_t bits = 0;
  int count = 0;
  for (const char letter : text.substr(0, text.find_last_not_of("= \t\r\n") + 1)) {
    if (letter == ' ' || letter == '\t' || letter == '\r' || letter == '\n') continue;
    const size_t value = kLetters.find(letter);
    if (value == std::string_view::npos) throw std::invalid_argument("this is no Base64");
    // Bits already written are shifted out at the top. Fewer than eight bits left at the end are
    // dropped.
    bits = bits << 6 | static_cast<uint32_t>(value);
    count += 6;
    if (count < 8) continue;
    count -= 8;
    bytes += static_cast<char>(bits >> count & 255);
  }
  return bytes;
}

}  // namespace engine

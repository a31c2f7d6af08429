#include "engine/ui/Letters.h"

namespace engine {

std::u32string ToCharacters(std::string_view utf8) {
  constexpr char32_t kDamaged = 0xfffd;
  std::u32string characters;
  characters.reserve(utf8.size());
  for (size_t i = 0; i < utf8.size();) {
    const auto first = static_cast<unsigned char>(utf8[i]);
    const size_t length = first < 0x80 ? 1 : first >> 5 == 6 ? 2 : first >> 4 == 14 ? 3 : first >> 3 == 30 ? 4 : 0;
    char32_t character = length < 2 ? first : first & (0x7f >> length);
    bool isWhole = length > 0 && i + length <= utf8.size();
    for (size_t k = 1; isWhole && k < length; ++k) {
      const auto next = static_cast<unsigned char>(utf8[i + k]);
      isWhole = next >> 6 == 2;
      character = character << 6 | (next & 0x3f);
    }
    characters += isWhole ? character : kDamaged;
    i += isWhole ? length : 1;
  }
  return characters;
}

std::string ToUtf8(std::u32string_view characters) {
  std::string utf8;
  const auto add = [&](char32_t bits) { utf8 += static_cast<char>(bits); };
  for (const char32_t c : characters) {
    if (c < 0x80) {
      add(c);
    } else if (c < 0x800) {
      add(0xc0 | c >> 6), add(0x80 | (c & 0x3f));
    } else if (c < 0x10000) {
      add(0xe0 | c >> 12), add(0x80 | (c >> 6 & 0x3f)), add(0x80 | (c & 0x3f));
    } else {
      add(0xf0 | c >> 18), add(0x80 | (c >> 12 & 0x3f)), add(0x80 | (c >> 6 & 0x3f)), add(0x80 | (c & 0x3f));
    }
  }
  return utf8;
}

}  // namespace engine

#pragma once

#include <string>
#include <string_view>

namespace engine {

// Texts as single characters, for what must count or place them. A damaged byte is one character.
std::u32string ToCharacters(std::string_view utf8);
std::string ToUtf8(std::u32string_view characters);

}  // namespace engine

#pragma once

#include <string>
#include <string_view>

namespace engine {

// Two hexadecimal digits for each byte, in small letters.
std::string ToHex(std::string_view bytes);
std::string FromHex(std::string_view text);  // what ToHex was given
// 64 of them that stand for the text, and from which nobody can tell it.
std::string Sha256Hex(std::string_view text);

}  // namespace engine

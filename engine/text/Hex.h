#pragma once

#include <string>
#include <string_view>

namespace engine {

// Two hexadecimal digits for each byte, in lower case.
std::string ToHex(std::string_view bytes);
std::string FromHex(std::string_view text);  // the reverse of ToHex
// The SHA-256 hash as 64 hexadecimal digits.
std::string Sha256Hex(std::string_view text);

}  // namespace engine

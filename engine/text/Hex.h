#pragma once

#include <string>
#include <string_view>

namespace engine {

// Two hexadecimal digits for each byte, in small letters.
std::string ToHex(std::string_view bytes);

}  // namespace engine

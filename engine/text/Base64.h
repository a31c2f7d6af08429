#pragma once

#include <string>
#include <string_view>

namespace engine {

// Bytes as plain letters, four for three, as web services send them.
std::string ToBase64(std::string_view bytes);
// Skips white space, and goes without the "=" at the end. std::invalid_argument for anything else.
std::string FromBase64(std::string_view text);

}  // namespace engine

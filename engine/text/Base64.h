#pragma once

#include <string>
#include <string_view>

namespace engine {

// Encodes bytes as text, four letters for three bytes.
std::string ToBase64(std::string_view bytes);
// Ignores white space and missing "=" at the end. Throws std::invalid_argument for any other invalid text.
std::string FromBase64(std::string_view text);

}  // namespace engine

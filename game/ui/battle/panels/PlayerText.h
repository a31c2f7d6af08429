#pragma once

#include <string>
#include <string_view>

// Prepares names and messages of other players for the HUD. They may still contain rich-text tags.
namespace PlayerText {

inline constexpr size_t kMaxNameLength = 32;  // UTF-16 units, including the clan's tag

// Replaces line breaks by blanks, and cuts the text after `maxLength` UTF-16 units.
std::string Line(std::string_view text, size_t maxLength);
// Like Line, for a name. Also hides its bad words.
std::string Name(const std::string& name);

}  // namespace PlayerText

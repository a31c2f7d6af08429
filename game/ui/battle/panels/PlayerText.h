#pragma once

#include <string>
#include <string_view>

// What other players wrote, made fit for a battle's screen. It still wants a label that reads no marks.
namespace PlayerText {

inline constexpr size_t kMaxNameLength = 32;  // with the clan's tag

// On one line, and with at most so many UTF-16 units.
std::string Line(std::string_view text, size_t maxLength);
// The same for a name, with its bad words hidden.
std::string Name(const std::string& name);

}  // namespace PlayerText

#pragma once

#include <charconv>
#include <concepts>
#include <optional>
#include <string_view>

namespace engine {

// Removes spaces and line breaks at both ends.
constexpr std::string_view Trim(std::string_view text) {
  constexpr std::string_view kBlanks = " \t\r\n\v\f";
  const size_t first = text.find_first_not_of(kBlanks);
  if (first == std::string_view::npos) return {};
  return text.substr(first, text.find_last_not_of(kBlanks) - first + 1);
}

// Parses a text that is exactly one decimal number. Returns nothing for any other text, or if the number does not fit.
template <class T>
requires std::integral<T> || std::floating_point<T> std::optional<T> ParseNumber(std::string_view text) {
  T value{};
  const char* const end = text.data() + text.size();
  const auto read = std::from_chars(text.data(), end, value);
  return read.ec == std::errc() && read.ptr == end ? std::optional(value) : std::nullopt;
}

}  // namespace engine

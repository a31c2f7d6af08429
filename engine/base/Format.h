#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>

#include "engine/base/Enum.h"

namespace engine {

template <class T>
concept HasToString = requires(const T& value) {
  { value.ToString() } -> std::convertible_to<std::string>;
};

// One value on its way into a text. Numbers stay numbers until the pattern says how they look.
class FormatArg {
 public:
  enum class Kind : uint8_t { Bool, Integer, Unsigned, Single, Double, Text };

  FormatArg(bool value) : kind(Kind::Bool), integer(value) {}
  FormatArg(float value) : kind(Kind::Single), number(value) {}
  FormatArg(double value) : kind(Kind::Double), number(value) {}
  FormatArg(char value) : kind(Kind::Text), owned(1, value), text(owned) {}
  FormatArg(const char* value) : kind(Kind::Text), text(value ? value : "") {}
  FormatArg(std::string_view value) : kind(Kind::Text), text(value) {}
  FormatArg(const std::string& value) : kind(Kind::Text), text(value) {}
  template <std::integral T>
  FormatArg(T value)
      : kind(std::is_signed_v<T> ? Kind::Integer : Kind::Unsigned), integer(static_cast<int64_t>(value)) {}
  // An enumeration shows its name, or its number where it has none; "{0:D}" always shows the number.
  template <class E>
  requires std::is_enum_v<E> FormatArg(E value) : kind(Kind::Text), integer(static_cast<int64_t>(value)), isEnum(true) {
    if constexpr (NamedEnum<E>) {
      owned = EnumText(value);
    } else {
      owned = std::to_string(integer);
    }
    text = owned;
  }
  template <HasToString T>
  FormatArg(const T& value) : kind(Kind::Text), owned(value.ToString()), text(owned) {}
  // A missing object is an empty text.
  template <HasToString T>
  FormatArg(const T* value) : kind(Kind::Text), owned(value ? value->ToString() : std::string()), text(owned) {}

  FormatArg(const FormatArg&) = delete;
  FormatArg& operator=(const FormatArg&) = delete;

  Kind kind;
  int64_t integer = 0;
  double number = 0;
  std::string owned;
  std::string_view text;
  bool isEnum = false;
};

// Fills "{0}", "{1:000}", "{0, -3}" and their like, the form that the game's texts use:
//   {0}            bool as True/False, float and double in their shortest exact form, text as it is
//   {0,5} {0,-5}   padded with blanks to a width, negative: to the left
//   {0:000} {0:0.0} {0:0.##} {0:#,0} {0:#%}   digits of a custom pattern, halves away from zero
//   {0:F1} {0:N0} {0:P} {0:D4} {0:X} {0:X2}   standard forms
//   {{ }}          braces
// A pattern that names a missing argument or is malformed stays as it stands: a wrong text must not stop a game.
std::string FormatList(std::string_view pattern, std::span<const FormatArg* const> args);

template <class... Args>
std::string Format(std::string_view pattern, const Args&... args) {
  if constexpr (sizeof...(Args) == 0) {
    return FormatList(pattern, {});
  } else {
    return [&](const auto&... made) {
      const FormatArg* const list[] = {&made...};
      return FormatList(pattern, list);
    }(FormatArg(args)...);
  }
}

// The text of one value, as "{0}" shows it.
template <class T>
std::string ToText(const T& value) {
  return Format("{0}", value);
}

}  // namespace engine

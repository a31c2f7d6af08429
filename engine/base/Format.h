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

class ClassInfo;
template <class T>
const ClassInfo& ClassOf();
// The text of all described fields for logs, for example "[JoinRequest] UserId=5, Name=Ann".
std::string DescribeText(const ClassInfo& type, const void* record);

// Types that Format accepts: those with a ToString, and described classes.
template <class T>
concept HasText = HasToString<T> || requires {
  &T::Describe;
};

// An argument of Format. Objects are stored as a pointer, and only converted to text if the pattern uses them. So the
// call needs no cleanup code and compiles quickly.
class FormatArg {
 public:
  enum class Kind : uint8_t { Bool, Integer, Unsigned, Single, Double, Character, Text, Enum, Object };

  FormatArg(bool value) : kind(Kind::Bool), integer(value) {}
  FormatArg(float value) : kind(Kind::Single), number(value) {}
  FormatArg(double value) : kind(Kind::Double), number(value) {}
  FormatArg(char value) : kind(Kind::Character), integer(value) {}
  FormatArg(const char* value);
  FormatArg(std::string_view value);
  FormatArg(const std::string& value);
  template <std::integral T>
  FormatArg(T value)
      : kind(std::is_signed_v<T> ? Kind::Integer : Kind::Unsigned), integer(static_cast<int64_t>(value)) {}
  // An enumerator is shown by its name, or by its number if it has none. "{0:D}" always shows the number.
  template <class E>
  requires std::is_enum_v<E> FormatArg(E value) : kind(Kind::Enum), integer(static_cast<int64_t>(value)) {
    if constexpr (NamedEnum<E>) _pointer = &EnumInfoOf(value);
  }
  template <HasText T>
  FormatArg(const T& value) : FormatArg(&value) {}
  // Null is shown as an empty text.
  template <HasText T>
  FormatArg(const T* value) : kind(Kind::Object), _pointer(value), _textOf(&TextOf<T>) {}

  // Returns the argument as text. Only for arguments that are neither numbers nor bools.
  std::string Text() const;

  Kind kind;
  int64_t integer = 0;  // for a string: its length
  double number = 0;

 private:
  template <class T>
  static std::string TextOf(const void* value) {
    if constexpr (HasToString<T>) {
      return static_cast<const T*>(value)->ToString();
    } else {
      return DescribeText(ClassOf<T>(), value);
    }
  }

  const void* _pointer = nullptr;  // the characters, the EnumInfo or the object
  std::string (*_textOf)(const void*) = nullptr;
};

// Fills a pattern. These are the placeholders, in the format of the game's texts:
//   {0}            bool as True/False, float and double in their shortest exact form, strings unchanged
//   {0,5} {0,-5}   padded with spaces to this width: before the text, or after it if negative
//   {0:000} {0:0.0} {0:0.##} {0:#,0} {0:#%}   custom patterns of digits; halves are rounded away from zero
//   {0:F1} {0:N0} {0:P} {0:D4} {0:X} {0:X2}   standard formats
//   {{ }}          braces
// Placeholders with a missing argument or invalid format are left unchanged, because a wrong text must not stop the
// game.
std::string FormatList(std::string_view pattern, std::span<const FormatArg> args);

template <class... Args>
std::string Format(std::string_view pattern, const Args&... args) {
  const std::initializer_list<FormatArg> list = {FormatArg(args)...};
  return FormatList(pattern, list);
}

// Converts a single value to the text that Format inserts for "{0}".
template <class T>
std::string ToText(const T& value) {
  return Format("{0}", value);
}

}  // namespace engine

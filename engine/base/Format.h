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
// "[JoinRequest] UserId=5, Name=Ann", for logs: every described field.
std::string DescribeText(const ClassInfo& type, const void* record);

// A described class reads as its fields, unless it has a text of its own.
template <class T>
concept HasText = HasToString<T> || requires {
  &T::Describe;
};

// One value on its way into a text. It only points to what is no number, and that is turned into text when the pattern
// asks for it: a call with arguments has nothing to clean up, and compiles quickly.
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
  // An enumeration shows its name, or its number where it has none; "{0:D}" always shows the number.
  template <class E>
  requires std::is_enum_v<E> FormatArg(E value) : kind(Kind::Enum), integer(static_cast<int64_t>(value)) {
    if constexpr (NamedEnum<E>) _pointer = &EnumInfoOf(value);
  }
  template <HasText T>
  FormatArg(const T& value) : FormatArg(&value) {}
  // A missing object is an empty text.
  template <HasText T>
  FormatArg(const T* value) : kind(Kind::Object), _pointer(value), _textOf(&TextOf<T>) {}

  // Of what is neither a number nor a bool.
  std::string Text() const;

  Kind kind;
  int64_t integer = 0;  // of a text: its length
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

// Fills "{0}", "{1:000}", "{0, -3}" and their like, the form that the game's texts use:
//   {0}            bool as True/False, float and double in their shortest exact form, text as it is
//   {0,5} {0,-5}   padded with blanks to a width, negative: to the left
//   {0:000} {0:0.0} {0:0.##} {0:#,0} {0:#%}   digits of a custom pattern, halves away from zero
//   {0:F1} {0:N0} {0:P} {0:D4} {0:X} {0:X2}   standard forms
//   {{ }}          braces
// A pattern that names a missing argument or is malformed stays as it stands: a wrong text must not stop a game.
std::string FormatList(std::string_view pattern, std::span<const FormatArg> args);

template <class... Args>
std::string Format(std::string_view pattern, const Args&... args) {
  const std::initializer_list<FormatArg> list = {FormatArg(args)...};
  return FormatList(pattern, list);
}

// The text of one value, as "{0}" shows it.
template <class T>
std::string ToText(const T& value) {
  return Format("{0}", value);
}

}  // namespace engine

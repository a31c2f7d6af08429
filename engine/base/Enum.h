#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

namespace engine {

// The names and values of one enumeration, in declaration order.
class EnumInfo {
 public:
  struct Entry {
    std::string name;
    int64_t value;
  };

  // `names` is the text between the enumeration's braces. `values` has one value for each name.
  EnumInfo(const char* type, std::string_view names, std::vector<int64_t> values);

  const std::string& TypeName() const { return _type; }
  const std::vector<Entry>& Entries() const { return _entries; }
  // The first name declared with this value, or empty.
  std::string_view NameOf(int64_t value) const;
  std::optional<int64_t> ValueOf(std::string_view name) const;
  // The name, or the decimal number if the value has no name.
  std::string TextOf(int64_t value) const;

 private:
  std::string _type;
  std::vector<Entry> _entries;
  std::vector<uint32_t> _byValue;  // indices of _entries, sorted by value
  std::vector<uint32_t> _byName;
};

// Replaces an enumerator while ENGINE_ENUM collects the values. As in C++, its default value is that of the previous
// enumerator plus 1, and the expressions of later ones can use it.
class EnumSlot {
 public:
  static thread_local std::vector<int64_t>* collecting;
  // Not inline, because a large enumeration creates hundreds of slots.
  EnumSlot();
  EnumSlot(int64_t value);
  EnumSlot(const EnumSlot& other);
  operator int64_t() const { return _value; }

 private:
  int64_t _value;
};

template <class E>
concept NamedEnum = std::is_enum_v<E> && requires(E e) {
  { EnumInfoOf(e) } -> std::same_as<const EnumInfo&>;
};

template <NamedEnum E>
std::string_view EnumName(E value) {
  return EnumInfoOf(value).NameOf(static_cast<int64_t>(value));
}
template <NamedEnum E>
std::string EnumText(E value) {
  return EnumInfoOf(value).TextOf(static_cast<int64_t>(value));
}
template <NamedEnum E>
std::optional<E> ParseEnum(std::string_view name) {
  const auto value = EnumInfoOf(E{}).ValueOf(name);
  return value ? std::optional<E>(static_cast<E>(*value)) : std::nullopt;
}

}  // namespace engine

// Declares an enumeration that converts between values and names. Values may have gaps, repeat, and refer to earlier
// ones:
//
//   ENGINE_ENUM(TeamType, uint8_t, None, Swat, Terror, All = Swat | Terror);
//
// If a name is a C++ keyword, add an underscore; the text omits it. Use ENGINE_ENUM in a namespace, and
// ENGINE_NESTED_ENUM inside a class.
#define ENGINE_ENUM(Type, Underlying, ...) ENGINE_ENUM_(inline, Type, Underlying, __VA_ARGS__)
#define ENGINE_NESTED_ENUM(Type, Underlying, ...) ENGINE_ENUM_(friend inline, Type, Underlying, __VA_ARGS__)

#define ENGINE_ENUM_(Specifiers, Type, Underlying, ...)                  \
  enum class Type : Underlying { __VA_ARGS__ };                          \
  Specifiers const ::engine::EnumInfo& EnumInfoOf(Type) {                \
    static const ::engine::EnumInfo info = [] {                          \
      std::vector<int64_t> values;                                       \
      ::engine::EnumSlot::collecting = &values;                          \
      [[maybe_unused]] ::engine::EnumSlot __VA_ARGS__;                   \
      return ::engine::EnumInfo(#Type, #__VA_ARGS__, std::move(values)); \
    }();                                                                 \
    return info;                                                         \
  }                                                                      \
  static_assert(true)

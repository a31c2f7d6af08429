/*
 * Collects the values of an ENGINE_ENUM and pairs them with the names in its text. The macro
 * points `collecting` at a vector and declares one EnumSlot for each enumerator, whose constructor
 * appends its value. EnumInfo joins names and values by position and sorts two index lists for the
 * binary searches.
 */
#include "engine/base/Enum.h"

#include <algorithm>
#include <numeric>

namespace engine {

thread_local std::vector<int64_t>* EnumSlot::collecting = nullptr;
// "A, B = 5, C" thus gives 0, 5 and 6. `collecting` must be set before a slot is created.
EnumSlot::EnumSlot() : EnumSlot(collecting->empty() ? 0 : collecting->back() + 1) {}
EnumSlot::EnumSlot(int64_t value) : _value(value) {
  collecting->push_back(value);
}
// Used for "B = A". An implicit copy would not append a value, and the later names would shift.
EnumSlot::EnumSlot(const EnumSlot& other) : EnumSlot(other._value) {}

namespace {

bool IsNameCharacter(char c) {
  return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_';
}

// Returns the names in a text such as "A, B = 5, C = Max(B, 2)".
std::vector<std::string> SplitNames(std::string_view text) {
  std::vector<std::string> names;
  int depth = 0;
  bool isAtName = true;
  for (size_t i = 0; i < text.size(); ++i) {
    const char c = text[i];
    if (c == '(' || c == '{') ++depth;
    if (c == ')' || c == '}') --depth;
    // Commas in brackets belong to an expression: in "C = Max(B, 2)", only C is a name.
    if (c == ',' && depth == 0) isAtName = true;
    if (!isAtName || !IsNameCharacter(c)) continue;
    size_t end = i;
    while (end < text.size() && IsNameCharacter(text[end])) ++end;
    std::string name(text.substr(i, end - i));
    if (name.size() > 1 && name.back() == '_') name.pop_back();
    names.push_back(std::move(name));
    isAtName = false;
    i = end - 1;
  }
  return names;
}

}  // namespace

EnumInfo::EnumInfo(const char* type, std::string_view names, std::vector<int64_t> values) : _type(type) {
  std::vector<std::string> split = SplitNames(names);
  // Needs at least as many names as values.
  for (size_t i = 0; i < values.size(); ++i) _entries.push_back({std::move(split[i]), values[i]});
  _byValue.resize(_entries.size());
  std::iota(_byValue.begin(), _byValue.end(), 0u);
  _byName = _byValue;
  // Stable, so that among equal values the first declared comes first, which is the one that
  // lower_bound finds in NameOf.
  std::ranges::stable_sort(_byValue, {}, [this](uint32_t i) { return _entries[i].value; });
  std::ranges::sort(_byName, {}, [this](uint32_t i) -> std::string_view { return _entries[i].name; });
}

std::string_view EnumInfo::NameOf(int64_t value) const {
  const auto found = std::ranges::lower_bound(_byValue, value, {}, [this](uint32_t i) { return _entries[i].value; });
  return found != _byValue.end() && _entries[*found].value == value ? std::string_view(_entries[*found].name)
                                                                    : std::string_view();
}

std::optional<int64_t> EnumInfo::ValueOf(std::string_view name) const {
  const auto found =
      std::ranges::lower_bound(_byName, name, {}, [this](uint32_t i) -> std::string_view { return _entries[i].name; });
  if (found == _byName.end() || _entries[*found].name != name) return std::nullopt;
  return _entries[*found].value;
}

std::string EnumInfo::TextOf(int64_t value) const {
  const std::string_view name = NameOf(value);
  return name.empty() ? std::to_string(value) : std::string(name);
}

}  // namespace engine

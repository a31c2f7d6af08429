#pragma once

#include <functional>
#include <ranges>
#include <string>
#include <vector>

#include "engine/base/Format.h"
#include "engine/base/Math.h"

// Random choice from lists, and sorting.
namespace Utils {

// Returns a random element, or a default value if the list is empty.
template <std::ranges::random_access_range R>
std::ranges::range_value_t<R> PickRandomly(const R& pickFrom) {
  const int count = static_cast<int>(std::ranges::size(pickFrom));
  if (count == 0) return {};
  return pickFrom[engine::Random::Range(0, count)];
}

template <class T>
void Shuffle(std::vector<T>& list) {
  for (int n = static_cast<int>(list.size()); n > 1; --n) std::swap(list[engine::Random::Range(0, n)], list[n - 1]);
}

// Moves each element, beginning with the last, to the index that `orderHandler` returns. 0 or an index out of range
// leaves it where it is.
template <class T>
void ReorderList(std::vector<T>& list, const std::function<int(const T&)>& orderHandler) {
  const int count = static_cast<int>(list.size());
  for (int i = count - 1; i >= 0; --i) {
    const int target = orderHandler(list[i]);
    if (target <= 0 || target >= count) continue;
    T moved = std::move(list[i]);
    list.erase(list.begin() + i);
    list.insert(list.begin() + target, std::move(moved));
  }
}

// Returns "[a, b, c]", or an empty string for an empty list.
template <std::ranges::input_range R>
std::string ArrayToString(const R& array) {
  std::string text;
  for (const auto& element : array) text += (text.empty() ? "[" : ", ") + engine::ToText(element);
  return text.empty() ? text : text + "]";
}

template <class M>
std::vector<typename M::mapped_type> ConvertDictValuesToArray(const M& dict) {
  const auto values = std::views::values(dict);
  return {values.begin(), values.end()};
}

}  // namespace Utils

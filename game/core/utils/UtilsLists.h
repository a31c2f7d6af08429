#pragma once

#include <functional>
#include <ranges>
#include <string>
#include <vector>

#include "engine/base/Format.h"
#include "engine/base/Math.h"

// Picking from lists, and ordering them.
namespace Utils {

// Any element; the default value of an empty list.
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

// Moves each element, from the last on, to the place that the handler names; 0 and places outside leave it.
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

// "[a, b, c]"; empty for an empty list.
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

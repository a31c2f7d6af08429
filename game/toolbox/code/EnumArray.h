#pragma once

#include <algorithm>
#include <stdexcept>
#include <vector>

#include "engine/base/Format.h"

// The values of an enumeration by index, in ascending order.
template <engine::NamedEnum E>
class EnumArray {
 public:
  EnumArray() {
    for (const auto& entry : EnumInfoOf(E()).Entries()) _enumArray.push_back(static_cast<E>(entry.value));
    // Negative values are sorted after all others, as if they were unsigned.
    std::ranges::sort(_enumArray, {}, [](E value) { return static_cast<uint64_t>(value); });
  }

  int Lenght() const { return static_cast<int>(_enumArray.size()); }
  E operator[](int indexer) const {
    if (indexer < 0 || indexer >= Lenght()) {
      throw std::out_of_range(
          engine::Format("index {0} less zero or more than enum values count {1}", indexer, Lenght()));
    }
    return _enumArray[indexer];
  }
  // Returns -1 for an undeclared value.
  int GetIndex(E value) const {
    const auto found = std::ranges::find(_enumArray, value);
    return found == _enumArray.end() ? -1 : static_cast<int>(found - _enumArray.begin());
  }
  auto begin() const { return _enumArray.begin(); }
  auto end() const { return _enumArray.end(); }

 private:
  std::vector<E> _enumArray;
};

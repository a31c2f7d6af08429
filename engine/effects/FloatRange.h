#pragma once

#include <string>
#include <string_view>

#include "engine/describe/TypeInfo.h"

namespace engine {

// A range from which random numbers are chosen. In a file: [0.2, 0.5], or 0.3 for a constant.
struct FloatRange {
  float low = 0, high = low;

  FloatRange operator*(float factor) const { return {low * factor, high * factor}; }
  bool operator==(const FloatRange&) const = default;
  // Returns a random number. Effects have their own generator, so that they do not influence the game's random numbers.
  float Pick() const;

  std::string ToString() const;
  bool Read(std::string_view text);  // returns false, without a change, if the text is invalid
};

template <>
struct TypeTraits<FloatRange> {
  static constexpr TypeInfo Make() {
    return {.kind = TypeKind::Text,
            .size = sizeof(FloatRange),
            .copy = &CopyValue<FloatRange>,
            .toText = [](const void* value) { return static_cast<const FloatRange*>(value)->ToString(); },
            .fromText = [](void* value, std::string_view text) { return static_cast<FloatRange*>(value)->Read(text); }};
  }
};

}  // namespace engine

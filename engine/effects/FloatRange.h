#pragma once

#include <string>
#include <string_view>

#include "engine/describe/TypeInfo.h"

namespace engine {

// A number that chance picks. In a file: [0.2, 0.5], or 0.3 where there is no choice.
struct FloatRange {
  float low = 0, high = low;

  FloatRange operator*(float factor) const { return {low * factor, high * factor}; }
  bool operator==(const FloatRange&) const = default;
  // From the effects' own dice: how much a machine shows does not change the game's.
  float Pick() const;

  std::string ToString() const;
  bool Read(std::string_view text);  // false leaves it as it is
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

#pragma once

#include <string>
#include <string_view>

#include "engine/describe/TypeInfo.h"

namespace engine {

// A number that chance picks. In a file: [0.2, 0.5], or 0.3 where there is no choice.
struct Between {
  float low = 0, high = low;

  Between operator*(float factor) const { return {low * factor, high * factor}; }
  bool operator==(const Between&) const = default;
  // From the effects' own dice: how much a machine shows does not change the game's.
  float Pick() const;

  std::string ToString() const;
  bool Read(std::string_view text);  // false leaves it as it is
};

template <>
struct TypeTraits<Between> {
  static constexpr TypeInfo Make() {
    return {.kind = TypeKind::Text,
            .size = sizeof(Between),
            .copy = &CopyValue<Between>,
            .toText = [](const void* value) { return static_cast<const Between*>(value)->ToString(); },
            .fromText = [](void* value, std::string_view text) { return static_cast<Between*>(value)->Read(text); }};
  }
};

}  // namespace engine

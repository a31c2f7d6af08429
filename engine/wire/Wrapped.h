#pragma once

#include "engine/describe/TypeInfo.h"

namespace engine {

// A class whose only member is an int or float. The class names its type: `using Carrier = int;`. As a described field
// it is sent as that number, and its text comes from its own ToString. Use it for values that are packed into a number.
template <class T>
concept Wrapped = std::is_standard_layout_v<T> && sizeof(T) == sizeof(typename T::Carrier);

template <Wrapped T>
struct TypeTraits<T> {
  static constexpr TypeInfo Make() {
    using Carrier = typename T::Carrier;
    static_assert(std::same_as<Carrier, int32_t> || std::same_as<Carrier, float>);
    return {.kind = std::same_as<Carrier, float> ? TypeKind::Float : TypeKind::Int32,
            .size = sizeof(T),
            .copy = &CopyValue<T>,
            .toText = [](const void* value) { return static_cast<const T*>(value)->ToString(); }};
  }
};

}  // namespace engine

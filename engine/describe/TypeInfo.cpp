/*
 * Copies values through their TypeInfo and defines the tables for numbers, strings, vectors,
 * colours and curves. TypeOf returns one shared constant table for each of these types. Copy calls
 * the table's own copy function if there is one, and otherwise descends into fields, map entries
 * or elements until it reaches types that have one. Types of kind Text also carry two functions
 * that turn a value into text and back.
 */
#include "engine/describe/TypeInfo.h"

#include <charconv>

#include "engine/base/Curve.h"
#include "engine/base/Format.h"
#include "engine/base/Math.h"
#include "engine/describe/ClassInfo.h"

namespace engine {

// Both pointers must refer to constructed values of the type that this table describes, because
// nothing here can check it.
void TypeInfo::Copy(void* to, const void* from) const {
  if (copy) return copy(to, from);
  if (kind == TypeKind::Record) {
    // Members that are not among the described fields keep the value they had in the target.
    for (const FieldInfo& field : classInfo().Fields()) field.type->Copy(field.In(to), field.In(from));
    return;
  }
  // Empties the target first, so that no old elements remain beside the copied ones. The target
  // must therefore be another object than the source, which is read only afterwards.
  clear(to);
  if (kind == TypeKind::Map) {
    // `each` takes a plain function pointer, so the lambda cannot capture anything. This table and
    // the target map travel through the context pointer instead.
    std::pair<const TypeInfo&, void*> context(*this, to);
    each(from, &context, [](void* given, const void* key, const void* value) {
      const auto& [map, copied] = *static_cast<std::pair<const TypeInfo&, void*>*>(given);
      map.element().Copy(map.insert(copied, key), value);
    });
    return;
  }
  // A missing Optional has a count of 0, so the target stays cleared, while one with a value runs
  // the loop once. Nested containers work too, because each element is copied with its own table.
  for (size_t i = 0; i < count(from); ++i) element().Copy(append(to, i), at(from, i));
}

namespace {

template <class T>
constexpr TypeInfo Simple(TypeKind kind) {
  return {.kind = kind, .size = sizeof(T), .copy = &CopyValue<T>};
}

// Reads numbers separated by spaces or commas. Returns false if there are not exactly `count`.
bool ReadNumbers(std::string_view text, float* numbers, size_t count) {
  const char* at = text.data();
  const char* const end = at + text.size();
  const auto skip = [&] {
    while (at != end && (*at == ' ' || *at == ',')) ++at;
  };
  // std::from_chars does not skip leading spaces, so the separators have to be skipped before each
  // number. "1, 2 3" gives three numbers.
  for (size_t i = 0; i < count; ++i) {
    skip();
    const auto read = std::from_chars(at, end, numbers[i]);
    if (read.ec != std::errc()) return false;
    at = read.ptr;
  }
  // Separators at the end are allowed, but a further number is not: "1 2 3 4" fails for a count of
  // 3.
  skip();
  return at == end;
}

// A struct that only has floats is stored as a sequence of numbers.
template <class T>
constexpr TypeInfo Floats() {
  // Derived from the size alone, so 12 bytes give 3 numbers. Any member that is not a float would
  // be read and written as if it were one.
  constexpr size_t count = sizeof(T) / sizeof(float);
  return {.kind = TypeKind::Text,
          .size = sizeof(T),
          .copy = &CopyValue<T>,
          .toText =
              [](const void* value) {
                const float* numbers = static_cast<const float*>(value);
                std::string text;
                for (size_t i = 0; i < count; ++i) text += (i ? ", " : "") + ToText(numbers[i]);
                return text;
              },
          .fromText =
              [](void* value, std::string_view text) {
                // Reads into a local array, so that the value stays unchanged if a later number
                // turns out to be invalid.
                float numbers[count];
                if (!ReadNumbers(text, numbers, count)) return false;
                std::copy_n(numbers, count, static_cast<float*>(value));
                return true;
              }};
}

}  // namespace

// Takes the description as variadic arguments, because the preprocessor splits a braced
// initializer at its commas.
#define ENGINE_TYPE(T, ...)                       \
  template <>                                     \
  const TypeInfo& TypeOf<T>() {                   \
    static constexpr TypeInfo info = __VA_ARGS__; \
    return info;                                  \
  }

ENGINE_TYPE(bool, Simple<bool>(TypeKind::Bool))
ENGINE_TYPE(int8_t, Simple<int8_t>(TypeKind::Int8))
ENGINE_TYPE(uint8_t, Simple<uint8_t>(TypeKind::UInt8))
ENGINE_TYPE(int16_t, Simple<int16_t>(TypeKind::Int16))
ENGINE_TYPE(uint16_t, Simple<uint16_t>(TypeKind::UInt16))
ENGINE_TYPE(int32_t, Simple<int32_t>(TypeKind::Int32))
ENGINE_TYPE(uint32_t, Simple<uint32_t>(TypeKind::UInt32))
ENGINE_TYPE(int64_t, Simple<int64_t>(TypeKind::Int64))
ENGINE_TYPE(uint64_t, Simple<uint64_t>(TypeKind::UInt64))
ENGINE_TYPE(float, Simple<float>(TypeKind::Float))
ENGINE_TYPE(double, Simple<double>(TypeKind::Double))
ENGINE_TYPE(std::string, Simple<std::string>(TypeKind::String))
ENGINE_TYPE(Vec2, Floats<Vec2>())
ENGINE_TYPE(Vec3, Floats<Vec3>())
ENGINE_TYPE(Vec4, Floats<Vec4>())
ENGINE_TYPE(Quat, Floats<Quat>())
ENGINE_TYPE(Rect, Floats<Rect>())
ENGINE_TYPE(Bounds, Floats<Bounds>())

// The text is "#FF8000", a colour name, or three or four numbers from 0 to 1.
ENGINE_TYPE(Color, {.kind = TypeKind::Text,
                    .size = sizeof(Color),
                    .copy = &CopyValue<Color>,
                    .toText = [](const void* value) { return "#" + static_cast<const Color*>(value)->ToHex(); },
                    .fromText =
                        [](void* value, std::string_view text) {
                          Color& color = *static_cast<Color*>(value);
                          if (Color::Parse(text, color)) return true;
                          float parts[4] = {0, 0, 0, 1};
                          // With three numbers the first attempt fails at the missing fourth, and
                          // std::from_chars then leaves parts[3] at 1. So "1, 0.5, 0" becomes an
                          // opaque colour.
                          if (!ReadNumbers(text, parts, 4) && !ReadNumbers(text, parts, 3)) return false;
                          color = {parts[0], parts[1], parts[2], parts[3]};
                          return true;
                        }})

// The text has four numbers for each key: time, value, in tangent and out tangent.
ENGINE_TYPE(Curve, {.kind = TypeKind::Text,
                    .size = sizeof(Curve),
                    .copy = &CopyValue<Curve>,
                    .toText =
                        [](const void* value) {
                          std::string text;
                          for (const Keyframe& key : static_cast<const Curve*>(value)->Keys()) {
                            text += Format("{0}{1}, {2}, {3}, {4}", text.empty() ? "" : ", ", key.time, key.value,
                                           key.inTangent, key.outTangent);
                          }
                          return text;
                        },
                    .fromText =
                        [](void* value, std::string_view text) {
                          // The commas determine the count, so they are required here although
                          // ReadNumbers also accepts spaces: 7 commas mean 8 numbers, which make 2
                          // keys. An empty text is valid and gives a curve without keys.
                          const size_t count = text.empty() ? 0 : std::ranges::count(text, ',') + 1;
                          std::vector<float> numbers(count);
                          if (count % 4 != 0 || !ReadNumbers(text, numbers.data(), count)) return false;
                          std::vector<Keyframe> keys;
                          for (size_t i = 0; i < count; i += 4) {
                            keys.push_back({numbers[i], numbers[i + 1], numbers[i + 2], numbers[i + 3]});
                          }
                          *static_cast<Curve*>(value) = Curve(std::move(keys));
                          return true;
                        }})

}  // namespace engine

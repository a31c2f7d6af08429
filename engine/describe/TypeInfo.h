#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <type_traits>
#include <unordered_map>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/base/Object.h"

namespace engine {

class ClassInfo;
template <class T>
const ClassInfo& ClassOf();

enum class TypeKind : uint8_t {
  Bool,
  Int8,
  UInt8,
  Int16,
  UInt16,
  Int32,
  UInt32,
  Int64,
  UInt64,
  Float,
  Double,
  String,
  Enum,
  Text,      // a small value with a text form: vectors, colours, curves
  Tree,      // engine::Json
  Wire,      // engine::Value, engine::Dictionary, engine::Table, engine::Array
  List,      // std::vector, std::array
  Map,       // std::map, std::unordered_map, std::vector of pairs, with a text, number or enumeration as key
  Optional,  // std::optional, std::unique_ptr, std::shared_ptr: absent differs from empty
  Record,    // a described struct held by value
  Reference  // engine::Ref to a scene object, a component or an asset
};

// How the engine handles a value whose C++ type it does not know. From this one table follow reading and writing JSON,
// keyed tables and templates, cloning, and text forms; all of them go by `kind` and none is a template.
struct TypeInfo {
  // Records are copied by their described fields, so that they may hold what C++ cannot copy: a std::unique_ptr gets a
  // copy of what it holds.
  void Copy(void* to, const void* from) const;

  TypeKind kind;
  uint32_t size = 0;
  void (*copy)(void* to, const void* from) = nullptr;  // null: piece by piece

  // Enum
  const EnumInfo* (*enumInfo)() = nullptr;  // null result: an enumeration without names
  TypeKind underlying = TypeKind::Int32;

  // Record; Reference: the class it points to
  const ClassInfo& (*classInfo)() = nullptr;

  // Text
  std::string (*toText)(const void*) = nullptr;
  bool (*fromText)(void*, std::string_view text) = nullptr;  // false leaves the value as it is

  // List, Map, Optional
  const TypeInfo& (*element)() = nullptr;
  size_t (*count)(const void*) = nullptr;             // Optional: 0 or 1
  void (*clear)(void*) = nullptr;                     // std::array: back to default values
  void* (*at)(const void*, size_t index) = nullptr;   // List, Optional: an element that exists
  void* (*append)(void*, size_t index) = nullptr;     // List: the element after the first `index`; null: full
  const TypeInfo& (*key)() = nullptr;                 // Map
  void* (*insert)(void*, const void* key) = nullptr;  // Map
  using Visit = void (*)(void* context, const void* key, const void* value);
  void (*each)(const void*, void* context, Visit visit) = nullptr;  // Map

  // Reference
  Object* (*getObject)(const void*) = nullptr;
  bool (*setObject)(void*, Object* object) = nullptr;  // false when the object is of another class
};

// The table of a C++ type that a described field may have.
template <class T>
const TypeInfo& TypeOf();

}  // namespace engine

#include "engine/describe/TypeInfo.inl"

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
  Text,      // a small value that is stored as text: vectors, colours, curves
  Tree,      // engine::Json
  Wire,      // engine::Value, engine::Dictionary, engine::Table, engine::Array
  List,      // std::vector, std::array
  Map,       // std::map, std::unordered_map, std::vector of pairs; keys are strings, numbers or enumerations
  Optional,  // std::optional, std::unique_ptr, std::shared_ptr; a missing value differs from an empty one
  Record,    // a described struct stored by value
  Reference  // engine::Ref to a scene object, a component or an asset
};

// Describes how to handle a value whose C++ type is not known at compile time. Reading and writing JSON, messages and
// templates, copying, and conversion to text all use this table, so that none of them needs templates.
struct TypeInfo {
  // Copies records by their described fields. So they may contain members that cannot be copied in C++: the content of
  // a std::unique_ptr is copied.
  void Copy(void* to, const void* from) const;

  TypeKind kind;
  uint32_t size = 0;
  void (*copy)(void* to, const void* from) = nullptr;  // null: each field or element is copied separately

  // Only for Enum.
  const EnumInfo* (*enumInfo)() = nullptr;  // returns null for an enumeration without names
  TypeKind underlying = TypeKind::Int32;

  // Only for Record and Reference: the class of the record, or of the object that is referred to.
  const ClassInfo& (*classInfo)() = nullptr;

  // Only for Text.
  std::string (*toText)(const void*) = nullptr;
  // Returns false and does not change the value if the text is invalid.
  bool (*fromText)(void*, std::string_view text) = nullptr;

  // Only for List, Map and Optional.
  const TypeInfo& (*element)() = nullptr;
  size_t (*count)(const void*) = nullptr;            // number of elements; for Optional: 0 or 1
  void (*clear)(void*) = nullptr;                    // removes all elements; those of a std::array get default values
  void* (*at)(const void*, size_t index) = nullptr;  // returns an existing element of a List or Optional
  // Adds an element to a List or Optional, and returns it. `index` is the number of elements before it. Null if a
  // std::array is full.
  void* (*append)(void*, size_t index) = nullptr;
  const TypeInfo& (*key)() = nullptr;                 // only for Map
  void* (*insert)(void*, const void* key) = nullptr;  // only for Map
  using Visit = void (*)(void* context, const void* key, const void* value);
  void (*each)(const void*, void* context, Visit visit) = nullptr;  // only for Map

  // Only for Reference.
  Object* (*getObject)(const void*) = nullptr;
  bool (*setObject)(void*, Object* object) = nullptr;  // returns false if the object has another class
};

// Returns the description of the C++ type `T`. Only compiles for types that described fields may have.
template <class T>
const TypeInfo& TypeOf();

}  // namespace engine

#include "engine/describe/TypeInfo.inl"

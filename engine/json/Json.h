#pragma once

#include <concepts>
#include <cstdint>
#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/describe/ClassInfo.h"

// This folder reads and writes JSON, either as a tree or directly as described classes.

namespace engine {

// The message has the problem and its position: "line 3: syntax error", "items[2].id: 300 is not in range".
class JsonError : public std::runtime_error {
  using std::runtime_error::runtime_error;
};

enum class JsonStyle { Compact, Pretty };

// A JSON value for documents without a fixed structure. Members keep their order. If a key occurs twice, the last one
// is used. Reading never fails: missing values, and those of another type, are returned as null, false, 0 or an empty
// string.
class Json {
 public:
  enum class Kind : uint8_t { Null, Bool, Integer, Number, Text, Array, Object };
  struct Member;

  Json() = default;
  Json(bool value) : _kind(Kind::Bool) { _bool = value; }
  Json(std::integral auto value)
      : _kind(Kind::Integer), _isHuge(value > 0 && static_cast<uint64_t>(value) > uint64_t{INT64_MAX}) {
    _integer = static_cast<int64_t>(value);
  }
  Json(float value);  // written with as few digits as in code: 0.1f becomes 0.1
  Json(double value) : _kind(Kind::Number) { _number = value; }
  Json(const char* value) : Json(std::string(value)) {}
  Json(std::string_view value) : Json(std::string(value)) {}
  Json(std::string value) : _kind(Kind::Text) { _text = new std::string(std::move(value)); }
  Json(const void*) = delete;  // pointers would otherwise convert to bool
  Json(const Json& other);
  Json(Json&& other) noexcept : _kind(std::exchange(other._kind, Kind::Null)), _isHuge(other._isHuge) {
    _integer = other._integer;
  }
  Json& operator=(Json other) noexcept;
  ~Json() {
    if (_kind >= Kind::Text) Release();
  }
  static Json Array(std::vector<Json> items = {});
  static Json Object();
  static Json Object(std::vector<Member> members);

  // Throws JsonError if the text is malformed or nested too deeply.
  static Json Parse(std::string_view text);
  // For files written by people: allows comments and trailing commas.
  static Json ParseAuthored(std::string_view text);
  std::string Write(JsonStyle style = JsonStyle::Compact) const;

  Kind GetKind() const { return _kind; }
  bool IsNull() const { return _kind == Kind::Null; }
  bool IsText() const { return _kind == Kind::Text; }
  bool IsNumber() const { return _kind == Kind::Integer || _kind == Kind::Number; }
  bool IsArray() const { return _kind == Kind::Array; }
  bool IsObject() const { return _kind == Kind::Object; }
  bool Bool() const { return _kind == Kind::Bool && _bool; }
  // Numbers lose their fraction, and strings are parsed if they contain an integer. Values out of range become the
  // nearest possible one.
  int Int() const;
  int64_t Int64() const;
  uint64_t UInt64() const;
  double Number() const;             // 0 for a string, even if it contains a number
  const std::string& Text() const&;  // empty for a number

  size_t Size() const;  // of an array or object; otherwise 0
  const Json& operator[](std::integral auto index) const& { return Item(static_cast<size_t>(index)); }
  const Json& operator[](std::string_view key) const&;
  bool Has(std::string_view key) const;
  const std::vector<Member>& Members() const&;  // of an object; otherwise empty
  const std::vector<Json>& Items() const&;      // of an array; otherwise empty

  // When called on a temporary tree, these return a copy, which remains valid: for (const Json& item :
  // Json::Parse(text)["d"].Items())
  std::string Text() &&;
  Json operator[](std::integral auto index) && { return Take(std::as_const(*this)[index]); }
  Json operator[](std::string_view key) && { return Take(std::as_const(*this)[key]); }
  std::vector<Member> Members() &&;
  std::vector<Json> Items() &&;

  // Add turns the value into an array, and Set into an object, if it is something else.
  void Add(Json item);
  void Set(std::string_view key, Json value);  // replaces an existing member, or adds one at the end
  void Remove(std::string_view key);

 private:
  const Json& Item(size_t index) const;
  const Json* Find(std::string_view key) const;
  static Json Take(const Json& part);
  void Release();

  Kind _kind = Kind::Null;
  bool _isHuge = false;  // an integer above the range of int64_t, stored as the bits of a uint64_t
  union {
    int64_t _integer = 0;
    bool _bool;
    double _number;
    std::string* _text;
    std::vector<Json>* _items;
    std::vector<Member>* _members;
  };
};

struct Json::Member {
  std::string key;
  Json value;
};

// Reads a field that refers to an object, such as a Ref. `reference` is the field's address. It stays the same while
// the rest of the record is read, so the function may store it and set the field later.
using JsonReferenceReader = std::function<void(const Json& json, const TypeInfo& type, void* reference)>;

// Converts described records from and to JSON, with the members in the order of declaration.
//
// Unknown members are ignored. Missing members, and those that are null, keep their defaults. A missing record
// (std::optional, std::unique_ptr) differs from an empty one. Enumerations are written as numbers, and read as numbers
// or names. Vectors, colours and curves are written as strings, and can also be read from an array of numbers. Throws
// JsonError if a member has the wrong type or a number does not fit. The record may be partly read then.
void ReadJson(const Json& json, const ClassInfo& type, void* record, const JsonReferenceReader& references = nullptr);
void ReadJson(const Json& json, const TypeInfo& type, void* value, const JsonReferenceReader& references = nullptr);
std::string WriteJson(const TypeInfo& type, const void* value, JsonStyle style);

// T may be a record, or a list or map of types that a record may contain. An empty text returns the default. To
// distinguish it from an empty record, use a type that may be missing: FromJson<std::optional<Price>>(text).
template <class T>
T FromJson(std::string_view text) {
  T value{};
  if (!text.empty()) ReadJson(Json::Parse(text), TypeOf<T>(), &value);
  return value;
}
template <class T>
std::string ToJson(const T& value, JsonStyle style = JsonStyle::Compact) {
  return WriteJson(TypeOf<T>(), &value, style);
}

}  // namespace engine

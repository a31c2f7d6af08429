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

// This folder reads and writes JSON, as a tree or straight from and into described classes.

namespace engine {

// What is wrong and where: "line 3: syntax error", "items[2].id: 300 is not in range".
class JsonError : public std::runtime_error {
  using std::runtime_error::runtime_error;
};

enum class JsonStyle { Compact, Pretty };

// A free JSON tree, for documents without a fixed shape. Members keep their order; of two with one key, the last
// counts. Reading never fails: what is not there, or is of another kind, reads as null, false, 0 or an empty text.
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
  Json(float value);  // reads as short as it is written in code: 0.1f is 0.1
  Json(double value) : _kind(Kind::Number) { _number = value; }
  Json(const char* value) : Json(std::string(value)) {}
  Json(std::string_view value) : Json(std::string(value)) {}
  Json(std::string value) : _kind(Kind::Text) { _text = new std::string(std::move(value)); }
  Json(const void*) = delete;  // a pointer is no bool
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

  // JsonError for a malformed text, and for one that nests deeper than any honest document.
  static Json Parse(std::string_view text);
  // For files that people write: comments and commas after the last item are allowed.
  static Json ParseAuthored(std::string_view text);
  std::string Write(JsonStyle style = JsonStyle::Compact) const;

  Kind GetKind() const { return _kind; }
  bool IsNull() const { return _kind == Kind::Null; }
  bool IsText() const { return _kind == Kind::Text; }
  bool IsNumber() const { return _kind == Kind::Integer || _kind == Kind::Number; }
  bool IsArray() const { return _kind == Kind::Array; }
  bool IsObject() const { return _kind == Kind::Object; }
  bool Bool() const { return _kind == Kind::Bool && _bool; }
  // From a number, without its fraction, or from a text that holds a whole number. The nearest value there is for one
  // that does not fit.
  int Int() const;
  int64_t Int64() const;
  uint64_t UInt64() const;
  double Number() const;             // 0 for a text, even one that holds a number
  const std::string& Text() const&;  // empty for a number

  size_t Size() const;  // of an array or an object, else 0
  const Json& operator[](std::integral auto index) const& { return Item(static_cast<size_t>(index)); }
  const Json& operator[](std::string_view key) const&;
  bool Has(std::string_view key) const;
  const std::vector<Member>& Members() const&;  // of an object, else empty
  const std::vector<Json>& Items() const&;      // of an array, else empty

  // What is taken out of a tree that nobody keeps outlives it: for (const Json& item : Json::Parse(text)["d"].Items())
  std::string Text() &&;
  Json operator[](std::integral auto index) && { return Take(std::as_const(*this)[index]); }
  Json operator[](std::string_view key) && { return Take(std::as_const(*this)[key]); }
  std::vector<Member> Members() &&;
  std::vector<Json> Items() &&;

  // These make an array or an object of whatever stood here.
  void Add(Json item);
  void Set(std::string_view key, Json value);  // in the place that the key has, or at the end
  void Remove(std::string_view key);

 private:
  const Json& Item(size_t index) const;
  const Json* Find(std::string_view key) const;
  static Json Take(const Json& part);
  void Release();

  Kind _kind = Kind::Null;
  bool _isHuge = false;  // an integer beyond int64_t: the bits of a uint64_t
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

// Reads a field that refers to an object, from what the document holds in its place. Lists do not move their elements
// afterwards, so a reference may also be set later.
using JsonReferenceReader = std::function<void(const Json& json, const TypeInfo& type, void* reference)>;

// Described records from JSON and back, members in the order of declaration.
//
// Unknown members are ignored; missing ones, and those that are null, keep their defaults. An absent record
// (std::optional, std::unique_ptr) differs from an empty one. Enumerations are written as numbers and read by number or
// name; vectors, colours and curves are texts, and are read from an array of numbers as well. JsonError for a member of
// another kind and for a number that does not fit; the record is then half read.
void ReadJson(const Json& json, const ClassInfo& type, void* record, const JsonReferenceReader& references = nullptr);
void ReadJson(const Json& json, const TypeInfo& type, void* value, const JsonReferenceReader& references = nullptr);
std::string WriteJson(const TypeInfo& type, const void* value, JsonStyle style);

// T may be a record, or a list or map of what a record may hold. An empty text is no value: it gives the default.
// To tell it from an empty record, ask for one that may be absent: FromJson<std::optional<Price>>(text).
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

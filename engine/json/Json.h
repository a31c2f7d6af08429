#pragma once

#include <cstdint>
#include <memory>
#include <stdexcept>
#include <string>
#include <string_view>
#include <vector>

#include "engine/describe/ClassInfo.h"

namespace engine {

class JsonError : public std::runtime_error {
  using std::runtime_error::runtime_error;
};

enum class JsonStyle { Compact, Pretty };

// A free JSON tree, for documents without a fixed shape. Members keep their order. Reading never fails: what is not
// there, or is of another kind, reads as null, 0 or an empty text.
class Json {
 public:
  enum class Kind : uint8_t { Null, Bool, Integer, Number, Text, Array, Object };
  struct Member;

  Json();
  Json(bool value);
  Json(std::integral auto value) : Json(static_cast<int64_t>(value), Kind::Integer) {}
  Json(double value);
  Json(const char* value);
  Json(std::string value);
  Json(const Json&);
  Json(Json&&) noexcept;
  Json& operator=(Json) noexcept;
  ~Json();
  static Json Array();
  static Json Object();

  // JsonError for a malformed text.
  static Json Parse(std::string_view text);
  std::string Write(JsonStyle style = JsonStyle::Compact) const;

  Kind GetKind() const;
  bool IsNull() const { return GetKind() == Kind::Null; }
  bool IsArray() const { return GetKind() == Kind::Array; }
  bool IsObject() const { return GetKind() == Kind::Object; }
  bool Bool() const;
  int Int() const;  // from a number, or a text that holds one
  int64_t Int64() const;
  double Number() const;
  const std::string& Text() const;  // the text of a text, else empty

  size_t Size() const;
  const Json& operator[](size_t index) const;
  const Json& operator[](std::string_view key) const;
  bool Has(std::string_view key) const;
  const std::vector<Member>& Members() const;
  const std::vector<Json>& Items() const;

  void Add(Json item);
  void Set(std::string_view key, Json value);
  void Remove(std::string_view key);

 private:
  Json(int64_t value, Kind kind);
  struct Content;
  std::unique_ptr<Content> _content;  // null for null
};

struct Json::Member {
  std::string key;
  Json value;
};

// Described records as JSON. Unknown members are ignored and missing ones keep their defaults; null is an absent
// record. JsonError for a malformed text and for a member of another kind.
void ReadJson(std::string_view text, const ClassInfo& type, void* record);
std::string WriteJson(const ClassInfo& type, const void* record, JsonStyle style);

template <class T>
T FromJson(std::string_view text) {
  T record{};
  ReadJson(text, ClassOf<T>(), &record);
  return record;
}
template <class T>
std::string ToJson(const T& record, JsonStyle style = JsonStyle::Compact) {
  return WriteJson(ClassOf<T>(), &record, style);
}

}  // namespace engine

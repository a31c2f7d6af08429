#pragma once

#include <cstdint>
#include <initializer_list>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

// The exact types that travel between the client and the realtime servers. A byte is not an int that happens to be
// small.
enum class ValueType : uint8_t {
  Any,  // only as the element or key type of a container: each element says its own
  Null,
  Bool,
  Byte,
  Int16,
  Int32,
  Int64,
  Float,
  Double,
  String,
  Array,
  Dictionary,
  Custom
};

class Value;
class Array;
class Dictionary;

// A value of a type that the game registers under a code: its bytes as they travel.
struct CustomValue {
  uint8_t code = 0;
  std::string bytes;
  bool operator==(const CustomValue&) const = default;
};

// A read that found another type, no such key, or a number out of range. It fails the whole message.
class WireError : public std::runtime_error {
  using std::runtime_error::runtime_error;
};

// One typed value. Copies are cheap: containers and long texts are shared until one side changes them.
class Value {
 public:
  Value() = default;  // null
  Value(std::nullptr_t) {}
  Value(bool v);
  Value(uint8_t v);
  Value(int16_t v);
  Value(int32_t v);
  Value(int64_t v);
  Value(float v);
  Value(double v);
  Value(const char* v);
  Value(std::string_view v);
  Value(const std::string& v);
  Value(Array v);
  Value(Dictionary v);
  Value(CustomValue v);
  // An enumeration travels as its underlying type.
  template <class E>
  requires std::is_enum_v<E> Value(E v) : Value(static_cast<std::underlying_type_t<E>>(v)) {}
  Value(const Value& other);
  Value(Value&& other) noexcept;
  Value& operator=(Value other) noexcept;
  ~Value();

  ValueType Type() const { return _type; }
  bool IsNull() const { return _type == ValueType::Null; }

  // Exactly this type or WireError. T: bool, uint8_t, int16_t, int32_t, int64_t, float, double, std::string_view,
  // std::string, Array, Dictionary, CustomValue, or an enumeration over one of the integers.
  template <class T>
  T As() const;
  template <class T>
  bool Is() const;
  // Any number type, converted; WireError for what is no number or does not fit. Fractions round halves to even.
  template <class T>
  T Number() const;

  const Array& AsArray() const;
  const Dictionary& AsDictionary() const;

  bool operator==(const Value& other) const;
  std::string ToString() const;

 private:
  friend class WireReader;
  friend class WireWriter;
  struct Shared;
  ValueType _type = ValueType::Null;
  union {
    int64_t _integer = 0;
    float _single;
    double _double;
    Shared* _shared;
  };
};

// An array: of one element type, as in byte[] or int16[], or of mixed ones (Any).
class Array {
 public:
  explicit Array(ValueType element = ValueType::Any) : _element(element) {}
  Array(std::initializer_list<Value> values);
  static Array Bytes(std::span<const uint8_t> bytes);
  static Array Bytes(std::string_view bytes);

  ValueType ElementType() const { return _element; }
  size_t Size() const { return _element == ValueType::Byte ? _bytes.size() : _values.size(); }
  Value operator[](size_t index) const;
  void Add(Value value);  // WireError when the element type differs
  // The content of a byte array; WireError for any other.
  std::span<const uint8_t> AsBytes() const;
  bool operator==(const Array&) const;

 private:
  friend class WireReader;
  friend class WireWriter;
  ValueType _element;
  std::vector<Value> _values;
  std::string _bytes;  // a byte array is packed
};

// An ordered table. Its key and value types are part of what travels: byte keys with any value is the usual form of an
// operation's parameters and the default; Any/Any is the general table with boxed keys.
class Dictionary {
 public:
  using Entry = std::pair<Value, Value>;

  explicit Dictionary(ValueType key = ValueType::Byte, ValueType value = ValueType::Any) : _key(key), _value(value) {}
  // {{239, signature}, {255, requestId}}: byte keys.
  Dictionary(std::initializer_list<std::pair<int, Value>> byteKeyed);
  static Dictionary General() { return Dictionary(ValueType::Any, ValueType::Any); }

  ValueType KeyType() const { return _key; }
  ValueType ValueElementType() const { return _value; }
  size_t Size() const { return _entries.size(); }
  bool Empty() const { return _entries.empty(); }
  auto begin() const { return _entries.begin(); }
  auto end() const { return _entries.end(); }

  // Null when there is no such key. The byte form also finds boxed byte keys.
  const Value* Find(uint8_t key) const;
  const Value* Find(const Value& key) const;
  template <class E>
  requires std::is_enum_v<E>
  const Value* Find(E key) const { return Find(static_cast<uint8_t>(key)); }
  bool Has(auto key) const { return Find(key) != nullptr; }
  // WireError when there is no such key.
  const Value& At(uint8_t key) const;
  template <class T>
  T Get(auto key) const {
    return At(static_cast<uint8_t>(key)).template As<T>();
  }
  // The value, or `otherwise` when the key is absent; another type is a WireError all the same.
  template <class T>
  T GetOr(auto key, T otherwise) const {
    const Value* value = Find(static_cast<uint8_t>(key));
    return value ? value->template As<T>() : otherwise;
  }

  // Replaces in place or adds at the end. WireError when the key's or value's type does not belong into this table.
  void Set(Value key, Value value);
  void Set(int byteKey, Value value);
  bool Remove(const Value& key);
  void Clear() { _entries.clear(); }

  bool operator==(const Dictionary&) const;
  std::string ToString() const;

 private:
  friend class WireReader;
  friend class WireWriter;
  ValueType _key, _value;
  std::vector<Entry> _entries;
};

}  // namespace engine

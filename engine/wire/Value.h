#pragma once

#include <array>
#include <atomic>
#include <cstdint>
#include <cstring>
#include <initializer_list>
#include <limits>
#include <map>
#include <optional>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/base/Enum.h"
#include "engine/describe/TypeInfo.h"

namespace engine {

// The types of values that clients and realtime servers exchange. They are exact: a byte differs from a small int, and
// a table from a dictionary with byte keys.
ENGINE_ENUM(ValueType, uint8_t,
            Any,  // only as the element or key type of a container: each element has its own type
            Null, Bool, Byte, Int16, Int32, Int64, Float, Double, String,
            Custom,      // a type defined by the game, as a code and packed bytes
            Array,       // with one element type, or mixed
            Dictionary,  // with one key type and one value type; in message parameters, these are Byte and Any
            Table);      // the general form: every key and value has its own type

class Value;
class Array;
class Dictionary;
class Table;
template <class T>
class ClassBuilder;

// Thrown if a value has another type, a key is missing or a number is out of range. The whole message then fails.
class WireError : public std::runtime_error {
  using std::runtime_error::runtime_error;
};

// The C++ types that correspond directly to a wire type. Others, such as size_t, need an explicit cast.
template <class T>
concept WireScalar = std::same_as<T, bool> || std::same_as<T, uint8_t> || std::same_as<T, int16_t> ||
    std::same_as<T, int32_t> || std::same_as<T, int64_t> || std::same_as<T, float> || std::same_as<T, double>;

// C++ types that are converted by their description (see Record.h): vectors, described records, and containers of these
// or of wire types.
template <class T>
struct IsWireContainer : std::false_type {};
template <class E>
struct IsWireContainer<std::vector<E>> : std::true_type {};
template <class E, size_t N>
struct IsWireContainer<std::array<E, N>> : std::true_type {};
template <class K, class E>
struct IsWireContainer<std::map<K, E>> : std::true_type {};
template <class K, class E>
struct IsWireContainer<std::unordered_map<K, E>> : std::true_type {};
template <class T>
concept WireDescribed = std::same_as<T, Vec3> || IsWireContainer<T>::value ||
    (std::is_class_v<T>&& requires(ClassBuilder<T>& is) { T::Describe(is); });

// Numbers and enumerators may be used as keys. The dictionary determines their width.
template <class T>
concept WireKeyNumber = std::is_enum_v<T> ||(std::integral<T> && !std::same_as<T, bool>);

// One typed value in 16 bytes. Short strings and small custom types are stored inline. Larger data is shared between
// copies until one of them changes.
class alignas(8) Value {
 public:
  Value() = default;  // null
  Value(std::nullptr_t) {}
  template <WireScalar T>
  Value(T v) : _type(TypeFor<T>()) {
    std::memcpy(_bytes + kNumberAt, &v, sizeof v);
  }
  // An enumeration is sent as its underlying type.
  template <class E>
  requires std::is_enum_v<E> Value(E v) : Value(ToWireNumber(v)) {}
  Value(std::string_view text);
  Value(const std::string& text) : Value(std::string_view(text)) {}
  Value(const char* text) : Value(std::string_view(text)) {}
  // A type defined by the game: its code and its encoded bytes.
  static Value Custom(uint8_t code, std::string_view bytes);
  Value(Array array);
  Value(Dictionary dictionary);
  template <WireDescribed T>
  Value(const T& v) : Value(Write(TypeOf<T>(), &v)) {}

  Value(const Value& other) noexcept {
    std::memcpy(static_cast<void*>(this), &other, sizeof *this);
    if (_size == kShared) GetBlock()->holders.fetch_add(1, std::memory_order_relaxed);
  }
  // The moved-from value is empty and keeps its type.
  Value(Value&& other) noexcept {
    std::memcpy(static_cast<void*>(this), &other, sizeof *this);
    if (_size == kShared) {
      other._size = 0;
      std::memset(other._bytes + kNumberAt, 0, sizeof(Block*));
    }
  }
  Value& operator=(Value other) noexcept {
    alignas(Value) char mine[sizeof *this];
    std::memcpy(mine, this, sizeof mine);
    std::memcpy(static_cast<void*>(this), &other, sizeof mine);
    std::memcpy(static_cast<void*>(&other), mine, sizeof mine);
    return *this;
  }
  ~Value() {
    if (_size == kShared) Release();
  }

  ValueType Type() const { return _type; }
  bool IsNull() const { return _type == ValueType::Null; }

  // Returns the value if it has exactly this type, otherwise throws WireError. T is a wire type (a WireScalar,
  // std::string, Array, Dictionary, Table), an enumeration, or any type with a description: Vec3, a record,
  // std::vector<ShotTarget>. Null is returned as an empty string or container. A std::string_view is valid as long as
  // this value.
  template <class T>
  T As() const;
  // Whether the value is a scalar, enumeration, string or container of this type. A table also counts as a dictionary.
  template <class T>
  bool Is() const {
    return Fits(TypeFor<T>());
  }
  // The bytes of a custom type. Throws WireError if its code differs.
  std::string_view CustomBytes(uint8_t code) const;
  // Converts any numeric type; halves are rounded to the even neighbour. Throws WireError if this is not a number or
  // does not fit.
  template <class T>
  T Number() const {
    if constexpr (std::floating_point<T>) {
      return static_cast<T>(Real());
    } else if constexpr (std::is_enum_v<T>) {
      return static_cast<T>(Number<std::underlying_type_t<T>>());
    } else {
      return static_cast<T>(Integer(std::numeric_limits<T>::min(), std::numeric_limits<T>::max()));
    }
  }

  // Equal in type and content.
  bool operator==(const Value& other) const;
  std::string ToString() const;

 private:
  friend class Array;
  friend class Dictionary;
  friend class WireEncoding;

  // Header of a reference-counted buffer, which copies of a value share. The buffer's data follows it: the bytes of a
  // long string or custom value, or the items of a container.
  struct alignas(__STDCPP_DEFAULT_NEW_ALIGNMENT__) Block {
    std::atomic<uint32_t> holders{1};
    uint32_t size = 0, capacity = 0;
  };
  static constexpr uint8_t kShared = 0xff;
  static constexpr size_t kNumberAt = 6;  // offset in `_bytes` at which a number is aligned

  // Size of each element in an array of this type. 0: each element is stored as a Value.
  static constexpr uint8_t kPackedSizes[16] = {0, 0, 1, 1, 2, 4, 8, 4, 8};
  static constexpr size_t PackedSize(ValueType element) { return kPackedSizes[static_cast<size_t>(element)]; }
  static constexpr bool IsKeyType(ValueType type) {
    return (type >= ValueType::Byte && type <= ValueType::Int64) || type == ValueType::String;
  }
  // Creates a number from its bits.
  Value(ValueType type, uint64_t bits) {
    const uint64_t words[] = {static_cast<uint64_t>(type), bits};
    std::memcpy(static_cast<void*>(this), words, sizeof words);
  }
  template <class T>
  static constexpr ValueType TypeFor();
  // Converts an enumerator to its wire type. Unsigned types are sent as signed ones of the same width.
  template <class E>
  static auto ToWireNumber(E v) {
    constexpr size_t size = sizeof(E);
    using Carrier =
        std::conditional_t<size == 1, uint8_t,
                           std::conditional_t<size == 2, int16_t, std::conditional_t<size == 4, int32_t, int64_t>>>;
    return static_cast<Carrier>(v);
  }

  template <class T>
  T Load() const {
    T v;
    std::memcpy(&v, _bytes + kNumberAt, sizeof v);
    return v;
  }
  Block* GetBlock() const { return Load<Block*>(); }
  void SetBlock(Block* block) {
    std::memcpy(_bytes + kNumberAt, &block, sizeof block);
    _size = kShared;
  }
  void Release();
  // Stores the bytes of a string (`at` is 0) or of a custom type (`at` is 1, after its code).
  void SetContent(std::string_view content, size_t at);
  std::string_view Content(size_t at) const {
    if (_size == kShared) return {reinterpret_cast<const char*>(GetBlock() + 1), GetBlock()->size};
    return {reinterpret_cast<const char*>(_bytes) + at, _size};
  }
  std::string_view Text() const { return _type == ValueType::String ? Content(0) : std::string_view(); }

  // The declared types of a container.
  ValueType KeyType() const { return static_cast<ValueType>(_bytes[0]); }
  ValueType ElementType() const { return static_cast<ValueType>(_bytes[1]); }
  // Access to the items of a container. OwnItems returns them for writing, after copying them if they are shared.
  size_t Count() const { return _size == kShared ? GetBlock()->size : 0; }
  template <class T>
  const T* Items() const {
    return _size == kShared ? reinterpret_cast<const T*>(GetBlock() + 1) : nullptr;
  }
  template <class T>
  T* OwnItems(size_t capacity);
  template <class T>
  void Append(T item);
  template <class T>
  void DestroyItems(Block* block);

  bool Fits(ValueType type) const {
    return _type == type || (type == ValueType::Dictionary && _type == ValueType::Table);
  }
  void Expect(ValueType type) const {
    if (!Fits(type)) Mismatch(type);
  }
  [[noreturn]] void Mismatch(ValueType expected) const;
  int64_t Integer(int64_t min, int64_t max) const;
  double Real() const;
  static Value Write(const TypeInfo& type, const void* value);
  void Read(const TypeInfo& type, void* value) const;

  ValueType _type = ValueType::Null;
  uint8_t _size = 0;  // size of an inline string or custom type; kShared: the data is in a Block
  // Holds an inline string, the code and bytes of a custom type, or the key and element type of a container. From
  // kNumberAt, it holds a number or the address of the Block.
  uint8_t _bytes[14] = {};
};
static_assert(sizeof(Value) == 16);

// An array, either with one element type, such as byte[] or int16[], or mixed (Any).
class Array {
 public:
  explicit Array(ValueType element = ValueType::Any);
  Array(std::initializer_list<Value> mixed);
  static Array Bytes(std::string_view bytes);

  ValueType ElementType() const { return _self.ElementType(); }
  size_t Size() const { return _self.Count(); }
  bool Empty() const { return Size() == 0; }
  Value operator[](size_t index) const;
  void Add(Value value);  // throws WireError if the type does not match
  // The elements of an array of numbers or bools, without copying. Throws WireError for another element type.
  template <WireScalar T>
  std::span<const T> Numbers() const {
    if (ElementType() != Value::TypeFor<T>()) _self.Mismatch(Value::TypeFor<T>());
    return {_self.Items<T>(), Size()};
  }

  class Iterator {
   public:
    Value operator*() const { return (*_array)[_index]; }
    Iterator& operator++() { return ++_index, *this; }
    bool operator==(const Iterator& other) const { return _index == other._index; }

   private:
    friend class Array;
    Iterator(const Array* array, size_t index) : _array(array), _index(index) {}
    const Array* _array;
    size_t _index;
  };
  Iterator begin() const { return {this, 0}; }
  Iterator end() const { return {this, Size()}; }

  bool operator==(const Array&) const = default;
  std::string ToString() const { return _self.ToString(); }

 private:
  friend class Value;
  friend class WireEncoding;
  explicit Array(Value self) : _self(std::move(self)) {}
  Value _self;
};

// An ordered dictionary. By default it has byte keys and values of any type, like the parameters of a message:
//
//   peer.OpCustom(OperationCode::ReloadWeapon, {{1, weaponId}, {2, startTime}, {0, botActorId}}, true);
//
// An empty std::optional omits its key. A plain number or enumerator as a key takes the declared key type. In a general
// Table it becomes a byte; use Value(actorNr) for a wider key.
class Dictionary {
 public:
  struct Entry {
    Value key, value;
    bool operator==(const Entry&) const = default;
  };
  // An argument of the constructor: a key and its value.
  struct Item {
    template <class K>
    Item(const K& key, Value value) : key(KeyOf(key)), value(std::move(value)), isNumber(WireKeyNumber<K>) {}
    template <class K, class V>
    Item(const K& key, const std::optional<V>& value)
        : key(KeyOf(key)), value(value ? Value(*value) : Value()), isNumber(WireKeyNumber<K>), isGiven(value) {}
    Value key, value;
    bool isNumber, isGiven = true;
  };

  Dictionary() : Dictionary(ValueType::Byte, ValueType::Any) {}
  Dictionary(ValueType key, ValueType value);
  Dictionary(std::initializer_list<Item> items) : Dictionary() { Add(items); }

  ValueType KeyType() const { return _self.KeyType(); }
  ValueType ElementType() const { return _self.ElementType(); }
  size_t Size() const { return _self.Count(); }
  bool Empty() const { return Size() == 0; }
  // for (const auto& [key, value] : dictionary)
  const Entry* begin() const { return _self.Items<Entry>(); }
  const Entry* end() const { return begin() + Size(); }

  // Returns null if there is no such key.
  const Value* Find(const Value& key) const {
    const size_t index = IndexOf(key);
    return index < Size() ? &begin()[index].value : nullptr;
  }
  const Value* Find(WireKeyNumber auto key) const { return Find(NumberKey(static_cast<int64_t>(key))); }
  bool Has(const auto& key) const { return Find(key) != nullptr; }
  // Throws WireError if there is no such key.
  const Value& At(const auto& key) const {
    const Value* value = Find(key);
    if (!value) Missing(KeyOf(key));
    return *value;
  }

  // The value under a key, exactly of this type; see Value::As.
  template <class T>
  T Get(const auto& key) const {
    return Read<T>(KeyOf(key), At(key));
  }
  // Like Get, but returns `otherwise` if the key is missing.
  template <class T>
  T GetOr(const auto& key, T otherwise) const {
    const Value* value = Find(key);
    return value ? Read<T>(KeyOf(key), *value) : otherwise;
  }
  // Returns nothing if the key is missing, or if the value is null and T is not a number.
  template <class T>
  std::optional<T> GetOptional(const auto& key) const {
    const Value* value = Find(key);
    if (!value || (value->IsNull() && !WireScalar<T> && !std::is_enum_v<T>)) return std::nullopt;
    return Read<T>(KeyOf(key), *value);
  }

  // Replaces the value of an existing key, or adds the entry at the end. Throws WireError if the key or value has the
  // wrong type.
  void Set(Value key, Value value);
  void Set(WireKeyNumber auto key, Value value) { Set(NumberKey(static_cast<int64_t>(key)), std::move(value)); }
  bool Remove(const Value& key);
  bool Remove(WireKeyNumber auto key) { return Remove(NumberKey(static_cast<int64_t>(key))); }
  void Clear();

  bool operator==(const Dictionary&) const = default;
  std::string ToString() const { return _self.ToString(); }

 protected:
  void Add(std::initializer_list<Item> items);

 private:
  friend class Value;
  friend class WireEncoding;
  explicit Dictionary(Value self) : _self(std::move(self)) {}

  // Converts a key for lookup and error messages. A number becomes an int64_t, whatever the declared key type is.
  template <class K>
  static Value KeyOf(const K& key) {
    if constexpr (WireKeyNumber<K>) {
      return Value(static_cast<int64_t>(key));
    } else {
      return Value(key);
    }
  }
  size_t IndexOf(const Value& key) const;  // Size() if there is no such key
  // Converts a number to the declared key type. Returns null if it does not fit.
  Value NumberKey(int64_t number) const;
  [[noreturn]] static void Missing(const Value& key);
  [[noreturn]] static void Failed(const Value& key, const WireError& error);
  template <class T>
  static T Read(const Value& key, const Value& value) {
    try {
      return value.As<T>();
    } catch (const WireError& error) {
      Failed(key, error);
    }
  }

  Value _self;
};

// The general dictionary: each key and value has its own type. Nested records are usually sent in this form.
class Table : public Dictionary {
 public:
  Table() : Dictionary(ValueType::Any, ValueType::Any) {}
  Table(std::initializer_list<Item> items) : Table() { Add(items); }

 private:
  friend class Value;
  explicit Table(const Dictionary& same) : Dictionary(same) {}
};

inline Value::Value(Array array) : Value(std::move(array._self)) {}
inline Value::Value(Dictionary dictionary) : Value(std::move(dictionary._self)) {}

template <class T>
constexpr ValueType Value::TypeFor() {
  if constexpr (std::is_enum_v<T>) {
    return TypeFor<decltype(ToWireNumber(T{}))>();
  } else if constexpr (std::same_as<T, bool>) {
    return ValueType::Bool;
  } else if constexpr (std::same_as<T, uint8_t>) {
    return ValueType::Byte;
  } else if constexpr (std::same_as<T, int16_t>) {
    return ValueType::Int16;
  } else if constexpr (std::same_as<T, int32_t>) {
    return ValueType::Int32;
  } else if constexpr (std::same_as<T, int64_t>) {
    return ValueType::Int64;
  } else if constexpr (std::same_as<T, float>) {
    return ValueType::Float;
  } else if constexpr (std::same_as<T, double>) {
    return ValueType::Double;
  } else if constexpr (std::same_as<T, std::string> || std::same_as<T, std::string_view>) {
    return ValueType::String;
  } else if constexpr (std::same_as<T, Array>) {
    return ValueType::Array;
  } else if constexpr (std::same_as<T, Dictionary>) {
    return ValueType::Dictionary;
  } else {
    static_assert(std::same_as<T, Table>, "this type has no wire type of its own");
    return ValueType::Table;
  }
}

template <class T>
T Value::As() const {
  if constexpr (std::same_as<T, Value>) {
    return *this;
  } else if constexpr (WireScalar<T>) {
    Expect(TypeFor<T>());
    return Load<T>();
  } else if constexpr (std::is_enum_v<T>) {
    Expect(TypeFor<T>());
    return static_cast<T>(Load<decltype(ToWireNumber(T{}))>());
  } else if constexpr (WireDescribed<T>) {
    T read{};
    Read(TypeOf<T>(), &read);
    return read;
  } else {
    constexpr ValueType type = TypeFor<T>();
    if (!IsNull()) Expect(type);
    if constexpr (type == ValueType::String) {
      return T(Text());
    } else if constexpr (type == ValueType::Array) {
      return IsNull() ? T() : T(*this);
    } else {
      return IsNull() ? T() : T(Dictionary(*this));
    }
  }
}

}  // namespace engine

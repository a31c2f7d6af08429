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

// The exact types that travel between the client and the realtime servers. A byte is not an int that happens to be
// small, and a table is not a dictionary that happens to have byte keys.
ENGINE_ENUM(ValueType, uint8_t,
            Any,  // only as the element or key type of a container: each element says its own
            Null, Bool, Byte, Int16, Int32, Int64, Float, Double, String,
            Custom,      // a type of the game's own, packed under a code
            Array,       // of one element type, or mixed
            Dictionary,  // with declared key and value types; byte keys with any value hold a message's parameters
            Table);      // the general form: every key and every value says its own type

class Value;
class Array;
class Dictionary;
class Table;
template <class T>
class ClassBuilder;

// A read that found another type, no such key, or a number out of range. It fails the whole message.
class WireError : public std::runtime_error {
  using std::runtime_error::runtime_error;
};

// The C++ types that are wire types themselves. Others, size_t above all, need a cast that says what is meant.
template <class T>
concept WireScalar = std::same_as<T, bool> || std::same_as<T, uint8_t> || std::same_as<T, int16_t> ||
    std::same_as<T, int32_t> || std::same_as<T, int64_t> || std::same_as<T, float> || std::same_as<T, double>;

// C++ types that travel by their description (see Record.h): vectors, described records, and containers of anything
// that travels.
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

// A number or an enumerator of the protocol names a key; which width it has follows from the table.
template <class T>
concept WireKeyNumber = std::is_enum_v<T> ||(std::integral<T> && !std::same_as<T, bool>);

// One typed value in 16 bytes. Short texts and small packed types lie inside; copies of the rest share it until one of
// them is changed.
class alignas(8) Value {
 public:
  Value() = default;  // null
  Value(std::nullptr_t) {}
  template <WireScalar T>
  Value(T v) : _type(TypeFor<T>()) {
    std::memcpy(_bytes + kNumberAt, &v, sizeof v);
  }
  // An enumeration travels as its underlying type.
  template <class E>
  requires std::is_enum_v<E> Value(E v) : Value(Carried(v)) {}
  Value(std::string_view text);
  Value(const std::string& text) : Value(std::string_view(text)) {}
  Value(const char* text) : Value(std::string_view(text)) {}
  // A type of the game's own, packed: its code and its bytes as they travel.
  static Value Custom(uint8_t code, std::string_view bytes);
  Value(Array array);
  Value(Dictionary dictionary);
  template <WireDescribed T>
  Value(const T& v) : Value(Write(TypeOf<T>(), &v)) {}

  Value(const Value& other) noexcept {
    std::memcpy(static_cast<void*>(this), &other, sizeof *this);
    if (_size == kShared) GetBlock()->holders.fetch_add(1, std::memory_order_relaxed);
  }
  // What is left behind is empty and of the same type.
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

  // Exactly this type, or WireError. T is a wire type (a WireScalar, std::string, Array, Dictionary, Table), an
  // enumeration, or anything that travels by its description: Vec3, a record, std::vector<ShotTarget>.
  // Null reads as an empty text or container. A std::string_view lives as long as this value.
  template <class T>
  T As() const;
  // Whether a scalar, an enumeration, a text or a container of this kind is held. A table is a dictionary, too.
  template <class T>
  bool Is() const {
    return Fits(TypeFor<T>());
  }
  // The bytes of a packed type; WireError unless it has this code.
  std::string_view CustomBytes(uint8_t code) const;
  // Any type of number, converted; halves go to the even neighbour. WireError for what is no number or does not fit.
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

  // Equal in type and content, as it would travel.
  bool operator==(const Value& other) const;
  std::string ToString() const;

 private:
  friend class Array;
  friend class Dictionary;
  friend class WireEncoding;

  // Long texts and the items of containers.
  struct alignas(__STDCPP_DEFAULT_NEW_ALIGNMENT__) Block {
    std::atomic<uint32_t> holders{1};
    uint32_t size = 0, capacity = 0;
  };
  static constexpr uint8_t kShared = 0xff;
  static constexpr size_t kNumberAt = 6;  // aligned

  // Arrays of these lie packed, as they do in C++; 0: each element is a Value.
  static constexpr uint8_t kPackedSizes[16] = {0, 0, 1, 1, 2, 4, 8, 4, 8};
  static constexpr size_t PackedSize(ValueType element) { return kPackedSizes[static_cast<size_t>(element)]; }
  static constexpr bool IsKeyType(ValueType type) {
    return (type >= ValueType::Byte && type <= ValueType::Int64) || type == ValueType::String;
  }
  // A number by its bits.
  Value(ValueType type, uint64_t bits) {
    const uint64_t words[] = {static_cast<uint64_t>(type), bits};
    std::memcpy(static_cast<void*>(this), words, sizeof words);
  }
  template <class T>
  static constexpr ValueType TypeFor();
  // The wire type of an enumeration: unsigned numbers travel as the signed ones of their width.
  template <class E>
  static auto Carried(E v) {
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
  // The bytes of a text, which begin at 0, or of a custom type, at 1.
  void SetContent(std::string_view content, size_t at);
  std::string_view Content(size_t at) const {
    if (_size == kShared) return {reinterpret_cast<const char*>(GetBlock() + 1), GetBlock()->size};
    return {reinterpret_cast<const char*>(_bytes) + at, _size};
  }
  std::string_view Text() const { return _type == ValueType::String ? Content(0) : std::string_view(); }

  // The declared types of a container.
  ValueType KeyType() const { return static_cast<ValueType>(_bytes[0]); }
  ValueType ElementType() const { return static_cast<ValueType>(_bytes[1]); }
  // The items, and the same for writing: then nobody else holds them.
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
  uint8_t _size = 0;  // of the text or packed type inside; kShared: there is a block
  // A text. Or the code and the bytes of a custom type. Or the declared types of a container. From kNumberAt: a number,
  // or the address of the block.
  uint8_t _bytes[14] = {};
};
static_assert(sizeof(Value) == 16);

// An array: of one element type, as in byte[] or int16[], or of mixed ones (Any).
class Array {
 public:
  explicit Array(ValueType element = ValueType::Any);
  Array(std::initializer_list<Value> mixed);
  static Array Bytes(std::string_view bytes);

  ValueType ElementType() const { return _self.ElementType(); }
  size_t Size() const { return _self.Count(); }
  bool Empty() const { return Size() == 0; }
  Value operator[](size_t index) const;
  void Add(Value value);  // WireError when it does not belong into this array
  // The content of an array of numbers or bools, in place; WireError for another element type.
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

// An ordered dictionary, by default from byte keys to values of any type, as a message's parameters are:
//
//   peer.OpCustom(OperationCode::ReloadWeapon, {{1, weaponId}, {2, startTime}, {0, botActorId}}, true);
//
// A std::optional that holds nothing leaves its key out. A plain number or enumerator names a key of the declared type;
// in a general Table it is a byte, and Value(actorNr) names a wider one.
class Dictionary {
 public:
  struct Entry {
    Value key, value;
    bool operator==(const Entry&) const = default;
  };
  // An entry on its way into a dictionary.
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

  // Null when there is no such key.
  const Value* Find(const Value& key) const {
    const size_t index = IndexOf(key);
    return index < Size() ? &begin()[index].value : nullptr;
  }
  const Value* Find(WireKeyNumber auto key) const { return Find(NumberKey(static_cast<int64_t>(key))); }
  bool Has(const auto& key) const { return Find(key) != nullptr; }
  // WireError when there is no such key.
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
  // The same, or what stands in for an absent key.
  template <class T>
  T GetOr(const auto& key, T otherwise) const {
    const Value* value = Find(key);
    return value ? Read<T>(KeyOf(key), *value) : otherwise;
  }
  // Nothing for an absent key. Null is nothing as well, but no number.
  template <class T>
  std::optional<T> GetOptional(const auto& key) const {
    const Value* value = Find(key);
    if (!value || (value->IsNull() && !WireScalar<T> && !std::is_enum_v<T>)) return std::nullopt;
    return Read<T>(KeyOf(key), *value);
  }

  // Replaces in place or adds at the end. WireError when the key or the value does not belong into this dictionary.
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

  // The key as it is shown and looked up: numbers are still without a width.
  template <class K>
  static Value KeyOf(const K& key) {
    if constexpr (WireKeyNumber<K>) {
      return Value(static_cast<int64_t>(key));
    } else {
      return Value(key);
    }
  }
  size_t IndexOf(const Value& key) const;  // Size() when there is no such key
  // A key of the declared type; null when the number does not fit.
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

// The general table: keys and values each say their own type. Nested records usually travel in this form.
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
    return TypeFor<decltype(Carried(T{}))>();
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
    return static_cast<T>(Load<decltype(Carried(T{}))>());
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

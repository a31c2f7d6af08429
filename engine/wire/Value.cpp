/*
 * Implements values that hold short content inside themselves and longer content in a heap block,
 * which copies share and count. The field _type names the kind, and _size is either the length of
 * inline content or the mark kShared for a block. Array and Dictionary are views with rules around
 * one such value, _self, whose spare bytes hold the declared types of keys and elements. Changes
 * to elements go through OwnItems, which first makes the block exclusive, so other holders never
 * see them. Types are checked before anything is stored.
 */
#include "engine/wire/Value.h"

#include <cmath>
#include <new>

#include "engine/base/Format.h"

namespace engine {

namespace {

// Calls `call` with a null pointer to the C++ type of the packed elements.
template <class F>
void ForPacked(ValueType element, F call) {
  // The pointer carries only the type and is not to be followed. For types that are not stored
  // packed, nothing is called.
  switch (element) {
    case ValueType::Bool:
      return call(static_cast<bool*>(nullptr));
    case ValueType::Byte:
      return call(static_cast<uint8_t*>(nullptr));
    case ValueType::Int16:
      return call(static_cast<int16_t*>(nullptr));
    case ValueType::Int32:
      return call(static_cast<int32_t*>(nullptr));
    case ValueType::Int64:
      return call(static_cast<int64_t*>(nullptr));
    case ValueType::Float:
      return call(static_cast<float*>(nullptr));
    case ValueType::Double:
      return call(static_cast<double*>(nullptr));
    default:
      return;
  }
}

void ExpectElement(ValueType declared, const Value& value, const char* container) {
  // Any accepts every value, null included. For any other declared type the match is exact: a Byte
  // does not go into an array of Int32.
  if (declared == ValueType::Any || declared == value.Type()) return;
  throw WireError(Format("{0} does not belong into {1} of {2}", value.Type(), container, declared));
}

}  // namespace

Value::Value(std::string_view text) : _type(ValueType::String) {
  SetContent(text, 0);
}

Value Value::Custom(uint8_t code, std::string_view bytes) {
  Value value;
  value._type = ValueType::Custom;
  // The code takes the first inline byte and stays there even if the content moves to a block, so
  // one byte less fits inline.
  value._bytes[0] = code;
  value.SetContent(bytes, 1);
  return value;
}

std::string_view Value::CustomBytes(uint8_t code) const {
  Expect(ValueType::Custom);
  if (_bytes[0] != code) throw WireError(Format("custom type {0} expected, not {1}", code, _bytes[0]));
  return Content(1);
}

// Expects a value that holds no block yet. The content starts at `at`, which leaves the bytes
// before it to the caller.
void Value::SetContent(std::string_view content, size_t at) {
  if (content.size() <= sizeof _bytes - at) {
    _size = static_cast<uint8_t>(content.size());
    // An empty view may have a null pointer, which memcpy must not get even for zero bytes.
    if (!content.empty()) std::memcpy(_bytes + at, content.data(), content.size());
  } else {
    std::memcpy(OwnItems<char>(content.size()), content.data(), content.size());
    // OwnItems only provides room; the size has to be set by whoever fills it.
    GetBlock()->size = static_cast<uint32_t>(content.size());
  }
}

// The items lie directly behind the header of the block. For trivial types there is nothing to do.
template <class T>
void Value::DestroyItems(Block* block) {
  if constexpr (!std::is_trivially_destructible_v<T>) {
    std::destroy_n(reinterpret_cast<T*>(block + 1), block->size);
  }
}

// Gives up one hold on the block and frees it with the last. A count of 1 cannot rise meanwhile,
// since only a holder can make another.
void Value::Release() {
  Block* block = GetBlock();
  // Avoids the expensive atomic subtraction for the last holder.
  if (block->holders.load(std::memory_order_acquire) != 1 &&
      block->holders.fetch_sub(1, std::memory_order_acq_rel) != 1) {
    return;
  }
  // The type decides which destructors run, so _type and the element type must still be unchanged
  // here. Text, custom bytes and packed numbers need none.
  if (_type == ValueType::Dictionary || _type == ValueType::Table) {
    DestroyItems<Dictionary::Entry>(block);
  } else if (_type == ValueType::Array && PackedSize(ElementType()) == 0) {
    DestroyItems<Value>(block);
  }
  ::operator delete(block);
}

// Returns items that no other value shares, with room for at least `capacity` of them. An
// exclusive block that is large enough is used as it is. Otherwise a new one takes over the
// existing items, so `capacity` must not be below their number.
template <class T>
T* Value::OwnItems(size_t capacity) {
  Block* old = _size == kShared ? GetBlock() : nullptr;
  const bool isOwn = old && old->holders.load(std::memory_order_acquire) == 1;
  if (isOwn && old->capacity >= capacity) return reinterpret_cast<T*>(old + 1);
  // Size and capacity are stored in 32 bits.
  if (capacity > std::numeric_limits<uint32_t>::max()) throw WireError("too large to travel");
  Block* block = new (::operator new(sizeof(Block) + capacity * sizeof(T))) Block;
  block->capacity = static_cast<uint32_t>(capacity);
  T* items = reinterpret_cast<T*>(block + 1);
  if (old) {
    const T* source = reinterpret_cast<const T*>(old + 1);
    block->size = old->size;
    // The bytes now live in the new block, so the old one is freed without running destructors,
    // which would release the contents of the items.
    if (isOwn) {
      // Values can be moved with memcpy, because they contain no pointers to themselves.
      std::memcpy(static_cast<void*>(items), source, old->size * sizeof(T));
      ::operator delete(old);
    } else {
      std::uninitialized_copy_n(source, old->size, items);
      // Another holder may have let go since the count was read. Release then finds this one to be
      // the last and destroys the old items.
      Release();
    }
  }
  SetBlock(block);
  return items;
}

// Instantiated explicitly so that other source files can use these types, though the body stands
// here.
template char* Value::OwnItems(size_t);
template Value* Value::OwnItems(size_t);
template Dictionary::Entry* Value::OwnItems(size_t);

// Takes the item by value, so it stays valid when the block is replaced.
template <class T>
void Value::Append(T item) {
  const size_t size = Count();
  // An empty value may have no block, so the size is tested first. A full block doubles, from 4 to
  // 8 to 16; otherwise one more place is requested, which an exclusive block already has.
  const size_t capacity = size == 0 ? 4 : GetBlock()->capacity > size ? size + 1 : size * 2;
  T* items = OwnItems<T>(capacity);
  new (items + size) T(std::move(item));
  // Counted only once it is constructed, since Release destroys as many items as the size says.
  GetBlock()->size = static_cast<uint32_t>(size + 1);
}

bool Value::operator==(const Value& other) const {
  if (_type != other._type) return false;
  // Compares whole objects, so unused inline bytes must be the same in equal values. As a result
  // 0.0 and -0.0 differ.
  if (_size != kShared && other._size != kShared) return std::memcmp(this, &other, sizeof *this) == 0;
  switch (_type) {
    case ValueType::String:
      return Content(0) == other.Content(0);
    case ValueType::Custom:
      return _bytes[0] == other._bytes[0] && Content(1) == other.Content(1);
    case ValueType::Array: {
      // Arrays with different declared element types are unequal even if both are empty.
      if (_bytes[1] != other._bytes[1] || Count() != other.Count()) return false;
      // An empty array may have no block to look into.
      if (Count() == 0) return true;
      const size_t packed = PackedSize(ElementType());
      if (packed > 0) return std::memcmp(Items<char>(), other.Items<char>(), Count() * packed) == 0;
      return std::equal(Items<Value>(), Items<Value>() + Count(), other.Items<Value>());
    }
    default:
      // Entries are compared in order, so {1=a, 2=b} is not equal to {2=b, 1=a}. The declared
      // types count as well.
      return _bytes[0] == other._bytes[0] && _bytes[1] == other._bytes[1] &&
             std::equal(Items<Dictionary::Entry>(), Items<Dictionary::Entry>() + Count(),
                        other.Items<Dictionary::Entry>(), other.Items<Dictionary::Entry>() + other.Count());
  }
}

std::string Value::ToString() const {
  switch (_type) {
    case ValueType::Bool:
      return ToText(Load<bool>());
    case ValueType::Byte:
      return ToText(Load<uint8_t>());
    case ValueType::Int16:
      return ToText(Load<int16_t>());
    case ValueType::Int32:
      return ToText(Load<int32_t>());
    case ValueType::Int64:
      return ToText(Load<int64_t>());
    case ValueType::Float:
      return ToText(Load<float>());
    case ValueType::Double:
      return ToText(Load<double>());
    case ValueType::String:
      return std::string(Content(0));
    case ValueType::Custom:
      // Shows the code and the number of bytes, for example Custom255[12] for three floats.
      return Format("Custom{0}[{1}]", _bytes[0], Content(1).size());
    case ValueType::Array: {
      const Array array(*this);
      // Bytes are shown by their number only, to keep the text short.
      if (array.ElementType() == ValueType::Byte) return Format("Byte[{0}]", array.Size());
      std::string text;
      // The text is empty only before the first element, which therefore gets the opening bracket
      // in place of a comma.
      for (const Value& value : array) text += (text.empty() ? "[" : ", ") + value.ToString();
      return text.empty() ? "[]" : text + "]";
    }
    case ValueType::Dictionary:
    case ValueType::Table: {
      std::string text;
      for (const auto& [key, value] : Dictionary(*this)) {
        text += (text.empty() ? "{" : ", ") + key.ToString() + "=" + value.ToString();
      }
      return text.empty() ? "{}" : text + "}";
    }
    default:
      return "null";
  }
}

void Value::Mismatch(ValueType expected) const {
  throw WireError(Format("{0} expected, not {1}", expected, _type));
}

double Value::Real() const {
  if (_type == ValueType::Float) return Load<float>();
  if (_type == ValueType::Double) return Load<double>();
  // Float and Double are handled above, which matters because Integer calls this method for them.
  // Large integers are rounded to the nearest double.
  return static_cast<double>(Integer(std::numeric_limits<int64_t>::min(), std::numeric_limits<int64_t>::max()));
}

// Converts any number to an integer within the limits of the caller. With 0 and 255 as limits, an
// Int32 of 300 throws. A Bool is not a number here.
int64_t Value::Integer(int64_t min, int64_t max) const {
  int64_t number = 0;
  bool fits = true;
  switch (_type) {
    case ValueType::Byte:
      number = Load<uint8_t>();
      break;
    case ValueType::Int16:
      number = Load<int16_t>();
      break;
    case ValueType::Int32:
      number = Load<int32_t>();
      break;
    case ValueType::Int64:
      number = Load<int64_t>();
      break;
    case ValueType::Float:
    case ValueType::Double: {
      // Rounds to the nearest integer and, in the default rounding mode, halves to the even one:
      // 2.5 gives 2 and 3.5 gives 4.
      const double rounded = std::nearbyint(Real());
      // The upper bound is excluded because 2^63 is one more than an int64_t can hold. NaN fails
      // both comparisons, so it never reaches the cast.
      fits = rounded >= -0x1p63 && rounded < 0x1p63;
      if (fits) number = static_cast<int64_t>(rounded);
      break;
    }
    default:
      throw WireError(Format("a number expected, not {0}", _type));
  }
  if (!fits || number < min || number > max) throw WireError(Format("{0} does not fit", ToString()));
  return number;
}

Array::Array(ValueType element) {
  _self._type = ValueType::Array;
  // The second byte holds the type of the elements, as in a Dictionary. No block is allocated
  // until something is added.
  _self._bytes[1] = static_cast<uint8_t>(element);
}

Array::Array(std::initializer_list<Value> mixed) : Array() {
  // Reserves room for the whole list, so that 20 values do not grow the block through 4, 8, 16 and
  // 32.
  _self.OwnItems<Value>(mixed.size());
  for (const Value& value : mixed) Add(value);
}

Array Array::Bytes(std::string_view bytes) {
  Array array(ValueType::Byte);
  if (!bytes.empty()) {
    std::memcpy(array._self.OwnItems<char>(bytes.size()), bytes.data(), bytes.size());
    // The bytes were copied past Append, so the size is set by hand.
    array._self.GetBlock()->size = static_cast<uint32_t>(bytes.size());
  }
  return array;
}

// Returns a copy. Packed elements are bare numbers and are wrapped into a new value with the
// declared type.
Value Array::operator[](size_t index) const {
  if (index >= Size()) throw WireError(Format("no element {0} among {1}", index, Size()));
  if (Value::PackedSize(ElementType()) == 0) return _self.Items<Value>()[index];
  Value value;
  ForPacked(ElementType(), [&]<class T>(T*) { value = Value(_self.Items<T>()[index]); });
  return value;
}

void Array::Add(Value value) {
  ExpectElement(ElementType(), value, "an array");
  if (Value::PackedSize(ElementType()) == 0) return _self.Append(std::move(value));
  // The check above guarantees that the value has exactly the type T that is loaded and stored.
  ForPacked(ElementType(), [&]<class T>(T*) { _self.Append(value.Load<T>()); });
}

Dictionary::Dictionary(ValueType key, ValueType value) {
  // Only a dictionary with both types open becomes a Table; otherwise the key must be a permitted
  // type.
  const bool isGeneral = key == ValueType::Any && value == ValueType::Any;
  if (!isGeneral && !Value::IsKeyType(key)) throw WireError(Format("{0} is no type of keys", key));
  _self._type = isGeneral ? ValueType::Table : ValueType::Dictionary;
  _self._bytes[0] = static_cast<uint8_t>(key);
  _self._bytes[1] = static_cast<uint8_t>(value);
}

void Dictionary::Add(std::initializer_list<Item> items) {
  if (items.size() > 0) _self.OwnItems<Entry>(items.size());
  for (const Item& item : items) {
    // An item that is not given leaves no key behind, rather than a key with null.
    if (!item.isGiven) continue;
    if (item.isNumber) {
      Set(item.key.As<int64_t>(), item.value);
    } else {
      Set(item.key, item.value);
    }
  }
}

// Turns a number into a key of the declared type, or into null if it cannot be one: with Byte
// keys, 5 becomes a Byte and 300 null. A Table uses Byte keys for numbers.
Value Dictionary::NumberKey(int64_t number) const {
  switch (KeyType()) {
    case ValueType::Any:
    case ValueType::Byte:
      return static_cast<uint8_t>(number) == number ? Value(static_cast<uint8_t>(number)) : Value();
    case ValueType::Int16:
      return static_cast<int16_t>(number) == number ? Value(static_cast<int16_t>(number)) : Value();
    case ValueType::Int32:
      return static_cast<int32_t>(number) == number ? Value(static_cast<int32_t>(number)) : Value();
    case ValueType::Int64:
      return Value(number);
    default:
      return Value();
  }
}

// Searches from the start and returns Size() if the key is absent. The type is part of the
// comparison, so a Byte of 5 does not find an Int32 of 5.
size_t Dictionary::IndexOf(const Value& key) const {
  const Entry* const entries = begin();
  const size_t size = Size();
  size_t i = 0;
  if (key._size == Value::kShared) {
    while (i < size && entries[i].key != key) ++i;
  } else {
    // Inline values are equal if their bytes are.
    while (i < size && std::memcmp(&entries[i].key, &key, sizeof key) != 0) ++i;
  }
  return i;
}

void Dictionary::Missing(const Value& key) {
  throw WireError(Format("key {0} is missing", key));
}
void Dictionary::Failed(const Value& key, const WireError& error) {
  throw WireError(Format("key {0}: {1}", key, error.what()));
}

void Dictionary::Set(Value key, Value value) {
  if (!Value::IsKeyType(key.Type()) || (KeyType() != ValueType::Any && KeyType() != key.Type())) {
    throw WireError(Format("{0} is no key of a dictionary from {1}", key, KeyType()));
  }
  ExpectElement(ElementType(), value, "a dictionary");
  // Works with an index, not a pointer, because OwnItems may move the entries to another block.
  if (const size_t index = IndexOf(key); index < Size()) {
    // Asks for no more room, only for an exclusive block. The entry keeps its place in the order.
    _self.OwnItems<Entry>(Size())[index].value = std::move(value);
  } else {
    _self.Append(Entry{std::move(key), std::move(value)});
  }
}

bool Dictionary::Remove(const Value& key) {
  const size_t index = IndexOf(key);
  // Returns before OwnItems, so a shared block is not copied for nothing.
  if (index == Size()) return false;
  Entry* entries = _self.OwnItems<Entry>(Size());
  // Closes the gap and keeps the order: removing index 1 of four moves entries 2 and 3 to 1 and 2.
  // The last place is then destroyed before the size drops, since Release would no longer reach
  // it.
  std::move(entries + index + 1, entries + Size(), entries + index);
  std::destroy_at(entries + Size() - 1);
  --_self.GetBlock()->size;
  return true;
}

// Starts anew with the same declared types, so a Table remains a Table. Other holders of the old
// block keep their entries.
void Dictionary::Clear() {
  *this = Dictionary(KeyType(), ElementType());
}

}  // namespace engine

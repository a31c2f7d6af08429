/*
 * Turns a tree of values into compact bytes and back. Writing takes two passes: LargestSize
 * computes an upper bound, the writer reserves that room once, and the Write functions then store
 * through a plain pointer without further checks. A change to the format must therefore keep the
 * bound valid. Reading hands a position from function to function, and each checks the remaining
 * input before it uses bytes or allocates. Values are built in place inside their container, whose
 * block counts how many exist so far.
 */
#include "engine/wire/Encoding.h"

#include <algorithm>
#include <bit>
#include <bitset>

#include "engine/base/Format.h"

namespace engine {

namespace {

// Bounds the recursion in both directions. LargestSize and the read functions count depth in the
// same way, starting from 0 at the outermost value, so the limit has to stay the same for both.
constexpr int kMaxDepth = 32;
constexpr uint8_t kLong = 15;  // marks a length or count that follows separately
constexpr char kByteHead = static_cast<char>(static_cast<int>(ValueType::Byte) << 4);
// The maximum number of bytes that precede the content of a value. This is also the maximum total size of a value that
// is stored inline.
constexpr size_t kMaxHeadSize = 16;

// The result of NumberSize for a value that is not a number.
constexpr uint8_t kNoNumber = 255;
// Returns how many bytes follow the first byte of a number, or kNoNumber if the value is not a number.
constexpr uint8_t NumberSize(uint8_t head) {
  const uint8_t detail = head & 15;
  switch (static_cast<ValueType>(head >> 4)) {
    case ValueType::Null:
      return detail == 0 ? 0 : kNoNumber;
    case ValueType::Bool:
      return detail <= 1 ? 0 : kNoNumber;
    case ValueType::Byte:
      return detail == 0 ? 1 : kNoNumber;
    case ValueType::Int16:
      return detail <= 2 ? detail : kNoNumber;
    case ValueType::Int32:
      return detail <= 4 ? detail : kNoNumber;
    case ValueType::Int64:
      return detail <= 8 ? detail : kNoNumber;
    case ValueType::Float:
      return detail == 0 ? 4 : kNoNumber;
    case ValueType::Double:
      return detail == 0 ? 8 : kNoNumber;
    default:
      return kNoNumber;
  }
}
// NumberSize for each possible first byte, computed at compile time, so that Read needs a single
// lookup to tell numbers from everything else.
constexpr auto kNumberSizes = [] {
  std::array<uint8_t, 256> sizes{};
  for (size_t head = 0; head < sizes.size(); ++head) sizes[head] = NumberSize(static_cast<uint8_t>(head));
  return sizes;
}();

// Keeps just the lowest eight bits of its argument. WriteCount relies on this when it passes a
// count whose higher bits are still set.
char* WriteByte(size_t byte, char* to) {
  *to = static_cast<char>(byte);
  return to + 1;
}
template <class T>
char* WriteNumber(T number, char* to) {
  number = SwapBigEndian(number);
  std::memcpy(to, &number, sizeof number);
  return to + sizeof number;
}
// Writes a length or count as a varint: seven bits a byte, lowest first.
char* WriteCount(size_t count, char* to) {
  // The top bit of a byte says that more follow. For example, 300 becomes 0xAC (its low seven
  // bits, 0x2C, with the top bit set) and then 0x02.
  for (; count >= 0x80; count >>= 7) to = WriteByte(count | 0x80, to);
  return WriteByte(count, to);
}
char* WriteHead(ValueType type, size_t detail, char* to) {
  return WriteByte(static_cast<size_t>(type) << 4 | detail, to);
}
char* WriteHeadAndCount(ValueType type, size_t count, char* to) {
  // A count of exactly 15 must take the long form as well, because 15 in the lower half already
  // means that the count follows.
  if (count < kLong) return WriteHead(type, count, to);
  return WriteCount(count, WriteHead(type, kLong, to));
}
// Writes an integer. Zigzag encoding puts the sign into the lowest bit, so that small negative numbers are short, too.
char* WriteInteger(ValueType type, int64_t number, char* to) {
  // The right shift of a negative number gives all ones, which inverts the doubled number: -3
  // becomes 5, while 3 becomes 6.
  const uint64_t folded = static_cast<uint64_t>(number) << 1 ^ static_cast<uint64_t>(number >> 63);
  // Whole bytes needed for the folded number. Zero needs none, so it consists of its first byte
  // alone; 300 folds to 600, which has 10 bits and takes 2 bytes.
  const size_t size = (std::bit_width(folded) + 7) / 8;
  to = WriteHead(type, size, to);
  // Moves the used bytes to the top, so that they come first in big-endian order. All eight bytes
  // are stored, but the position advances by `size`, and the next value overwrites the surplus.
  // The remainder avoids a shift by 64, which is undefined, when the size is 0.
  WriteNumber(folded << (64 - 8 * size) % 64, to);
  return to + size;
}

// Copies an array of numbers and swaps their byte order.
template <class T>
void CopySwapped(const char* from, char* to, size_t count) {
  for (size_t i = 0; i < count; ++i) {
    T number;
    // Copying through a local variable allows any alignment, since packed numbers can start at any
    // byte of a message.
    std::memcpy(&number, from + i * sizeof(T), sizeof(T));
    number = SwapBigEndian(number);
    std::memcpy(to + i * sizeof(T), &number, sizeof(T));
  }
}
// `size` is the width of one number in bytes. Floating-point numbers are moved as integers of the
// same width, so their bits stay unchanged apart from the order of bytes.
void CopyNumbers(const char* from, char* to, size_t size, size_t count) {
  switch (size) {
    case 1:
      std::memcpy(to, from, count);
      return;
    case 2:
      return CopySwapped<uint16_t>(from, to, count);
    case 4:
      return CopySwapped<uint32_t>(from, to, count);
    default:
      return CopySwapped<uint64_t>(from, to, count);
  }
}

// A byte other than 0 or 1 is not a valid bool in memory, so it has to be refused before anything
// loads it as one.
void CheckBools(const char* from, size_t count) {
  for (size_t i = 0; i < count; ++i) {
    if (static_cast<uint8_t>(from[i]) > 1) throw WireError("neither true nor false");
  }
}

// Depends on the order of the enumerators: a half byte greater than Table is not an element type.
bool IsElementType(ValueType type) {
  return type != ValueType::Null && type <= ValueType::Table;
}

}  // namespace

// Returns an upper bound, not the exact size. It must also cover bytes that are stored temporarily
// past the end of a value, as WriteInteger and WriteText do.
size_t WireEncoding::LargestSize(const Value& value, int depth) {
  if (value._size != Value::kShared) return kMaxHeadSize;
  const size_t count = value.Count();
  if (value._type == ValueType::String || value._type == ValueType::Custom) return kMaxHeadSize + count;
  const size_t packed = value._type == ValueType::Array ? Value::PackedSize(value.ElementType()) : 0;
  if (packed > 0) return kMaxHeadSize + count * packed;
  if (depth == kMaxDepth) throw WireError("nested too deep");
  // Entries are pairs of values, so they can be read as an array of values.
  const Value* const items = value.Items<Value>();
  const size_t values = value._type == ValueType::Array ? count : 2 * count;
  // One head for the container and one slot for each value. A dictionary with 3 entries of inline
  // values gets (6 + 1) * 16 = 112 bytes. Shared values add their own bound on top of their slot.
  size_t size = (values + 1) * kMaxHeadSize;
  for (size_t i = 0; i < values; ++i) {
    if (items[i]._size == Value::kShared) size += LargestSize(items[i], depth + 1);
  }
  return size;
}

void WireEncoding::Write(const Value& value, ByteWriter& writer) {
  // LargestSize can throw, but it runs before the writer is touched, so a refused value leaves no
  // partial output.
  char* const to = writer.Room(LargestSize(value, 0));
  writer.Advance(Write(value, to) - to);
}

char* WireEncoding::Write(const Value& value, char* to) {
  const ValueType type = value._type;
  switch (type) {
    case ValueType::Bool:
      return WriteHead(type, value.Load<bool>(), to);
    case ValueType::Byte:
      return WriteNumber(value.Load<uint8_t>(), WriteHead(type, 0, to));
    case ValueType::Int16:
      return WriteInteger(type, value.Load<int16_t>(), to);
    case ValueType::Int32:
      return WriteInteger(type, value.Load<int32_t>(), to);
    case ValueType::Int64:
      return WriteInteger(type, value.Load<int64_t>(), to);
    case ValueType::Float:
      return WriteNumber(value.Load<float>(), WriteHead(type, 0, to));
    case ValueType::Double:
      return WriteNumber(value.Load<double>(), WriteHead(type, 0, to));
    case ValueType::String:
    case ValueType::Custom:
      return WriteText(value, to);
    case ValueType::Array:
      return WriteArray(value, to);
    case ValueType::Dictionary:
    case ValueType::Table:
      return WriteEntries(value, to);
    default:
      return WriteHead(ValueType::Null, 0, to);
  }
}

// Writes a string, or the code and bytes of a custom type.
char* WireEncoding::WriteText(const Value& value, char* to) {
  // 1 for a custom type, whose first byte is its code, and 0 for a string. It serves as an offset,
  // so that both share the code below.
  const size_t begin = value._type == ValueType::Custom;
  const std::string_view content = value.Content(begin);
  to = WriteHeadAndCount(value._type, content.size(), to);
  if (value._size != Value::kShared) {
    // Copies the whole inline storage, including the code of a custom type, because a fixed size
    // is faster than a variable one. What lies beyond the content is overwritten by the next
    // value.
    std::memcpy(to, value._bytes, sizeof value._bytes);
  } else {
    // Stores the code of a custom type. For a string the offset is 0, so the content replaces this
    // byte, or the next value does if the string is empty.
    to[0] = static_cast<char>(value._bytes[0]);
    std::memcpy(to + begin, content.data(), content.size());
  }
  return to + begin + content.size();
}

char* WireEncoding::WriteArray(const Value& value, char* to) {
  const size_t count = value.Count();
  const size_t packed = Value::PackedSize(value.ElementType());
  // The lower half of the first byte is taken by the element type, so the count always follows
  // separately, even if it is small.
  to = WriteCount(count, WriteHead(value._type, static_cast<size_t>(value.ElementType()), to));
  if (packed > 0) {
    if (count > 0) CopyNumbers(value.Items<char>(), to, packed, count);
    return to + count * packed;
  }
  // Elements without a packed size keep their own first byte, even if their type is declared.
  // ReadElement compares it with the declaration.
  for (size_t i = 0; i < count; ++i) to = Write(value.Items<Value>()[i], to);
  return to;
}

// Inlines everything that it calls, because nearly every value of a message passes through this function and
// ReadEntries.
[[gnu::flatten]] char* WireEncoding::WriteEntries(const Value& value, char* to) {
  const ValueType key = value.KeyType();
  const ValueType element = value.ElementType();
  const bool isTable = value._type == ValueType::Table;
  // A dictionary takes two bytes here, key type first and then element type with count. A table
  // has no declared types to write, so its count moves into the first byte.
  if (!isTable) to = WriteHead(value._type, static_cast<size_t>(key), to);
  to = WriteHeadAndCount(isTable ? value._type : element, value.Count(), to);
  const Dictionary::Entry* const end = value.Items<Dictionary::Entry>() + value.Count();
  for (const Dictionary::Entry* entry = value.Items<Dictionary::Entry>(); entry != end; ++entry) {
    to = WriteElement(entry->key, key, to);
    to = element == ValueType::Any ? Write(entry->value, to) : WriteElement(entry->value, element, to);
  }
  return to;
}

inline char* WireEncoding::WriteElement(const Value& value, ValueType declared, char* to) {
  // A fast path, because nearly all keys are bytes.
  if (value._type == ValueType::Byte) {
    // Without a declared type the reader needs the first byte to recognize the key; ReadEntries
    // compares it with kByteHead.
    if (declared == ValueType::Any) to = WriteHead(value._type, 0, to);
    return WriteByte(value.Load<uint8_t>(), to);
  }
  const size_t size = Value::PackedSize(declared);
  if (size == 0) return Write(value, to);
  // Takes the number directly from the value's inline storage. At full width an Int32 of 5 takes
  // four bytes, whereas with a first byte it would take two.
  CopyNumbers(reinterpret_cast<const char*>(value._bytes) + Value::kNumberAt, to, size, 1);
  return to + size;
}

inline const char* WireEncoding::Input::Need(const char* at, size_t size) const {
  // Compares sizes instead of computing `at + size`, which could point far beyond the data. `at`
  // must not be past the end.
  if (size > static_cast<size_t>(end - at)) [[unlikely]]
    throw WireError("ends too early");
  return at;
}

// The budget is shared by the whole message, nested containers included. With 10 bytes of input, a
// dictionary that announces 6 entries claims 12 values and is refused before its memory is
// allocated.
void WireEncoding::Input::ClaimValues(size_t count) {
  if (count > values) throw WireError("announces more than it holds");
  values -= count;
}

Value WireEncoding::Read(ByteReader& reader) {
  const std::string_view bytes = reader.Rest();
  Input input{bytes.data() + bytes.size(), bytes.size()};
  Value value;
  // The reader moves on after the complete value has been read. If reading throws, it stays where
  // it was, and bytes after the value remain for the next call.
  reader.Read(Read(value, bytes.data(), input, 0) - bytes.data());
  return value;
}

const char* WireEncoding::ReadCount(size_t& count, const char* at, const Input& input) {
  count = 0;
  // Accepts at most five bytes, so a count stays below 2^35 and its product with an element size
  // fits into 64 bits. 0xAC 0x02 gives 44 + (2 << 7) = 300.
  for (int shift = 0; shift < 35; shift += 7) {
    const uint8_t byte = *input.Need(at++, 1);
    count |= static_cast<size_t>(byte & 0x7f) << shift;
    if (byte < 0x80) return at;
  }
  throw WireError("no such count");
}

// Reads one value into `value`, which must be null before the call.
inline const char* WireEncoding::Read(Value& value, const char* at, Input& input, int depth) {
  const uint8_t head = *input.Need(at, 1);
  const size_t size = kNumberSizes[head];
  // First bytes with an impossible detail, such as an Int16 of 3 bytes, also go to ReadLong, which
  // refuses them.
  return size != kNoNumber ? ReadNumber(value, head, size, at + 1, input) : ReadLong(value, head, at + 1, input, depth);
}

inline const char* WireEncoding::ReadNumber(Value& value, uint8_t head, size_t size, const char* at,
                                            const Input& input) {
  const ValueType type = static_cast<ValueType>(head >> 4);
  uint64_t number = head & 15;  // null and bool have their value in the lower half of the first byte
  // Loads eight bytes at once if the input has them and shifts out those that belong to later
  // values. Size 0 is excluded, since it would shift by 64.
  if (input.end - at >= 8 && size > 0) {
    std::memcpy(&number, at, sizeof number);
    number = SwapBigEndian(number) >> (64 - 8 * size);
  } else if (size > 0) {
    input.Need(at, size);
    number = 0;
    for (size_t i = 0; i < size; ++i) number = number << 8 | static_cast<uint8_t>(at[i]);
  }
  if (type >= ValueType::Int16 && type <= ValueType::Int64) {
    const size_t unused = 64 - 8 * Value::PackedSize(type);
    // Undoes the zigzag encoding: the lowest bit selects whether the rest is inverted, so 5
    // becomes 2 with all bits inverted, which is -3.
    number = number >> 1 ^ (~(number & 1) + 1);
    number = number << unused >> unused;  // clears the bits above a narrow number
  }
  // Constructs over the existing value without destroying it, which is why that value must be
  // null.
  new (&value) Value(type, number);
  return at + size;
}

// Reads strings, custom types and containers.
const char* WireEncoding::ReadLong(Value& value, uint8_t head, const char* at, Input& input, int depth) {
  const ValueType type = static_cast<ValueType>(head >> 4);
  const uint8_t detail = head & 15;
  value._type = type;
  switch (type) {
    case ValueType::String:
    case ValueType::Custom: {
      const size_t begin = type == ValueType::Custom;  // the code of a custom type comes first
      size_t size = detail;
      if (detail == kLong) at = ReadCount(size, at, input);
      // Checks the code and the content together, before either is read or copied.
      input.Need(at, begin + size);
      if (begin > 0) value._bytes[0] = static_cast<uint8_t>(*at);
      value.SetContent({at + begin, size}, begin);
      return at + begin + size;
    }
    case ValueType::Array:
      // The types are stored in the value itself, because ReadArray and ReadEntries get them from
      // there through ElementType and KeyType.
      value._bytes[1] = detail;
      return ReadArray(value, at, input, depth);
    case ValueType::Dictionary:
      value._bytes[0] = detail;
      value._bytes[1] = static_cast<uint8_t>(*input.Need(at, 1)) >> 4;
      if (!Value::IsKeyType(value.KeyType())) throw WireError("no such dictionary");
      return ReadEntries(value, *at & 15, at + 1, input, depth);
    case ValueType::Table:
      return ReadEntries(value, detail, at, input, depth);
    default:
      throw WireError("no such type");
  }
}

const char* WireEncoding::ReadElement(Value& value, ValueType declared, const char* at, Input& input, int depth) {
  if (declared == ValueType::Any) return Read(value, at, input, depth);
  if (const size_t size = Value::PackedSize(declared)) {
    input.Need(at, size);
    if (declared == ValueType::Bool) CheckBools(at, 1);
    value._type = declared;
    CopyNumbers(at, reinterpret_cast<char*>(value._bytes) + Value::kNumberAt, size, 1);
    return at + size;
  }
  at = Read(value, at, input, depth);
  // Code that uses the container may rely on its declared element type, so a differing element
  // cannot be let in.
  if (declared != value._type) throw WireError("an element of another type");
  return at;
}

const char* WireEncoding::ReadArray(Value& value, const char* at, Input& input, int depth) {
  const ValueType element = value.ElementType();
  if (!IsElementType(element)) throw WireError("no such array");
  size_t count;
  at = ReadCount(count, at, input);
  if (count == 0) return at;
  if (const size_t size = Value::PackedSize(element)) {
    // Comes before the allocation, so that a large count with little data behind it reserves no
    // memory.
    input.Need(at, count * size);
    if (element == ValueType::Bool) CheckBools(at, count);
    CopyNumbers(at, value.OwnItems<char>(count * size), size, count);
    // The memory was requested as single bytes, but the block counts elements: four Int32 numbers
    // need 16 bytes and give a size of 4.
    value.GetBlock()->size = value.GetBlock()->capacity = static_cast<uint32_t>(count);
    return at + count * size;
  }
  if (depth == kMaxDepth) throw WireError("nested too deep");
  input.ClaimValues(count);
  Value* const items = value.OwnItems<Value>(count);
  for (size_t i = 0; i < count; ++i) {
    Value* const item = new (items + i) Value;
    // Counts the item as soon as it is constructed and before it is read. If reading throws, the
    // block's size matches the items that exist.
    ++value.GetBlock()->size;
    at = ReadElement(*item, element, at, input, depth + 1);
  }
  return at;
}

[[gnu::flatten]] const char* WireEncoding::ReadEntries(Value& value, size_t count, const char* at, Input& input,
                                                       int depth) {
  const ValueType key = value.KeyType();
  const ValueType element = value.ElementType();
  if (!IsElementType(element)) throw WireError("no such dictionary");
  if (count == kLong) at = ReadCount(count, at, input);
  if (count == 0) return at;
  if (depth == kMaxDepth) throw WireError("nested too deep");
  // Key and element each take at least one byte, so an entry claims two values.
  input.ClaimValues(2 * count);
  Dictionary::Entry* const entries = value.OwnItems<Dictionary::Entry>(count);
  Value::Block* const block = value.GetBlock();
  // Byte keys seen so far. This finds repeated ones immediately, without sorting.
  std::bitset<256> bytes;
  size_t others = 0;
  for (size_t i = 0; i < count; ++i) {
    Dictionary::Entry* const entry = new (entries + i) Dictionary::Entry;
    ++block->size;
    // A fast path, because nearly all keys are bytes.
    if (key == ValueType::Byte || (key == ValueType::Any && *input.Need(at, 1) == kByteHead)) {
      // Skips the first byte, which a key has if its type is not declared.
      if (key == ValueType::Any) ++at;
      const uint8_t byte = *input.Need(at++, 1);
      if (bytes[byte]) throw WireError("a key stands twice");
      bytes[byte] = true;
      new (&entry->key) Value(ValueType::Byte, byte);
    } else {
      at = ReadElement(entry->key, key, at, input, depth + 1);
      if (!Value::IsKeyType(entry->key._type)) throw WireError("no such key");
      ++others;
    }
    at = element == ValueType::Any ? Read(entry->value, at, input, depth + 1)
                                   : ReadElement(entry->value, element, at, input, depth + 1);
  }
  // Byte keys were checked above and cannot equal a key of another type, so sorting is needed from
  // two other keys on.
  if (others > 1) RefuseEqualKeys({entries, count});
  return at;
}

void WireEncoding::RefuseEqualKeys(std::span<const Dictionary::Entry> entries) {
  std::vector<const Value*> keys;
  // Sorts pointers, so the entries themselves keep the order of the message.
  for (const Dictionary::Entry& entry : entries) keys.push_back(&entry.key);
  const auto order = [](const Value* key) {
    const bool isText = key->_type == ValueType::String;
    // Compares the type first, so a Byte 1 and an Int32 1 are different keys. After that either
    // the number or the text decides, and the other part is the same for all keys of that type.
    return std::tuple(key->_type, isText ? 0 : key->Number<int64_t>(), isText ? key->Content(0) : std::string_view());
  };
  std::ranges::sort(keys, {}, order);
  if (std::ranges::adjacent_find(keys, {}, order) != keys.end()) throw WireError("a key stands twice");
}

}  // namespace engine

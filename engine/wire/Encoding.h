#pragma once

#include "engine/wire/Bytes.h"
#include "engine/wire/Value.h"

namespace engine {

// The binary form of values. The first byte holds the type in its upper half and some detail in its lower:
//   Bool                   the value
//   Byte, Float, Double    nothing; the bytes follow, big-endian
//   Int16, Int32, Int64    how many big-endian bytes follow; they hold the number with its sign in the lowest bit
//   String, Custom         the length; the code of a custom type and the bytes follow
//   Array                  the element type; the count and the elements follow
//   Dictionary             the key type; then a byte with element type and count; then keys and elements in turn
//   Table                  the count; keys and elements follow in turn
// A length or count of 15 or more is written as 15 and follows on its own. Numbers of a declared type stand without
// their first byte, at full width.
class WireEncoding {
 public:
  // WireError for what is nested too deep to be read again.
  static void Write(const Value& value, ByteWriter& writer);
  static void Write(const Dictionary& dictionary, ByteWriter& writer) { Write(dictionary._self, writer); }
  // Reads one value. Whatever the bytes are, this ends in a value or a WireError, and needs no more than some twenty
  // times their size of memory on the way.
  static Value Read(ByteReader& reader);

 private:
  // Where the values to be read end, and how many of them there can still be: each takes at least one byte, so that a
  // few bytes cannot announce millions.
  struct Input {
    const char* end;
    size_t values;
    const char* Need(const char* at, size_t size) const;
    void Promise(size_t count);
  };

  // These take where to write or read and return where to go on. There is room for LargestSize bytes.
  static size_t LargestSize(const Value& value, int depth);
  static char* Write(const Value& value, char* to);
  static char* WriteText(const Value& value, char* to);
  static char* WriteArray(const Value& value, char* to);
  static char* WriteEntries(const Value& value, char* to);
  static char* WriteElement(const Value& value, ValueType declared, char* to);
  static const char* ReadCount(size_t& count, const char* at, const Input& input);
  static const char* Read(Value& value, const char* at, Input& input, int depth);
  static const char* ReadNumber(Value& value, uint8_t head, size_t size, const char* at, const Input& input);
  static const char* ReadLong(Value& value, uint8_t head, const char* at, Input& input, int depth);
  static const char* ReadElement(Value& value, ValueType declared, const char* at, Input& input, int depth);
  static const char* ReadArray(Value& value, const char* at, Input& input, int depth);
  static const char* ReadEntries(Value& value, size_t count, const char* at, Input& input, int depth);
  static void RefuseEqualKeys(std::span<const Dictionary::Entry> entries);
};

}  // namespace engine

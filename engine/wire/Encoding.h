#pragma once

#include "engine/wire/Bytes.h"
#include "engine/wire/Value.h"

namespace engine {

// The binary encoding of values. The upper half of the first byte holds the type, the lower half a detail:
//   Bool                   the value
//   Byte, Float, Double    0; the bytes follow, big-endian
//   Int16, Int32, Int64    how many bytes follow: the big-endian number, with its sign in the lowest bit (zigzag)
//   String, Custom         the length; for a custom type, its code follows; then the bytes
//   Array                  the element type; the count and the elements follow
//   Dictionary             the key type; then a byte with element type and count; then keys and elements alternately
//   Table                  the count; keys and elements follow alternately
// A length or count of 15 or more is written as 15, and the actual number follows. Numbers of a declared type are
// written without their first byte, at full width.
class WireEncoding {
 public:
  // Throws WireError if the value is nested too deeply to be read again.
  static void Write(const Value& value, ByteWriter& writer);
  static void Write(const Dictionary& dictionary, ByteWriter& writer) { Write(dictionary._self, writer); }
  // Reads one value, or throws WireError. Safe for untrusted data: it needs at most about twenty times the memory of
  // the encoded bytes.
  static Value Read(ByteReader& reader);

 private:
  // The end of the data, and how many values it can still contain. Each value takes at least one byte, so that a few
  // bytes cannot announce millions of values.
  struct Input {
    const char* end;
    size_t values;
    const char* Need(const char* at, size_t size) const;
    void ClaimValues(size_t count);
  };

  // The Write and Read functions return the position after what they wrote or read. Writing needs room for LargestSize
  // bytes.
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

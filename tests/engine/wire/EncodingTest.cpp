/*
 * Checks the binary encoding of values in both directions. Encode and Decode wrap the writer and
 * the reader, so each test works on plain strings of bytes. Good values must come back equal,
 * while bytes that are cut short, contradictory or greedy must raise a WireError.
 */
#include "engine/wire/Encoding.h"

#include <gtest/gtest.h>

#include "engine/base/Math.h"

using namespace engine;

namespace {

std::string Encode(const Value& value) {
  ByteWriter writer;
  WireEncoding::Write(value, writer);
  return std::string(writer.Bytes());
}
Value Decode(std::string_view bytes) {
  ByteReader reader(bytes);
  return WireEncoding::Read(reader);
}

// Builds a dictionary that declares its key and element types, and fills it in the order of the
// list.
Dictionary Typed(ValueType key, ValueType element, std::initializer_list<Dictionary::Entry> entries) {
  Dictionary dictionary(key, element);
  for (const auto& [k, value] : entries) dictionary.Set(k, value);
  return dictionary;
}

// Wraps the number 1 in this many arrays: depth 0 is the bare number and depth 2 is an array in an
// array.
Value Nested(int depth) {
  Value value = 1;
  for (int i = 0; i < depth; ++i) value = Array{value};
  return value;
}

}  // namespace

TEST(WireEncoding, KeepsEveryValueAndRefusesEveryCut) {
  const Value values[] = {
      nullptr,
      true,
      uint8_t{255},
      int16_t{-32768},
      0,
      -1,
      std::numeric_limits<int32_t>::max(),
      std::numeric_limits<int64_t>::min(),
      1.5f,
      -0.1,
      "",
      "fifteen letters",
      std::string(1000, 'x'),
      Vec3(1, 2, 3),
      Value::Custom(250, std::string(24, '\1')),
      Array(),
      Array{1, "two", nullptr, Array{3.0}},
      std::vector<uint8_t>{1, 2, 3},
      std::vector<int16_t>{-1, 2},
      std::vector<int64_t>{-1, 1'000'000'000'000},
      std::vector<std::string>{"a", "b"},
      std::vector<Vec3>(2),
      std::vector<Table>{{{1, 2}}, {}},
      Dictionary(),
      Dictionary{{1, 2}, {255, Table{{3, "four"}, {Value("text"), 5}, {Value(1), 6}}}},
      Typed(ValueType::Int32, ValueType::Int32, {{-1, 5}, {100'000, 6}}),
      Typed(ValueType::String, ValueType::Bool, {{"a", true}, {std::string(20, 'b'), false}}),
      Typed(ValueType::Int16, ValueType::Table, {{int16_t{1}, Table{{1, 1}}}}),
      Nested(32),
  };
  // After the round trip, each shorter beginning of the bytes is decoded too, including the empty
  // one. None of them may pass as a complete value.
  for (const Value& value : values) {
    const std::string bytes = Encode(value);
    EXPECT_EQ(Decode(bytes), value) << value.ToString();
    for (size_t size = 0; size < bytes.size(); ++size) {
      EXPECT_THROW(Decode(bytes.substr(0, size)), WireError) << value.ToString() << " cut to " << size;
    }
  }
  // Entries keep the order in which they were given, so 241 (F1) comes before 1 (01). Both int
  // keys fit into a byte and are written as one byte each.
  EXPECT_EQ(Encode(Dictionary{{241, 5}, {1, uint8_t{2}}}), "\xC3\x02\xF1\x51\x0A\x01\x30\x02");
  // 32 levels are the deepest nesting that can be written, as the list above shows, and one more
  // is refused.
  EXPECT_THROW(Encode(Nested(33)), WireError);
}

TEST(WireEncoding, RefusesDamage) {
  // Cases that contain a zero byte pass their length to std::string, because a plain literal would
  // end at the first zero and test other bytes than intended.
  const std::pair<const char*, std::string> cases[] = {
      {"no type", "\xE0"},
      {"a bool that is neither", "\x22"},
      {"bools that are neither", "\xB2\x01\x02"},
      {"an int16 of three bytes", "\x43\x01\x01\x01"},
      {"a count that never ends", "\x9F\xFF\xFF\xFF\xFF\xFF\xFF"},
      {"an array of nulls by declaration", "\xB1\x01\x10"},
      {"an element of another type", "\xB9\x01\x51\x01"},
      {"a null as key", "\xD1\x10\x10"},
      {"an array as key", std::string("\xD1\xB0\x00\x10", 4)},
      {"a dictionary from floats", std::string("\xC7\x01\x00\x00\x00\x00\x10", 7)},
      {"a byte key twice", std::string("\xC3\x02\x01\x10\x01\x10", 6)},
      {"a byte key twice, once in disguise", "\xD2\x30\x01\x10\x3C\x01\x10"},
      {"an int key twice", "\xD2\x51\x02\x10\x51\x02\x10"},
      {"millions of elements in six bytes", "\xB0\xFF\xFF\xFF\x7F\x10"},
      {"millions of bytes in six", "\xB8\xFF\xFF\xFF\x7F\x10"},
  };
  for (const auto& [name, bytes] : cases) EXPECT_THROW(Decode(bytes), WireError) << name;

  // Nested arrays. Each one claims to have as many elements as there is data left.
  std::string greedy;
  // 30 levels stay below the accepted depth of 32, so depth alone does not refuse this. Each claim
  // looks possible beside the 70,000 bytes of filling, but the claims multiply with each level, so
  // the reader must not reserve memory on their word alone.
  for (int i = 0; i < 30; ++i) greedy += "\xB0\x80\x80\x04";
  EXPECT_THROW(Decode(greedy + std::string(70'000, '\x10')), WireError);
}

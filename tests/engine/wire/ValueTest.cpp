/*
 * Checks how values, dictionaries, tables and arrays of the wire format store, share and give back
 * content. As wants the stored type itself, while Number converts between numeric types if the
 * result fits. Breaking a rule on types, keys or indices ends in a WireError, so accepted and
 * refused calls stand side by side.
 */
#include "engine/wire/Value.h"

#include <gtest/gtest.h>

using namespace engine;

namespace {

enum class Key : uint8_t { Signature = 239, RequestId = 255 };

}  // namespace

TEST(Value, IsReadAsExactlyItsType) {
  const Value byte = uint8_t{200};
  EXPECT_EQ(byte.As<uint8_t>(), 200);
  // An enum counts as its underlying type, so a byte reads as Key even when, like 200, it names no
  // enumerator.
  EXPECT_EQ(byte.As<Key>(), Key{200});
  EXPECT_THROW(byte.As<int>(), WireError);
  EXPECT_THROW(Value(5).As<int64_t>(), WireError);
  EXPECT_THROW(Value(5).As<std::string>(), WireError);
  EXPECT_THROW(Value().As<int>(), WireError);
  // Null reads as an empty string or array, but not as a number.
  EXPECT_EQ(Value().As<std::string>(), "");
  EXPECT_TRUE(Value().As<Array>().Empty());
}

TEST(Value, ConvertsAnyNumberThatFits) {
  // Halves round to the even neighbour: 2.5 gives 2 and 3.5 gives 4.
  EXPECT_EQ(Value(2.5f).Number<int>(), 2);
  EXPECT_EQ(Value(3.5).Number<uint8_t>(), 4);
  EXPECT_EQ(Value(int16_t{-1}).Number<int64_t>(), -1);
  EXPECT_EQ(Value(uint8_t{9}).Number<float>(), 9.0f);
  // 256 and -1 lie just outside a byte's range. Text and bool do not count as numbers.
  for (const Value& wrong : {Value(256), Value(-1), Value(1e300), Value(std::nan("")), Value("9"), Value(true)}) {
    EXPECT_THROW(wrong.Number<uint8_t>(), WireError) << wrong.ToString();
  }
}

TEST(Value, SharesLongContentUntilOneSideChangesIt) {
  const std::string text(100, 'x');
  Value a = text;
  Value b = a;
  EXPECT_EQ(a.As<std::string_view>().data(), b.As<std::string_view>().data());
  a = std::move(b);
  EXPECT_EQ(a, Value(text));
  // A moved-from value has a defined state: it equals empty text.
  EXPECT_EQ(b, Value(""));

  Dictionary original{{1, text}, {2, Array{1, "two"}}};
  Dictionary copy = original;
  copy.Set(1, 7);
  copy.Remove(2);
  EXPECT_EQ(original.Get<std::string>(1), text);
  EXPECT_EQ(original.Size(), 2u);
  EXPECT_EQ(copy, (Dictionary{{1, 7}}));
}

TEST(Dictionary, KeepsOrderAndTellsWhatIsWrong) {
  std::optional<uint8_t> nobody;
  const Dictionary data{{Key::Signature, "sig"}, {255, uint8_t{4}}, {0, nobody}, {9, nullptr}};
  // Entries keep the order of insertion. The empty optional for key 0 adds no entry, whereas
  // nullptr is stored as null.
  EXPECT_EQ(data.ToString(), "{239=sig, 255=4, 9=null}");
  EXPECT_EQ(data.Get<uint8_t>(Key::RequestId), 4);
  EXPECT_EQ(data.GetOr<int>(7, 3), 3);
  EXPECT_EQ(data.GetOptional<int>(7), std::nullopt);
  EXPECT_EQ(data.GetOptional<std::string>(9), std::nullopt);
  // A stored null counts as absent for a string, but is a type error for an int.
  EXPECT_THROW(data.GetOptional<int>(9), WireError);
  EXPECT_FALSE(data.Has(0));
  const auto error = [&](auto read) {
    try {
      read();
    } catch (const WireError& e) {
      return std::string(e.what());
    }
    return std::string();
  };
  EXPECT_EQ(error([&] { data.Get<int>(255); }), "key 255: Int32 expected, not Byte");
  EXPECT_EQ(error([&] { data.Get<int>(7); }), "key 7 is missing");
  EXPECT_THROW(Dictionary().Set(256, 1), WireError);
}

TEST(Dictionary, HoldsOnlyItsDeclaredTypes) {
  Dictionary counts(ValueType::Int32, ValueType::Int32);
  counts.Set(100'000, 5);
  EXPECT_EQ(counts.Get<int>(100'000), 5);
  EXPECT_THROW(counts.Set(1, uint8_t{5}), WireError);
  EXPECT_THROW(counts.Set("1", 5), WireError);

  // In a general table, a byte and an int are different keys.
  Table actors{{1, "byte"}, {Value(1), "int"}};
  EXPECT_EQ(actors.Get<std::string>(1), "byte");
  EXPECT_EQ(actors.Get<std::string>(Value(1)), "int");

  const Dictionary nested{{1, actors}, {2, Dictionary()}};
  EXPECT_EQ(nested.Get<Table>(1), actors);
  EXPECT_EQ(nested.Get<Dictionary>(1), actors);
  // A table can be read as a Dictionary, but not the reverse.
  EXPECT_THROW(nested.Get<Table>(2), WireError);
}

TEST(Array, LiesPackedWhereItsElementsAreNumbers) {
  Array shorts(ValueType::Int16);
  for (int16_t i = 0; i < 100; ++i) shorts.Add(i);
  EXPECT_EQ(shorts.Numbers<int16_t>()[99], 99);
  EXPECT_EQ(shorts[99], Value(int16_t{99}));
  EXPECT_THROW(shorts[100], WireError);
  // The literal 5 is an int, and Add does not narrow it to Int16.
  EXPECT_THROW(shorts.Add(5), WireError);
  EXPECT_THROW(shorts.Numbers<int32_t>(), WireError);
  const Value bytes = std::vector<uint8_t>{1, 2, 3};
  EXPECT_EQ(bytes, Value(Array::Bytes("\1\2\3")));
  EXPECT_EQ(bytes.As<std::vector<uint8_t>>().size(), 3u);
}

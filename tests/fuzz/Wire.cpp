// Reads random bytes as a realtime message. They must be refused, or make a value that can be printed, compared and
// sent again. Reading it as a record must either work or throw a WireError.
#include <cstdlib>

#include "engine/base/Math.h"
#include "engine/wire/Encoding.h"
#include "engine/wire/Record.h"

using namespace engine;

namespace {

ENGINE_ENUM(Kind, uint8_t, None, One);

struct Target {
  int16_t id = 0;
  Vec3 place;
  static void Describe(ClassBuilder<Target>& is) {
    is.Custom(254);
    is.Fields<&Target::id, &Target::place>();
  }
};

// Parts hold further records, so reading recurses through this description. Since each key is
// optional, a table with few of them can still become a record.
struct Record {
  int id = 0;
  Kind kind = Kind::None;
  uint8_t owner = 0;
  std::optional<float> radius;
  std::string name;
  std::vector<uint8_t> bytes;
  std::array<int, 2> pair{};
  std::vector<Target> targets;
  std::map<int, std::string> names;
  std::vector<Record> parts;
  static void Describe(ClassBuilder<Record>& is) {
    is.Table();
    is.OptionalKey<&Record::id>(0);
    is.OptionalKey<&Record::kind>(1).TakesAnyNumber();
    // The field is a byte in memory, but travels as an int.
    is.OptionalKey<&Record::owner>(2).TravelsAs<int>();
    is.OptionalKey<&Record::radius>(3).TakesAnyNumber();
    is.OptionalKey<&Record::name>(4);
    is.OptionalKey<&Record::bytes>(5);
    is.OptionalKey<&Record::pair>(6);
    is.OptionalKey<&Record::targets>(7);
    is.OptionalKey<&Record::names>(8);
    is.OptionalKey<&Record::parts>(9);
  }
};

void Expect(bool isSame) {
  if (!isSame) std::abort();
}

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const char* data, size_t size) {
  Value value;
  try {
    ByteReader reader({data, size});
    value = WireEncoding::Read(reader);
  } catch (const WireError&) {
    return 0;
  }
  value.ToString();
  ByteWriter writer;
  WireEncoding::Write(value, writer);
  ByteReader reader(writer.Bytes());
  // This stands outside the try block, so a WireError while reading our own output ends the run as
  // a fault. Left() must be 0, or the writer wrote more than the reader used.
  Expect(WireEncoding::Read(reader) == value && reader.Left() == 0);

  Record record;
  try {
    record = value.As<Record>();
  } catch (const WireError&) {
    return 0;
  }
  DescribeText(record);
  const Value written = record;
  // The reference is the written record, not the value that came in: kind and radius accept any
  // number type, so writing them may change the type.
  Expect(Value(written.As<Record>()) == written);
  return 0;
}

// Whatever arrives in a realtime message is either refused, or a value that can be shown, compared and sent on, and
// that a record takes or refuses.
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
    is.Field("id", &Target::id);
    is.Field("place", &Target::place);
  }
};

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
    is.OptionalKey(0, "id", &Record::id);
    is.OptionalKey(1, "kind", &Record::kind).TakesAnyNumber();
    is.OptionalKey(2, "owner", &Record::owner).TravelsAs<int>();
    is.OptionalKey(3, "radius", &Record::radius).TakesAnyNumber();
    is.OptionalKey(4, "name", &Record::name);
    is.OptionalKey(5, "bytes", &Record::bytes);
    is.OptionalKey(6, "pair", &Record::pair);
    is.OptionalKey(7, "targets", &Record::targets);
    is.OptionalKey(8, "names", &Record::names);
    is.OptionalKey(9, "parts", &Record::parts);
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
  Expect(WireEncoding::Read(reader) == value && reader.Left() == 0);

  Record record;
  try {
    record = value.As<Record>();
  } catch (const WireError&) {
    return 0;
  }
  DescribeText(record);
  const Value written = record;
  Expect(Value(written.As<Record>()) == written);
  return 0;
}

/*
 * Converts structs to dictionaries with numbered keys and back, guided by the describe blocks. A
 * description says which key holds a field, whether it may be missing and which type it has on the
 * wire. WriteRecord and ReadRecord follow it and also call the ReadRest and WriteRest of Weapon
 * for data that no field covers. The tests compare whole tables, packed bytes and the exact text
 * of errors.
 */
#include "engine/wire/Record.h"

#include <gtest/gtest.h>

#include "engine/base/Format.h"
#include "engine/base/Math.h"

using namespace engine;

namespace {

ENGINE_ENUM(WeaponKind, uint8_t, NONE, PISTOL, RIFLE);

struct Part {
  std::optional<int16_t> id;
  std::string name;
  static void Describe(ClassBuilder<Part>& is);
};

struct Waypoint {
  Vec3 position;
  int time = 0;
  static void Describe(ClassBuilder<Waypoint>& is);
};

// Has its own encoding: the id is a short for units and a byte for players.
struct Target {
  bool isUnit = false;
  int16_t id = 0;
  // A unit sends its id as high byte and low byte, a player only the low byte. 300 is 0x012C, so
  // for a player 0x2C = 44 is left.
  static std::string Pack(const Target& target) {
    std::string bytes(1, target.isUnit ? 'u' : 'p');
    if (target.isUnit) bytes += static_cast<char>(target.id >> 8);
    return bytes + static_cast<char>(target.id);
  }
  static bool Unpack(Target& target, std::string_view bytes) {
    if (bytes.size() < 2) return false;
    target.isUnit = bytes[0] == 'u';
    // The cast to uint8_t keeps a byte above 127 from becoming a negative number where char is
    // signed.
    target.id = static_cast<uint8_t>(bytes[1]);
    if (target.isUnit) target.id = static_cast<int16_t>(target.id << 8 | static_cast<uint8_t>(bytes[2]));
    return true;
  }
  std::string ToString() const { return Format("#{0}", id); }
  static void Describe(ClassBuilder<Target>& is);
};

struct Weapon {
  int id = 0;
  WeaponKind kind = WeaponKind::NONE;
  uint8_t owner = 0;
  int zoomMSec = 135;
  uint16_t tick = 0;
  std::optional<float> radius;
  std::optional<Vec3> origin;
  std::vector<Part> parts;
  std::vector<Target> targets;
  // Travels as a dictionary from the int to the Part, in the order of the vector.
  std::vector<std::pair<int, Part>> spares;
  // An ordinary field under key 27. Despite the similar names, ReadRest and WriteRest do not touch
  // it.
  Dictionary rest;
  Vec3 angles;  // sent as one number

  void ReadRest(const Dictionary& table) {
    const int packed = table.GetOr(50, 0);
    // Each angle takes nine bits: x the lowest, then y, then z. The shifts bind tighter than the
    // "&", so each part is moved down first and then cut to 0..511.
    angles = Vec3(packed & 511, packed >> 9 & 511, packed >> 18 & 511);
  }
  void WriteRest(Dictionary& table) const {
    // The angles lose their fractions and must be within 0..511, or their bits would run into
    // those of the neighbour. 45, 90 and 180 give 45 + 46,080 + 47,185,920 = 47,232,045.
    const int packed = int(angles.x) | int(angles.y) << 9 | int(angles.z) << 18;
    // Three zero angles are left out of the table. ReadRest then falls back to 0 and gets the same
    // angles.
    if (packed != 0) table.Set(50, packed);
  }
  static void Describe(ClassBuilder<Weapon>& is);
};

// Returns an empty text if the table can be read. Only a WireError is turned into text, so another
// kind of exception fails the test.
std::string ErrorOf(const Dictionary& table) {
  try {
    ReadRecord<Weapon>(table);
  } catch (const WireError& error) {
    return error.what();
  }
  return "";
}

}  // namespace

ENGINE_DESCRIBE(Part) {
  // A Part travels as a Table, and a Dictionary in its place is refused.
  is.Table();
  is.OptionalKey<&Part::id>(4);
  is.OptionalKey<&Part::name>(2);
}
ENGINE_DESCRIBE(Waypoint) {
  is.Custom(252);
  // The order of this list is the order of the bytes: 12 for the three floats, then 4 for the
  // time.
  is.Fields<&Waypoint::position, &Waypoint::time>();
}
ENGINE_DESCRIBE(Target) {
  is.Custom<&Target::Pack, &Target::Unpack>(254);
}
ENGINE_DESCRIBE(Weapon) {
  is.Key<&Weapon::id>(80);
  // Takes other number types as well, such as 2.0f, but the value must fit the uint8_t below the
  // enum, so 256 is an error.
  is.OptionalKey<&Weapon::kind>(98).TakesAnyNumber();
  // The byte is sent as an Int32, and a Byte on the wire is refused. Reading keeps the low eight
  // bits, so 0x103 becomes 3.
  is.Key<&Weapon::owner>(97).TravelsAs<int>();
  is.OptionalKey<&Weapon::zoomMSec>(43);
  is.OptionalKey<&Weapon::tick>(2);
  is.OptionalKey<&Weapon::radius>(96);
  is.OptionalKey<&Weapon::origin>(11);
  is.OptionalKey<&Weapon::parts>(53);
  is.OptionalKey<&Weapon::targets>(86);
  is.OptionalKey<&Weapon::spares>(54);
  is.OptionalKey<&Weapon::rest>(27);
}

TEST(Record, TravelsByItsDescription) {
  Weapon weapon;
  weapon.id = 7;
  weapon.kind = WeaponKind::RIFLE;
  weapon.owner = 3;
  weapon.tick = 65535;
  weapon.radius = 0.5f;
  weapon.origin = Vec3(1, 2, 3);
  // The second part is empty. Its missing id and empty name are both left out, so it becomes an
  // empty table.
  weapon.parts = {{.id = 5, .name = "scope"}, {}};
  weapon.targets = {{true, 300}, {false, 300}};
  weapon.spares = {{9, {.name = "b"}}, {4, {.name = "a"}}};
  weapon.angles = Vec3(45, 90, 180);
  const Dictionary table = WriteRecord(weapon);
  Dictionary spares(ValueType::Int32, ValueType::Table);
  spares.Set(9, Table{{2, "b"}});
  spares.Set(4, Table{{2, "a"}});
  Array parts(ValueType::Table);
  parts.Add(Table{{4, int16_t{5}}, {2, "scope"}});
  parts.Add(Table());
  // Keys 43 and 27 are absent because zoomMSec and rest still have their defaults. The tick 65535
  // appears as the int16 with the same bits, which is -1.
  EXPECT_EQ(table, (Dictionary{{80, 7},
                               {98, uint8_t{2}},
                               {97, 3},
                               {2, int16_t{-1}},
                               {96, 0.5f},
                               {11, Vec3(1, 2, 3)},
                               {53, parts},
                               {86, weapon.targets},
                               {54, spares},
                               {50, 45 + 90 * 512 + 180 * 512 * 512}}))
      << table.ToString();

  const Weapon read = ReadRecord<Weapon>(table);
  // Writing again gives the same table although the player's id is now 44 instead of 300, since
  // only the low byte was ever sent.
  EXPECT_EQ(WriteRecord(read), table);
  EXPECT_EQ(read.targets[0].id, 300);
  EXPECT_EQ(read.targets[1].id, 44);
  // An optional without a value is printed as nothing after the "=". The angles do not appear
  // because no description lists them.
  EXPECT_EQ(DescribeText(read),
            "[Weapon] id=7, kind=RIFLE, owner=3, zoomMSec=135, tick=65535, radius=0.5, origin=1, 2, 3, "
            "parts=([Part] id=5, name=scope, [Part] id=, name=), targets=(#300, #44), "
            "spares=(9=[Part] id=, name=b, 4=[Part] id=, name=a), rest={}");
}

TEST(Record, PacksPlainFieldsBigEndian) {
  const Value packed = Waypoint{Vec3(1.5f, -2, 0), 123456};
  // The length is given because the bytes contain zeros. 123456 is 0x0001E240, highest byte first.
  EXPECT_EQ(packed, Value::Custom(252, std::string_view("\x3F\xC0\0\0\xC0\0\0\0\0\0\0\0\0\1\xE2\x40", 16)));
  EXPECT_EQ(packed.As<Waypoint>().time, 123456);
  EXPECT_THROW(Value::Custom(252, "short").As<Waypoint>(), WireError);
  EXPECT_THROW(packed.As<Vec3>(), WireError);
}

TEST(Record, RefusesWhatItsDescriptionDoesNotAllow) {
  // The unknown key 200 is ignored, so a table may carry more than the record knows.
  const Dictionary good{{80, 7}, {97, 0x103}, {200, "unknown"}};
  EXPECT_EQ(ReadRecord<Weapon>(good).owner, 3);
  const struct {
    int key;
    Value value;
    const char* error;
  } cases[] = {
      {80, int16_t{7}, "[Weapon] id (80): Int32 expected, not Int16"},
      {80, nullptr, "[Weapon] id (80): Int32 expected, not Null"},
      {97, uint8_t{1}, "[Weapon] owner (97): Int32 expected, not Byte"},
      {98, 2.0f, ""},
      {98, 256, "[Weapon] kind (98): 256 does not fit"},
      {96, nullptr, "[Weapon] radius (96): Float expected, not Null"},
      {11, nullptr, ""},
      {53, nullptr, ""},
      {53, Array{Table{{4, 5}}}, "[Weapon] parts (53): [Part] id (4): Int16 expected, not Int32"},
      {53, Array{Dictionary()}, "[Weapon] parts (53): Table expected, not Dictionary"},
      {86, Array{Value::Custom(254, "")}, "[Weapon] targets (86): no Target in these bytes"},
      {27, Table(), "[Weapon] rest (27): Dictionary expected, not Table"},
  };
  for (const auto& [key, value, error] : cases) {
    // Each case changes one key in a copy of the good table, so the error can only come from that
    // key.
    Dictionary table = good;
    table.Set(key, value);
    EXPECT_EQ(ErrorOf(table), error);
  }
  EXPECT_EQ(ErrorOf(Dictionary{{80, 7}}), "[Weapon] owner (97): missing");
}

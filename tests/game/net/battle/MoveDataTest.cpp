/*
 * Checks the packed form of a move: three 16-bit coordinates with the high byte first, then two
 * rotation bytes and one state byte.
 */
#include "game/net/battle/MoveData.h"

#include <gtest/gtest.h>

#include "engine/wire/Encoding.h"

using namespace engine;
using battle::MoveData;
using Bytes = std::vector<uint8_t>;

TEST(Serializer, PacksAMoveIntoNineBytes) {
  const MoveData move{.PosX = 1, .PosY = -1, .PosZ = 300, .RotX = 200, .RotY = 0, .AnimState = 7};
  // The leading 0xee must stay untouched. Writing starts at 1 and ends exactly at the buffer's
  // size. 300 becomes 01 2c.
  Bytes buffer(10, 0xee);
  int position = 1;
  Serializer::Serialize_MoveData(move, buffer, position);
  EXPECT_EQ(buffer, (Bytes{0xee, 0x00, 0x01, 0xff, 0xff, 0x01, 0x2c, 0xc8, 0x00, 0x07}));
  EXPECT_EQ(position, 10);

  position = 1;
  EXPECT_EQ(Serializer::Deserialize_MoveData(buffer, position), move);
  // From here only eight bytes are left.
  position = 2;
  EXPECT_THROW(Serializer::Deserialize_MoveData(buffer, position), WireError);
  position = -1;
  EXPECT_THROW(Serializer::Serialize_MoveData(move, buffer, position), WireError);

  // The length is given because the bytes contain zeros.
  EXPECT_EQ(Value(move).CustomBytes(247), std::string("\0\1\xff\xff\1\x2c\xc8\0\7", 9));
  EXPECT_EQ(Value(move).As<MoveData>(), move);
  EXPECT_THROW(Value::Custom(247, "12345678").As<MoveData>(), WireError);
}

/*
 * Converts a fighter's pose to and from its 9 bytes. Serializer holds the one definition of the
 * layout; Pack and Unpack use it for a move sent as a value of its own, starting at position 0.
 */
#include "game/net/battle/MoveData.h"

#include <array>

#include "engine/wire/Bytes.h"
#include "game/core/utils/BitUtils.h"

using namespace engine;

namespace battle {

namespace {

std::string Pack(const MoveData& move) {
  std::array<uint8_t, MoveData::SIZE_OF> bytes;
  int position = 0;
  Serializer::Serialize_MoveData(move, bytes, position);
  return {bytes.begin(), bytes.end()};
}
bool Unpack(MoveData& move, std::string_view bytes) {
  // Input that is too short is refused here, before Serializer sees it. Bytes after the ninth are
  // ignored.
  if (bytes.size() < MoveData::SIZE_OF) return false;
  int position = 0;
  move = Serializer::Deserialize_MoveData({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()}, position);
  return true;
}

}  // namespace

ENGINE_DESCRIBE(MoveData) {
  is.Custom<&Pack, &Unpack>(247);
  is.Fields<&MoveData::PosX, &MoveData::PosY, &MoveData::PosZ, &MoveData::RotX, &MoveData::RotY,
            &MoveData::AnimState>();
}

MoveData MoveData::FromPose(const Vec3& pos, const Vec3& rot, uint8_t animState, float posQuantScale) {
  using namespace BitUtils;
  // The scale is not part of the 9 bytes, so whoever turns the coordinates back must already know
  // it.
  return {FloatPosToShort(pos.x, posQuantScale),
          FloatPosToShort(pos.y, posQuantScale),
          FloatPosToShort(pos.z, posQuantScale),
          FloatAngleToByte(rot.x),
          FloatAngleToByte(rot.y),
          animState};
}

}  // namespace battle

void Serializer::Serialize_MoveData(const battle::MoveData& move, std::span<uint8_t> buffer, int& position) {
  // Checked before the first write, so a failed call changes neither buffer nor position. In a
  // buffer of 20 bytes, position 11 is the last that fits. The signed size keeps a position past
  // the end from looking like plenty of room.
  if (position < 0 || std::ssize(buffer) - position < battle::MoveData::SIZE_OF) throw WireError("no room for a move");
  const auto write = [&](auto value) {
    value = SwapBigEndian(value);
    std::memcpy(&buffer[position], &value, sizeof value);
    position += sizeof value;
  };
  // The loop variable's type sets how many bytes are written: three times 2, then three times 1,
  // makes SIZE_OF. Deserialize_MoveData must read in the same order.
  for (const int16_t coordinate : {move.PosX, move.PosY, move.PosZ}) write(coordinate);
  for (const uint8_t byte : {move.RotX, move.RotY, move.AnimState}) write(byte);
}

battle::MoveData Serializer::Deserialize_MoveData(std::span<const uint8_t> buffer, int& position) {
  ByteReader reader(buffer);
  reader.Read(position);  // skips the bytes before the move
  battle::MoveData move;
  for (int16_t* const coordinate : {&move.PosX, &move.PosY, &move.PosZ}) *coordinate = reader.Read<int16_t>();
  for (uint8_t* const byte : {&move.RotX, &move.RotY, &move.AnimState}) *byte = reader.Read<uint8_t>();
  position += battle::MoveData::SIZE_OF;
  return move;
}

#include "game/battle/protocol/MoveData.h"

#include <array>

#include "engine/base/Format.h"
#include "game/net/serialization/Serializer.h"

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
  if (bytes.size() != MoveData::SIZE_OF) return false;
  int position = 0;
  move = Serializer::Deserialize_MoveData({reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size()}, position);
  return true;
}

}  // namespace

ENGINE_DESCRIBE(MoveData) {
  is.Custom<&Pack, &Unpack>(247);
}
std::string MoveData::ToString() const {
  return Format("[MoveData] Pos={0}:{1}:{2}, RotXY={3}:{4}, AnimState={5}, SIZE_OF={6}", PosX, PosY, PosZ, RotX, RotY,
                AnimState, SIZE_OF);
}

}  // namespace battle

/*
 * Rounds angles and directions into the bits of one integer and turns them back.
 */
#include "game/net/battle/PackedValues.h"

#include "engine/base/Format.h"
#include "game/core/utils/BitUtils.h"

using namespace engine;

namespace battle {

namespace {

float WholeDegrees(float angle) {
  if (!std::isfinite(angle)) return 0;
  // fmod keeps the sign, so -30.5 becomes -31 and then 329. Rounding down before adding 360
  // matters: a tiny negative angle gives 359, where adding first could round to 360.
  const float turn = std::floor(std::fmod(angle, 360.0f));
  return turn < 0 ? turn + 360 : turn;
}

// Maps -1..1 to 0..254.
int32_t ComponentToByte(float component) {
  // The fraction is cut off: 0.5 gives 190, which reads back as 63/127, about 0.496. A component
  // that is not finite becomes 127, which means zero.
  return std::isfinite(component) ? static_cast<uint8_t>(component * 127 + 127) : 127;
}
float ByteToComponent(int32_t bits) {
  return static_cast<float>((bits & 255) - 127) / 127;
}

}  // namespace

PackedAngles::PackedAngles(const Vec3& degrees)
    : _bits(BitUtils::PackVector3({WholeDegrees(degrees.x), WholeDegrees(degrees.y), WholeDegrees(degrees.z)})) {}

PackedAngles PackedAngles::FromBits(int32_t bits) {
  PackedAngles angles;
  angles._bits = bits;
  return angles;
}

Vec3 PackedAngles::Degrees() const {
  return BitUtils::UnpackVector3(_bits);
}

PackedDirection::PackedDirection(const Vec3& direction) {
  const Vec3 unit = direction.Normalized();
  // X is in the lowest byte: the direction (0, 0, 1) gives 0xFE7F7F.
  _bits = ComponentToByte(unit.x) | ComponentToByte(unit.y) << 8 | ComponentToByte(unit.z) << 16;
}

Vec3 PackedDirection::Vector() const {
  return {ByteToComponent(_bits), ByteToComponent(_bits >> 8), ByteToComponent(_bits >> 16)};
}

std::string Hundredths::ToString() const {
  return ToText(Units());
}

}  // namespace battle

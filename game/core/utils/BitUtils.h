#pragma once

#include <bitset>
#include <cmath>
#include <cstdint>
#include <string>

#include "engine/base/Log.h"
#include "engine/base/Math.h"

// Packs angles, positions and rotations into small integers for the battle protocol.
namespace BitUtils {

// Euler angles as whole degrees, nine bits each. Every component must lie in 0..511, otherwise it changes its
// neighbours.
constexpr int32_t PackVector3(const engine::Vec3& r) {
  return static_cast<int32_t>(r.x) | static_cast<int32_t>(r.y) << 9 | static_cast<int32_t>(r.z) << 18;
}
constexpr engine::Vec3 UnpackVector3(int32_t r) {
  return {static_cast<float>(r & 511), static_cast<float>(r >> 9 & 511), static_cast<float>(r >> 18 & 511)};
}

// Encodes an angle in 256 steps. A value that rounds up to 360 degrees becomes 0.
inline uint8_t FloatAngleToByte(float angleDeg) {
  float turn = std::fmod(angleDeg, 360.0f);
  if (turn < 0) turn += 360;
  return static_cast<uint8_t>(engine::RoundToInt(turn * (256.0f / 360)));
}
constexpr float ByteAngleToFloat(uint8_t angleByte) {
  return angleByte * (360.0f / 256);
}

// Scales a coordinate to 16 bits. The battle server chooses a scale that suits its maps. `posQuantReverseScale` is the
// reciprocal of `posQuantScale`.
inline int16_t FloatPosToShort(float pos, float posQuantScale) {
  return static_cast<int16_t>(engine::RoundToInt(pos * posQuantScale));
}
constexpr float ShortPosToFloat(int16_t pos, float posQuantReverseScale) {
  return pos * posQuantReverseScale;
}

// Returns whether the bit with the index `bitIndex` modulo 32 is set. Always false for bits 8 to 31.
constexpr bool IsBitSet(uint8_t mask, int bitIndex) {
  return mask >> (bitIndex & 31) & 1;
}
constexpr uint8_t SetBit(uint8_t mask, int bitIndex) {
  return static_cast<uint8_t>(mask | 1u << (bitIndex & 31));
}
constexpr uint8_t UnsetBit(uint8_t mask, int bitIndex) {
  return static_cast<uint8_t>(mask & ~(1u << (bitIndex & 31)));
}
inline std::string ToBinary(uint8_t num) {
  return std::bitset<8>(num).to_string();
}
inline void PrintAsBinary(uint8_t num) {
  engine::Log::Info("{0}", ToBinary(num));
}

}  // namespace BitUtils

#pragma once

#include <cstdint>

#include <span>

#include "engine/wire/Record.h"

namespace battle {

// A fighter's pose and animation state, packed into 9 bytes. See BitUtils for the scales.
struct MoveData {
  static constexpr int SIZE_OF = 9;

  int16_t PosX = 0, PosY = 0, PosZ = 0;
  uint8_t RotX = 0, RotY = 0;  // 256 steps for a full turn
  uint8_t AnimState = 0;

  // `rot` is in degrees; its z is ignored.
  static MoveData FromPose(const engine::Vec3& pos, const engine::Vec3& rot, uint8_t animState, float posQuantScale);
  bool operator==(const MoveData&) const = default;
  static void Describe(engine::ClassBuilder<MoveData>& is);
};

}  // namespace battle

// Reads and writes MoveData within a byte buffer, as in snapshots. Each call advances `position`. Throws WireError if
// the buffer is too short.
struct Serializer {
  static void Serialize_MoveData(const battle::MoveData& move, std::span<uint8_t> buffer, int& position);
  static battle::MoveData Deserialize_MoveData(std::span<const uint8_t> buffer, int& position);
};

#pragma once

#include <cstdint>

#include <span>

#include "engine/wire/Record.h"

namespace battle {

// Where a fighter is and what it does, as small as it gets: 9 bytes. See BitUtils for the scales.
struct MoveData {
  static constexpr int SIZE_OF = 9;

  int16_t PosX = 0, PosY = 0, PosZ = 0;
  uint8_t RotX = 0, RotY = 0;  // a full turn in 256 steps
  uint8_t AnimState = 0;

  // `rot` is in degrees; its z does not travel.
  static MoveData FromPose(const engine::Vec3& pos, const engine::Vec3& rot, uint8_t animState, float posQuantScale);
  bool operator==(const MoveData&) const = default;
  static void Describe(engine::ClassBuilder<MoveData>& is);
};

}  // namespace battle

// The packed records of the battle protocol: snapshots hold a run of them without tags or lengths. Each call moves the
// position on; WireError where the bytes end too early.
struct Serializer {
  static void Serialize_MoveData(const battle::MoveData& move, std::span<uint8_t> buffer, int& position);
  static battle::MoveData Deserialize_MoveData(std::span<const uint8_t> buffer, int& position);
};

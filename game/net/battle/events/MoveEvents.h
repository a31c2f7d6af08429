#pragma once

#include "engine/base/Math.h"
#include "game/net/battle/Messages.h"
#include "game/net/battle/MoveData.h"

// The fighters' movement. Times are battle-server time in milliseconds.
namespace battle {

struct MoveEvent {
  static constexpr EventCode Code = EventCode::Move;
  uint8_t ActorNr = 0;
  engine::Vec3 Position;
  int Timestamp = 0;
  engine::Vec3 Rotation;        // degrees; sent either rounded and packed, or as exact x and y
  std::optional<int16_t> Ping;  // ping of the player who moves, in milliseconds
  void ReadRest(const engine::Dictionary& table);
  void WriteRest(engine::Dictionary& table) const;
  static void Describe(engine::ClassBuilder<MoveEvent>& is);
};

// The moves of several fighters in one server tick.
struct SnapshotEvent {
  static constexpr EventCode Code = EventCode::Snapshot;
  static constexpr int SIZE_OF_ONE_ENTRY = 1 + MoveData::SIZE_OF;
  // Both lists have the same size: MoveDatas[i] belongs to ActorIDs[i].
  std::vector<uint8_t> ActorIDs;
  std::vector<MoveData> MoveDatas;
  // The server sends either TickIDDelta or TickID.
  std::optional<uint8_t> TickIDDelta;  // ticks since the last TickID
  std::optional<uint16_t> TickID;
  void ReadRest(const engine::Dictionary& table);
  void WriteRest(engine::Dictionary& table) const;
  static void Describe(engine::ClassBuilder<SnapshotEvent>& is);
};

struct AnimationStateEvent {
  static constexpr EventCode Code = EventCode::AnimationStateEvent;
  uint8_t ActorNr = 0;
  uint8_t State = 0;
  int TimeStamp = 0;
  // Reads the event. Also accepts the older form, a table with other keys.
  static AnimationStateEvent Deserialize(const engine::Dictionary& parameters);
  static void Describe(engine::ClassBuilder<AnimationStateEvent>& is);
};

struct UpdatePlayerSpeedMovementMultiplierEvent {
  static constexpr EventCode Code = EventCode::UpdatePlayerSpeedMovementMultiplier;
  uint8_t ActorNr = 0;
  std::optional<float> TotalSpeedMultiplier;
  static void Describe(engine::ClassBuilder<UpdatePlayerSpeedMovementMultiplierEvent>& is);
};

}  // namespace battle

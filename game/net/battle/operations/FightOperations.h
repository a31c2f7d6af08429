#pragma once

#include "game/core/config/Configuration.h"
#include "game/core/types/ItemTypes.h"
#include "game/net/battle/CustomTypes.h"
#include "game/net/battle/Messages.h"
#include "game/net/battle/MoveData.h"
#include "game/net/battle/PackedValues.h"

// Requests about a fighter's movement, weapons and boosters. BotActorID is the bot for which this client acts; absent
// for the player. Times are battle-server time in milliseconds. Slots are counted from 0.
namespace battle {

struct SpawnRequest {
  static constexpr OperationCode Code = OperationCode::Spawn;
  int16_t KitId = 0;
  std::optional<uint8_t> WeaponSlotIndex;  // slot of the weapon that the fighter holds at first
  std::optional<uint8_t> BotActorID;
  static void Describe(engine::ClassBuilder<SpawnRequest>& is);
};

// The long form of a move. Some of these requests also report the state of the connection.
struct MoveRequest {
  static constexpr OperationCode Code = OperationCode::Move;
  static constexpr Delivery SentAs = {.isReliable = false};
  engine::Vec3 Position;
  PackedAngles Rotation;
  int Timestamp = 0;
  std::optional<uint8_t> Lag;
  std::optional<int16_t> Ping;
  std::optional<float> Time;  // game time in seconds; sent together with Ping
  std::optional<uint8_t> BotActorID;
  static void Describe(engine::ClassBuilder<MoveRequest>& is);
};

// The short form of a move, in ten bytes.
struct MoveNewRequest {
  static constexpr OperationCode Code = OperationCode::MoveNew;
  static constexpr Delivery SentAs = {.isReliable = false, .channel = Configuration::MoveEventChannel};
  uint8_t Sequence = 0;
  MoveData Move;
  std::optional<uint8_t> BotActorID;
  void ReadRest(const engine::Dictionary& table);
  void WriteRest(engine::Dictionary& table) const;
  static void Describe(engine::ClassBuilder<MoveNewRequest>& is);
};

struct AnimateStateRequest {
  static constexpr OperationCode Code = OperationCode::AnimateState;
  uint8_t State = 0;
  int Time = 0;
  std::optional<uint8_t> BotActorID;
  static void Describe(engine::ClassBuilder<AnimateStateRequest>& is);
};

struct ShotRequest {
  static constexpr OperationCode Code = OperationCode::Shot;
  engine::Vec3 Position;  // the point that was hit
  int Timestamp = 0;
  PackedDirection Rotation;
  uint8_t WeaponSlotIndex = 0;
  // The server needs the next four fields to check the spread. They are only sent if all four are set.
  std::optional<engine::Vec3> LookDir, ShotOrigin;
  std::optional<int16_t> ShotNumber;
  std::optional<uint8_t> PlayerMotionStateMask;
  std::vector<ShotTarget> Targets;  // the targets that were hit, without walls and gates
  std::optional<uint8_t> BotActorID;
  engine::Dictionary Serialize() const;
  static void Describe(engine::ClassBuilder<ShotRequest>& is);
};

// The shot of a launcher or of a killstreak's weapon. The projectile's flight is given either by the vectors,
// optionally with a trajectory, or by ThrowOriginData.
struct SpecialShotRequest {
  static constexpr OperationCode Code = OperationCode::SpecialShot;
  std::optional<engine::Vec3> ShotOrigin;
  std::optional<PackedAngles> Rotation;
  std::optional<std::vector<Vector3Time>> Trajectory;
  std::optional<engine::Vec3> Normal;
  int WhenShotMadeTimestamp = 0;
  uint8_t WpnSlotIndex = 0;
  std::optional<BattleUnitThrowOriginData> ThrowOriginData;
  std::optional<int> KillstreakID;
  std::optional<uint8_t> BotActorID;
  static void Describe(engine::ClassBuilder<SpecialShotRequest>& is);
};

struct LaunchColdWeaponRequest {
  static constexpr OperationCode Code = OperationCode::LaunchColdWeapon;
  std::optional<uint8_t> BotActorID;
  bool IsQuickShot = false;
  static void Describe(engine::ClassBuilder<LaunchColdWeaponRequest>& is);
};

struct SwitchWeaponRequest {
  static constexpr OperationCode Code = OperationCode::SwitchWeapon;
  uint8_t WpnSlotIndexToSelect = 0;
  int WhenSwitchingWasStarted = 0;
  std::optional<bool> IgnoreTimeDiff;
  std::optional<uint8_t> BotActorID;
  static void Describe(engine::ClassBuilder<SwitchWeaponRequest>& is);
};

struct ReloadWeaponRequest {
  static constexpr OperationCode Code = OperationCode::ReloadWeapon;
  int WpnID = 0;
  int TimeWhenReloadingWasStarted = 0;
  std::optional<uint8_t> BotActorID;
  static void Describe(engine::ClassBuilder<ReloadWeaponRequest>& is);
};

struct DropWeaponRequest {
  static constexpr OperationCode Code = OperationCode::DropWeapon;
  std::optional<uint8_t> BotActorID;
  std::optional<Direction> DropDirection;
  uint8_t SlotIndex = 0;
  int WhenDropWasStarted = 0;
  static void Describe(engine::ClassBuilder<DropWeaponRequest>& is);
};

struct PickDroppedWeaponRequest {
  static constexpr OperationCode Code = OperationCode::PickDroppedWeapon;
  std::optional<uint8_t> BotActorID;
  uint8_t DropID = 0;
  static void Describe(engine::ClassBuilder<PickDroppedWeaponRequest>& is);
};

struct WeaponPartRequest {
  static constexpr bool IsLogged = true;
  std::optional<uint8_t> BotActorID;
  int WpnID = 0;
  WeaponPartType WpnPartType{};
  static void Describe(engine::ClassBuilder<WeaponPartRequest>& is);
};

struct AttachWeaponPartRequest : WeaponPartRequest {
  static constexpr OperationCode Code = OperationCode::AttachWeaponPart;
  static void Describe(engine::ClassBuilder<AttachWeaponPartRequest>& is);
};

struct DetachWeaponPartRequest : WeaponPartRequest {
  static constexpr OperationCode Code = OperationCode::DetachWeaponPart;
  static void Describe(engine::ClassBuilder<DetachWeaponPartRequest>& is);
};

struct ActivateBoosterRequest {
  static constexpr OperationCode Code = OperationCode::ActivateBooster;
  int16_t ID = 0;
  std::optional<uint8_t> BotActorID;
  static void Describe(engine::ClassBuilder<ActivateBoosterRequest>& is);
};

}  // namespace battle

/*
 * Declares what the client sends when a fighter, either the player or a bot, acts. Code selects
 * the operation and Describe maps the fields to keys; ReachedUnitRequest has no Code, because it
 * only holds what three other requests have in common. Grenade requests name a slot and
 * battle-unit requests a UnitID. Values that may be left out are std::optional, so that an absent
 * one differs from a real zero, such as actor number 0.
 */
#pragma once

#include "game/core/types/WeaponType.h"
#include "game/net/battle/CustomTypes.h"
#include "game/net/battle/Messages.h"
#include "game/net/battle/PackedValues.h"

// Requests about a fighter's grenades, killstreaks and battle units. BotActorID is the bot for which this client acts;
// absent for the player. Times are battle-server time in milliseconds.
namespace battle {

// The fighter takes the grenade in hand. The throw is a separate request.
struct LaunchGrenadeBattleUnitRequest {
  static constexpr OperationCode Code = OperationCode::LaunchGrenadeBattleUnit;
  uint8_t GrenadeSlotIndex = 0;
  std::optional<uint8_t> BotActorID;
  // Supplies the part of the table that Describe cannot, because no field holds it.
  void WriteRest(engine::Dictionary& table) const;
  static void Describe(engine::ClassBuilder<LaunchGrenadeBattleUnitRequest>& is);
};

// The fighter throws the grenade.
struct ThrowGrenadeBattleUnitThrowTrajectoryRequest {
  static constexpr OperationCode Code = OperationCode::ThrowGrenadeBattleUnitThrowTrajectory;
  int16_t GrenadeID = 0;
  uint8_t GrenadeSlotIndex = 0;
  BattleUnitThrowOriginData ThrowingOriginData;
  std::optional<uint8_t> BotActorID;
  static void Describe(engine::ClassBuilder<ThrowGrenadeBattleUnitThrowTrajectoryRequest>& is);
};

// Addresses the explosive by its grenade slot, not by a unit id as BattleUnitBlowRequest does.
struct LaunchRemoteExplosiveGrenadeBlowRequest {
  static constexpr OperationCode Code = OperationCode::LaunchRemoteExplosiveGrenadeBlow;
  std::optional<uint8_t> BotActorID;
  uint8_t GrenadeSlotIndex = 0;
  static void Describe(engine::ClassBuilder<LaunchRemoteExplosiveGrenadeBlowRequest>& is);
};

struct BattleUnitMoveRequest {
  static constexpr OperationCode Code = OperationCode::BattleUnitMove;
  // A lost move is not sent again. That suits a state which the next move replaces, but not a
  // single action such as a shot; the other requests here do not declare SentAs.
  static constexpr Delivery SentAs = {.isReliable = false};
  int Timestamp = 0;
  int16_t UnitID = 0;
  // Position and Rotation are optional independently of each other, so a move may hold just one of
  // them.
  std::optional<engine::Vec3> Position;
  std::optional<PackedAngles> Rotation;
  std::optional<uint8_t> BotActorID;
  static void Describe(engine::ClassBuilder<BattleUnitMoveRequest>& is);
};

struct BattleUnitShotRequest {
  static constexpr OperationCode Code = OperationCode::BattleUnitShot;
  engine::Vec3 ShotOrigin, HitPoint;
  BattleUnitShotTarget ShotTarget;
  int Timestamp = 0;
  int16_t UnitID = 0;
  // The leading :: is needed because the member has the same name as its type and hides it inside
  // the struct.
  std::optional<::WeaponType> WeaponType;
  std::optional<engine::Vec3> HitNormal;
  std::optional<uint8_t> BotActorID;
  static void Describe(engine::ClassBuilder<BattleUnitShotRequest>& is);
};

// Names no target, unlike BattleUnitShotRequest. Rotation must be present here, although it is
// optional in a move.
struct BattleUnitSpecialShotRequest {
  static constexpr OperationCode Code = OperationCode::BattleUnitSpecialShot;
  engine::Vec3 ShotOrigin, HitPoint;
  int Timestamp = 0;
  std::optional<std::vector<Vector3Time>> MoveTrajectory;
  PackedAngles Rotation;
  int16_t UnitID = 0;
  std::optional<uint8_t> BotActorID;
  static void Describe(engine::ClassBuilder<BattleUnitSpecialShotRequest>& is);
};

struct BattleUnitBlowRequest {
  static constexpr OperationCode Code = OperationCode::BattleUnitBlow;
  engine::Vec3 BlowPoint;
  int16_t UnitID = 0;
  // A plain vector, so a blow that hits nothing is expressed by an empty list.
  std::vector<BattleUnitShotTarget> BlowTargets;
  std::optional<BattleUnitThrowOriginData> ThrowOriginDataForChildBattleUnit;
  std::optional<uint8_t> BotActorID;
  static void Describe(engine::ClassBuilder<BattleUnitBlowRequest>& is);
};

struct BattleUnitActivateRequest {
  static constexpr OperationCode Code = OperationCode::BattleUnitActivate;
  int16_t UnitID = 0;
  std::optional<uint8_t> BotActorID;
  static void Describe(engine::ClassBuilder<BattleUnitActivateRequest>& is);
};

// Has the same fields and keys as BattleUnitActivateRequest; only Code tells the two apart.
struct BattleUnitUtilizeRequest {
  static constexpr OperationCode Code = OperationCode::BattleUnitUtilize;
  int16_t UnitID = 0;
  std::optional<uint8_t> BotActorID;
  static void Describe(engine::ClassBuilder<BattleUnitUtilizeRequest>& is);
};

// The fighter has reached a unit on the map, such as an item or a death area.
struct ReachedUnitRequest {
  std::optional<uint8_t> BotActorID;
  int16_t UnitID = 0;
  static void Describe(engine::ClassBuilder<ReachedUnitRequest>& is);
};

struct TakeSupplyCaseBattleUnitDropRequest : ReachedUnitRequest {
  static constexpr OperationCode Code = OperationCode::TakeSupplyCaseBattleUnitDrop;
  // Needed although the struct adds no fields: the base's Describe takes a ClassBuilder of the
  // base and does not fit this type.
  static void Describe(engine::ClassBuilder<TakeSupplyCaseBattleUnitDropRequest>& is);
};

struct PickProvisionBattleUnitRequest : ReachedUnitRequest {
  static constexpr OperationCode Code = OperationCode::PickProvisionBattleUnit;
  // The other requests in this header do not declare this flag.
  static constexpr bool IsLogged = true;
  static void Describe(engine::ClassBuilder<PickProvisionBattleUnitRequest>& is);
};

struct EnterDeathAreaRequest : ReachedUnitRequest {
  static constexpr OperationCode Code = OperationCode::EnterDeathArea;
  static void Describe(engine::ClassBuilder<EnterDeathAreaRequest>& is);
};

struct LaunchKillstreakRequest {
  static constexpr OperationCode Code = OperationCode::LaunchKillstreak;
  uint8_t Index = 0;  // the killstreak's slot
  std::optional<uint8_t> BotActorID;
  static void Describe(engine::ClassBuilder<LaunchKillstreakRequest>& is);
};

// Index is the slot, as in LaunchKillstreakRequest. The position, the rotation and the extra byte
// can each be left out on their own.
struct ActivateKillstreakRequest {
  static constexpr OperationCode Code = OperationCode::ActivateKillstreak;
  uint8_t Index = 0;
  std::optional<engine::Vec3> Position;
  std::optional<PackedAngles> Rotation;
  std::optional<uint8_t> AdditionalByteValue;
  std::optional<uint8_t> BotActorID;
  static void Describe(engine::ClassBuilder<ActivateKillstreakRequest>& is);
};

struct FinishKillstreakRequest {
  static constexpr OperationCode Code = OperationCode::FinishKillstreak;
  // An int id, not the slot that the two requests above contain. FinishKillstreakResponse has its
  // KillstreakID under the same key.
  int ID = 0;
  std::optional<uint8_t> BotActorID;
  static void Describe(engine::ClassBuilder<FinishKillstreakRequest>& is);
};

}  // namespace battle

/*
 * Declares the records for what happens to battle units, from launch and movement to destruction
 * and removal. Each record holds its event code in Code and lists its message keys in Describe.
 * Members in a std::optional can be empty, so a receiver has to check them before use. Where a
 * record declares Deserialize, that function brings the unit's id to a short first; the
 * description alone contains no such step.
 */
#pragma once

#include "game/core/types/WeaponType.h"
#include "game/net/battle/Messages.h"
#include "game/net/battle/state/BattleUnitDataContract.h"

// Events about battle units. Records with a Deserialize also accept the unit's id as a byte. Times are battle-server
// time in milliseconds.
namespace battle {

struct LaunchGrenadeBattleUnitEvent {
  static constexpr EventCode Code = EventCode::LaunchGrenadeBattleUnit;
  uint8_t ActorNr = 0;
  uint8_t GrenadeSlotIndex = 0;
  static void Describe(engine::ClassBuilder<LaunchGrenadeBattleUnitEvent>& is);
};

struct LaunchRemoteExplosiveBattleUnitBlowEvent {
  static constexpr EventCode Code = EventCode::LaunchRemoteExplosiveBattleUnitBlow;
  uint8_t ActorNr = 0;
  uint8_t GrenadeSlotIndex = 0;
  static void Describe(engine::ClassBuilder<LaunchRemoteExplosiveBattleUnitBlowEvent>& is);
};

// The event is itself a BattleUnitDataContract, so code that takes the contract can take the event
// directly. A change to the contract's keys also changes this message.
struct BattleUnitAddedEvent : BattleUnitDataContract {
  static constexpr EventCode Code = EventCode::BattleUnitAdded;
  static void Describe(engine::ClassBuilder<BattleUnitAddedEvent>& is);
};

struct BattleUnitActivateEvent {
  static constexpr EventCode Code = EventCode::BattleUnitActivate;
  int16_t UnitID = 0;
  static void Describe(engine::ClassBuilder<BattleUnitActivateEvent>& is);
};

// Position and Rotation are independent of each other: a message can carry both, one or neither.
struct BattleUnitMoveEvent {
  static constexpr EventCode Code = EventCode::BattleUnitMove;
  int16_t UnitID = 0;
  uint8_t ActorNr = 0;  // the fighter who controls the unit
  std::optional<engine::Vec3> Position;
  std::optional<PackedAngles> Rotation;
  int Timestamp = 0;
  static BattleUnitMoveEvent Deserialize(const engine::Dictionary& parameters);
  static void Describe(engine::ClassBuilder<BattleUnitMoveEvent>& is);
};

struct BattleUnitShotEvent {
  static constexpr EventCode Code = EventCode::BattleUnitShot;
  int16_t UnitID = 0;
  engine::Vec3 ShotOrigin, HitPoint;
  std::optional<engine::Vec3> HitNormal;
  // The leading :: names the global type, since WeaponType alone means the member within this
  // struct.
  std::optional<::WeaponType> WeaponType;
  std::optional<BattleUnitShotTarget> ShotTarget;
  uint8_t ActorNr = 0;  // the unit's owner
  static void Describe(engine::ClassBuilder<BattleUnitShotEvent>& is);
};

struct BattleUnitSpecialShotEvent {
  static constexpr EventCode Code = EventCode::BattleUnitSpecialShot;
  int16_t UnitWhoMadeShot = 0;  // 0: not in the message
  uint8_t ActorNr = 0;
  static BattleUnitSpecialShotEvent Deserialize(const engine::Dictionary& parameters);
  static void Describe(engine::ClassBuilder<BattleUnitSpecialShotEvent>& is);
};

// A shot has at most one ShotTarget, while a blow has a list of them.
struct BattleUnitBlowEvent {
  static constexpr EventCode Code = EventCode::BattleUnitBlow;
  int16_t UnitID = 0;
  engine::Vec3 HitPoint;  // centre of the explosion
  std::vector<BattleUnitShotTarget> ShotTargets;
  std::optional<int> NextTimeToBlow;
  static void Describe(engine::ClassBuilder<BattleUnitBlowEvent>& is);
};

struct BattleUnitBrokenEvent {
  static constexpr EventCode Code = EventCode::BattleUnitBroken;
  int16_t UnitID = 0;
  static BattleUnitBrokenEvent Deserialize(const engine::Dictionary& parameters);
  static void Describe(engine::ClassBuilder<BattleUnitBrokenEvent>& is);
};

// The numbers are written out because they have gaps: 2, 4 and 7 have no name here. Counting up
// from 0 would make Timeout 3 instead of 5.
ENGINE_ENUM(DestroyReason, uint8_t, None = 0, Killed = 1, SuppressedByOtherUnit = 3, Timeout = 5, Utilized = 6,
            HasNoAmmo = 8, KillstreakFinish = 9);

struct BattleUnitDestroyedEvent {
  static constexpr EventCode Code = EventCode::BattleUnitDestroyed;
  int16_t UnitID = 0;
  // Qualified with battle:: because the member hides the enum of the same name. The key is
  // optional but the member is not, so there is no state besides None for a message without a
  // reason.
  battle::DestroyReason DestroyReason = battle::DestroyReason::None;
  static BattleUnitDestroyedEvent Deserialize(const engine::Dictionary& parameters);
  static void Describe(engine::ClassBuilder<BattleUnitDestroyedEvent>& is);
};

struct BattleUnitRemovedEvent {
  static constexpr EventCode Code = EventCode::BattleUnitRemoved;
  int16_t UnitID = 0;
  static BattleUnitRemovedEvent Deserialize(const engine::Dictionary& parameters);
  static void Describe(engine::ClassBuilder<BattleUnitRemovedEvent>& is);
};

// With the ids 3 and 8 in the list, those two units stay and the others go; an empty list spares
// none.
struct AllBattleUnitsRemovedEvent {
  static constexpr EventCode Code = EventCode::AllBattleUnitsRemovedEvent;
  std::vector<int16_t> ExceptionsBattleUnitIDs;  // units that are not removed
  static void Describe(engine::ClassBuilder<AllBattleUnitsRemovedEvent>& is);
};

}  // namespace battle

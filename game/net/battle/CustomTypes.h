#pragma once

#include "engine/base/Math.h"
#include "engine/wire/Record.h"
#include "game/core/types/HitZones.h"

// Custom wire types: each has a type code and a fixed size. Two more are defined elsewhere: engine::Vec3 (code 255) and
// MoveData (247). Timestamps are battle-server time in milliseconds.
namespace battle {

// The target of a fighter's shot. Damages are sent as 16 bits, and ids as 8 bits except for battle units.
struct ShotTarget {
  int16_t TargetID = 0;
  ShotTargetType TargetType = ShotTargetType::NONE;
  PlayerHitZone HitZone = PlayerHitZone::BASE;
  int HealthDamage = 0, EnergyDamage = 0;
  // HitPoint and WallHitZone are not sent.
  engine::Vec3 HitPoint;
  ::WallHitZone WallHitZone = ::WallHitZone::NONE;
  static void Describe(engine::ClassBuilder<ShotTarget>& is);
};

// The target of a battle unit's shot or explosion.
struct BattleUnitShotTarget {
  int16_t TargetID = 0;
  ShotTargetType TargetType = ShotTargetType::NONE;
  PlayerHitZone HitZone = PlayerHitZone::BASE;
  int HealthDamage = 0, EnergyDamage = 0;
  ::WallHitZone WallHitZone = ::WallHitZone::NONE;  // not sent
  static void Describe(engine::ClassBuilder<BattleUnitShotTarget>& is);
};

// A point of a path, and the time at which it is passed.
struct Vector3Time {
  engine::Vec3 Position;
  int Timestamp = 0;
  static void Describe(engine::ClassBuilder<Vector3Time>& is);
};

struct TrajectoryPoint {
  engine::Vec3 Position;
  int Rotation = 0;  // Euler angles, packed as in PackedAngles
  int Timestamp = 0;
  static void Describe(engine::ClassBuilder<TrajectoryPoint>& is);
};

// The origin and direction of a dropped object.
struct Direction {
  engine::Vec3 Origin, Rotation;
  static void Describe(engine::ClassBuilder<Direction>& is);
};

struct WeaponAmmoData {
  int WpnID = 0;
  int16_t LoadedAmmo = 0, ReservedAmmo = 0;
  static void Describe(engine::ClassBuilder<WeaponAmmoData>& is);
};

// The start of a throw, from which every client computes the same flight.
struct BattleUnitThrowOriginData {
  int StartTimestamp = 0;
  engine::Vec3 Origin, Direction;
  static void Describe(engine::ClassBuilder<BattleUnitThrowOriginData>& is);
};

}  // namespace battle

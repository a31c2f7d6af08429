#pragma once

#include "engine/base/Math.h"
#include "engine/wire/Record.h"
#include "game/core/types/HitZones.h"

// Values that travel packed under a code of their own, each in a fixed number of bytes. engine::Vec3 (255) and MoveData
// (247) are two more. Times are the battle server's, in milliseconds.
namespace battle {

// What a fighter's shot hit. The damages travel in 16 bits, the id of anything but a battle unit in 8.
struct ShotTarget {
  int16_t TargetID = 0;
  ShotTargetType TargetType = ShotTargetType::NONE;
  PlayerHitZone HitZone = PlayerHitZone::BASE;
  int HealthDamage = 0, EnergyDamage = 0;
  // These stay with the shooter.
  engine::Vec3 HitPoint;
  ::WallHitZone WallHitZone = ::WallHitZone::NONE;
  static void Describe(engine::ClassBuilder<ShotTarget>& is);
};

// The same for the shot or the blast of a battle unit.
struct BattleUnitShotTarget {
  int16_t TargetID = 0;
  ShotTargetType TargetType = ShotTargetType::NONE;
  PlayerHitZone HitZone = PlayerHitZone::BASE;
  int HealthDamage = 0, EnergyDamage = 0;
  ::WallHitZone WallHitZone = ::WallHitZone::NONE;  // stays with the shooter
  static void Describe(engine::ClassBuilder<BattleUnitShotTarget>& is);
};

// A point of a path, and when it is passed.
struct Vector3Time {
  engine::Vec3 Position;
  int Timestamp = 0;
  static void Describe(engine::ClassBuilder<Vector3Time>& is);
};

struct TrajectoryPoint {
  engine::Vec3 Position;
  int Rotation = 0;  // see PackedAngles
  int Timestamp = 0;
  static void Describe(engine::ClassBuilder<TrajectoryPoint>& is);
};

// Where a dropped thing leaves the hand, and which way.
struct Direction {
  engine::Vec3 Origin, Rotation;
  static void Describe(engine::ClassBuilder<Direction>& is);
};

struct WeaponAmmoData {
  int WpnID = 0;
  int16_t LoadedAmmo = 0, ReservedAmmo = 0;
  static void Describe(engine::ClassBuilder<WeaponAmmoData>& is);
};

// All that every client needs to compute the same flight.
struct BattleUnitThrowOriginData {
  int StartTimestamp = 0;
  engine::Vec3 Origin, Direction;
  static void Describe(engine::ClassBuilder<BattleUnitThrowOriginData>& is);
};

}  // namespace battle

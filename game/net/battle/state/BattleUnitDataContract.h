#pragma once

#include "game/core/types/BattleTeam.h"
#include "game/core/types/BattleUnitType.h"
#include "game/net/battle/CustomTypes.h"
#include "game/net/battle/PackedValues.h"

namespace battle {

// An object in a battle that is not a fighter and has an id on the server, such as a grenade, a turret, a plane or the
// bomb. Each type of unit only uses some of the fields. Times are battle-server time in milliseconds.
struct BattleUnitDataContract {
  int16_t UnitID = 0;
  std::optional<uint8_t> OwnerActorID;  // absent: no owner
  BattleUnitType Type = BattleUnitType::None;
  std::optional<engine::Vec3> Position;
  std::optional<PackedAngles> Rotation;
  std::optional<int16_t> Health, MaxHealth, Armor, MaxArmor;
  engine::Dictionary WeaponData;
  std::vector<Vector3Time> MoveVector3TimeTrajectory;
  std::vector<TrajectoryPoint> MoveTrajectoryPoints;
  std::optional<BattleUnitThrowOriginData> ThrowOriginData;
  std::optional<engine::Vec3> BlowNormal;  // normal of the surface on which the unit will explode
  std::optional<int16_t> GrenadeID;
  std::optional<int> TimeToBlow;
  std::optional<float> MoveSpeed, BlowRadius;
  std::optional<int> KillstreakID;             // the killstreak that created the unit
  std::optional<float> CustomProjectileSpeed;  // speed of the projectiles of a plane or the artillery
  std::optional<int16_t> CustomAmmoTotal;
  std::optional<int> DurationMSec;
  std::optional<uint8_t> WaypointsID;  // id of a bombing plane's PlaneBombingLineWaypoints
  std::optional<float> Distance;       // maximum distance for picking up the unit, or for the dog's bite
  std::optional<int> RapidityMSec;     // time between two attacks
  std::optional<uint8_t> SupplyCaseDropType;
  std::optional<int> SupplyCaseDropItemID;
  std::optional<uint8_t> ProvisionType;   // a ProvisionType
  std::optional<float> MaxAimDeltaInRad;  // limits how fast a homing rocket turns
  std::optional<Hundredths> Velocity;     // speed of the throw
  std::optional<int> BlowDelayMSec;
  std::optional<float> RotationSpeed, AimSpeed;
  std::optional<uint8_t> BlowCounts;
  std::optional<bool> IsGrenadeLauncherGrenade;
  std::optional<engine::Bounds> Bounds;  // bounds of a death area; sent as two corners
  std::optional<BattleTeam> Team;
  std::optional<float> DelaySec;  // seconds until a death area kills
  void ReadRest(const engine::Dictionary& table);
  void WriteRest(engine::Dictionary& table) const;
  static void Describe(engine::ClassBuilder<BattleUnitDataContract>& is);
};

}  // namespace battle

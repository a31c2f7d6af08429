#pragma once

#include <map>

#include "engine/wire/Record.h"
#include "game/core/types/BattleUnitType.h"
#include "game/core/types/ItemTypes.h"

// How an object rotates during its flight.
ENGINE_ENUM(ThrowRotationType, uint8_t, Empty, RollOnGround, OneTurn, ForwardToNextPos, OneTurnToSpecificRot,
            InfiniteRotation);

// The flight of one kind of thrown object. Speeds are metres per step of 100 ms.
struct ThrowTrajectoryConfig {
  int SimulationDurationMSec = 0;
  float Velocity = 0;
  float MoveSpeedScale = 0;
  float Radius = 0;
  float Gravity = 0;
  float ReflectVectorGravityPercent = 0;  // fraction of the speed left after a bounce
  ThrowRotationType RotationType = ThrowRotationType::Empty;
  float RotationValue = 0;
  float DirUpAdditionalAngleDeg = 0;  // added to the pitch of the view direction
  bool StopOnHitWithHorizontalSurface = false;
  bool StopOnHitWithCombatUnit = false;
  static void Describe(engine::ClassBuilder<ThrowTrajectoryConfig>& is);
};

// The flights of all objects that are thrown or fired from a launcher. In messages, an item's record may leave out
// values that equal those of its type, and a type's record those that equal the default. Here each record is complete.
class BattleUnitThrowTrajectoryDataConfig {
 public:
  struct Grenades {
    std::optional<ThrowTrajectoryConfig> Default;
    std::map<GrenadeType, ThrowTrajectoryConfig> ByType;
    std::map<int16_t, ThrowTrajectoryConfig> ByItem;
  };
  Grenades Thrown, Launched;
  std::map<BattleUnitType, ThrowTrajectoryConfig> BattleUnits;

  // Returns the type of a grenade in the catalogue, or nullopt if the id is unknown.
  using TypeOfGrenade = std::optional<GrenadeType> (*)(int16_t grenadeID);
  // The result is empty if a default is missing. Throws WireError if a table is damaged.
  static BattleUnitThrowTrajectoryDataConfig Read(const engine::Dictionary& data, TypeOfGrenade typeOf);
  engine::Dictionary Serialize() const;

  // Each of these functions returns the most specific record that exists: that of the item, that of its type, or the
  // default. Returns null if the configuration is empty.
  const ThrowTrajectoryConfig* Get(BattleUnitType type) const;
  const ThrowTrajectoryConfig* Get(GrenadeType type, int16_t grenadeID) const;
  const ThrowTrajectoryConfig* GetForGrenadeLauncher(GrenadeType type, int16_t grenadeID) const;
};

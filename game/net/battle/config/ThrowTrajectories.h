#pragma once

#include <map>

#include "engine/wire/Record.h"
#include "game/core/types/BattleUnitType.h"
#include "game/core/types/ItemTypes.h"

// How a thing turns in its flight.
ENGINE_ENUM(ThrowRotationType, uint8_t, Empty, RollOnGround, OneTurn, ForwardToNextPos, OneTurnToSpecificRot,
            InfiniteRotation);

// How one kind of thing flies when it is thrown. Speeds are metres in a step of 100 ms.
struct ThrowTrajectoryConfig {
  int SimulationDurationMSec = 0;
  float Velocity = 0;
  float MoveSpeedScale = 0;
  float Radius = 0;
  float Gravity = 0;
  float ReflectVectorGravityPercent = 0;  // what is left after a bounce
  ThrowRotationType RotationType = ThrowRotationType::Empty;
  float RotationValue = 0;
  float DirUpAdditionalAngleDeg = 0;  // above the look
  bool StopOnHitWithHorizontalSurface = false;
  bool StopOnHitWithCombatUnit = false;
  static void Describe(engine::ClassBuilder<ThrowTrajectoryConfig>& is);
};

// The flights of all that is thrown or fired from a launcher. On the wire an item's record may leave out what its
// type's says, and a type's what the default says; here each is whole.
class BattleUnitThrowTrajectoryDataConfig {
 public:
  struct Grenades {
    std::optional<ThrowTrajectoryConfig> Default;
    std::map<GrenadeType, ThrowTrajectoryConfig> ByType;
    std::map<int16_t, ThrowTrajectoryConfig> ByItem;
  };
  Grenades Thrown, Launched;
  std::map<BattleUnitType, ThrowTrajectoryConfig> BattleUnits;

  // Of a grenade of the catalogue; none for an id that it lacks.
  using TypeOfGrenade = std::optional<GrenadeType> (*)(int16_t grenadeID);
  // Without both defaults the result is empty. WireError for a damaged table.
  static BattleUnitThrowTrajectoryDataConfig Read(const engine::Dictionary& data, TypeOfGrenade typeOf);
  engine::Dictionary Serialize() const;

  // The most particular record there is; null only when all is empty.
  const ThrowTrajectoryConfig* Get(BattleUnitType type) const;
  const ThrowTrajectoryConfig* Get(GrenadeType type, int16_t grenadeID) const;
  const ThrowTrajectoryConfig* GetForGrenadeLauncher(GrenadeType type, int16_t grenadeID) const;
};

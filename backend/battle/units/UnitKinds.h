#pragma once

#include "engine/base/Enum.h"
#include "game/core/types/BattleUnitType.h"
#include "game/core/types/ItemTypes.h"

namespace backend {

// The effect of a blow on everything within its radius. A blow is an explosion, or one of the repeated effects of a
// fire or cloud.
ENGINE_ENUM(BlowEffect, uint8_t, None,
            Blast,     // damage that decreases with the distance and is stopped by walls
            Burn,      // the same damage at any distance, repeated at intervals
            Blind,     // blinds players who look at it
            Smother);  // only puts out fires

// The properties of one kind of battle unit, so that other code needs no case distinctions by type.
struct UnitKind {
  static const UnitKind& Of(BattleUnitType type, GrenadeType grenade = GrenadeType::None);

  BattleUnitType type = BattleUnitType::None;
  GrenadeType grenade = GrenadeType::None;  // only for type Grenade

  // --- What its owner's client may report
  BlowEffect blow = BlowEffect::None;
  bool moves = false;
  bool shoots = false;
  BattleUnitType launches = BattleUnitType::None;  // type of the projectiles that it launches
  float shotSpeedFactor = 1;  // for special shots: converts the record's CustomProjectileSpeed to metres a second

  // --- How it ends
  bool breaks = false;        // turns into a wreck when it is destroyed; the wreck then explodes
  bool blowsAsWreck = false;  // explodes only after it has become a wreck
  bool endsWithBlow = false;  // is removed when it explodes, without another message from the owner's client
  bool endsWithRounds = false;
  bool isLaid = false;  // stays on the ground until it is triggered; see Projectiles::RemoveOldest
  // Whether the unit stays when its owner is a bot and moves to another client. That client then controls the unit.
  bool survivesHandOver = true;

  bool belongsToMode = false;  // whether it belongs to the mode, even while a fighter carries it

  // --- As a target
  bool isTarget = false;
  bool isWorn = false;  // worn by its owner, so his position is also the unit's
  float size = 0;       // metres from its position to its furthest part
  // Maximum speed of units that fly freely, in metres a second. 0: use the speed in the unit's record.
  float topSpeed = 0;
  // Whether its owner takes no damage from it.
  bool sparesOwner = false;
};

}  // namespace backend

#pragma once

#include "engine/base/Enum.h"
#include "game/core/types/BattleUnitType.h"
#include "game/core/types/ItemTypes.h"

namespace backend {

// The effect of a blow on everything within its radius.
ENGINE_ENUM(BlowEffect, uint8_t, None,
            Blast,     // damage that decreases with the distance and is stopped by walls
            Burn,      // the same damage at any distance, repeated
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
  BattleUnitType launches = BattleUnitType::None;  // what its special shots launch
  float shotSpeedFactor = 1;  // for special shots: converts the record's CustomProjectileSpeed to metres a second

  // --- How it ends
  bool breaks = false;        // turns into a wreck, which explodes before it is removed
  bool blowsAsWreck = false;  // only the wreck explodes
  bool endsWithBlow = false;  // ends when it explodes; the owner's client does not report that
  bool endsWithRounds = false;
  bool isLaid = false;  // waits for a victim; a fighter can have two of these at most
  // Whether another client can continue with it when its owner, a bot, changes clients.
  bool survivesHandOver = true;

  bool belongsToMode = false;  // whether it belongs to the mode, even while a fighter carries it

  // --- As a target
  bool isTarget = false;
  bool isWorn = false;  // worn by its owner, so it has his position
  float size = 0;       // metres from its position to its furthest part
  float topSpeed = 0;   // metres a second, for units that fly freely; 0: from its stats
  // Whether its owner takes no damage from it.
  bool sparesOwner = false;
};

}  // namespace backend

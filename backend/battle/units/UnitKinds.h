#pragma once

#include "engine/base/Enum.h"
#include "game/core/types/BattleUnitType.h"
#include "game/core/types/ItemTypes.h"

namespace backend {

// What a blow does to those within its radius.
ENGINE_ENUM(BlowEffect, uint8_t, None,
            Blast,     // falls off from its middle, and stops at walls
            Burn,      // the same everywhere, for as long as one stays
            Blind,     // whoever looks at it
            Smother);  // puts out the fires, and nothing else

// What is true of one kind of battle unit. Whoever would ask "which kind is it?" asks its row.
struct UnitKind {
  static const UnitKind& Of(BattleUnitType type, GrenadeType grenade = GrenadeType::None);

  BattleUnitType type = BattleUnitType::None;
  GrenadeType grenade = GrenadeType::None;  // of type Grenade

  // --- What its owner's client may tell of it
  BlowEffect blow = BlowEffect::None;
  bool moves = false;
  bool shoots = false;
  BattleUnitType launches = BattleUnitType::None;  // by special shots
  float paceOfShots = 1;                           // of these: metres a second for each unit of their speed

  // --- How it ends
  bool breaks = false;        // shot to pieces it blows once more before it is gone
  bool blowsAsWreck = false;  // and never before
  bool endsWithBlow = false;  // its owner never says that it is used up
  bool endsWithRounds = false;
  bool isLaid = false;  // it waits for somebody; a fighter has two of these at most
  // Another client can go on with it when its owner, a bot, changes hands.
  bool changesHands = true;

  bool isModes = false;  // no fighter's, whoever bears it

  // --- As a target
  bool isTarget = false;
  bool isWorn = false;  // it is where its owner is
  float size = 0;       // metres from its place to its furthest part
  float topSpeed = 0;   // metres a second, of one that flies as it likes; 0: by its stats
  // The unit's blows spare its owner.
  bool sparesOwner = false;
};

}  // namespace backend

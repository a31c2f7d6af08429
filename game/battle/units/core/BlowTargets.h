#pragma once

#include <vector>

#include "game/battle/contracts/IBattle.h"
#include "game/net/battle/CustomTypes.h"

// Whom the blast of a battle unit reaches. The owner's client names them, and the server decides what it does to them.
struct BlowReach {
  float radius = 0;  // metres; many kinds look farther than their record's radius, see LookFurther

  // --- Fighters: the enemies, measured to 1.7 m above their feet
  bool owner = false;         // the owner himself, too
  bool playersAtEdge = true;  // one who stands exactly at the radius, too

  // --- Units that can be hurt, strictly within the radius
  enum class OwnUnits {
    ByMode,  // as everybody's: where teams fight, those of the own team are spared
    Spared,
    Hit
  };
  OwnUnits ownUnits = OwnUnits::ByMode;
  bool planes = false;  // helicopters and gun planes, too

  // Of a record's radius. The blast moves on until the server counts.
  static constexpr float kLookFurther = 1.25f, kRocketLooksFurther = 1.5f;
};

// Fighters first, each in the order of the battle's lists.
std::vector<battle::BattleUnitShotTarget> FindBlowTargets(const BattleUnitBase& unit, const engine::Vec3& blowPoint,
                                                          const BlowReach& reach, const IBattle& battle);

#pragma once

#include <vector>

#include "game/battle/contracts/IBattle.h"
#include "game/net/battle/CustomTypes.h"

// Which targets the explosion of a battle unit reaches. The owner's client sends the list, and the server decides on
// the damage.
struct BlowReach {
  float radius = 0;  // metres; many units search a larger radius than their record has, see kSearchRadiusFactor

  // --- Fighters: enemies, if a point 1.7 m above their feet is within the radius
  bool owner = false;         // also include the owner
  bool playersAtEdge = true;  // include fighters at exactly the radius

  // --- Damageable units, strictly within the radius
  enum class OwnUnits {
    ByMode,  // hit if the game mode treats them as enemies, like the units of other fighters
    Spared,
    Hit
  };
  OwnUnits ownUnits = OwnUnits::ByMode;
  bool planes = false;  // include helicopters and gunships

  // Factors for the search radius, relative to the record's radius. They allow for movement until the server checks the
  // distances.
  static constexpr float kSearchRadiusFactor = 1.25f, kRocketSearchRadiusFactor = 1.5f;
};

// Finds the targets within reach: fighters first, then units, each in the order of the battle's lists.
std::vector<battle::BattleUnitShotTarget> FindBlowTargets(const BattleUnitBase& unit, const engine::Vec3& blowPoint,
                                                          const BlowReach& reach, const IBattle& battle);

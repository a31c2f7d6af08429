#pragma once

#include "game/core/types/BattleUnitType.h"
#include "game/core/types/HitZones.h"

namespace engine {
class SceneObject;
}
class BaseCombatUnit;
class IBattlePlayer;
class IPlayersRelationshipsController;

// Converts what a ray has hit into the targets of a shot.
namespace ShootingUtils {

WallHitZone GetWallHitZoneByTag(const engine::SceneObject& object);
constexpr WallHitZone GetWallHitZoneForBattleUnit(BattleUnitType type) {
  return type == BattleUnitType::Dog ? WallHitZone::NONE : WallHitZone::METAL;
}

// Whether the player is a living enemy without spawn protection.
bool CanPlayerBeShot(const IBattlePlayer* enemy, const IBattlePlayer& shooter,
                     const IPlayersRelationshipsController& relationships);
bool CanBattleUnitBeShot(const BaseCombatUnit* unitView, const IBattlePlayer& shooter,
                         const IPlayersRelationshipsController& relationships);

}  // namespace ShootingUtils

#pragma once

#include "game/core/types/BattleUnitType.h"
#include "game/core/types/HitZones.h"

namespace engine {
class SceneObject;
}
class BaseCombatUnit;
class IBattlePlayer;
class IPlayersRelationshipsController;

// From what a ray has met to what a shot has hit.
namespace ShootingUtils {

WallHitZone GetWallHitZoneByTag(const engine::SceneObject& object);
constexpr WallHitZone GetWallHitZoneForBattleUnit(BattleUnitType type) {
  return type == BattleUnitType::Dog ? WallHitZone::NONE : WallHitZone::METAL;
}

// A living enemy who is not shielded.
bool CanPlayerBeShot(const IBattlePlayer* enemy, const IBattlePlayer& shooter,
                     const IPlayersRelationshipsController& relationships);
bool CanBattleUnitBeShot(const BaseCombatUnit* unitView, const IBattlePlayer& shooter,
                         const IPlayersRelationshipsController& relationships);

}  // namespace ShootingUtils

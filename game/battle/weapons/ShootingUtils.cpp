#include "game/battle/weapons/ShootingUtils.h"

#include "engine/scene/SceneObject.h"
#include "game/battle/contracts/IBattlePlayer.h"
#include "game/battle/contracts/IPlayersRelationshipsController.h"

WallHitZone ShootingUtils::GetWallHitZoneByTag(const engine::SceneObject& object) {
  using enum WallHitZone;
  static constexpr std::pair<std::string_view, WallHitZone> kZones[] = {
      {"HitZoneStone", STONE}, {"HitZoneWood", WOOD},     {"HitZoneGlass", GLASS}, {"HitZoneMetal", METAL},
      {"HitZoneGrass", GRASS}, {"HitZoneFabric", FABRIC}, {"HitZonePlast", PLAST}};
  for (const auto& [tag, zone] : kZones) {
    if (object.Tag() == tag) return zone;
  }
  return NONE;
}

bool ShootingUtils::CanPlayerBeShot(const IBattlePlayer* enemy, const IBattlePlayer& shooter,
                                    const IPlayersRelationshipsController& relationships) {
  return enemy && !enemy->IsDead() && relationships.ArePlayersEnemies(*enemy, shooter) && !enemy->IsInvulnerable();
}

bool ShootingUtils::CanBattleUnitBeShot(const BaseCombatUnit* unitView, const IBattlePlayer& shooter,
                                        const IPlayersRelationshipsController& relationships) {
  return unitView && relationships.IsPlayerEnemyForCombatUnit(shooter, *unitView);
}

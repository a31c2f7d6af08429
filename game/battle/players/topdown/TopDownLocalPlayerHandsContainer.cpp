/*
 * Chooses where a throw starts: remote explosives have an origin of their own, other grenade types
 * share one.
 */
#include "game/battle/players/topdown/TopDownLocalPlayerHandsContainer.h"

engine::SceneObject& TopDownLocalPlayerHandsContainer::GetGrenadeOrigin(GrenadeType gt) const {
  return gt == GrenadeType::RemoteExplosive ? *SatchelChargeOrigin : *GrenadeTarget;
}

ENGINE_DESCRIBE(TopDownLocalPlayerHandsContainer) {
  is.Base<ThirdLookBattlePlayerHandsContainer>();
}

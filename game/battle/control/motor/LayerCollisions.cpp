#include "game/battle/control/motor/LayerCollisions.h"

#include "engine/physics/Physics.h"
#include "game/core/types/LayersHelper.h"

void SetUpLayerCollisions() {
  using L = LayersHelper;
  // Each row has a layer and the layers that it collides with. Layers without a row collide with each other.
  constexpr struct {
    int layer, meets;
  } kRows[] = {
      // The player collides with the capsules of other fighters, but not with their limbs or corpses.
      {L::IGNORE_MY_PHYSICS, L::kMapLayers | L::Mask(L::IGNORE_RAYCAST, L::BATTLE_UNIT)},
      {L::IGNORE_PHYSICS, L::kMapLayers},
      {L::AI_RESERVE_1, L::kMapLayers},  // limbs of this client's bots
      {L::DROPPED_WEAPON, L::kMapLayers},
      {L::SHIELD_PIECE, L::kMapLayers | L::Mask(L::SHIELD_PIECE)},
      // Layers that are only rendered, or only hit by ray casts.
      {L::WEAPON_CAMERA, 0},
      {L::LOCAL_PLAYER_WEAR, 0},
      {L::FOR_LOCAL_BOTS_HIT_COLLIDER, 0},
      {L::AIM_BLOCKING, 0},
  };
  for (const auto& [layer, meets] : kRows) {
    for (int other = 0; other < 32; ++other) engine::Physics::SetLayersCollide(layer, other, (meets >> other & 1) != 0);
  }
}

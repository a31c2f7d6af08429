#include "game/battle/control/motor/LayerCollisions.h"

#include "engine/physics/Physics.h"
#include "game/core/types/LayersHelper.h"

void SetUpLayerCollisions() {
  using L = LayersHelper;
  constexpr int kMap = L::Mask(L::DEFAULT, L::BROKEN_ITEM);
  // A row is all that its layer meets. Layers without a row meet each other.
  constexpr struct {
    int layer, meets;
  } kRows[] = {
      // The player is stopped by the capsules of fighters, and not by their limbs or their corpses.
      {L::IGNORE_MY_PHYSICS, kMap | L::Mask(L::IGNORE_RAYCAST, L::BATTLE_UNIT)},
      {L::IGNORE_PHYSICS, kMap},
      {L::AI_RESERVE_1, kMap},  // limbs, too
      {L::DROPPED_WEAPON, kMap},
      // Layers that are only seen, or only met by rays.
      {L::WEAPON_CAMERA, 0},
      {L::LOCAL_PLAYER_WEAR, 0},
      {L::FOR_LOCAL_BOTS_HIT_COLLIDER, 0},
      {L::AIM_BLOCKING, 0},
  };
  for (const auto& [layer, meets] : kRows) {
    for (int other = 0; other < 32; ++other) engine::Physics::SetLayersCollide(layer, other, (meets >> other & 1) != 0);
  }
}

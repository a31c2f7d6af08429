#pragma once

#include "engine/physics/Physics.h"
#include "engine/scene/SceneObject.h"
#include "game/battle/contracts/IBattlePlayer.h"
#include "game/core/types/LayersHelper.h"

// What a player can see of others. For programs that simulate a player. `eyes` is the object of his camera.

inline engine::Vec3 ChestOf(const IBattlePlayer& player) {
  return player.WorldPosition() + engine::Vec3{0, 1.2f, 0};
}

// The angles in degrees from the centre of the view to `point`: to the right, and up.
inline engine::Vec2 DegreesTo(const engine::Vec3& point, const engine::SceneObject& eyes) {
  const engine::Vec3 wanted = engine::Quat::Look(point - eyes.Position()).EulerAngles(), own = eyes.EulerAngles();
  return {engine::DeltaAngle(own.y, wanted.y), -engine::DeltaAngle(own.x, wanted.x)};
}

// Whether no wall hides the player, and the horizontal angle to him is at most `degreesAside`.
inline bool IsInSight(const IBattlePlayer& player, const engine::SceneObject& eyes, float degreesAside) {
  return std::abs(DegreesTo(ChestOf(player), eyes).x) <= degreesAside &&
         !engine::Physics::Linecast(eyes.Position(), ChestOf(player), LayersHelper::kMapLayers);
}

#pragma once

#include "engine/physics/Physics.h"
#include "engine/scene/SceneObject.h"
#include "game/battle/contracts/IBattlePlayer.h"
#include "game/core/types/LayersHelper.h"

// What a player sees of other players, for the programs that simulate one. `eyes` is the camera.

inline engine::Vec3 ChestOf(const IBattlePlayer& player) {
  return player.WorldPosition() + engine::Vec3{0, 1.2f, 0};
}

// The angle from the view's centre to `point`, to the right and up.
inline engine::Vec2 DegreesTo(const engine::Vec3& point, const engine::SceneObject& eyes) {
  const engine::Vec3 wanted = engine::Quat::Look(point - eyes.Position()).EulerAngles(), own = eyes.EulerAngles();
  return {engine::DeltaAngle(own.y, wanted.y), -engine::DeltaAngle(own.x, wanted.x)};
}

// Whether nothing hides the player, and the horizontal angle is at most `degreesAside`.
inline bool IsInSight(const IBattlePlayer& player, const engine::SceneObject& eyes, float degreesAside) {
  return std::abs(DegreesTo(ChestOf(player), eyes).x) <= degreesAside &&
         !engine::Physics::Linecast(eyes.Position(), ChestOf(player),
                                    LayersHelper::Mask(LayersHelper::DEFAULT, LayersHelper::BROKEN_ITEM));
}

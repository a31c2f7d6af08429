#pragma once

#include <string_view>

#include "engine/base/Math.h"

namespace engine {
class SceneObject;
}

// Helpers for the centre and the direction of an item's model. The menu rotates models about their centre.
namespace ModelPivotCreationUtility {

inline constexpr std::string_view PIVOT_OBJECT_NAME = "CenterPivot";

// Moves the model so that its child named PIVOT_OBJECT_NAME is at the model's previous position. Does nothing if
// there is no such child.
void AdjustTransformPositionToCenter(engine::SceneObject* instance);
// Searches depth first below `parent`. Null if there is none.
engine::SceneObject* FindChildByName(const engine::SceneObject& parent, std::string_view name);
// The centre of all active visuals, in world space. Enables visuals that were disabled.
engine::Vec3 VisibleCenter(const engine::SceneObject& model);
// The bounds of all active visuals of the model, in the model's local space.
engine::Bounds LocalBounds(const engine::SceneObject& model);
// Rotates a weapon that was modelled upright, such as a blade, so that it points along the z axis like all others.
void AlignWithZAxis(engine::SceneObject& weapon);

}  // namespace ModelPivotCreationUtility

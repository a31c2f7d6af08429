#pragma once

#include <string_view>

#include "engine/base/Math.h"

namespace engine {
class SceneObject;
}

// Finds the middle of a model, around which the menu turns it.
namespace ModelPivotCreationUtility {

inline constexpr std::string_view PIVOT_OBJECT_NAME = "CenterPivot";

// Moves the model so that its marker lands where the model stood. One without a marker stays.
void AdjustTransformPositionToCenter(engine::SceneObject* instance);
// Depth first, among all below the parent; null when there is none.
engine::SceneObject* FindChildByName(const engine::SceneObject& parent, std::string_view name);
// Of all that is active in it, in the world. Visuals that were switched off are switched on.
engine::Vec3 VisibleCenter(const engine::SceneObject& model);
// Around what the model shows when it is awake, in its own space.
engine::Bounds LocalBounds(const engine::SceneObject& model);
// Lays a weapon that stands in the fist, as a blade does, along z like the others.
void LayDown(engine::SceneObject& weapon);

}  // namespace ModelPivotCreationUtility

#pragma once

#include <string>
#include <string_view>

#include "game/core/types/ItemTypes.h"

namespace engine {
class SceneObject;
}
class WeaponPartSlot;

// Puts parts and a skin on the model of a weapon, however it was made. A fighter who holds it learns where its sight
// and its grip are when he takes it, so fit it first.
namespace WeaponFitting {

// In place of the one of its type. False, and the weapon has none of the type, without such a model or a slot for it.
bool Attach(engine::SceneObject& weapon, WeaponPartType type, std::string_view systemName);
void Detach(engine::SceneObject& weapon, WeaponPartType type);
// These and no others. What is there already stays.
void Fit(engine::SceneObject& weapon, const WeaponPartSlot& parts);
// The system name of what is seen there, or nothing.
std::string Attached(const engine::SceneObject& weapon, WeaponPartType type);

}  // namespace WeaponFitting

#pragma once

#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"

// Reads and changes the described fields of components at run time. For testers and scene designers; the debug console
// shows the results under "Object".
namespace ReflectionHelper {

std::string GetInfoAboutComponent(const engine::Component& component);
// One line per component, including those of descendants.
std::string GetInfoAboutAllComponents(const engine::SceneObject& object);
std::vector<const engine::ClassInfo*> GetAllDerivedTypes(const engine::ClassInfo& type);

// Stores the component's values until LoadComponent restores them. LoadComponent does nothing if no values are stored.
void SaveComponent(engine::Component& component);
void LoadComponent(engine::Component& component);
// Stores the values like SaveComponent, then resets them to their defaults.
void ResetComponent(engine::Component& component);
void ResetComponents(engine::SceneObject& object);  // for the object and its descendants

// Copies fields by name. Fields that only one of the two components has are ignored.
void CopyComponent(const engine::Component& from, engine::Component& to);
engine::Component& CopyComponent(const engine::Component& source, engine::SceneObject& destination);

}  // namespace ReflectionHelper

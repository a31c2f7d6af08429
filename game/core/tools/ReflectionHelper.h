#pragma once

#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"

// Looks into components by the fields that their classes describe, and tries other values on them. For testers and for
// makers of scenes; the console's "Object" shows what it says.
namespace ReflectionHelper {

std::string GetInfoAboutComponent(const engine::Component& component);
std::string GetInfoAboutAllComponents(const engine::SceneObject& object);  // a line for each from here down
std::vector<const engine::ClassInfo*> GetAllDerivedTypes(const engine::ClassInfo& type);

// Keeps what a component holds until LoadComponent puts it back. Without a saved one that does nothing.
void SaveComponent(engine::Component& component);
void LoadComponent(engine::Component& component);
// Saves it first, and then lets it be as new.
void ResetComponent(engine::Component& component);
void ResetComponents(engine::SceneObject& object);  // from here down

// Fields go by their names. Those that only one of the two has stay as they are.
void CopyComponent(const engine::Component& from, engine::Component& to);
engine::Component& CopyComponent(const engine::Component& source, engine::SceneObject& destination);

}  // namespace ReflectionHelper

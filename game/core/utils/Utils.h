#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Object.h"

// This folder has helpers that use no manager: for text, numbers, bits, geometry and scene objects.

namespace engine {
class Component;
class SceneObject;
}  // namespace engine

// Finds, activates and names scene objects. The files UtilsText.h, UtilsGeometry.h and so on have more functions of
// this namespace.
namespace Utils {

// Return true if the state was changed, and false if it was not, or if the object is null.
bool ChangeSceneObjectActiveState(const engine::Ref<engine::SceneObject>& go, bool newState);
bool ChangeComponentEnableState(const engine::Ref<engine::Component>& comp, bool newState);
// Returns false if the component or its object is null or destroyed.
bool IsComponentAlive(const engine::Ref<engine::Component>& comp);
void SetLayerRecursively(engine::SceneObject& go, int layer);

using TransformPredicate = std::function<bool(const engine::SceneObject&)>;
// Immediately deletes every descendant whose name contains `filter`, or that `predicate` accepts, with its children.
void DeleteChildsWithNameContainRecursive(engine::SceneObject& transform, std::string_view filter);
void DeleteChildsWithNameContainRecursive(engine::SceneObject& transform, const TransformPredicate& predicate);

using NamePredicate = std::function<bool(const std::string&)>;
bool isTransformContainChildWithName(const engine::SceneObject& transform, std::string_view name);
// Returns the nearest object with this name among the object itself and its ancestors, or null.
engine::SceneObject* MoveUpWhile(engine::SceneObject& child, std::string_view parentName);
// Returns the first match among the object and its descendants, parents before children, or null.
engine::SceneObject* FindTransformRecursively(engine::SceneObject& current, const NamePredicate& namePredicate);
engine::SceneObject* FindTransformRecursively(engine::SceneObject& current, std::string_view partialName);
// Appends all matching descendants, parents before children, without `current` itself.
void FindTransformChilds(const engine::SceneObject& current, const NamePredicate& namePredicate,
                         std::vector<engine::SceneObject*>& found);
// Appends the names of the object and its descendants that fail LatinStringValidation.
void getInvalidNames(const engine::SceneObject& tr, std::vector<std::string>& namesResult);

// Returns "Root/Body/Hand/" followed by `path`.
std::string GetTransformPath(const engine::SceneObject& transform, std::string_view path = {});
// Like GetTransformPath, but the path only includes the objects below the nearest one whose name the predicate rejects.
// For example, if it rejects "Root", the result begins with "Body/".
std::string BuildTransformPath(const engine::SceneObject& transform, std::string_view path,
                               const NamePredicate& TransformLevelPredicate);
// Like GetTransformPath, but begins at `stopParent` if `includeParent` is true, otherwise at its child.
std::string GetPathToParent(const engine::SceneObject& transform, const engine::SceneObject& stopParent,
                            bool includeParent);
// Returns "Root/Body/Hand", or an empty string for null.
std::string GetFullPath(const engine::SceneObject* transform);

enum class Space { World, Self };
// Copies position, rotation and scale. In the space Self, the position and the rotation are the local ones. The scale
// is always the local one.
void CopyScaleRotationPosition(engine::SceneObject& currentTr, const engine::SceneObject& copyFromTr, Space space);

// Returns "Lod2" for "Tree_Lod2", or an empty string if the name has no such part.
std::string_view IdentifyLODName(std::string_view name);
// Returns 2 for "Tree_Lod2", or -1 if the name has no number.
int ParseNameIntoLODIndex(std::string_view name);

}  // namespace Utils

#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Object.h"

// This folder has helpers that know no manager: for text, numbers, bits, geometry and scene objects.

namespace engine {
class Component;
class SceneObject;
}  // namespace engine

// Finding, switching and naming scene objects. A helper of anything else lives beside what it helps.
namespace Utils {

// These answer whether they changed anything; a missing object is none to change.
bool ChangeSceneObjectActiveState(const engine::Ref<engine::SceneObject>& go, bool newState);
bool ChangeComponentEnableState(const engine::Ref<engine::Component>& comp, bool newState);
// Neither the component nor its object is missing or destroyed.
bool IsComponentAlive(const engine::Ref<engine::Component>& comp);
void SetLayerRecursively(engine::SceneObject& go, int layer);

using TransformPredicate = std::function<bool(const engine::SceneObject&)>;
// Removes every object whose name contains the text, or that the predicate accepts, with all below it, at once.
void DeleteChildsWithNameContainRecursive(engine::SceneObject& transform, std::string_view filter);
void DeleteChildsWithNameContainRecursive(engine::SceneObject& transform, const TransformPredicate& predicate);

using NamePredicate = std::function<bool(const std::string&)>;
bool isTransformContainChildWithName(const engine::SceneObject& transform, std::string_view name);
// The nearest of the object and its ancestors with this name, or null.
engine::SceneObject* MoveUpWhile(engine::SceneObject& child, std::string_view parentName);
// The first from here down, parents before children, or null.
engine::SceneObject* FindTransformRecursively(engine::SceneObject& current, const NamePredicate& namePredicate);
engine::SceneObject* FindTransformRecursively(engine::SceneObject& current, std::string_view partialName);
// Appends all below `current` in the same order, without itself.
void FindTransformChilds(const engine::SceneObject& current, const NamePredicate& namePredicate,
                         std::vector<engine::SceneObject*>& found);
// Appends the names from here down that fail LatinStringValidation.
void getInvalidNames(const engine::SceneObject& tr, std::vector<std::string>& namesResult);

// "Root/Body/Hand/", then `path`.
std::string GetTransformPath(const engine::SceneObject& transform, std::string_view path = {});
// The same from the highest ancestor up to which the predicate accepts every name.
std::string BuildTransformPath(const engine::SceneObject& transform, std::string_view path,
                               const NamePredicate& TransformLevelPredicate);
// The same from `stopParent` on, or from below it.
std::string GetPathToParent(const engine::SceneObject& transform, const engine::SceneObject& stopParent,
                            bool includeParent);
// "Root/Body/Hand"; empty for a missing object.
std::string GetFullPath(const engine::SceneObject* transform);

enum class Space { World, Self };
// The scale is always the local one.
void CopyScaleRotationPosition(engine::SceneObject& currentTr, const engine::SceneObject& copyFromTr, Space space);

// "Lod2" of "Tree_Lod2"; empty where the name has no such part.
std::string_view IdentifyLODName(std::string_view name);
// 2 for "Tree_Lod2"; -1 without a number.
int ParseNameIntoLODIndex(std::string_view name);

}  // namespace Utils

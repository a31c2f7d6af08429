/*
 * Switches, searches, deletes and names objects of the scene tree, and reads Lod numbers from
 * names. The functions keep no state of their own: they recurse down through the children or loop
 * up through Parent(). Overloads that take a piece of text wrap it in a predicate and pass it to
 * the overload that does the walking. GetFullPath and GetTransformPath both build on
 * BuildTransformPath.
 */
#include "game/core/utils/Utils.h"

#include <cctype>
#include <charconv>

#include "engine/scene/SceneObject.h"
#include "game/core/utils/UtilsText.h"

using engine::SceneObject;

namespace Utils {

bool ChangeSceneObjectActiveState(const engine::Ref<SceneObject>& go, bool newState) {
  if (!go || go->IsActiveSelf() == newState) return false;
  go->SetActive(newState);
  return true;
}

bool ChangeComponentEnableState(const engine::Ref<engine::Component>& comp, bool newState) {
  if (!comp || comp->IsEnabled() == newState) return false;
  comp->SetEnabled(newState);
  return true;
}

bool IsComponentAlive(const engine::Ref<engine::Component>& comp) {
  return static_cast<bool>(comp);  // no need to check the object: it destroys its components with itself
}

void SetLayerRecursively(SceneObject& go, int layer) {
  go.SetLayer(layer);
  for (SceneObject& child : go.Children()) SetLayerRecursively(child, layer);
}

// The match is case-sensitive, and an empty filter matches every name, which deletes `transform`
// itself.
void DeleteChildsWithNameContainRecursive(SceneObject& transform, std::string_view filter) {
  DeleteChildsWithNameContainRecursive(
      transform, [filter](const SceneObject& object) { return object.Name().find(filter) != std::string::npos; });
}

void DeleteChildsWithNameContainRecursive(SceneObject& transform, const TransformPredicate& predicate) {
  // The starting object is tested too, not just its descendants. After DestroyNow the reference
  // must not be used, so the function returns at once.
  if (predicate(transform)) return SceneObject::DestroyNow(&transform);
  // Runs backwards because a deletion shifts the later children down. If child 1 of 0..2 goes, the
  // old child 2 takes its place, but it has already been visited.
  for (int i = transform.ChildCount() - 1; i >= 0; --i) {
    DeleteChildsWithNameContainRecursive(transform.Child(i), predicate);
  }
}

// Looks at direct children only and compares the whole name.
bool isTransformContainChildWithName(const SceneObject& transform, std::string_view name) {
  for (const SceneObject& child : transform.Children()) {
    if (child.Name() == name) return true;
  }
  return false;
}

SceneObject* MoveUpWhile(SceneObject& child, std::string_view parentName) {
  SceneObject* object = &child;
  while (object && object->Name() != parentName) object = object->Parent();
  return object;
}

SceneObject* FindTransformRecursively(SceneObject& current, const NamePredicate& namePredicate) {
  if (namePredicate(current.Name())) return &current;
  // The search goes deep first: a match far below the first child wins over the second child
  // itself.
  for (SceneObject& child : current.Children()) {
    if (SceneObject* found = FindTransformRecursively(child, namePredicate)) return found;
  }
  return nullptr;
}

SceneObject* FindTransformRecursively(SceneObject& current, std::string_view partialName) {
  return FindTransformRecursively(
      current, [partialName](const std::string& name) { return name.find(partialName) != std::string::npos; });
}

void FindTransformChilds(const SceneObject& current, const NamePredicate& namePredicate,
                         std::vector<SceneObject*>& found) {
  // `found` is not cleared, so several calls can collect into one list. The pointers do not own
  // the objects.
  for (SceneObject& child : current.Children()) {
    if (namePredicate(child.Name())) found.push_back(&child);
    FindTransformChilds(child, namePredicate, found);
  }
}

void getInvalidNames(const SceneObject& tr, std::vector<std::string>& namesResult) {
  if (!LatinStringValidation(tr.Name())) namesResult.push_back(tr.Name());
  for (const SceneObject& child : tr.Children()) getInvalidNames(child, namesResult);
}

std::string GetTransformPath(const SceneObject& transform, std::string_view path) {
  return BuildTransformPath(transform, path, [](const std::string&) { return true; });
}

std::string BuildTransformPath(const SceneObject& transform, std::string_view path,
                               const NamePredicate& TransformLevelPredicate) {
  std::string result(path);
  // Climbs from the object and puts each name in front: "Hand/", then "Body/Hand/". The first
  // rejected name ends the climb, so ancestors above it are left out even if the predicate would
  // accept them. If the object itself is rejected, only `path` remains.
  for (const SceneObject* object = &transform; object && TransformLevelPredicate(object->Name());
       object = object->Parent()) {
    result.insert(0, object->Name() + "/");
  }
  return result;
}

std::string GetPathToParent(const SceneObject& transform, const SceneObject& stopParent, bool includeParent) {
  std::string result;
  for (const SceneObject* object = &transform; object; object = object->Parent()) {
    result.insert(0, object->Name() + "/");
    // Tested after the name is added, so the object's own name is always included. For
    // Root/Body/Hand with `stopParent` Body, the result is "Body/Hand/" or, without the parent,
    // "Hand/". If `stopParent` is never met, the path begins at the root.
    if ((includeParent ? object : object->Parent()) == &stopParent) break;
  }
  return result;
}

std::string GetFullPath(const SceneObject* transform) {
  if (!transform) return {};
  std::string path = GetTransformPath(*transform);
  // Removes the final slash. The path has at least the object's own name and a slash, so it is
  // never empty here.
  path.pop_back();
  return path;
}

void CopyScaleRotationPosition(SceneObject& currentTr, const SceneObject& copyFromTr, Space space) {
  currentTr.SetLocalScale(copyFromTr.LocalScale());
  if (space == Space::Self) {
    currentTr.SetLocalRotation(copyFromTr.LocalRotation());
    currentTr.SetLocalPosition(copyFromTr.LocalPosition());
  } else {
    currentTr.SetPositionAndRotation(copyFromTr.Position(), copyFromTr.Rotation());
  }
}

std::string_view IdentifyLODName(std::string_view name) {
  // Only the name is lowered, since the pattern is already in lower case. The parameter is
  // unsigned because tolower is undefined for negative values other than EOF. Without a match,
  // `part` is empty at the end of the name, and so is the result.
  const auto part = std::ranges::search(name, std::string_view("lod"), {},
                                        [](unsigned char c) { return static_cast<char>(std::tolower(c)); });
  return name.substr(part.begin() - name.begin());
}

int ParseNameIntoLODIndex(std::string_view name) {
  name = IdentifyLODName(name);
  // Without a digit, the minimum turns npos into the length, so from_chars gets an empty range and
  // `index` stays -1. It also stays -1 if the number does not fit an int. Digits before the Lod
  // part do not count: "Tree3_Lod12" gives 12.
  const size_t digits = std::min(name.find_first_of("0123456789"), name.size());
  int index = -1;
  std::from_chars(name.data() + digits, name.data() + name.size(), index);
  return index;
}

}  // namespace Utils

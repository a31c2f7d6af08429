#pragma once

#include <span>
#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace engine {
class Mesh;
class SkinnedMeshRenderer;
}  // namespace engine

// Adapts a skinned mesh to a skeleton with a given order of bones. Changes the shared mesh of the renderer.
class SkinnedMeshBinder : public engine::Component {
 public:
  using Order = std::span<const std::string>;
  static Order characterSkinBonesOrder();
  static Order backpackBoneOrder();
  static Order firstLookCharacterSkinBonesOrder();

  engine::Ref<engine::Mesh> meshforBind;
  void Bind() const;  // adapts the renderer of this object

  // Sorts the bones of the renderer and its mesh. Every vertex remains attached to the same bones.
  static void ReorderVertextBoneBinds(engine::SkinnedMeshRenderer& renderer, Order newOrder);
  // Removes the bones one after the other, so each index refers to the list after the previous removals.
  static void RemoveBoneFromSkinning(engine::SkinnedMeshRenderer& renderer, std::span<const int> boneIndices);
  // Returns all objects with these names, including the root.
  static std::vector<engine::SceneObject*> GetLinkedBonesByOrder(engine::SceneObject& root, Order boneOrder);

  static void Describe(engine::ClassBuilder<SkinnedMeshBinder>& is);
};

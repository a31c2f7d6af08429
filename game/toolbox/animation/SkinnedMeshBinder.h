#pragma once

#include <span>
#include <string>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace engine {
class Mesh;
class SkinnedMeshRenderer;
}  // namespace engine

// Prepares a skinned mesh for a skeleton whose bones stand in a given order. It changes the renderer's shared mesh.
class SkinnedMeshBinder : public engine::Component {
 public:
  using Order = std::span<const std::string>;
  static Order characterSkinBonesOrder();
  static Order backpackBoneOrder();
  static Order firstLookCharacterSkinBonesOrder();

  engine::Ref<engine::Mesh> meshforBind;
  void Bind() const;  // gives it to the renderer of this object

  // Every corner goes on following the bones that it followed.
  static void ReorderVertextBoneBinds(engine::SkinnedMeshRenderer& renderer, Order newOrder);
  // One after the other: an index means the list that those before it have left.
  static void RemoveBoneFromSkinning(engine::SkinnedMeshRenderer& renderer, std::span<const int> boneIndices);
  // All of each name, among the root and what is below it.
  static std::vector<engine::SceneObject*> GetLinkedBonesByOrder(engine::SceneObject& root, Order boneOrder);

  static void Describe(engine::ClassBuilder<SkinnedMeshBinder>& is);
};

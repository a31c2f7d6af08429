/*
 * Prepares skinned meshes for skeletons whose bones come in a fixed order. The fixed name lists
 * serve as templates: a name's position in the list is the index its bone should get. Sorting and
 * removal edit three things in step: the renderer's bones, the skin's bones and the bone indices
 * stored in the vertex weights. They work on a copy of the skin and hand it back to the mesh at
 * the end. Both do nothing unless the renderer and the skin have equally many bones.
 */
#include "game/toolbox/animation/SkinnedMeshBinder.h"

#include <algorithm>
#include <numeric>
#include <sstream>

#include "engine/base/Log.h"
#include "engine/render/MeshSkin.h"
#include "engine/render/SkinnedMeshRenderer.h"

using namespace engine;

namespace {

// Returns the names of bones. Each group has a prefix, and a list of words that are appended to it.
std::vector<std::string> BoneNames(std::initializer_list<std::pair<const char*, const char*>> groups) {
  // Words are split at whitespace and keep their order, so prefix "CATRigRArm" with the words
  // "Palm 2" yields "CATRigRArmPalm" and "CATRigRArm2".
  std::vector<std::string> names;
  for (const auto& [prefix, words] : groups) {
    std::istringstream stream(words);
    for (std::string word; stream >> word;) names.push_back(prefix + word);
  }
  return names;
}

void CollectNamed(SceneObject& object, const std::string& name, std::vector<SceneObject*>& found) {
  if (object.Name() == name) found.push_back(&object);
  for (SceneObject& child : object.Children()) CollectNamed(child, name, found);
}

// Returns the skin of the renderer's mesh. Null if the numbers of bones in the renderer and in its mesh differ.
const MeshSkin* SkinOf(const SkinnedMeshRenderer& renderer) {
  const MeshSkin* const skin = renderer.SharedMesh() ? renderer.SharedMesh()->GetSkin() : nullptr;
  return skin && skin->bones.size() == renderer.bones.size() ? skin : nullptr;
}

}  // namespace

// The list has 52 names: 9 of the body, 17 of the right arm (indices 9 to 25), 17 of the left arm
// (26 to 42) and 9 more. The digits are deliberately not in numeric order; moving a word changes
// the index of every bone between its old and new place. The list is static because the returned
// span only points into it.
SkinnedMeshBinder::Order SkinnedMeshBinder::characterSkinBonesOrder() {
  constexpr const char* kArmBones =
      "Digit11 Digit12 Digit13 Palm Digit31 Digit41 Digit51 Digit52 Digit53 Digit21 Digit23 Digit22 Digit43 Digit42 "
      "Digit33 Digit32 2";
  static const std::vector<std::string> names =
      BoneNames({{"CATRig", "Spine1 Spine2 RLeg1 Ribcage LLeg1 Pelvis LArmCollarbone LArm1 Head"},
                 {"CATRigRArm", kArmBones},
                 {"CATRigLArm", kArmBones},
                 {"CATRig", "RArm1 RArmCollarbone LLeg2 RLeg2 RLegAnkle RLegDigit11 LLegAnkle LLegDigit11 Neck"}});
  return names;
}

SkinnedMeshBinder::Order SkinnedMeshBinder::backpackBoneOrder() {
  static const std::vector<std::string> names =
      BoneNames({{"CATRig", "Spine1 Spine2 Ribcage LArmCollarbone LArm1 RArmCollarbone RArm1"}});
  return names;
}

// Each arm has 20 names, so a bone of the right arm has the index of its left counterpart plus 20.
SkinnedMeshBinder::Order SkinnedMeshBinder::firstLookCharacterSkinBonesOrder() {
  constexpr const char* kArmBones =
      "22 Palm 21 Digit11 1 Collarbone Digit12 Digit13 Digit21 Digit22 Digit23 Digit31 Digit41 Digit32 Digit33 Digit51 "
      "Digit42 Digit43 Digit52 Digit53";
  static const std::vector<std::string> names = BoneNames({{"HandLArm", kArmBones}, {"HandRArm", kArmBones}});
  return names;
}

// Only replaces the mesh; the renderer's list of bones is not touched here. Without a renderer on
// this object, nothing happens.
void SkinnedMeshBinder::Bind() const {
  if (auto* const renderer = GetComponent<SkinnedMeshRenderer>()) renderer->SetSharedMesh(meshforBind.Get());
}

void SkinnedMeshBinder::ReorderVertextBoneBinds(SkinnedMeshRenderer& renderer, Order newOrder) {
  const MeshSkin* const before = SkinOf(renderer);
  if (!before) return;
  const std::vector<Ref<SceneObject>> bones = renderer.bones;
  // `oldIndices[i]` is the old index of the bone that ends up at i, and `newIndices` is the
  // inverse. With bones A, B, C and the order C, A, B, they become {2, 0, 1} and {1, 2, 0}, so a
  // vertex attached to A changes its index from 0 to 1.
  std::vector<uint16_t> oldIndices(bones.size()), newIndices(bones.size());
  std::iota(oldIndices.begin(), oldIndices.end(), 0);
  for (size_t i = 0; i < newOrder.size(); ++i) {
    const auto found =
        std::ranges::find_if(oldIndices, [&](int old) { return bones[old] && bones[old]->Name() == newOrder[i]; });
    // A name without a bone leaves its slot to whichever bone the swaps put there. Swapping keeps
    // `oldIndices` a permutation, so no bone is lost or doubled.
    if (found == oldIndices.end()) continue;
    if (i < bones.size()) {
      std::swap(*found, oldIndices[i]);
    } else {
      Log::Error("{0}", "something wrong skin {" + renderer.Owner().Name() + "} templateOrder name:" + newOrder[i]);
    }
  }

  MeshSkin skin = *before;
  for (uint16_t i = 0; i < bones.size(); ++i) {
    newIndices[oldIndices[i]] = i;
    renderer.bones[i] = bones[oldIndices[i]];
    skin.bones[i] = before->bones[oldIndices[i]];
  }
  for (MeshSkin::Weights& corner : skin.weights.Own()) {
    for (uint16_t& bone : corner.bones) bone = bone < newIndices.size() ? newIndices[bone] : bone;
  }
  renderer.SharedMesh()->SetSkin(std::move(skin));
}

void SkinnedMeshBinder::RemoveBoneFromSkinning(SkinnedMeshRenderer& renderer, std::span<const int> boneIndices) {
  if (!SkinOf(renderer)) return;
  MeshSkin skin = *SkinOf(renderer);
  for (const int removed : boneIndices) {
    // The range is checked against the shrinking list: with five bones, the indices {4, 4} remove
    // only the last one, and the second 4 is skipped.
    if (removed < 0 || removed >= std::ssize(skin.bones)) continue;
    renderer.bones.erase(renderer.bones.begin() + removed);
    skin.bones.erase(skin.bones.begin() + removed);
    for (auto& [bones, weights] : skin.weights.Own()) {
      for (size_t slot = 0; slot < bones.size(); ++slot) {
        // Slots of the removed bone get weight 0 and index 0, which keeps the index valid. Higher
        // indices move down by one to match the erased entry.
        if (bones[slot] == removed) weights[slot] = bones[slot] = 0;
        if (bones[slot] > removed) --bones[slot];
      }
    }
  }
  renderer.SharedMesh()->SetSkin(std::move(skin));
}

// Walks the whole tree once per name, parents before children. Missing names leave no gap and
// repeated names add several entries, so a result's index can differ from the name's index in
// `boneOrder`.
std::vector<SceneObject*> SkinnedMeshBinder::GetLinkedBonesByOrder(SceneObject& root, Order boneOrder) {
  std::vector<SceneObject*> found;
  for (const std::string& name : boneOrder) CollectNamed(root, name, found);
  return found;
}

ENGINE_DESCRIBE(SkinnedMeshBinder) {
  is.Fields<&SkinnedMeshBinder::meshforBind>();
}

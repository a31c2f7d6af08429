/*
 * Keeps a list of the visuals below its object and changes their materials. The list is a
 * snapshot: one of the find methods or SetRenderers must fill it first, and again when visuals are
 * added. The methods that apply materials or textures get their targets from Living, which leaves
 * out null entries.
 */
#include "game/assets/RenderController.h"

#include "engine/base/Log.h"

using namespace engine;

void RenderController::FindRendersInChildren() {
  const std::vector<Visual*> found = Owner().GetComponentsInChildren<Visual>();
  _renderers.assign(found.begin(), found.end());
}

void RenderController::DoFind(const Filter& leftOut) {
  _renderers.clear();
  for (Visual* visual : Owner().GetComponentsInChildren<Visual>(true)) {
    // An empty filter must be tested first, because calling an empty std::function throws an
    // exception.
    if (!leftOut || !leftOut(*visual)) _renderers.push_back(visual);
  }
}

bool RenderController::ExistReference(const Visual* renderer) const {
  // A null argument matches the references that have become null; IsContainMissingRefs relies on
  // this.
  return std::ranges::any_of(_renderers, [&](const Ref<Visual>& each) { return each.Get() == renderer; });
}

std::vector<Visual*> RenderController::Living(const Filter& filter) const {
  std::vector<Visual*> living;
  for (const Ref<Visual>& renderer : _renderers) {
    if (!renderer) {
      // The entry stays in the list, so the error is logged again at each call.
      Log::Error("model render array element is null Model - {0}", Owner().Name());
    } else if (!filter || filter(*renderer)) {
      living.push_back(renderer.Get());
    }
  }
  return living;
}

void RenderController::ApplyMaterials(std::span<Material* const> materials) {
  for (Visual* visual : Living()) {
    // The number of slots is set before they are filled: three materials give the slots 0 to 2.
    visual->SetMaterialCount(static_cast<int>(materials.size()));
    for (int slot = 0; Material * material : materials) visual->SetSharedMaterial(material, slot++);
  }
}

void RenderController::ApplyMaterialNameFiltered(Material* material, const Filter& filter) {
  for (Visual* visual : Living(filter)) visual->SetSharedMaterial(material);
}

void RenderController::SetTexture(std::string_view chanelName, Texture* texture, const Filter& filter) {
  for (Visual* visual : Living(filter)) {
    if (visual->SharedMaterial()) {
      visual->OwnMaterial().SetTexture(chanelName, texture);
    } else {
      Log::Error("[RenderController] The material of {0} is missing", visual->Owner().Name());
    }
  }
}

RenderController::MaterialGroups RenderController::GetMaterialInstances() {
  for (Visual* visual : Living()) {
    // Called only for its effect: the visual gets its own copy of the material, which is then
    // collected below.
    if (visual->SharedMaterial()) visual->OwnMaterial();
  }
  return GetSharedMaterialInstances();
}

RenderController::MaterialGroups RenderController::GetSharedMaterialInstances() const {
  MaterialGroups groups;
  for (const Ref<Visual>& visual : _renderers) {
    Material* const material = visual ? visual->SharedMaterial() : nullptr;
    // Visuals that share a material add it once each, so a group can contain duplicates.
    if (material) groups[material->Shader()].push_back(material);
  }
  return groups;
}

ENGINE_DESCRIBE(RenderController) {
  is.Fields<&RenderController::_renderers>();
}

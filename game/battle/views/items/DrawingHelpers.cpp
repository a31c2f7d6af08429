/*
 * Applies materials to models and switches their visibility, with or without levels of detail. The
 * helpers for detail levels all work on one flat list of visuals, so a change reaches the levels
 * that are not on screen too. The material components load asynchronously and hand the result to a
 * RenderController, which they look at only when the material arrives.
 */
#include "game/battle/views/items/DrawingHelpers.h"

#include "engine/base/Log.h"
#include "game/assets/AssetManager.h"

using namespace engine;

namespace {

// Empty references are skipped. A visual listed in two levels appears twice, so ChangeMaterials
// calls `change` twice for it; a relative change, such as halving a value, would then apply twice.
std::vector<Visual*> VisualsOf(const LodGroup& group) {
  std::vector<Visual*> visuals;
  for (const LodGroup::Level& level : group.levels) {
    for (const Ref<Visual>& visual : level.visuals) {
      if (visual) visuals.push_back(visual.Get());
    }
  }
  return visuals;
}

}  // namespace

void LODGroupHelper::SetMaterial(const LodGroup& group, Material* material, int materialIndex) {
  for (Visual* const visual : VisualsOf(group)) visual->SetSharedMaterial(material, materialIndex);
}

void LODGroupHelper::ChangeMaterials(const LodGroup& group, int materialIndex,
                                     const std::function<void(Material&)>& change) {
  for (Visual* const visual : VisualsOf(group)) change(visual->OwnMaterial(materialIndex));
}

Material* LODGroupHelper::GetMaterial(const LodGroup& group, int materialIndex) {
  const std::vector<Visual*> visuals = VisualsOf(group);
  return visuals.empty() ? nullptr : &visuals.front()->OwnMaterial(materialIndex);
}

void LODGroupInfo::SetForceMode(bool isForced) const {
  // Level 0 is the finest, and -1 ends the forcing. ForceMode tests for 0, so it reads false again
  // after that.
  if (_lg) _lg->forcedLevel = isForced ? 0 : -1;
}

void LODGroupInfo::GroupState(bool visible) const {
  // With a detail group only the visuals are switched and the root object stays active. Without
  // one the whole root object is switched, including what else hangs on it.
  if (_lg) {
    for (Visual* const visual : VisualsOf(*_lg)) visual->SetEnabled(visible);
  } else if (_root) {
    _root->SetActive(visible);
  }
}

void RenderVisibleGroup::OnFrame() {
  // Writing only on a change leaves alone what other code does to the visuals in between. OnStart
  // records the starting value, so that value by itself switches nothing.
  if (isVisible == _previousState) return;
  _previousState = isVisible;
  for (const Ref<Visual>& visual : renderers) {
    if (visual) visual->SetEnabled(isVisible);
  }
}

void ModelMaterialController::Initialize(std::string modelSystemName, std::string relatedPath) {
  _systemName = std::move(modelSystemName);
  _relatedPath = std::move(relatedPath);
}

// Needs Initialize first, since an empty name or path only logs an error. The two strings are
// joined as they are: "Accessories/Materials/" and "Cap" load "Accessories/Materials/Cap".
void ModelMaterialController::LoadAndApplyDefaultMaterial() {
  if (_systemName.empty()) {
    Log::Error("Error loading material. \n Model system name is not initialized. Call initialize first");
  } else if (_relatedPath.empty()) {
    Log::Error(
        "Error loading material \n Model related path is not initialized. Call initialize first \n Path format "
        "example <Accessories/Materials/>");
  } else {
    // Drops a load still under way, so that an older material cannot arrive last and win.
    _request.Cancel();
    _request = Resources::LoadAsync<Material>(
        _relatedPath + _systemName, {this, [this](Material* material) { OnDefaultMaterialLoadingDone(material); }});
  }
}

void ModelMaterialController::OnDefaultMaterialLoadingDone(Material* material) {
  if (!renderController) {
    Log::Error("{0} [OnDefaultMaterialLoadingDone] renderController is null \n check prefab", Owner().Name());
  } else if (!material) {
    Log::Error("material for accessory with name {0} not found by path {1}", _systemName, _relatedPath);
  } else {
    renderController->ApplyMaterial(material);
  }
}

void ShieldTextureController::OnStart() {
  const IAssetLoader* const loader = AssetManager::Instance().GetLoader(AssetGroupType::KillstreakMaterial);
  // Without a loader the shield simply keeps the material it has.
  if (!loader) return;
  const auto apply = [this](Material* material) {
    if (renderController) renderController->ApplyMaterial(material);
  };
  _request = loader->LoadAsync<Material>("Shield", {this, apply});
}

ENGINE_DESCRIBE(RenderVisibleGroup) {
  is.Fields<&RenderVisibleGroup::isVisible, &RenderVisibleGroup::renderers>();
}
ENGINE_DESCRIBE(ModelMaterialController) {
  is.Fields<&ModelMaterialController::renderController>();
}
ENGINE_DESCRIBE(ShieldTextureController) {
  is.Fields<&ShieldTextureController::renderController>();
}

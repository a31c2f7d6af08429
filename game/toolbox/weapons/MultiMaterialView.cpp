/*
 * Loads a material set by path and hands its materials to render controllers, one controller for
 * each group of visuals. The path, apply type and controllers are set first; OnStart then requests
 * a MultiMaterialAsset, and OnLoaded either distributes it or requests a single Material from the
 * same path. Both requests keep their handle in _loadCancelToken, which OnDestroy cancels.
 * ApplyMaterials can also be called directly with an asset, without any loading.
 */
#include "game/toolbox/weapons/MultiMaterialView.h"

#include "game/assets/AssetManager.h"

using namespace engine;

ENGINE_DESCRIBE(MultiMaterialAsset) {
  is.Fields<&MultiMaterialAsset::materials>();
}

ENGINE_DESCRIBE(MultiMaterialView) {
  using V = MultiMaterialView;
  is.Fields<&V::_applyType, &V::_renderControllers, &V::_systemName, &V::_folder>();
}

void MultiMaterialView::SetSystemName(std::string systemName, std::string folder) {
  _systemName = std::move(systemName);
  _folder = std::move(folder);
}

void MultiMaterialView::SetFields(MultiMaterialApplyType applyType, Controllers controllers) {
  _applyType = applyType;
  SetRenderControllers(std::move(controllers));
}

void MultiMaterialView::OnStart() {
  const IAssetLoader* const loader = AssetManager::Instance().GetLoader(AssetGroupType::WearMaterial);
  if (!loader) return;
  // The two parts are joined without a separator: "Wear/" and "jacket" give "Wear/jacket".
  _loadCancelToken = loader->LoadAsync<MultiMaterialAsset>(_folder + _systemName, {this, &MultiMaterialView::OnLoaded});
}

// Applies the materials of the asset. If it does not exist, loads the material with the same path, for all visuals.
void MultiMaterialView::OnLoaded(MultiMaterialAsset* asset) {
  if (asset) return ApplyMaterials(*asset, _applyType);
  // The new handle replaces that of the finished request, so OnDestroy cancels the load that is
  // still pending.
  _loadCancelToken = AssetManager::Instance()
                         .GetLoader(AssetGroupType::WearMaterial)
                         ->LoadAsync<Material>(_folder + _systemName, {this, &MultiMaterialView::OnSingleLoaded});
}

void MultiMaterialView::OnSingleLoaded(Material* material) {
  for (const Ref<RenderController>& controller : _renderControllers) {
    // If this load finds nothing either, `material` is null and the visuals stay as they are.
    if (controller && material) controller->ApplyMaterial(material);
  }
}

void MultiMaterialView::ApplyMaterials(const MultiMaterialAsset& asset, MultiMaterialApplyType applyType) {
  switch (applyType) {
    case MultiMaterialApplyType::ByIndex:
      return ApplyByIndex(asset);
    case MultiMaterialApplyType::ByName:
      return ApplyByName(asset);
    case MultiMaterialApplyType::Single:
      return ApplySingle(asset);
  }
}

void MultiMaterialView::ApplyByIndex(const MultiMaterialAsset& asset) {
  // The shorter list sets the end: with 3 controllers and 2 materials, the third controller keeps
  // what it has.
  for (int i = 0; i < std::min(Count(), asset.Count()); ++i) {
    if (_renderControllers[i]) _renderControllers[i]->ApplyMaterial(asset.materials[i].Get());
  }
}

void MultiMaterialView::ApplyByName(const MultiMaterialAsset& asset) {
  for (const Ref<Material>& material : asset.materials) {
    // Only the first controller whose object has the material's name gets it; a second one with
    // the same name is left alone. Null entries on either side never match.
    const auto named = std::ranges::find_if(_renderControllers, [&](const Ref<RenderController>& controller) {
      return controller && material && controller->Owner().Name() == material->Name();
    });
    if (named != _renderControllers.end()) (*named)->ApplyMaterial(material.Get());
  }
}

// Gives the whole list, in the order of the asset, to the first controller. The other controllers
// are not touched.
void MultiMaterialView::ApplySingle(const MultiMaterialAsset& asset) {
  if (_renderControllers.empty() || !_renderControllers.front()) return;
  std::vector<Material*> materials;
  for (const Ref<Material>& material : asset.materials) materials.push_back(material.Get());
  _renderControllers.front()->ApplyMaterials(materials);
}

const std::string& MultiMaterialView::GetName(int index) const {
  return _renderControllers.at(index)->Owner().Name();
}

// The first visual stands for the whole group; materials of the others are not looked at.
std::string MultiMaterialView::GetMaterialName(int index) const {
  const RenderController::Renderers& visuals = _renderControllers.at(index)->All();
  const Material* const material = visuals.empty() || !visuals.front() ? nullptr : visuals.front()->SharedMaterial();
  return material ? material->Name() : "";
}

void MultiMaterialView::SyncNames() {
  // Overwrites the names that ApplyByName compares, so it has to run before the asset is applied.
  for (int i = 0; i < Count(); ++i) _renderControllers[i]->Owner().SetName(GetMaterialName(i));
}

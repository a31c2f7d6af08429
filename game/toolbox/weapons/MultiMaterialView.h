#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/storage/Resources.h"
#include "game/assets/RenderController.h"

// The materials of a wear that has several.
struct MultiMaterialAsset : engine::Asset {
  std::vector<engine::Ref<engine::Material>> materials;
  int Count() const { return static_cast<int>(materials.size()); }
  static void Describe(engine::ClassBuilder<MultiMaterialAsset>& is);
};

// For an asset that keeps materials by the names of their groups.
using MaterialGroupSerializableDictionary = std::map<std::string, std::vector<engine::Ref<engine::Material>>>;

// Which group of visuals gets which material: the one at its place, the one of its object's name, or the first all.
ENGINE_ENUM(MultiMaterialApplyType, int32_t, ByIndex, ByName, Single);

// Fetches the materials of a wear, hair or accessory when it starts, once. Where there are none, it keeps its own.
class MultiMaterialView : public engine::Component {
 public:
  using Controllers = std::vector<engine::Ref<RenderController>>;

  // Before it starts. The folder ends in "/".
  void SetSystemName(std::string systemName, std::string folder);
  void SetRenderControllers(Controllers controllers) { _renderControllers = std::move(controllers); }
  void SetFields(MultiMaterialApplyType applyType, Controllers controllers);
  void ApplyMaterials(const MultiMaterialAsset& asset, MultiMaterialApplyType applyType);

  int Count() const { return static_cast<int>(_renderControllers.size()); }
  const std::string& GetName(int index) const;
  std::string GetMaterialName(int index) const;  // empty where it has none
  void SyncNames();                              // calls each group as its material, for ByName

  void OnStart() override;
  void OnDestroy() override { _loadCancelToken.Cancel(); }
  static void Describe(engine::ClassBuilder<MultiMaterialView>& is);

 private:
  void OnLoaded(MultiMaterialAsset* asset);
  void OnSingleLoaded(engine::Material* material);
  void ApplyByIndex(const MultiMaterialAsset& asset);
  void ApplyByName(const MultiMaterialAsset& asset);
  void ApplySingle(const MultiMaterialAsset& asset);

  MultiMaterialApplyType _applyType = MultiMaterialApplyType::ByIndex;
  Controllers _renderControllers;
  std::string _systemName, _folder;
  engine::LoadHandle _loadCancelToken;
};

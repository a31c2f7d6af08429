#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/storage/Resources.h"
#include "game/assets/RenderController.h"

// The materials of a wear that has more than one.
struct MultiMaterialAsset : engine::Asset {
  std::vector<engine::Ref<engine::Material>> materials;
  int Count() const { return static_cast<int>(materials.size()); }
  static void Describe(engine::ClassBuilder<MultiMaterialAsset>& is);
};

// For assets that store materials by the names of their groups.
using MaterialGroupSerializableDictionary = std::map<std::string, std::vector<engine::Ref<engine::Material>>>;

// How materials are assigned to groups of visuals: by index, by the name of the group's object, or the first material
// to all groups.
ENGINE_ENUM(MultiMaterialApplyType, int32_t, ByIndex, ByName, Single);

// Loads the materials of a wear, hair or accessory once, when it starts. If there are none, the existing materials are
// kept.
class MultiMaterialView : public engine::Component {
 public:
  using Controllers = std::vector<engine::Ref<RenderController>>;

  // Must be called before the component starts. `folder` ends in "/".
  void SetSystemName(std::string systemName, std::string folder);
  void SetRenderControllers(Controllers controllers) { _renderControllers = std::move(controllers); }
  void SetFields(MultiMaterialApplyType applyType, Controllers controllers);
  void ApplyMaterials(const MultiMaterialAsset& asset, MultiMaterialApplyType applyType);

  int Count() const { return static_cast<int>(_renderControllers.size()); }
  const std::string& GetName(int index) const;
  std::string GetMaterialName(int index) const;  // empty if there is none
  void SyncNames();  // renames the object of each group after its material; needed for MultiMaterialApplyType::ByName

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

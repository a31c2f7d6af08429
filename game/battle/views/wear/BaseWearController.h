#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/storage/Resources.h"
#include "game/battle/views/wear/SkinLoadingInfo.h"
#include "game/battle/views/wear/WearSlotsControler.h"
#include "game/core/types/LayersHelper.h"

// Whether accessories of this type are worn on the back, whichever slot they use.
constexpr bool HangsOnBack(CCWearType type) {
  return type == CCWearType::Backpacks || type == CCWearType::Others;
}

// The meshes and paints of an accessory without a model of its own: a pair of gloves.
struct WearPrefabAdapter {
  engine::Ref<MeshSetAsset> WearMeshSet;
  engine::Ref<PaintsAsset> WearMaterial;

  bool IsReady() const { return WearMeshSet && WearMaterial; }
  bool IsCorrectAssets() const { return WearMeshSet->Name() == WearMaterial->Name(); }
};

// An accessory of a fighter. It has neither a model nor an adapter until it is loaded.
struct AccessoryWearInfo {
  std::string systemName;
  CCWearType wearType = CCWearType::None;
  engine::Ref<BaseAccessoryModel> model;
  std::optional<WearPrefabAdapter> adapter;

  bool IsLoaded() const { return model || adapter; }
};

// Loads the skin and the accessories of a fighter whose whole body is visible, and passes them to the slots on its
// object when they are ready. If something cannot be loaded, the fighter's appearance does not change.
class BaseWearController : public engine::Component {
 public:
  // Layer of the accessories. If empty, they keep the layers of their templates.
  std::optional<int> WorkingLayer = LayersHelper::WEAPON_CAMERA;
  bool EnableSlotOnLoadingDone = false;
  bool IsVisible = false;  // whether attached accessories are visible
  // False while a killstreak has replaced the fighter's appearance.
  bool IsAllowApplyMeshAndMaterial = true;
  engine::Vec3 headSlotItemPosOffset;

  ThirdLookWearSlotsControler& Slots() const { return *GetComponent<ThirdLookWearSlotsControler>(); }
  void SetSkinSlot(BattleTeam team);  // shows this team's skin and hides the other team's

  // --- The skin for each team. Call SetDefaults first.
  void SetDefaults();
  void SetDefault(SkinWearType type);
  void SetLoadingSkinNameByType(const std::string& name, BattleTeam team);
  void SetSkinWear(const std::string& wearSystemName, CCWearType type);  // ignored if `type` is not a skin
  SkinLoadingInfo GetInitedSkin(BattleTeam team) const;                  // empty if `team` is not one of the two teams
  SkinLoadingInfo currentSkinInfo;                                       // the skin that was requested last

  // --- Wearing the skin
  void ApplyWearByTeam(BattleTeam team);  // cancels what an earlier call is still loading
  void ApplyDefaultSkin();                // applies the last loaded skin again
  void ApplyDefaultAccessories();         // shows the skin's own accessories again after another one was removed
  void EnableCurrentMesh(SkinWearType type);
  void SetupMeshAsSkin(const SkinAsset& skin);
  // Returns false while IsAllowApplyMeshAndMaterial is false.
  bool ApplyMaterial(SkinWearType type, PaintsAsset* material);
  void ApplyMesh(SkinWearType type, MeshSetAsset* meshSet);

  // --- Accessories. Hats, masks, backpacks and gloves are loaded; others are only listed.
  void AddAccessory(const std::string& systemName, CCWearType type);
  void CleanAccessories();
  void CleanAccessory(CCWearType type);
  void ApplyCurrentAccessories();
  void HideAccessories();
  // Removes the skin's own head accessory.
  void DetachHair();
  bool IsAccessoryAdded(CCWearType type, const std::string& systemName) const;
  bool IsAccessoryWithNameAlreadyApplied(CCWearType type, const std::string& name) const;
  // The first accessory whose class is exactly `T` and for which `filter` returns true. Null if there is none.
  template <class T>
  T* GetAccessoryModel(const std::function<bool(const BaseAccessoryModel&)>& filter) const {
    for (const AccessoryWearInfo& accessory : _accessories) {
      BaseAccessoryModel* const model = accessory.model.Get();
      if (model && typeid(*model) == typeid(T) && filter(*model)) return static_cast<T*>(model);
    }
    return nullptr;
  }
  engine::Event<const AccessoryWearInfo&> OnAddAccessory;  // the accessory has been loaded

  static void Describe(engine::ClassBuilder<BaseWearController>& is);

 protected:
  // The first folder in the paths of the skin's and the accessories' assets.
  virtual std::string_view Look() const { return "thirdlook"; }

 private:
  std::string GetSkinTargetFolderPath(const std::string& name) const;
  std::string GetWearPrefabFilePath(const std::string& name, CCWearType type) const;
  AccessoryWearInfo* AccessoryIn(SkinWearType slot);

  void OnLoadSkinWearMaterial(SkinMaterialAsset* materials);
  void OnLoadSkinWearMesh(SkinAsset* skin);
  void EnableLoadedSlot(SkinWearType slot);
  void SetupAsPrefab(SkinWearType slot, const engine::SceneObject& prefab);
  void DestroySkinPart(SkinWearType slot);
  bool AreAccessoriesShown() const;
  void ShowSkinParts(bool areShown);
  BaseAccessoryModel* Instantiate(const engine::SceneObject& prefab) const;
  void InstantiateWearAndApply(engine::SceneObject* prefab);
  void OnLoadGlovesMesh(SkinAsset* gloves);
  void OnLoadGlovesMaterial(SkinMaterialAsset* gloves);
  // Returns the accessory in this slot, and adds an adapter to it if it has none. Null if the slot is empty.
  AccessoryWearInfo* AdaptedIn(SkinWearType slot);
  void Apply(const AccessoryWearInfo& accessory);
  static void Destroy(BaseAccessoryModel* model);

  std::vector<SkinLoadingInfo> _skinViewInitMapping;
  engine::Ref<SkinMaterialAsset> _skinMaterialAsset;
  engine::Ref<SkinAsset> skinAsset;
  std::vector<AccessoryWearInfo> _accessories;
  std::vector<engine::Ref<BaseAccessoryModel>> _skinParts;  // accessories that belong to the skin
  engine::LoadHandle _skinMaterialLoad, _skinMeshLoad, _glovesMeshLoad, _glovesMaterialLoad, _hatLoad, _maskLoad,
      _backpackLoad;
};

// The clothes of a fighter in a battle.
class ThirdLookWearController : public BaseWearController {
 public:
  static void Describe(engine::ClassBuilder<ThirdLookWearController>& is);
};

// The clothes of a fighter in the menu or on the podium.
class MenuWearController : public BaseWearController {
 public:
  static void Describe(engine::ClassBuilder<MenuWearController>& is);

 protected:
  std::string_view Look() const override { return "menu"; }
};

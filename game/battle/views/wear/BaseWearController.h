#pragma once

#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/storage/Resources.h"
#include "game/battle/views/wear/SkinLoadingInfo.h"
#include "game/battle/views/wear/WearSlotsControler.h"
#include "game/core/types/LayersHelper.h"

// Packs, whichever slot they take.
constexpr bool HangsOnBack(CCWearType type) {
  return type == CCWearType::Backpacks || type == CCWearType::Others;
}

// An accessory that comes as shapes and paints for a slot, and not as a model: gloves.
struct WearPrefabAdapter {
  engine::Ref<MeshSetAsset> WearMeshSet;
  engine::Ref<PaintsAsset> WearMaterial;

  bool IsReady() const { return WearMeshSet && WearMaterial; }
  bool IsCorrectAssets() const { return WearMeshSet->Name() == WearMaterial->Name(); }
};

// One accessory that a fighter was given. Until it has arrived it has neither a model nor an adapter.
struct AccessoryWearInfo {
  std::string systemName;
  CCWearType wearType = CCWearType::None;
  engine::Ref<BaseAccessoryModel> model;
  std::optional<WearPrefabAdapter> adapter;

  bool IsLoaded() const { return model || adapter; }
};

// Loads the skin and the accessories of a whole fighter, and hands them to the slots of its object as they arrive. What
// fails to load leaves him as he was.
class BaseWearController : public engine::Component {
 public:
  std::optional<int> WorkingLayer = LayersHelper::WEAPON_CAMERA;  // of accessories; none: as their templates have it
  bool EnableSlotOnLoadingDone = false;
  bool IsVisible = false;  // accessories are shown as they are attached
  // Off while a killstreak has given him a look of its own.
  bool IsAllowApplyMeshAndMaterial = true;
  engine::Vec3 headSlotItemPosOffset;

  ThirdLookWearSlotsControler& Slots() const { return *GetComponent<ThirdLookWearSlotsControler>(); }
  void SetSkinSlot(BattleTeam team);  // that team's on, the other's off

  // --- which skin he has in which team. SetDefaults comes first.
  void SetDefaults();
  void SetDefault(SkinWearType type);
  void SetLoadingSkinNameByType(const std::string& name, BattleTeam team);
  void SetSkinWear(const std::string& wearSystemName, CCWearType type);  // what is no skin is passed over
  SkinLoadingInfo GetInitedSkin(BattleTeam team) const;                  // empty for another team
  SkinLoadingInfo currentSkinInfo;                                       // the one last asked for

  // --- wearing it
  void ApplyWearByTeam(BattleTeam team);  // what an earlier call still loads never arrives
  void ApplyDefaultSkin();                // the one that arrived last, again
  void ApplyDefaultAccessories();         // what that skin has of its own, after an accessory was taken off
  void EnableCurrentMesh(SkinWearType type);
  void SetupMeshAsSkin(const SkinAsset& skin);
  bool ApplyMaterial(SkinWearType type, PaintsAsset* material);  // false while that is not allowed
  void ApplyMesh(SkinWearType type, MeshSetAsset* meshSet);

  // --- accessories. Hats, masks, backpacks and gloves are loaded; the others are only listed.
  void AddAccessory(const std::string& systemName, CCWearType type);
  void CleanAccessories();
  void CleanAccessory(CCWearType type);
  void ApplyCurrentAccessories();
  void HideAccessories();
  // Takes off what a skin has brought for the head.
  void DetachHair();
  bool IsAccessoryAdded(CCWearType type, const std::string& systemName) const;
  bool IsAccessoryWithNameAlreadyApplied(CCWearType type, const std::string& name) const;
  // The first of exactly this class that the filter takes, or null.
  template <class T>
  T* GetAccessoryModel(const std::function<bool(const BaseAccessoryModel&)>& filter) const {
    for (const AccessoryWearInfo& accessory : _accessories) {
      BaseAccessoryModel* const model = accessory.model.Get();
      if (model && typeid(*model) == typeid(T) && filter(*model)) return static_cast<T*>(model);
    }
    return nullptr;
  }
  engine::Event<const AccessoryWearInfo&> OnAddAccessory;  // the accessory has arrived

  static void Describe(engine::ClassBuilder<BaseWearController>& is);

 protected:
  // With which the paths of its assets begin.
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
  void ShowSkinParts(bool areShown);
  BaseAccessoryModel* Instantiate(const engine::SceneObject& prefab) const;
  void InstantiateWearAndApply(engine::SceneObject* prefab);
  void OnLoadGlovesMesh(SkinAsset* gloves);
  void OnLoadGlovesMaterial(SkinMaterialAsset* gloves);
  AccessoryWearInfo* AdaptedIn(SkinWearType slot);  // gives it an adapter
  void Apply(const AccessoryWearInfo& accessory);
  static void Destroy(BaseAccessoryModel* model);

  std::vector<SkinLoadingInfo> _skinViewInitMapping;
  engine::Ref<SkinMaterialAsset> _skinMaterialAsset;
  engine::Ref<SkinAsset> skinAsset;
  std::vector<AccessoryWearInfo> _accessories;
  std::vector<engine::Ref<BaseAccessoryModel>> _skinParts;  // the accessories that came with the skin
  engine::LoadHandle _skinMaterialLoad, _skinMeshLoad, _glovesMeshLoad, _glovesMaterialLoad, _hatLoad, _maskLoad,
      _backpackLoad;
};

// In a battle.
class ThirdLookWearController : public BaseWearController {
 public:
  static void Describe(engine::ClassBuilder<ThirdLookWearController>& is);
};

// In the menu and on the podium.
class MenuWearController : public BaseWearController {
 public:
  static void Describe(engine::ClassBuilder<MenuWearController>& is);

 protected:
  std::string_view Look() const override { return "menu"; }
};

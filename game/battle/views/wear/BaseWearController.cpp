/*
 * Dresses a fighter in a team skin and puts separately chosen accessories over it. ApplyWearByTeam
 * and AddAccessory start loads, and the load callbacks pass the results to Slots(). A recorded
 * accessory takes precedence over the skin's own part in the same slot, even while it is still
 * loading. The skin's assets are kept, so that the default look can return without another load.
 * IsAllowApplyMeshAndMaterial blocks meshes and paints, while AreAccessoriesShown decides whether
 * accessory models are visible.
 */
#include "game/battle/views/wear/BaseWearController.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "game/battle/views/wear/WearLoading.h"
#include "game/core/types/TeamUtils.h"
#include "game/core/utils/Utils.h"

using namespace engine;

void BaseWearController::SetSkinSlot(BattleTeam team) {
  Slots().SetActiveSkin(team, Utils::GetOpositeTeam(team));
}

std::string BaseWearController::GetSkinTargetFolderPath(const std::string& name) const {
  return Format("{0}/{1}", Look(), name);
}

std::string BaseWearController::GetWearPrefabFilePath(const std::string& name, CCWearType type) const {
  return Format("{0}/{1}/{2}", Look(), type, name);
}

// Compares slots, not wear types, so types that map to the same slot find each other's record. The
// first match wins. The result points into _accessories, so don't keep it while records are added
// or removed.
AccessoryWearInfo* BaseWearController::AccessoryIn(SkinWearType slot) {
  const auto found = std::ranges::find_if(
      _accessories, [=](const AccessoryWearInfo& each) { return Utils::ToSkinWearType(each.wearType) == slot; });
  return found != _accessories.end() ? &*found : nullptr;
}

// --- The skin for each team

void BaseWearController::SetDefaults() {
  const auto defaults = SkinLoadingInfo::Defaults();
  _skinViewInitMapping.assign(defaults.begin(), defaults.end());
}

void BaseWearController::SetDefault(SkinWearType type) {
  for (const SkinLoadingInfo& skin : SkinLoadingInfo::Defaults()) {
    if (skin.SkinTeam == Utils::GetTeamBySkinWear(type)) SetLoadingSkinNameByType(skin.SkinSystemName, skin.SkinTeam);
  }
}

// Renames existing entries only. A team without an entry is ignored, so the mapping has to be
// filled first, as SetDefaults does.
void BaseWearController::SetLoadingSkinNameByType(const std::string& name, BattleTeam team) {
  for (SkinLoadingInfo& skin : _skinViewInitMapping) {
    if (skin.SkinTeam == team) skin.SkinSystemName = name;
  }
}

void BaseWearController::SetSkinWear(const std::string& wearSystemName, CCWearType type) {
  SetLoadingSkinNameByType(wearSystemName, Utils::GetTeamByWear(type));
}

SkinLoadingInfo BaseWearController::GetInitedSkin(BattleTeam team) const {
  const auto skin = std::ranges::find(_skinViewInitMapping, team, &SkinLoadingInfo::SkinTeam);
  return skin != _skinViewInitMapping.end() ? *skin : SkinLoadingInfo();
}

// --- Wearing the skin

void BaseWearController::ApplyWearByTeam(BattleTeam team) {
  // Both loads are cancelled before the lookup, so a skin requested earlier can't arrive late,
  // even if this team has no entry. In that case currentSkinInfo stays as it was.
  _skinMaterialLoad.Cancel();
  _skinMeshLoad.Cancel();
  const auto skin = std::ranges::find(_skinViewInitMapping, team, &SkinLoadingInfo::SkinTeam);
  if (skin == _skinViewInitMapping.end()) return;
  const std::string path = GetSkinTargetFolderPath(skin->SkinSystemName);
  RestartWearLoad(_skinMaterialLoad, AssetGroupType::SkinMaterial, path, this,
                  &BaseWearController::OnLoadSkinWearMaterial);
  RestartWearLoad(_skinMeshLoad, AssetGroupType::SkinPrefab, path, this, &BaseWearController::OnLoadSkinWearMesh);
  currentSkinInfo = *skin;
}

void BaseWearController::OnLoadSkinWearMaterial(SkinMaterialAsset* materials) {
  if (!IsAllowApplyMeshAndMaterial) return;
  if (!materials) {
    return Log::Error("WearController.OnLoadWearMaterial! loading material for current skin {0} is null",
                      currentSkinInfo);
  }
  _skinMaterialAsset = materials;
  for (const auto& [slot, material] : materials->attachments) {
    // The player's accessory owns this slot, so the skin's paint must not cover it.
    if (AccessoryIn(slot)) continue;
    ApplyMaterial(slot, material.Get());
    EnableLoadedSlot(slot);
  }
}

void BaseWearController::OnLoadSkinWearMesh(SkinAsset* skin) {
  if (!skin) {
    return Log::Error("WearController.OnLoadWearMesh! loading mesh for current skin {0} is null", currentSkinInfo);
  }
  // Stored before SetupMeshAsSkin checks the flag, so ApplyDefaultSkin can use the asset later
  // even if nothing is applied now.
  skinAsset = skin;
  SetupMeshAsSkin(*skin);
}

void BaseWearController::SetupMeshAsSkin(const SkinAsset& skin) {
  if (!IsAllowApplyMeshAndMaterial) return;
  // The list is emptied first, because SetupAsPrefab fills it again with the new skin's parts.
  for (const Ref<BaseAccessoryModel>& part : std::exchange(_skinParts, {})) Destroy(part.Get());
  for (const auto& [slot, meshSet, accessory] : skin.attachments) {
    if (AccessoryIn(slot)) continue;
    accessory ? SetupAsPrefab(slot, *accessory) : ApplyMesh(slot, meshSet.Get());
    EnableLoadedSlot(slot);
  }
}

// Shows a part that has been loaded, unless it belongs to the other team's skin, or the fighter was hidden in the
// meantime.
void BaseWearController::EnableLoadedSlot(SkinWearType slot) {
  // Only skin slots are tied to a team. For other slots the test is false, and they depend on the
  // two flags alone.
  const bool isOtherTeams = Utils::IsSkinWearIsSkin(slot) && Utils::GetTeamBySkinWear(slot) != currentSkinInfo.SkinTeam;
  if (EnableSlotOnLoadingDone && IsVisible && !isOtherTeams) Slots().SetSlotState(slot, true);
}

void BaseWearController::SetupAsPrefab(SkinWearType slot, const SceneObject& prefab) {
  // Prefabs are supported for the back and the mask slot only. Others are ignored here.
  if (AccessoryIn(slot) || (slot != SkinWearType::Backpacks && slot != SkinWearType::Masks)) return;
  DestroySkinPart(slot);
  BaseAccessoryModel* const model = Instantiate(prefab);
  if (!model) return;
  _skinParts.emplace_back(model);
  if (slot == SkinWearType::Backpacks) {
    Slots().AttachBackpack(*model);
  } else {
    // The head slot is cleared first, because SkinSlot::Attach replaces its reference without
    // detaching the former model.
    Slots().OLD_DettachHeadSlot(true);
    Slots().OLD_AttachHeadSlot(*model);
  }
  model->SetVisualState(AreAccessoriesShown());
}

// Destroys the skin's own accessory before another replaces it. Otherwise both would be visible.
void BaseWearController::DestroySkinPart(SkinWearType slot) {
  for (const Ref<BaseAccessoryModel>& part : _skinParts) {
    if (part && Utils::ToSkinWearType(part->WearType()) == slot) Destroy(part.Get());
  }
  // Relies on Destroy acting at once: the references just destroyed are null by now and drop out,
  // together with those that were lost earlier.
  std::erase_if(_skinParts, [](const Ref<BaseAccessoryModel>& part) { return !part; });
}

// Puts the stored skin back on without loading. Either asset may still be absent, and then its
// half is skipped.
void BaseWearController::ApplyDefaultSkin() {
  if (skinAsset) SetupMeshAsSkin(*skinAsset);
  if (!_skinMaterialAsset) return;
  for (const auto& [slot, material] : _skinMaterialAsset->attachments) ApplyMaterial(slot, material.Get());
}

void BaseWearController::ApplyDefaultAccessories() {
  // ApplyWearByTeam changes currentSkinInfo at once, but the assets arrive later. Until then the
  // stored asset can belong to the previous skin, and the name check keeps its parts off the new
  // one.
  if (skinAsset && skinAsset->Name() == currentSkinInfo.SkinSystemName) {
    for (const auto& [slot, meshSet, accessory] : skinAsset->attachments) {
      if (Utils::IsSkinWearIsSkin(slot) || AccessoryIn(slot)) continue;
      accessory ? SetupAsPrefab(slot, *accessory) : ApplyMesh(slot, meshSet.Get());
    }
  }
  if (_skinMaterialAsset && _skinMaterialAsset->Name() == currentSkinInfo.SkinSystemName) {
    for (const auto& [slot, material] : _skinMaterialAsset->attachments) {
      if (!Utils::IsSkinWearIsSkin(slot) && !AccessoryIn(slot)) ApplyMaterial(slot, material.Get());
    }
  }
}

void BaseWearController::EnableCurrentMesh(SkinWearType type) {
  if (!skinAsset) return;
  for (const WearAttachment& part : skinAsset->attachments) {
    if (part.WearSlotType == type) ApplyMesh(type, part.meshSet.Get());
  }
}

bool BaseWearController::ApplyMaterial(SkinWearType type, PaintsAsset* material) {
  if (IsAllowApplyMeshAndMaterial) Slots().ApplyMaterial(type, material);
  return IsAllowApplyMeshAndMaterial;
}

void BaseWearController::ApplyMesh(SkinWearType type, MeshSetAsset* meshSet) {
  if (IsAllowApplyMeshAndMaterial) Slots().ApplyMesh(type, meshSet);
}

// --- Accessories

void BaseWearController::AddAccessory(const std::string& systemName, CCWearType type) {
  using Self = BaseWearController;
  // Recorded before anything loads, so a skin that arrives in the meantime already leaves this
  // slot alone. The skin's own part goes now, not when the new one is ready.
  _accessories.push_back({systemName, type});
  DestroySkinPart(Utils::ToSkinWearType(type));
  const std::string path = GetWearPrefabFilePath(systemName, type);
  if (type == CCWearType::Hats || type == CCWearType::Masks || HangsOnBack(type)) {
    // All types that hang on the back share one handle, as they compete for the same place.
    LoadHandle& load = type == CCWearType::Hats ? _hatLoad : type == CCWearType::Masks ? _maskLoad : _backpackLoad;
    RestartWearLoad(load, AssetGroupType::WearPrefab, path, this, &Self::InstantiateWearAndApply);
  } else if (type == CCWearType::Gloves) {
    RestartWearLoad(_glovesMeshLoad, AssetGroupType::WearPrefab, path, this, &Self::OnLoadGlovesMesh);
    RestartWearLoad(_glovesMaterialLoad, AssetGroupType::WearMaterial, path, this, &Self::OnLoadGlovesMaterial);
  }
}

BaseAccessoryModel* BaseWearController::Instantiate(const SceneObject& prefab) const {
  if (!prefab.GetComponent<BaseAccessoryModel>()) return nullptr;
  SceneObject& instance = SceneObject::Clone(prefab, &Owner());
  // InstantiateWearAndApply finds records by prefab name, and the instance carries the same one.
  instance.SetName(prefab.Name());
  if (WorkingLayer) Utils::SetLayerRecursively(instance, *WorkingLayer);
  return instance.GetComponent<BaseAccessoryModel>();
}

void BaseWearController::InstantiateWearAndApply(SceneObject* prefab) {
  if (!prefab) return;
  const auto accessory = std::ranges::find(_accessories, prefab->Name(), &AccessoryWearInfo::systemName);
  // The record is gone if the accessory was removed while loading, and the late prefab is then
  // dropped. A record that already has a model is not given a second one.
  if (accessory == _accessories.end() || accessory->model) return;
  accessory->model = Instantiate(*prefab);
  if (!accessory->model) return;
  // Starts hidden. Apply shows it once it is in its slot, and only if accessories may be visible.
  accessory->model->SetVisualState(false);
  OnAddAccessory(*accessory);
  ApplyCurrentAccessories();
}

// Adds the meshes to the fighter's gloves. Their paints are loaded separately, and may arrive before or after.
void BaseWearController::OnLoadGlovesMesh(SkinAsset* gloves) {
  if (!gloves || gloves->attachments.empty()) return;
  const WearAttachment& part = gloves->attachments.front();
  if (AccessoryWearInfo* const accessory = AdaptedIn(part.WearSlotType)) {
    accessory->adapter->WearMeshSet = part.meshSet;
    Apply(*accessory);
  }
}

void BaseWearController::OnLoadGlovesMaterial(SkinMaterialAsset* gloves) {
  if (!gloves || gloves->attachments.empty()) return;
  const SkinMaterialAttachment& part = gloves->attachments.front();
  if (AccessoryWearInfo* const accessory = AdaptedIn(part.WearSlotType)) {
    accessory->adapter->WearMaterial = part.material;
    Apply(*accessory);
  }
}

// Whichever half of the gloves arrives first creates the adapter, and the other half finds it
// there. Null means that the accessory was removed meanwhile.
AccessoryWearInfo* BaseWearController::AdaptedIn(SkinWearType slot) {
  AccessoryWearInfo* const accessory = AccessoryIn(slot);
  if (!accessory || accessory->adapter) return accessory;
  accessory->adapter.emplace();
  OnAddAccessory(*accessory);
  // Looked up again, so the pointer is right even if OnAddAccessory changed the list.
  return AccessoryIn(slot);
}

void BaseWearController::ApplyCurrentAccessories() {
  for (const AccessoryWearInfo& accessory : _accessories) Apply(accessory);
  ShowSkinParts(AreAccessoriesShown());
}

// A killstreak's suit or disguise hides the accessories, also those that are loaded while the fighter wears it.
bool BaseWearController::AreAccessoriesShown() const {
  return IsVisible && Slots().Worn() == WearSlotsControler::Costume();
}

void BaseWearController::ShowSkinParts(bool areShown) {
  for (const Ref<BaseAccessoryModel>& part : _skinParts) {
    if (part) part->SetVisualState(areShown);
  }
}

void BaseWearController::Apply(const AccessoryWearInfo& accessory) {
  // With only one half loaded the gloves are not ready, so the first call does nothing and the
  // second applies both.
  if (const auto& adapter = accessory.adapter; adapter && adapter->IsReady() && adapter->IsCorrectAssets()) {
    ApplyMaterial(Utils::ToSkinWearType(accessory.wearType), adapter->WearMaterial.Get());
    ApplyMesh(Utils::ToSkinWearType(accessory.wearType), adapter->WearMeshSet.Get());
  }
  BaseAccessoryModel* const model = accessory.model.Get();
  if (!model) return;
  if (HangsOnBack(accessory.wearType)) {
    Slots().AttachBackpack(*model);
  } else {
    accessory.wearType == CCWearType::Hats ? Slots().AttachHat(*model) : Slots().OLD_AttachHeadSlot(*model);
    // Must follow attaching, because BaseAccessoryModel::OnAttach sets the local position to zero.
    model->Owner().SetLocalPosition(headSlotItemPosOffset);
  }
  // Only shows the model. Hiding is left to HideAccessories, which keeps the records so that
  // ApplyCurrentAccessories can bring the models back.
  if (AreAccessoriesShown()) model->SetVisualState(true);
}

void BaseWearController::HideAccessories() {
  for (const AccessoryWearInfo& accessory : _accessories) {
    if (accessory.model) accessory.model->SetVisualState(false);
  }
  ShowSkinParts(false);
}

void BaseWearController::CleanAccessories() {
  // The list has to be empty before DetachHair, which does nothing while a mask is recorded. Loads
  // still running find no record and have no effect.
  for (const AccessoryWearInfo& accessory : std::exchange(_accessories, {})) Destroy(accessory.model.Get());
  DetachHair();
  Slots().DetachHat();
}

void BaseWearController::CleanAccessory(CCWearType type) {
  for (const AccessoryWearInfo& accessory : _accessories) {
    if (accessory.wearType == type) Destroy(accessory.model.Get());
  }
  // Erased before DetachHair for the same reason. The exact type is compared here, so another type
  // in the same slot stays.
  std::erase_if(_accessories, [=](const AccessoryWearInfo& accessory) { return accessory.wearType == type; });
  if (type == CCWearType::Masks) DetachHair();
  if (type == CCWearType::Hats) Slots().DetachHat();
}

void BaseWearController::Destroy(BaseAccessoryModel* model) {
  if (!model) return;
  // OnDetach first collects a flown-off part and the bones that hang on the body. They are then
  // destroyed with the model instead of staying behind.
  model->OnDetach();
  SceneObject::DestroyNow(&model->Owner());
}

void BaseWearController::DetachHair() {
  if (!AccessoryIn(SkinWearType::Masks)) Slots().OLD_DettachHeadSlot(true);
}

bool BaseWearController::IsAccessoryAdded(CCWearType type, const std::string& systemName) const {
  return std::ranges::any_of(_accessories, [&](const AccessoryWearInfo& each) {
    return each.wearType == type && each.systemName == systemName;
  });
}

// Stricter than IsAccessoryAdded: between AddAccessory and the end of loading, that one is already
// true and this one still false.
bool BaseWearController::IsAccessoryWithNameAlreadyApplied(CCWearType type, const std::string& name) const {
  return std::ranges::any_of(_accessories, [&](const AccessoryWearInfo& each) {
    return each.wearType == type && each.systemName == name && each.IsLoaded();
  });
}

ENGINE_DESCRIBE(BaseWearController) {
  using Self = BaseWearController;
  is.Fields<&Self::WorkingLayer, &Self::EnableSlotOnLoadingDone, &Self::IsVisible, &Self::headSlotItemPosOffset>();
}
ENGINE_DESCRIBE(ThirdLookWearController) {
  is.Base<BaseWearController>();
}
ENGINE_DESCRIBE(MenuWearController) {
  is.Base<BaseWearController>();
}

/*
 * Dresses the first-person arms in the skin and gloves of the player's kit. Init collects the
 * holders of the arms and picks a skin name for each side; RefreshView then requests the meshes
 * and the paints of one skin as separate loads. The callbacks keep the loaded skin assets and pass
 * them to the arms, so a later refresh can apply them again without loading. Gloves are loaded on
 * their own and are not stored.
 */
#include "game/battle/views/wear/FirstLookPlayerAppearance.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "game/battle/views/wear/WearLoading.h"
#include "game/battle/views/wear/WearMakers.h"
#include "game/battle/views/wear/WearSlotsControler.h"
#include "game/core/types/TeamUtils.h"
#include "game/profile/items/Wear.h"

using namespace engine;

void FirstLookPlayerAppearance::Init(const battle::KitWearsDC* wearsDC,
                                     std::initializer_list<IFirstLookSkinManager*> holders) {
  _skinControllers.assign(holders.begin(), holders.end());
  for (IFirstLookSkinManager* holder : Owner().GetComponents<IFirstLookSkinManager>()) {
    _skinControllers.emplace_back(holder);
  }
  InitWear(wearsDC);
}

// Starts from the default skins, so a null kit or an unknown wear ID leaves the default in place.
// If several items match the same side, the last one wins.
void FirstLookPlayerAppearance::InitWear(const battle::KitWearsDC* wearsDC) {
  _skinViewInitMapping = SkinLoadingInfo::Defaults();
  customGlovesName.clear();
  if (!wearsDC) return;
  for (const auto& [slot, record] : *wearsDC) {
    const Wear* const wear = FindCatalogueWear(record.WearID);
    if (!wear) {
      Log::Error("[FirstLookPlayerAppearance.InitWear] Can't find in shop wear with ID '{0}'!", record.WearID);
      continue;
    }
    if (wear->WearType == CCWearType::Gloves) customGlovesName = wear->SystemName;
    for (SkinLoadingInfo& skin : _skinViewInitMapping) {
      if (skin.SkinTeam == Utils::GetTeamByWear(wear->WearType)) skin.SkinSystemName = wear->SystemName;
    }
  }
  for (const SkinLoadingInfo& skin : _skinViewInitMapping) {
    // Only Terror gets side paints here. RefreshView asks for friendly colours, and
    // SidePaints(Terror, false) gives BlueSide while SidePaints(Swat, false) gives nothing.
    // Passing Swat would make PrepareFighterModel load RedSide, which these arms do not use.
    const BattleTeam painted = skin.SkinTeam == BattleTeam::Terror ? skin.SkinTeam : BattleTeam::None;
    PrepareFighterModel("Arms/" + skin.SkinSystemName, customGlovesName, painted);
  }
}

// Asks the holders again at each call, because the arms they report can change when the player
// receives an item.
std::vector<WearSlotsControler*> FirstLookPlayerAppearance::Arms() const {
  std::vector<WearSlotsControler*> arms;
  for (const Ref<IFirstLookSkinManager>& holder : _skinControllers) {
    if (holder) holder->AddWearSlots(arms);
  }
  std::erase(arms, nullptr);
  return arms;
}

void FirstLookPlayerAppearance::RefreshView(BattleTeam team) {
  using Self = FirstLookPlayerAppearance;
  _sidePaints = SidePaints(team, false);
  _suitPaints = SuitPaints(team, false);
  const auto mapped =
      std::ranges::find(_skinViewInitMapping, SkinLoadingInfo::SkinTeamOf(team), &SkinLoadingInfo::SkinTeam);
  const SkinLoadingInfo& skin = mapped != _skinViewInitMapping.end() ? *mapped : _skinViewInitMapping.front();
  // currentSkinInfo is the requested skin, which may still be loading. Gloves are left out of this
  // refresh because LoadGloves runs below in either case.
  if (skin == currentSkinInfo) {
    RefreshViewManagers(false);
  } else {
    currentSkinInfo = skin;
    const std::string path = "firstlook/" + skin.SkinSystemName;
    RestartWearLoad(_skinMaterialLoad, AssetGroupType::SkinMaterial, path, this, &Self::OnLoadSkinMaterial);
    RestartWearLoad(_skinMeshLoad, AssetGroupType::SkinPrefab, path, this, &Self::OnLoadSkinMesh);
  }
  SetActiveSkin(skin.SkinTeam, Utils::GetOpositeTeam(skin.SkinTeam));
  LoadGloves();
}

void FirstLookPlayerAppearance::RefreshViewManagers(bool useAccessories) {
  // Before the first load ends both assets are null, and these two calls do nothing.
  ApplySkinData(_currentSkinData.Get());
  ApplySkinMaterialData(_currentMaterialData.Get(), !customGlovesName.empty());
  if (useAccessories) LoadGloves();
}

void FirstLookPlayerAppearance::SetActiveSkin(BattleTeam enableSkinTeam, BattleTeam disableSkinTeam) {
  if (Configuration::IsSingleSkinSlot) {
    enableSkinTeam = BattleTeam::Swat;
    disableSkinTeam = BattleTeam::Terror;
  }
  for (WearSlotsControler* arms : Arms()) arms->SetActiveSkin(enableSkinTeam, disableSkinTeam);
}

void FirstLookPlayerAppearance::LoadGloves() {
  using Self = FirstLookPlayerAppearance;
  if (customGlovesName.empty()) return;
  const std::string path = "firstlook/Gloves/" + customGlovesName;
  RestartWearLoad(_glovesMaterialLoad, AssetGroupType::WearMaterial, path, this, &Self::OnLoadGlovesMaterial);
  // The meshes of the gloves go straight to ApplySkinData, not through OnLoadSkinMesh, which would
  // store them as the current skin.
  RestartWearLoad(_glovesMeshLoad, AssetGroupType::WearPrefab, path, this, &Self::ApplySkinData);
}

void FirstLookPlayerAppearance::OnLoadSkinMaterial(SkinMaterialAsset* materials) {
  // A failed load gives null: the last loaded materials stay stored and the arms keep their look.
  if (materials) _currentMaterialData = materials;
  ApplySkinMaterialData(materials, !customGlovesName.empty());
}

void FirstLookPlayerAppearance::OnLoadSkinMesh(SkinAsset* skin) {
  if (skin) _currentSkinData = skin;
  ApplySkinData(skin);
}

void FirstLookPlayerAppearance::OnLoadGlovesMaterial(SkinMaterialAsset* gloves) {
  // These are the gloves of the kit, so their slot must not be skipped.
  ApplySkinMaterialData(gloves, false);
}

// Applies the skin's materials to all arms. With `keepsGloves`, the skin's own gloves are left out, so that they do not
// replace those of the kit, whichever is loaded first.
void FirstLookPlayerAppearance::ApplySkinMaterialData(const SkinMaterialAsset* materials, bool keepsGloves) {
  if (!materials) return;
  for (WearSlotsControler* arms : Arms()) {
    arms->sidePaints = _sidePaints;
    arms->suitPaints = _suitPaints;
    for (const auto& [slot, material] : materials->attachments) {
      if (!keepsGloves || slot != SkinWearType::Gloves) arms->ApplyMaterial(slot, material.Get());
    }
  }
}

void FirstLookPlayerAppearance::ApplySkinData(SkinAsset* skin) {
  if (!skin) return;
  for (WearSlotsControler* arms : Arms()) {
    for (const WearAttachment& part : skin->attachments) arms->ApplyMesh(part.WearSlotType, part.meshSet.Get());
  }
}

ENGINE_DESCRIBE(FirstLookPlayerAppearance) {}

#pragma once

#include <initializer_list>

#include "engine/storage/Resources.h"
#include "game/battle/contracts/IFirstLookSkinManager.h"
#include "game/battle/views/wear/SkinAssets.h"
#include "game/battle/views/wear/SkinLoadingInfo.h"
#include "game/net/battle/state/KitRecords.h"

// Applies the team's skin and the player's gloves to the first-person arms of all items that the local player holds.
class FirstLookPlayerAppearance : public engine::Component {
 public:
  // `holders` have the first-person arms that are dressed. They must derive from engine::Object, and may be null.
  // Components of this object that implement IFirstLookSkinManager are added automatically.
  void Init(const battle::KitWearsDC* wearsDC, std::initializer_list<IFirstLookSkinManager*> holders);

  // Call it at each spawn. Loads the team's skin, unless it is already the current one. The local player's own side is
  // always shown in its friendly colours.
  void RefreshView(BattleTeam team);
  // Call it when the player has received another item. Applies the loaded skin to all arms.
  void RefreshViewManagers(bool useAccessories);
  void SetActiveSkin(BattleTeam enableSkinTeam, BattleTeam disableSkinTeam);

  SkinLoadingInfo currentSkinInfo;  // the skin that was requested last

  static void Describe(engine::ClassBuilder<FirstLookPlayerAppearance>& is);

 private:
  void InitWear(const battle::KitWearsDC* wearsDC);
  std::vector<WearSlotsControler*> Arms() const;
  void LoadGloves();
  void OnLoadSkinMaterial(SkinMaterialAsset* materials);
  void OnLoadSkinMesh(SkinAsset* skin);
  void OnLoadGlovesMaterial(SkinMaterialAsset* gloves);
  void ApplySkinMaterialData(const SkinMaterialAsset* materials, bool keepsGloves);
  void ApplySkinData(SkinAsset* skin);

  std::array<SkinLoadingInfo, 2> _skinViewInitMapping = SkinLoadingInfo::Defaults();
  std::vector<engine::Ref<IFirstLookSkinManager>> _skinControllers;
  engine::Ref<SkinAsset> _currentSkinData;
  engine::Ref<SkinMaterialAsset> _currentMaterialData;
  std::string customGlovesName;  // empty: the skin's own gloves
  std::string _sidePaints, _suitPaints;
  engine::LoadHandle _skinMaterialLoad, _skinMeshLoad, _glovesMaterialLoad, _glovesMeshLoad;
};

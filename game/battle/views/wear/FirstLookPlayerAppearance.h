#pragma once

#include <initializer_list>

#include "engine/storage/Resources.h"
#include "game/battle/contracts/IFirstLookSkinManager.h"
#include "game/battle/views/wear/SkinAssets.h"
#include "game/battle/views/wear/SkinLoadingInfo.h"
#include "game/net/battle/state/KitRecords.h"

// Dresses the arms of everything that the local player holds in the skin of his team, and in his gloves.
class FirstLookPlayerAppearance : public engine::Component {
 public:
  // The holders are engine::Objects; null ones are passed over, and those among its object's components are added.
  void Init(const battle::KitWearsDC* wearsDC, std::initializer_list<IFirstLookSkinManager*> holders);

  // At a spawn: loads the team's skin, unless it is the one that he has. He sees himself in the colours of his side.
  void RefreshView(BattleTeam team);
  // When he has got another item: dresses all in what has arrived.
  void RefreshViewManagers(bool useAccessories);
  void SetActiveSkin(BattleTeam enableSkinTeam, BattleTeam disableSkinTeam);

  SkinLoadingInfo currentSkinInfo;  // the one last asked for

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
  std::string customGlovesName;  // empty: those of the skin
  std::string _sidePaints;
  engine::LoadHandle _skinMaterialLoad, _skinMeshLoad, _glovesMaterialLoad, _glovesMeshLoad;
};

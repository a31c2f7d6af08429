#pragma once

#include <map>
#include <string_view>

#include "game/animation/flow/data/RecoilData.h"
#include "game/core/singletons/Singleton.h"
#include "game/core/types/WeaponType.h"

struct WeaponCameraSettingsAsset : engine::Asset {
  float environmentCameraFov = 1;  // magnification while aiming, unless the weapon has its own
  static void Describe(engine::ClassBuilder<WeaponCameraSettingsAsset>& is);
};

// The recoil of weapon models, and how far weapons zoom. Each function returns the asset named after the weapon. If
// there is none, it returns the one named after the weapon's type, then "Default", then an empty one.
class WeaponsConfig : public Singleton<WeaponsConfig> {
 public:
  WeaponsConfig();

  RecoilData* GetFirstLookRecoilData(int systemNameHash, WeaponType weaponType);
  RecoilData* GetFirstLookRecoilData(std::string_view systemName, WeaponType weaponType);
  RecoilData* GetThirdLookRecoilData(std::string_view systemName, WeaponType weaponType);
  RecoilData* GetThirdLookDefaultRecoilData();
  // The first-person and the third-person view have the same default.
  RecoilData* GetFirstLookDefaultRecoilData() { return GetThirdLookDefaultRecoilData(); }
  const WeaponCameraSettingsAsset& GetCameraSettings(int systemNameHash, WeaponType weaponType);

 private:
  template <class T>
  struct Table {
    std::map<int, engine::Ref<T>> assets;
    T empty;

    void Load(std::string_view folder);
    T& Find(int systemNameHash, WeaponType weaponType);
  };
  Table<RecoilData> _firstlookData, _thirdlookData;
  Table<WeaponCameraSettingsAsset> _cameraSettingsData;
};

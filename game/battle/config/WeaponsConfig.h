#pragma once

#include <map>
#include <string_view>

#include "game/animation/flow/data/RecoilData.h"
#include "game/core/singletons/Singleton.h"
#include "game/core/types/WeaponType.h"

struct WeaponCameraSettingsAsset : engine::Asset {
  float environmentCameraFov = 1;  // how much aiming magnifies, unless the weapon says so itself
  static void Describe(engine::ClassBuilder<WeaponCameraSettingsAsset>& is);
};

// How the models of weapons kick, and how far they zoom. Each answer is the asset that is called as the weapon, else
// the one that is called as its type, else "Default", else an empty one.
class WeaponsConfig : public Singleton<WeaponsConfig> {
 public:
  WeaponsConfig();

  RecoilData* GetFirstLookRecoilData(int systemNameHash, WeaponType weaponType);
  RecoilData* GetFirstLookRecoilData(std::string_view systemName, WeaponType weaponType);
  RecoilData* GetThirdLookRecoilData(std::string_view systemName, WeaponType weaponType);
  RecoilData* GetThirdLookDefaultRecoilData();
  RecoilData* GetFirstLookDefaultRecoilData() { return GetThirdLookDefaultRecoilData(); }  // for a whole body, too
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

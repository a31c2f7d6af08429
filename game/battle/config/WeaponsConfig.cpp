#include "game/battle/config/WeaponsConfig.h"

#include "engine/base/Log.h"
#include "engine/storage/Resources.h"

using namespace engine;

ENGINE_DESCRIBE(WeaponCameraSettingsAsset) {
  is.Fields<&WeaponCameraSettingsAsset::environmentCameraFov>();
}

template <class T>
void WeaponsConfig::Table<T>::Load(std::string_view folder) {
  for (T* asset : Resources::LoadAll<T>(folder)) {
    const auto type = ParseEnum<WeaponType>(asset->Name());
    if (!assets.insert_or_assign(type ? static_cast<int>(*type) : StringHash(asset->Name()), asset).second) {
      Log::Error("[WeaponsConfig] {0} takes the place of another asset", asset->Path());
    }
  }
}

template <class T>
T& WeaponsConfig::Table<T>::Find(int systemNameHash, WeaponType weaponType) {
  // A weapon that sprays snow or acid is handled like a flamethrower.
  const bool isSpray = weaponType == WeaponType::SNOW_GUN || weaponType == WeaponType::ACID_THROWER;
  const WeaponType similar = isSpray ? WeaponType::FLAMER : weaponType;
  for (const int key :
       {systemNameHash, static_cast<int>(weaponType), static_cast<int>(similar), StringHash("Default")}) {
    const auto found = assets.find(key);
    if (found != assets.end() && found->second) return *found->second;
  }
  return empty;
}

WeaponsConfig::WeaponsConfig() {
  _thirdlookData.Load("Weapons/Recoil/Model/thirdlook/");
  _firstlookData.Load("Weapons/Recoil/Model/firstlook/");
  _cameraSettingsData.Load("Weapons/Camera/");
}

RecoilData* WeaponsConfig::GetFirstLookRecoilData(int systemNameHash, WeaponType weaponType) {
  return &_firstlookData.Find(systemNameHash, weaponType);
}

RecoilData* WeaponsConfig::GetFirstLookRecoilData(std::string_view systemName, WeaponType weaponType) {
  return GetFirstLookRecoilData(StringHash(systemName), weaponType);
}

RecoilData* WeaponsConfig::GetThirdLookRecoilData(std::string_view systemName, WeaponType weaponType) {
  return &_thirdlookData.Find(StringHash(systemName), weaponType);
}

RecoilData* WeaponsConfig::GetThirdLookDefaultRecoilData() {
  return GetThirdLookRecoilData("Default", WeaponType::NONE);
}

const WeaponCameraSettingsAsset& WeaponsConfig::GetCameraSettings(int systemNameHash, WeaponType weaponType) {
  return _cameraSettingsData.Find(systemNameHash, weaponType);
}

#include "game/battle/config/Settings.h"

#include <stdexcept>

#include "engine/base/Log.h"
#include "engine/base/Math.h"
#include "engine/storage/Resources.h"
#include "game/animation/pose/PoseStateMachineController.h"
#include "game/animation/rig/BoneProportionsData.h"
#include "game/battle/config/CharacterWearShopSettingAsset.h"
#include "game/battle/config/GameConfigAsset.h"
#include "game/battle/config/WeaponRecoilAsset.h"
#include "game/battle/config/WeaponShopSettingAsset.h"
#include "game/battle/config/WeaponShotAssetData.h"
#include "game/battle/config/WeaponSwitchingRules.h"
#include "game/core/types/WeaponType.h"

using namespace engine;

namespace {

// Stores every asset of the folder under the key that `keyOf` returns for its name. Skips assets without a key.
template <class Key, class T, class KeyOf>
void Fill(Settings::Table<Key, T>& table, const char* folder, KeyOf keyOf) {
  table.clear();
  for (T* asset : Resources::LoadAll<T>(folder)) {
    const std::optional<Key> key = keyOf(asset->Name());
    if (key && !table.emplace(*key, asset).second) {
      throw std::runtime_error(Format("[Settings] Two assets for one key: {0}{1}", folder, asset->Name()));
    }
  }
}

std::optional<int> WeaponKey(const std::string& name) {
  const auto type = ParseEnum<WeaponType>(name);
  return type ? static_cast<int>(*type) : StringHash(name);
}

std::optional<CCWearType> WearKey(const std::string& name) {
  const auto type = ParseEnum<CCWearType>(name);
  if (!type) Log::Error("ParseError! Unknown weapon description:{0}", name);
  return type;
}

std::optional<int> HashKey(const std::string& name) {
  return StringHash(name);
}

}  // namespace

void Settings::Init() {
  Log::Info("[Settings] Load GameConfig");
  gameConfig = Resources::Load<GameConfigAsset>("Config/GameConfig");
  Log::Info("[Settings] Load WeaponSwitchSequence");
  WeaponSwitchSequence = Resources::Load<WeaponSwitchingRules>("Weapons/Switch/WeaponSwitchSequence");
  if (!WeaponSwitchSequence) {
    Log::Error("WeaponSwitchSequence asset not found at path: Resources/Weapons/Switch/WeaponSwitchSequence");
  }
  Log::Info("[Settings] Load WeaponConfig");
  Fill(WeaponsShop, "WeaponConfig/", [](const std::string& name) { return std::optional(name); });
  Log::Info("[Settings] Load WearConfig");
  Fill(WearShop, "WearConfig/", &WearKey);
  Fill(WeaponRecoil, "Weapons/Recoil/Camera/", &WeaponKey);
  Fill(WeaponShot, "Weapons/Shot/", &WeaponKey);
  Fill(SkinProportions, "SkinProportions/", &HashKey);
  Fill(WeaponPoseStateMachines, "Weapons/WeaponPoseStateMachines/", &HashKey);
}

#pragma once

#include <map>
#include <string>

#include "engine/base/Object.h"
#include "game/core/singletons/Singleton.h"
#include "game/core/types/ItemTypes.h"

class BoneProportionsData;
class CharacterWearShopSettingAsset;
class GameConfigAsset;
class PoseStateMachineController;
class WeaponRecoilAsset;
class WeaponShopSettingAsset;
class WeaponShotAssetData;
class WeaponSwitchingRules;

// Tuning data from the game's assets.
//
// WeaponRecoil and WeaponShot have two kinds of keys: the StringHash of a weapon's system name, or the value of a
// WeaponType for all weapons of that type. Look for the weapon's own asset first.
class Settings : public Singleton<Settings> {
 public:
  template <class Key, class T>
  using Table = std::map<Key, engine::Ref<T>>;

  // Loads all assets again on each call. Throws std::runtime_error if two assets have the same key.
  void Init();

  Table<std::string, WeaponShopSettingAsset> WeaponsShop;  // by the name of the weapon's model
  Table<CCWearType, CharacterWearShopSettingAsset> WearShop;
  Table<int, WeaponRecoilAsset> WeaponRecoil;
  Table<int, WeaponShotAssetData> WeaponShot;
  Table<int, PoseStateMachineController> WeaponPoseStateMachines;  // by the StringHash of the asset's name
  Table<int, BoneProportionsData> SkinProportions;                 // by the StringHash of the skin's system name
  engine::Ref<WeaponSwitchingRules> WeaponSwitchSequence;
  engine::Ref<GameConfigAsset> gameConfig;
};

#pragma once

#include <map>
#include <string>
#include <string_view>

#include "engine/base/Enum.h"
#include "engine/storage/Resources.h"
#include "game/core/singletons/Singleton.h"

ENGINE_ENUM(AssetGroupType, int32_t, WeaponMaterial = 1, WeaponPartMaterial = 2, BoosterMaterial = 4,
            KillstreakMaterial = 5, BattleUnitMaterial = 6, AccessoryMaterial = 7, WearMaterial = 8,
            GrenadeMaterial = 9, BombMaterial = 10, SkinMaterial = 11, ItemIcons = 15, WeaponPartPrefab = 30,
            GrenadePrefab = 31, KillstreakPrefab = 32, BoosterPrefab = 33, WeaponPrefab = 34, WearPrefab = 35,
            SkinPrefab = 36, BattleUnitPrefab = 37, FighterPrefab = 38, SoundAssets = 50, EffectAssets = 51,
            AnimatorsAssets = 52, Scenes = 100);

// Loads the assets of one group by their names within it.
class IAssetLoader : public engine::Object {
 public:
  explicit IAssetLoader(std::string folder) : _folder(std::move(folder)) {}

  // Null when the group has no such asset.
  template <class T>
  T* Load(std::string_view name) const {
    return engine::Resources::Load<T>(_folder + std::string(name));
  }

 private:
  std::string _folder;
};

// Knows where each group of assets lies.
class AssetManager : public Singleton<AssetManager> {
 public:
  // Null, with an error, for a group that has none.
  const IAssetLoader* GetLoader(AssetGroupType type) const;

 private:
  std::map<AssetGroupType, IAssetLoader> _loaders = {{AssetGroupType::ItemIcons, IAssetLoader("Gui/Icons/")}};
};

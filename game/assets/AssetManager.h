#pragma once

#include <map>
#include <memory>
#include <vector>

#include "engine/base/Event.h"
#include "game/assets/IAssetLoader.h"
#include "game/core/singletons/Singleton.h"

ENGINE_ENUM(AssetGroupType, int32_t, WeaponMaterial = 1, WeaponPartMaterial = 2, BoosterMaterial = 4,
            KillstreakMaterial = 5, BattleUnitMaterial = 6, AccessoryMaterial = 7, WearMaterial = 8,
            GrenadeMaterial = 9, BombMaterial = 10, SkinMaterial = 11, ItemIcons = 15, WeaponPartPrefab = 30,
            GrenadePrefab = 31, KillstreakPrefab = 32, BoosterPrefab = 33, WeaponPrefab = 34, WearPrefab = 35,
            SkinPrefab = 36, BattleUnitPrefab = 37, FighterPrefab = 38, SoundAssets = 50, EffectAssets = 51,
            AnimatorsAssets = 52, Scenes = 100);

// This folder loads and plays assets: loaders for groups of assets, object pools, and sounds and effects by event.
//
// The manager provides the loader for each group of assets. It does not wait for packs: a missing pack remains missing
// until the next `Init`.
class AssetManager : public Singleton<AssetManager> {
 public:
  AssetManager();

  // Initialises all loaders. Raises OnInit when all of them have finished, even if some have failed.
  void Init();
  engine::Event<> OnInit;

  // Returns the group's loader, or null if there is none. A loader that is not ready is also returned, but finds no
  // assets. Logs an error in both cases.
  IAssetLoader* GetLoader(AssetGroupType type) const;
  AssetBundleLoaderState GetLoaderState(AssetGroupType type) const;
  using Loaders = std::vector<std::pair<AssetGroupType, std::unique_ptr<IAssetLoader>>>;
  const Loaders& GetLoadersEnumerable() const { return _loaders; }

  // Registers a function that creates assets of this group if they have no file. Must be called before `main`, for
  // example to initialise a global variable.
  static bool AddMaker(AssetGroupType type, IAssetLoader::Maker maker);

  // The pending loads of one owner. The keys are numbers that the owner chooses, such as the indices of its slots.
  using LoadTokens = std::map<int, engine::LoadHandle>;
  static void CancelLoadTokens(LoadTokens& tokens);

 private:
  IAssetLoader* Find(AssetGroupType type) const;
  void OnAllLoadersInitialized();

  Loaders _loaders;
  // Subscriptions to the loaders that `Init` has started. The next `Init` replaces them, so that late results are
  // ignored.
  engine::Subscriptions _loaderSubscriptions;
  int _initCounter = 0;
};

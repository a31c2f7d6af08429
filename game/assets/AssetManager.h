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

// This folder fetches what is seen and heard: assets by group, pools of objects, sounds by event.
//
// The manager knows where each group of assets lies. It waits for no pack: a missing one stays so until the next Init.
class AssetManager : public Singleton<AssetManager> {
 public:
  AssetManager();

  // Raises OnInit when every loader has reported, whatever its state.
  void Init();
  engine::Event<> OnInit;

  // Null, with an error, for a group that has none. One that is not ready is given out with an error, and finds
  // nothing.
  IAssetLoader* GetLoader(AssetGroupType type) const;
  AssetBundleLoaderState GetLoaderState(AssetGroupType type) const;
  using Loaders = std::vector<std::pair<AssetGroupType, std::unique_ptr<IAssetLoader>>>;
  const Loaders& GetLoadersEnumerable() const { return _loaders; }

  // Before main, for whoever can make what a group has no file of.
  static bool AddMaker(AssetGroupType type, IAssetLoader::Maker maker);

  // Loads in flight, by a number of their owner's, such as a slot.
  using LoadTokens = std::map<int, engine::LoadHandle>;
  static void CancelLoadTokens(LoadTokens& tokens);

 private:
  IAssetLoader* Find(AssetGroupType type) const;
  void OnAllLoadersInitialized();

  Loaders _loaders;
  engine::Subscriptions _run;  // of the latest Init: reports to an earlier one do not count
  int _initCounter = 0;
};

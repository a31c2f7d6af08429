#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/storage/Asset.h"
#include "game/assets/effects/WeaponsEffectsPool.h"

// This folder plays effects by event: their banks and pools for weapons, impacts and units, and the colour-blind
// filter.

// The pooled effects of weapons, and how many of each wait in a battle. An effect is called as its template.
struct WeaponImpactAssetData : engine::Asset {
  struct WeaponImpactObject {
    engine::Ref<engine::SceneObject> prefab;
    int startPoolSize = 2, maxPoolSize = 2;
    static void Describe(engine::ClassBuilder<WeaponImpactObject>& is);
  };

  std::vector<WeaponImpactObject> impacts;
  static void Describe(engine::ClassBuilder<WeaponImpactAssetData>& is);
};

// Keeps effects ready by their names. They come back by themselves.
class WeaponsImpactEffectManager : public engine::Object {
 public:
  using BasePoolObject = WeaponsEffectsPool::BasePoolObject;

  // Fills the pools in the active scene. Of two entries with one name the first counts.
  void CreatePool(const WeaponImpactAssetData& data);
  // Destroys those that wait. Those in use run to their end, and then sleep.
  void ClearPool();

  // Null before there are pools, and with an error for a name that has none. An empty pool makes another.
  BasePoolObject* GetImpact(std::string_view name, bool autoRestore = true);
  // Destroys it where its pool is full.
  void ReturnToPool(std::string_view name, BasePoolObject& obj);

 private:
  struct Pool {
    engine::Ref<BasePoolObject> source;
    int maxSize = 0;
    std::vector<engine::Ref<BasePoolObject>> idle;
  };
  BasePoolObject& MakeInstance(const BasePoolObject& source);

  std::map<std::string, Pool, std::less<>> _impactEffectsPool;
};

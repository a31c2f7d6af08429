#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/storage/Asset.h"
#include "game/assets/effects/WeaponsEffectsPool.h"

// This folder plays effects by event. It has the banks and pools for effects of weapons, impacts and units, and the
// colour-blind filter.

// The pooled effects of weapons by template name, and the pool size of each.
struct WeaponImpactAssetData : engine::Asset {
  struct WeaponImpactObject {
    engine::Ref<engine::SceneObject> prefab;
    int startPoolSize = 2, maxPoolSize = 2;
    static void Describe(engine::ClassBuilder<WeaponImpactObject>& is);
  };

  std::vector<WeaponImpactObject> impacts;
  static void Describe(engine::ClassBuilder<WeaponImpactAssetData>& is);
};

// Object pools of effects by name. An effect returns to its pool when it has ended.
class WeaponsImpactEffectManager : public engine::Object {
 public:
  using BasePoolObject = WeaponsEffectsPool::BasePoolObject;

  // Fills the pools in the active scene. If two entries have the same name, the first one is used.
  void CreatePool(const WeaponImpactAssetData& data);
  // Destroys the unused effects. Effects in use play to their end, and are then deactivated.
  void ClearPool();

  // Returns an unused effect, or a new one if the pool is empty. `autoRestore`: also starts the effect. Null if there
  // are no pools yet. If the name is unknown, logs an error and returns null.
  BasePoolObject* GetImpact(std::string_view name, bool autoRestore = true);
  // Returns the effect to its pool, or destroys it if the pool is full.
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

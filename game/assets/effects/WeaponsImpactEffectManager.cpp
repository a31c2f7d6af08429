/*
 * Keeps deactivated effects ready for reuse, with one pool per template name. CreatePool clones
 * the first effects, GetImpact hands them out and clones more when none is idle, and ReturnToPool
 * takes them back. Effects look up their pool by their object's name, so MakeInstance gives each
 * clone the name of its template.
 */
#include "game/assets/effects/WeaponsImpactEffectManager.h"

#include "engine/base/Log.h"

using namespace engine;
using WeaponsEffectsPool::BasePoolObject;

ENGINE_DESCRIBE(WeaponImpactAssetData::WeaponImpactObject) {
  is.Fields<&WeaponImpactObject::prefab, &WeaponImpactObject::startPoolSize, &WeaponImpactObject::maxPoolSize>();
}

ENGINE_DESCRIBE(WeaponImpactAssetData) {
  is.Fields<&WeaponImpactAssetData::impacts>();
}

void WeaponsImpactEffectManager::CreatePool(const WeaponImpactAssetData& data) {
  ClearPool();
  for (const auto& entry : data.impacts) {
    BasePoolObject* const source = entry.prefab ? entry.prefab->GetComponent<BasePoolObject>() : nullptr;
    if (!source || _impactEffectsPool.contains(entry.prefab->Name())) continue;
    Pool& pool = _impactEffectsPool[entry.prefab->Name()] = {source, entry.maxPoolSize};
    // The maximum also limits the initial number: a start size of 5 with a maximum of 2 creates
    // two effects.
    for (int i = 0; i < std::min(entry.startPoolSize, entry.maxPoolSize); ++i) {
      pool.idle.emplace_back(&MakeInstance(*source));
    }
  }
}

void WeaponsImpactEffectManager::ClearPool() {
  // Effects in use are not in `idle`, so they survive this. When one ends later, ReturnToPool
  // finds no pool and does nothing, unless CreatePool has since made one with the same name, which
  // then takes the effect in.
  for (const auto& [name, pool] : std::exchange(_impactEffectsPool, {})) {
    for (const Ref<BasePoolObject>& effect : pool.idle) {
      if (effect) SceneObject::Destroy(&effect->Owner());
    }
  }
}

BasePoolObject* WeaponsImpactEffectManager::GetImpact(std::string_view name, bool autoRestore) {
  if (_impactEffectsPool.empty()) return nullptr;
  const auto found = _impactEffectsPool.find(name);
  if (found == _impactEffectsPool.end() || !found->second.source) {
    Log::Error("[WeaponsImpactEffectManager] <color=#FF4500>{0}</color> - There is no pool for such object", name);
    return nullptr;
  }
  Pool& pool = found->second;
  // An effect that was attached to an object may have been destroyed with it.
  std::erase_if(pool.idle, [](const Ref<BasePoolObject>& idle) { return !idle; });
  // A new clone isn't entered in `idle`, so the maximum size limits the effects kept for reuse,
  // not those playing at the same time.
  BasePoolObject& effect = pool.idle.empty() ? MakeInstance(*pool.source) : *pool.idle.front();
  if (!pool.idle.empty()) pool.idle.erase(pool.idle.begin());
  if (autoRestore) effect.Restore();
  return &effect;
}

void WeaponsImpactEffectManager::ReturnToPool(std::string_view name, BasePoolObject& obj) {
  const auto found = _impactEffectsPool.find(name);
  if (found == _impactEffectsPool.end()) return;
  Pool& pool = found->second;
  obj.Owner().SetActive(false);
  // The size is compared before adding: with a maximum of 2, the second idle effect is kept and a
  // third is destroyed.
  std::ssize(pool.idle) < pool.maxSize ? pool.idle.push_back(&obj) : SceneObject::Destroy(&obj.Owner());
}

BasePoolObject& WeaponsImpactEffectManager::MakeInstance(const BasePoolObject& source) {
  BasePoolObject& effect = SceneObject::Clone(source);
  effect.Owner().SetName(source.Owner().Name());
  effect.Owner().SetActive(false);
  effect._manager = this;
  return effect;
}

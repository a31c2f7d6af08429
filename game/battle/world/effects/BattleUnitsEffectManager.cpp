/*
 * Fills two sets of pools by name from one loaded asset: particle effects and unit views. Both go
 * through Take, which hands out an idle instance or clones a new one, and Return, which
 * deactivates it and queues it again. An effect returns itself through the callback that
 * LaunchBattleUnit gives to Play, while a view has to be returned by the caller. If the asset is
 * missing, the pools stay empty and both kinds of request give null.
 */
#include "game/battle/world/effects/BattleUnitsEffectManager.h"

#include "engine/base/Log.h"
#include "game/assets/AssetManager.h"
#include "game/assets/effects/BattleUnitEffects.h"
#include "game/assets/effects/EffectBanks.h"
#include "game/battle/contracts/BattleUnitViewBase.h"

using namespace engine;

BattleUnitsEffectManager::BattleUnitsEffectManager(Object& gameMode) : _gameMode(&gameMode) {
  const IAssetLoader& loader = *AssetManager::Instance().GetLoader(AssetGroupType::EffectAssets);
  auto* const bank = loader.Load<BattleUnitsEffectAssetData>("BattleUnitsEffectAsset");
  if (!bank) {
    Log::Error("[BattleUnitsEffectManager] OnLoadEffectAsset is null");
    return;
  }
  bank->PrepareData();
  for (const auto& [name, effect] : bank->BattleUnitsEffectsDictionary()) {
    if (effect) Fill(_particleEffectsPool, name, effect->Owner(), bank->GetEffectPoolSize(name));
  }
  for (const auto& [name, view] : bank->BattleUnitsViewsDictionary()) {
    if (view) Fill(_battleUnitsViewsPool, name, *view, bank->GetEffectPoolSize(name));
  }
}

void BattleUnitsEffectManager::Fill(Pools& pools, const std::string& name, SceneObject& source, int maxSize) {
  constexpr int kStartPoolSize = 2;
  // `maxSize` limits only how many instances wait idle, not how many are in use; Return destroys
  // the surplus.
  Pool& pool = pools[name] = {&source, maxSize, {}};
  for (int i = 0; i < kStartPoolSize; ++i) pool.idle.emplace_back(&MakeInstance(source));
}

SceneObject& BattleUnitsEffectManager::MakeInstance(SceneObject& source) {
  constexpr Vec3 kOutOfSight{0, -100, 0};
  SceneObject& instance = SceneObject::Clone(source);
  instance.SetName(source.Name());
  instance.SetPosition(kOutOfSight);
  auto* const effect = instance.GetComponent<BaseBattleUnitParticleEffect>();
  if (effect && _gameMode) effect->Init(*_gameMode);
  instance.SetActive(false);
  return instance;
}

SceneObject* BattleUnitsEffectManager::Take(Pools& pools, std::string_view name) {
  const auto found = pools.find(name);
  if (found == pools.end() || !found->second.source) return nullptr;
  Pool& pool = found->second;
  // An idle instance may have been destroyed from outside, which empties its reference. Such
  // entries must go first, or a null could be handed out for a known name.
  std::erase_if(pool.idle, [](const Ref<SceneObject>& idle) { return !idle; });
  if (pool.idle.empty()) return &MakeInstance(*pool.source);
  SceneObject* const instance = pool.idle.front().Get();
  pool.idle.pop_front();
  return instance;
}

void BattleUnitsEffectManager::Return(Pools& pools, std::string_view name, SceneObject& instance) {
  const auto found = pools.find(name);
  if (found == pools.end()) return;
  Pool& pool = found->second;
  if (std::ssize(pool.idle) >= pool.maxSize) return SceneObject::Destroy(&instance);
  instance.SetActive(false);
  pool.idle.emplace_back(&instance);
}

BaseBattleUnitParticleEffect* BattleUnitsEffectManager::LaunchBattleUnit(std::string_view effectName,
                                                                         const Vec3& position, const Vec3& normal) {
  SceneObject* const instance = Take(_particleEffectsPool, effectName);
  if (!instance) {
    Log::Error("[BattleUnitsEffectManager] Can't find effect with name {0}", effectName);
    return nullptr;
  }
  instance->SetPosition(position);
  // The right-hand turn applies first: the effect is spun around its own up axis and then tilted
  // onto the surface, so the spin ends up around `normal`.
  instance->SetRotation(normal == Vec3() ? Quat()
                                         : Quat::FromTo(Vec3::Up(), normal) *
                                               Quat::AngleAxis(Random::Range(0.f, 360.f), Vec3::Up()));
  instance->SetActive(true);
  auto& effect = *instance->GetComponent<BaseBattleUnitParticleEffect>();
  // The callback runs when the effect ends, by which time the caller's string may be gone, so it
  // holds its own copy of the name.
  effect.Play({this, [this, name = std::string(effectName)](BaseBattleUnitParticleEffect& played) {
                 Return(_particleEffectsPool, name, played.Owner());
               }});
  return &effect;
}

BattleUnitViewBase* BattleUnitsEffectManager::GetBattleUnit(std::string_view unitViewName) {
  SceneObject* const instance = Take(_battleUnitsViewsPool, unitViewName);
  return instance ? instance->GetComponent<BattleUnitViewBase>() : nullptr;
}

void BattleUnitsEffectManager::ReturnBattleUnit(std::string_view unitViewName, BattleUnitViewBase& view) {
  Return(_battleUnitsViewsPool, unitViewName, view.Owner());
}

void BattleUnitsEffectManager::ClearPool() {
  for (Pools* const pools : {&_particleEffectsPool, &_battleUnitsViewsPool}) {
    // The map is emptied before the instances are destroyed, so none of them can be taken from it
    // meanwhile.
    for (const auto& [name, pool] : std::exchange(*pools, {})) {
      for (const Ref<SceneObject>& idle : pool.idle) SceneObject::Destroy(idle.Get());
    }
  }
}

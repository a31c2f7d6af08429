#pragma once

#include <deque>
#include <map>
#include <string>
#include <string_view>

#include "engine/scene/SceneObject.h"

class BaseBattleUnitParticleEffect;
class BattleUnitViewBase;

// Keeps the explosions, fires and clouds of battle units ready, and the few units' bodies that come from no other pool.
// They are called as their templates: "ExploFrag_BATTLEUNIT", "rocket_BATTLEUNIT".
class BattleUnitsEffectManager : public engine::Object {
 public:
  explicit BattleUnitsEffectManager(engine::Object& gameMode);  // a new round may end the effects

  bool Has(std::string_view effectName) const { return _particleEffectsPool.contains(effectName); }
  // Plays it there; it comes back by itself. It stands on a surface with this normal, turned by chance; without one
  // it stands upright, as it was made. Null, with an error, for an unknown name.
  BaseBattleUnitParticleEffect* LaunchBattleUnit(std::string_view effectName, const engine::Vec3& position,
                                                 const engine::Vec3& normal = {});

  // The view sleeps, and is the caller's until he returns it. Null for an unknown name.
  BattleUnitViewBase* GetBattleUnit(std::string_view unitViewName);
  void ReturnBattleUnit(std::string_view unitViewName, BattleUnitViewBase& view);

  void ClearPool();  // views in use run to their end

 private:
  struct Pool {
    engine::Ref<engine::SceneObject> source;
    int maxSize = 0;
    std::deque<engine::Ref<engine::SceneObject>> idle;
  };
  using Pools = std::map<std::string, Pool, std::less<>>;
  void Fill(Pools& pools, const std::string& name, engine::SceneObject& source, int maxSize);
  engine::SceneObject& MakeInstance(engine::SceneObject& source);
  engine::SceneObject* Take(Pools& pools, std::string_view name);
  static void Return(Pools& pools, std::string_view name, engine::SceneObject& instance);

  const engine::Ref<engine::Object> _gameMode;
  Pools _particleEffectsPool, _battleUnitsViewsPool;
};

#pragma once

#include <deque>
#include <map>
#include <string>
#include <string_view>

#include "engine/scene/SceneObject.h"

class BaseBattleUnitParticleEffect;
class BattleUnitViewBase;

// Pools the explosions, fires and clouds of battle units, and the few unit models that have no other pool. They have
// the names of their templates, such as "ExploFrag_BATTLEUNIT" or "rocket_BATTLEUNIT".
class BattleUnitsEffectManager : public engine::Object {
 public:
  // The effects may end when a new round of `gameMode` starts.
  explicit BattleUnitsEffectManager(engine::Object& gameMode);

  bool Has(std::string_view effectName) const { return _particleEffectsPool.contains(effectName); }
  // Plays the effect at this position, and returns it to the pool at its end. With a `normal` it is aligned to that
  // surface and turned by a random angle; without one it stands upright. Returns null, and logs an error, if the name
  // is unknown.
  BaseBattleUnitParticleEffect* LaunchBattleUnit(std::string_view effectName, const engine::Vec3& position,
                                                 const engine::Vec3& normal = {});

  // Returns an inactive view, which the caller must give back with ReturnBattleUnit. Null if the name is unknown.
  BattleUnitViewBase* GetBattleUnit(std::string_view unitViewName);
  void ReturnBattleUnit(std::string_view unitViewName, BattleUnitViewBase& view);

  void ClearPool();  // effects in use play to their end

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

#pragma once

#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/SceneObject.h"
#include "engine/storage/Asset.h"

class BaseBattleUnitParticleEffect;
class BattleUnitViewBase;

using EffectTemplates = std::vector<engine::Ref<engine::SceneObject>>;

// The effects and bodies of battle units, each called as its template, and how many of each a battle keeps.
class BattleUnitsEffectAssetData : public engine::Asset {
 public:
  struct BattleUnitsEffectObject {
    engine::Ref<engine::SceneObject> prefab;
    int poolSize = 1;
    static void Describe(engine::ClassBuilder<BattleUnitsEffectObject>& is);
  };
  template <class T>
  using ByName = std::map<std::string, T, std::less<>>;

  // Before anything is asked. Of two entries with one name the first counts.
  void PrepareData();

  const ByName<engine::Ref<BaseBattleUnitParticleEffect>>& BattleUnitsEffectsDictionary() const { return _effects; }
  // The templates that carry no effect.
  const ByName<engine::Ref<engine::SceneObject>>& BattleUnitsViewsDictionary() const { return _views; }

  // Null where there is none.
  BaseBattleUnitParticleEffect* GetEffect(std::string_view effectSystemName) const;
  template <class View = BattleUnitViewBase>
  View* GetBattleUnitView(std::string_view viewName) const {
    const auto found = _views.find(viewName);
    return found != _views.end() && found->second ? found->second->template GetComponent<View>() : nullptr;
  }
  int GetEffectPoolSize(std::string_view effectSystemName) const;

  static void Describe(engine::ClassBuilder<BattleUnitsEffectAssetData>& is);

 private:
  std::vector<BattleUnitsEffectObject> _battleUnitsEffectObjects;
  int _defaultPoolSize = 2;
  ByName<engine::Ref<BaseBattleUnitParticleEffect>> _effects;
  ByName<engine::Ref<engine::SceneObject>> _views;
  ByName<int> _poolSizes;
};

// What the events of a weapon's animations show. The first entry of an event's name counts.
struct WeaponEffectAssetData : engine::Asset {
  struct EffectBank {
    int AnimationType = 0;
    std::string EventIdentName;
    EffectTemplates effectsClips;
    engine::Ref<engine::SceneObject> bulletEffect;
    static void Describe(engine::ClassBuilder<EffectBank>& is);
  };

  const EffectTemplates* GetEffects(std::string_view eventIdentName) const;            // null without an entry
  std::optional<std::string> GetBulletEffects(std::string_view eventIdentName) const;  // the template's name
  bool IsDuplicatesPresent() const;                                                    // with an error for the first

  std::vector<EffectBank> EffectsBank;
  static void Describe(engine::ClassBuilder<WeaponEffectAssetData>& is);
};

// What a shot looks like with this part on the muzzle.
struct WeaponPartEffectAssetData : engine::Asset {
  const EffectTemplates* GetEffects() const { return effectsClips ? &*effectsClips : nullptr; }

  std::optional<EffectTemplates> effectsClips;
  static void Describe(engine::ClassBuilder<WeaponPartEffectAssetData>& is);
};

struct GameplayDamageTextEffectsAssetData : engine::Asset {
  engine::Ref<engine::SceneObject> canvasPrefab;  // on which the numbers float
  static void Describe(engine::ClassBuilder<GameplayDamageTextEffectsAssetData>& is);
};

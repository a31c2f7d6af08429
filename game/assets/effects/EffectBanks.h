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

// The effects and models of battle units by template name, and the pool size of each.
class BattleUnitsEffectAssetData : public engine::Asset {
 public:
  struct BattleUnitsEffectObject {
    engine::Ref<engine::SceneObject> prefab;
    int poolSize = 1;
    static void Describe(engine::ClassBuilder<BattleUnitsEffectObject>& is);
  };
  template <class T>
  using ByName = std::map<std::string, T, std::less<>>;

  // Finds out which templates are effects and which are models. Must be called before the functions below. If two
  // templates have the same name, the first one is used.
  void PrepareData();

  const ByName<engine::Ref<BaseBattleUnitParticleEffect>>& BattleUnitsEffectsDictionary() const { return _effects; }
  // The templates that are models of battle units, not effects.
  const ByName<engine::Ref<engine::SceneObject>>& BattleUnitsViewsDictionary() const { return _views; }

  // Null if there is no such effect.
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

// The effects for the events of a weapon's animations. If several entries have the same event name, the first one is
// used.
struct WeaponEffectAssetData : engine::Asset {
  struct EffectBank {
    int AnimationType = 0;
    std::string EventIdentName;
    EffectTemplates effectsClips;
    engine::Ref<engine::SceneObject> bulletEffect;
    static void Describe(engine::ClassBuilder<EffectBank>& is);
  };

  const EffectTemplates* GetEffects(std::string_view eventIdentName) const;  // null if there is no entry
  // Returns the name of the template for the ejected cartridge case, or nullopt if this event ejects none.
  std::optional<std::string> GetBulletEffects(std::string_view eventIdentName) const;
  // Logs an error for the first duplicate.
  bool IsDuplicatesPresent() const;

  std::vector<EffectBank> EffectsBank;
  static void Describe(engine::ClassBuilder<WeaponEffectAssetData>& is);
};

// The effects of a shot with this part on the muzzle.
struct WeaponPartEffectAssetData : engine::Asset {
  const EffectTemplates* GetEffects() const { return effectsClips ? &*effectsClips : nullptr; }

  std::optional<EffectTemplates> effectsClips;
  static void Describe(engine::ClassBuilder<WeaponPartEffectAssetData>& is);
};

struct GameplayDamageTextEffectsAssetData : engine::Asset {
  engine::Ref<engine::SceneObject> canvasPrefab;  // the canvas for the damage numbers
  static void Describe(engine::ClassBuilder<GameplayDamageTextEffectsAssetData>& is);
};
